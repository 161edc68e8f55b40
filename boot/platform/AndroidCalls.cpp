#include "boot/platform/AndroidCalls.h"

#include "engine/core/Error.h"

namespace boot {

namespace {

constexpr const char* PlayerClass = "game.brimtal.Player";

}  // namespace

engine::Value AndroidCalls::Call(const std::vector<AndroidJavaPtr>& objects, bool isStatic,
                                 const std::string& methodName, const Args& methodParams) {
    struct LetGo {
        ~LetGo() {
            for (const auto& object : objects) object->Dispose();
        }
        const std::vector<AndroidJavaPtr>& objects;
    } const letGo{objects};
    AndroidJavaObject& object = *objects.front();
    return isStatic ? object.CallStatic(methodName, methodParams) : object.Call(methodName, methodParams);
}

AndroidJavaPtr AndroidCalls::ObjectIn(AndroidJavaObject& theClass, const std::string& fieldName, bool isFieldStatic) {
    return (isFieldStatic ? theClass.GetStatic(fieldName) : theClass.Get(fieldName)).As<AndroidJavaObject>();
}

AndroidJavaPtr AndroidCalls::CreateAndroidJavaObject(const std::string& className, const Args& classParams) {
    auto made = AndroidJava::Make(className, classParams);
    if (!made) throw engine::Error("There is no class " + className + " on this device");
    return made;
}

AndroidJavaPtr AndroidCalls::GetCurrentActivity() {
    return ObjectIn(*CreateAndroidJavaObject(PlayerClass), "currentActivity", true);
}

void AndroidCalls::RunOnAndroidUIThread(std::function<void()> action) {
    CallRunnable(GetCurrentActivity(), "runOnUiThread", false, std::move(action));
}

void AndroidCalls::CallRunnable(const AndroidJavaPtr& obj, const std::string& methodName, bool methodIsStatic,
                                std::function<void()> action) {
    if (action) {
        Call({obj}, methodIsStatic, methodName, {std::make_shared<AndroidJavaRunnable>(std::move(action))});
    } else {
        obj->Dispose();
    }
}

}  // namespace boot

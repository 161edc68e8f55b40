#pragma once

#include <functional>
#include <string>
#include <type_traits>

#include "boot/platform/AndroidJava.h"

namespace boot {

/// Single calls to the phone's side, which let go at once of what they were made through. With a type they yield the
/// method's result: `AndroidCalls::CreateClass_CallStaticMethod<int>("android.os.Process", "myPid")`. A class that
/// isn't there is an error.
class AndroidCalls {
public:
    using Args = AndroidJavaObject::Args;

    template <class T = void>
    static T CallMethod(const AndroidJavaPtr& obj, const std::string& methodName, const Args& methodParams = {}) {
        return Result<T>(Call({obj}, false, methodName, methodParams));
    }
    template <class T = void>
    static T CallStaticMethod(const AndroidJavaPtr& obj, const std::string& methodName, const Args& methodParams = {}) {
        return Result<T>(Call({obj}, true, methodName, methodParams));
    }

    // On a new object
    template <class T = void>
    static T CreateObject_CallMethod(const std::string& className, const Args& classParams,
                                     const std::string& methodName, const Args& methodParams = {}) {
        return Result<T>(Call({CreateAndroidJavaObject(className, classParams)}, false, methodName, methodParams));
    }
    template <class T = void>
    static T CreateObject_CallStaticMethod(const std::string& className, const Args& classParams,
                                           const std::string& methodName, const Args& methodParams = {}) {
        return Result<T>(Call({CreateAndroidJavaObject(className, classParams)}, true, methodName, methodParams));
    }
    template <class T = void>
    static T CreateClass_CallStaticMethod(const std::string& className, const std::string& methodName,
                                          const Args& methodParams = {}) {
        return Result<T>(CreateAndroidJavaObject(className)->CallStatic(methodName, methodParams));
    }

    // On the object that a field of a class holds
    template <class T = void>
    static T FindObject_CallMethod(const std::string& className, const std::string& fieldName, bool isFieldStatic,
                                   const std::string& methodName, const Args& methodParams = {}) {
        const AndroidJavaPtr theClass = CreateAndroidJavaObject(className);
        return Result<T>(
            Call({ObjectIn(*theClass, fieldName, isFieldStatic), theClass}, false, methodName, methodParams));
    }
    template <class T = void>
    static T FindObject_CallStaticMethod(const std::string& className, const std::string& fieldName, bool isFieldStatic,
                                         const std::string& methodName, const Args& methodParams = {}) {
        const AndroidJavaPtr theClass = CreateAndroidJavaObject(className);
        return Result<T>(
            Call({ObjectIn(*theClass, fieldName, isFieldStatic), theClass}, true, methodName, methodParams));
    }
    template <class T>
    static T GetField(const std::string& className, const std::string& fieldName, bool isFieldStatic) {
        const AndroidJavaPtr theClass = CreateAndroidJavaObject(className);
        return Result<T>(isFieldStatic ? theClass->GetStatic(fieldName) : theClass->Get(fieldName));
    }

    static AndroidJavaPtr CreateAndroidJavaObject(const std::string& className, const Args& classParams = {});
    static AndroidJavaPtr GetCurrentActivity();
    /// Runs it on the thread of Android's own screens, not in the game's frame.
    static void RunOnAndroidUIThread(std::function<void()> action);
    /// Hands the action to that method. Without an action nothing is called.
    static void CallRunnable(const AndroidJavaPtr& obj, const std::string& methodName, bool methodIsStatic,
                             std::function<void()> action);
    static bool ParamIsAvailable(const Args& param) { return !param.empty(); }

private:
    /// Calls the first of them, then lets go of all.
    static engine::Value Call(const std::vector<AndroidJavaPtr>& objects, bool isStatic, const std::string& methodName,
                              const Args& methodParams);
    static AndroidJavaPtr ObjectIn(AndroidJavaObject& theClass, const std::string& fieldName, bool isFieldStatic);

    template <class T>
    static T Result(const engine::Value& value) {
        if constexpr (!std::is_void_v<T>) return value.As<T>();
    }
};

}  // namespace boot

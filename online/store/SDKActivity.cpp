#include <cstdint>
#include <vector>

#include "boot/log/Logger.h"
#include "boot/platform/AndroidJava.h"
#include "engine/core/Flow.h"
#include "engine/files/Program.h"
#include "engine/window/Input.h"
#include "online/SDKManager.h"
#include "runtime/entry/CustomGameEntry.h"

namespace online {

namespace {

/// Stands in for the phone's side of the store where there is no phone: whoever sits at this device is logged in, a
/// frame later, and known by the device.
class SDKActivity : public boot::AndroidJavaObject {
public:
    engine::Value CallStatic(const std::string& methodName, const Args& args) override {
        auto& input = engine::Get<engine::Input>();
        if (methodName == "doLoginTrevan") {
            const engine::Scope::Use inside(runtime::CustomGameEntry::Get<SDKManager>().WhileAlive());
            engine::Detach(Login());
        } else if (methodName == "JavaCopy") {
            input.SetClipboard(args.at(0).As<std::string>());
        } else if (methodName == "StartVibrator") {
            std::int64_t milliseconds = 0;
            for (const std::int64_t part : args.at(0).As<engine::Boxed<std::vector<std::int64_t>>>()->value) {
                milliseconds += part;
            }
            input.Vibrate(1, static_cast<float>(milliseconds) / 1000);
        }
        return {};
    }

private:
    static engine::Task<> Login() {
        co_await engine::NextFrame();
        boot::Logger::Info("This build has no store: the player is known by his device");
        engine::Json answer;
        answer.Set("FunctionName", "SDKLoginResult");
        answer.Set("SDKParams", engine::Program::DeviceIdentifier());
        runtime::CustomGameEntry::Get<SDKManager>().ThirdPart2Holmar(answer.Write());
    }
};

const boot::AndroidJava::Class Known("game.brimtal.SDKActivity",
                                     [](const auto&) { return std::make_shared<SDKActivity>(); });

}  // namespace

}  // namespace online

#pragma once

#include <exception>
#include <functional>
#include <memory>
#include <string>

#include "boot/forms/DialogParams.h"
#include "boot/procedures/ProcedureBase.h"
#include "engine/core/Flow.h"

namespace boot {

/// Base of the launch's own procedures: each is one flow, `Work`, that ends by changing to the next procedure.
///
/// The launch never waits without end. Whatever goes wrong in the flow is logged and ends all downloads, and a dialog
/// tells it to the player; each of its buttons ends the program.
class BootProcedure : public ProcedureBase {
public:
    bool UseNativeDialog() const override { return true; }
    void OnEnter(const engine::FsmPtr& fsm) override;

    /// For the game's first procedures: says on the launch screens that the game can't start, and why; each button ends
    /// the program. When an update is new, that is the reason, and the next start does without it.
    static void TellThatStartFailed(const std::string& why);

protected:
    virtual engine::Task<> Work() = 0;
    /// What the dialog says of a `NetworkError`, and of all others. As it is, that the start failed, and why.
    virtual std::shared_ptr<DialogParams> TellNetworkFailure(const std::string& why) const;
    virtual std::shared_ptr<DialogParams> TellFailure(const std::string& why) const;
    /// The same from where the game itself begins.
    static std::shared_ptr<DialogParams> GameFailed(const std::string& why);

    /// Runs another part of the procedure with the same care.
    engine::Task<> Guard(engine::Task<> work);
    bool HasFailed() const { return m_HasFailed; }

    /// All but the message are said in the player's language.
    static std::shared_ptr<DialogParams> QuitDialog(const std::string& title, std::string message,
                                                    const std::string& confirm, const std::string& cancel = "取消");
    /// Offers to start the program anew, too.
    static std::shared_ptr<DialogParams> StartAgainDialog(std::string message);
    /// Without launch screens nobody could answer: the program ends.
    static void OpenDialog(const std::shared_ptr<DialogParams>& dialog);

private:
    void Fail(const std::exception& why);
    static std::shared_ptr<DialogParams> StartFailed(const std::string& why);

    bool m_HasFailed = false;
};

}  // namespace boot

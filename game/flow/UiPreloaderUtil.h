#pragma once

#include <memory>
#include <queue>

#include "engine/core/Flow.h"
#include "runtime/forms/UIFormData.h"

namespace engine {
struct UIFormOpened;
struct UIFormOpenFailed;
}  // namespace engine

namespace game {

/// Opens forms one after the other and closes each again, so that they come at once when they are needed. Made for one
/// run; it must not end before its run has.
class UiPreloaderUtil : public engine::Tracked {
public:
    struct TaskData {
        runtime::EUIFormId Id{};
        runtime::UIFormDataPtr UIFormData;
    };
    using Queue = std::queue<TaskData>;

    bool IsPreloadDone = false;
    int Max = 0;    ///< forms of this run
    int Count = 0;  ///< those that are still to come

    void Run(std::unique_ptr<Queue> queue);

    /// Its flows end with it.
    engine::Scope& WhileAlive() { return m_Scope; }

private:
    void OpenUi();
    void OnOpenUIFormSuccess(const engine::Value& sender, const std::shared_ptr<engine::UIFormOpened>& event);
    void OnOpenUIFormFailure(const engine::Value& sender, const std::shared_ptr<engine::UIFormOpenFailed>& event);
    engine::Task<> CloseAndGoOn();
    void Finish();

    std::unique_ptr<Queue> _uiformQueue;
    runtime::EUIFormId _currentUiFormId{};
    int m_SerialId = 0;  ///< of its opening
    engine::Scope m_Scope;
};

}  // namespace game

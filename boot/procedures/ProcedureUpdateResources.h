#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "boot/procedures/BootProcedure.h"
#include "boot/updates/VersionInfo.h"
#include "engine/assets/VersionedFiles.h"
#include "engine/net/DownloadComponent.h"

namespace boot {

/// Fetches what is newer on the server than on this device: asks the player first, then shows how far it is.
class ProcedureUpdateResources : public BootProcedure {
public:
    void OnUpdate(const engine::FsmPtr& fsm, float elapsed, float realElapsed) override;
    void OnLeave(const engine::FsmPtr& fsm, bool isShutdown) override;

protected:
    engine::Task<> Work() override;
    std::shared_ptr<DialogParams> TellNetworkFailure(const std::string& why) const override;

private:
    /// A file that is being fetched.
    struct UpdateInfoData {
        std::string Name;
        std::int64_t Length;  ///< bytes so far
    };
    enum class UpdateStateType { Start, Change, Success, Failure };

    /// Goes on when the player agrees; else the program ends.
    engine::Task<> NoticeUpdate();
    /// Logs how the update of one kind ends.
    static engine::Task<> Tell(std::string kind, engine::FilesToUpdate needed, engine::Task<> update);

    void OnDownloadStart(const engine::Value& sender, const std::shared_ptr<engine::DownloadStarted>& event);
    void OnDownloadUpdate(const engine::Value& sender, const std::shared_ptr<engine::DownloadProgress>& event);
    void OnDownloadSuccess(const engine::Value& sender, const std::shared_ptr<engine::DownloadSucceeded>& event);
    void OnDownloadFailure(const engine::Value& sender, const std::shared_ptr<engine::DownloadFailed>& event);
    void OnUpdateCompleteOne(const std::string& name, std::int64_t length, UpdateStateType state);
    void RefreshProgress();

    std::vector<UpdateInfoData> m_UpdateInfoDatas;
    std::int64_t m_UpdateTotalZipLength = 0;
    double m_LastUpdateTime = 0;
};

}  // namespace boot

#pragma once

#include <string>

#include "boot/procedures/BootProcedure.h"
#include "boot/updates/VersionInfo.h"
#include "engine/assets/VersionedFiles.h"
#include "engine/net/DownloadComponent.h"

namespace boot {

/// Tags the download of a version file.
struct CheckData : engine::Shared {
    explicit CheckData(ResourcesType checkType) : CheckType(checkType) {}
    ResourcesType CheckType;
};

/// Fetches the newest version lists, and stops a program that is too old. Without a connection the lists at hand will
/// do.
class ProcedureCheckVersion : public BootProcedure {
public:
    /// Downloads of one version file after its first one, without a pause.
    static constexpr int MostRetries = 6;

protected:
    engine::Task<> Work() override;
    std::shared_ptr<DialogParams> TellNetworkFailure(const std::string& why) const override;

private:
    engine::Task<> CheckFiles(ResourcesType type, engine::VersionedFiles& files);
    engine::Task<> CheckResources();
    engine::Task<> UpdateResourceList(VersionInfo info);
    /// `path` is that on the server and below the folder of the downloaded files.
    engine::Task<> Download(ResourcesType type, std::string path, engine::DownloadCheck check);
    static void AskForNewGame();
};

}  // namespace boot

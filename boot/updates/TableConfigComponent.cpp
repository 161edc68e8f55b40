/*
 * Ties the list of the table files to the base class's steps of checking and updating. Parse turns
 * the XML into records and a version, which AreSame then compares, and the lookup by name works on
 * the list that is in force. The settings supply the list's path and the one group that is checked
 * and updated.
 */
#include "boot/updates/TableConfigComponent.h"

#include "boot/launch/ZorvSettingsUtils.h"
#include "boot/log/Logger.h"
#include "boot/util/FileUtils.h"
#include "engine/files/Files.h"

namespace boot {

std::string TableConfigComponent::ListPath() const {
    const auto& settings = ZorvSettingsUtils::ZorvGlobalSettings();
    return engine::Files::Join(settings.ConfigFolderName, settings.ConfigVersionFileName);
}

engine::Task<> TableConfigComponent::InitConfigVersion() {
    Logger::Debug("InitConfigVersion");
    return UsePackaged();
}

// This group is also what ConfigInfo::Group gives for its files, so the check and the update cover
// all the tables.
engine::FilesToUpdate TableConfigComponent::CheckConfigVersion() {
    return CheckFiles(ZorvSettingsUtils::ZorvGlobalSettings().BaseAssetsRootName);
}
engine::Task<> TableConfigComponent::UpdateConfigs() {
    return UpdateFiles(ZorvSettingsUtils::ZorvGlobalSettings().BaseAssetsRootName);
}

engine::VersionedFiles::List TableConfigComponent::Parse(const std::string& text) const {
    List list;
    // The call also fills in list.version, the only thing by which two of these lists are
    // compared.
    for (auto& [path, info] : FileUtils::AnalyConfigXml(FileUtils::BinToUtf8(text), list.version)) {
        list.files.push_back(info);
    }
    // A page that somebody else's server put in its place can be XML, too.
    if (list.files.empty()) throw engine::Error("The list of the tables is empty");
    return list;
}

std::shared_ptr<ConfigInfo> TableConfigComponent::FindConfigInfoByName(const std::string& configName) const {
    // Parse adds only ConfigInfo records, so the cast holds, and null stays null.
    return std::static_pointer_cast<ConfigInfo>(FindFile(configName));
}

}  // namespace boot

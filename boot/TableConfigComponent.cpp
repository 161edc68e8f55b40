#include "boot/TableConfigComponent.h"

#include "boot/Logger.h"
#include "boot/ZorvSettingsUtils.h"
#include "engine/files/Files.h"
#include "engine/files/Program.h"

namespace boot {

using engine::Files;

void TableConfigComponent::InitConfigVersion(OnInitConfigCompleteCallback complete) {
    Logger::Debug("InitConfigVersion");
    const auto& settings = ZorvSettingsUtils::ZorvGlobalSettings();
    const std::string folder = Files::Join(engine::Program::ReadOnlyFolder(), settings.ConfigFolderName);
    LoadBytesCallbacks callbacks;
    callbacks.success = [this, complete](const std::string&, const std::string& bytes, float, const engine::Value&) {
        m_OnlyReadConfigs = FileUtils::AnalyConfigXml(FileUtils::BinToUtf8(bytes), m_OnlyReadConfigVersion);
        if (complete) complete();
    };
    callbacks.failure = [complete](const std::string& uri, const std::string& error, const engine::Value&) {
        Logger::Error("The list of the tables can't be read: " + uri + ", " + error);
        if (complete) complete();
    };
    const engine::Scope::Use inside(WhileAlive());
    std::string uri = engine::Program::AddressOf(Files::Join(folder, settings.ConfigVersionFileName));
    engine::Detach(FileUtils::LoadBytesCo(std::move(uri), std::move(callbacks)));
}

std::shared_ptr<ConfigInfo> TableConfigComponent::FindConfigInfoByName(const std::string& configName) const {
    const auto found = m_OnlyReadConfigs.find(configName);
    return found == m_OnlyReadConfigs.end() ? nullptr : found->second;
}

std::string TableConfigComponent::PathOf(const ConfigInfo& info) {
    // The list can come from a server, so its names must not lead out of the folder.
    const std::string name = info.IsLoadReadOnly ? info.NameWithoutExtension + "." + info.HashCode + info.Extension
                                                 : info.NameWithoutExtension + info.Extension;
    if (!engine::IsSafeFileName(name)) throw engine::Error("'" + name + "' is no name for a table's file");
    const std::string root =
        info.IsLoadReadOnly ? engine::Program::ReadOnlyFolder() : engine::Program::PersistentFolder();
    const std::string folder = Files::Join(root, ZorvSettingsUtils::ZorvGlobalSettings().ConfigFolderName);
    return Files::Join(Files::Join(folder, "Datas"), name);
}

}  // namespace boot

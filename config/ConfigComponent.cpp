#include "config/ConfigComponent.h"

#include <fmt/format.h>

#include "boot/forms/UIExtension.h"
#include "boot/forms/UIInitRootForm.h"
#include "boot/launch/LaunchTexts.h"
#include "boot/launch/ZorvSettingsUtils.h"
#include "boot/log/Logger.h"
#include "boot/updates/TableConfigComponent.h"
#include "boot/util/ZorvLocalizationHelper.h"
#include "config/rows/TextRows.h"
#include "engine/data/Json.h"
#include "engine/files/Files.h"
#include "engine/files/Program.h"
#include "engine/net/HttpClient.h"
#include "engine/text/LocalizationComponent.h"

namespace config {

using boot::ConfigInfo;

namespace {

/// While the game is developed, the tables are those that were built last, whatever the launch knows of versions.
std::shared_ptr<ConfigInfo> FindBuilt(const std::string& name) {
    static boot::FileUtils::ConfigInfos built;
    if (built.empty()) {
        const auto& settings = boot::ZorvSettingsUtils::ZorvGlobalSettings();
        const std::string folder = engine::Files::Join(engine::Program::ReadOnlyFolder(), settings.ConfigFolderName);
        try {
            std::string version;
            built = boot::FileUtils::AnalyConfigXml(
                engine::Files::Read(engine::Files::Join(folder, settings.ConfigVersionFileName)), version);
        } catch (const engine::Error& error) {
            throw engine::Error(fmt::format(
                "请先执行菜单[ZorvTools/IOControls/Generate/GenerateConfig]生成Config表版本文件！,error: {0}",
                error.what()));
        }
    }
    const auto found = built.find(name);
    return found == built.end() ? nullptr : found->second;
}

struct Progress {
    std::string advice = boot::LaunchTexts::AnyAdvice();
    int count = 0;
};

/// The launch screens show how many of the tables are there.
engine::Task<ByteBuf> LoadAndCount(std::string file, std::shared_ptr<Progress> progress) {
    ByteBuf buf = co_await ConfigManager::ConfigLoader(file);
    ++progress->count;
    if (auto* screens = boot::UIExtension::ZorvUIInitRootForm()) {
        screens->OnRefreshLoadingProgress(progress->count, Tables::All().size(), progress->advice);
    }
    co_return buf;
}

}  // namespace

engine::Task<std::shared_ptr<Tables>> ConfigManager::LoadAllUserConfig() {
    const auto progress = std::make_shared<Progress>();
    return Tables::LoadAsync([progress](std::string file) { return LoadAndCount(std::move(file), progress); });
}

engine::Task<ByteBuf> ConfigManager::ConfigLoader(std::string file) {
    const std::string name = file + ".bytes";
    const bool isDeveloping = engine::Get<engine::ResourceComponent>().mode == engine::ResourceMode::Editor;
    const auto info =
        isDeveloping ? FindBuilt(name) : engine::Get<boot::TableConfigComponent>().FindConfigInfoByName(name);
    if (!info) throw engine::Error("the version list of the tables lacks " + name);
    const std::string path = engine::Program::AddressOf(info->LocalPath());
    boot::Logger::Debug<ConfigManager>("fileLoadPath:" + path);
    engine::HttpRequest request = engine::HttpRequest::Get(path);
    const engine::HttpAnswer answer = co_await engine::Ask(std::move(request));
    if (!answer.Ok()) throw engine::Error(path + ": " + answer.error);
    std::vector<std::uint8_t> bytes(answer.bytes.begin(), answer.bytes.end());
    co_return ByteBuf(std::move(bytes));
}

void ConfigComponent::Created() {
    m_ConfigManager = &Owner().GetOrAdd<ConfigManager>();
    engine::Get<engine::LocalizationComponent>().SetParser(&boot::ZorvLocalizationHelper::ParseData);
}

engine::Task<> ConfigComponent::LoadAllUserConfig() {
    Tables = co_await m_ConfigManager->LoadAllUserConfig();
    LocalizationParseData();
}

void ConfigComponent::LocalizationParseData() {
    engine::Get<engine::LocalizationComponent>().ParseData(LocalizationDocument(*Tables));
}

std::string LocalizationDocument(const Tables& tables) {
    engine::Json::Object english, chinese;
    std::unordered_map<int, std::string> known;
    for (const char* name : {"TbLanguage_Config", "TbLanguage_Config_Frontend", "TbLanguage_Config_Frontend_2",
                             "TbLanguage_Config_Name", "TbLanguage_Config_trigger", "TbLanguage_Config_trigger_effect",
                             "TbLanguage_Config_trigger_buff", "TbLanguage_Config_trigger_monster"}) {
        const TableBase& table = *tables.Find(name);
        for (std::size_t i = 0; i < table.Count(); ++i) {
            const auto& text = *static_cast<const LanguageRow*>(table.RowAt(i));
            if (const auto [other, isNew] = known.emplace(text.Id, name); !isNew) {
                throw engine::Error(fmt::format("the text {} is in {} and in {}", text.Id, other->second, name));
            }
            english.push_back({std::to_string(text.Id), text.English});
            chinese.push_back({std::to_string(text.Id), text.Schinese});
        }
    }
    engine::Json::Object languages;
    languages.push_back({"English", std::move(english)});
    languages.push_back({"ChineseSimplified", std::move(chinese)});
    return engine::Json(std::move(languages)).Write();
}

}  // namespace config

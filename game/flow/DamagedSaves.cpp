#include "game/flow/DamagedSaves.h"

#include <map>
#include <set>
#include <string>

#include <fmt/format.h>

#include "config/ConfigComponent.h"
#include "config/tables/TextTables.h"
#include "engine/text/LocalizationComponent.h"
#include "runtime/entry/GameEntry.h"
#include "runtime/forms/UIExtension.h"
#include "runtime/saves/LocalDataSaveUtil.h"

namespace game {

using engine::Language;
using runtime::GameEntry;

namespace {

constexpr int MessageId = 90151, NotesId = 90155;
constexpr const char* Settings = "SettingData";
const std::map<std::string, int> Names{
    {Settings, 90152}, {"GamePersistenceData", 90153}, {"PvpGamePersistenceData", 90154}};

std::string Text(int id, Language language) {
    const auto& row = GameEntry::Config().Tables->TbLanguage_Config->Get(id);
    return language == Language::English ? row.English : row.Schinese;
}

std::string Message(const std::set<int>& lost, Language language) {
    std::string names;
    for (const int id : lost) {
        if (!names.empty()) names += language == Language::English ? ", " : "、";
        names += Text(id, language);
    }
    return fmt::format(fmt::runtime(Text(MessageId, language)), names);
}

}  // namespace

void DamagedSaves::Tell() {
    std::set<int> lost;
    bool knowsLanguage = true;
    for (const std::string& key : runtime::LocalDataSaveUtil::TakeDamaged()) {
        const auto name = Names.find(key);
        lost.insert(name == Names.end() ? NotesId : name->second);
        knowsLanguage = knowsLanguage && key != Settings;
    }
    if (lost.empty()) return;
    // The player's language was lost with the settings.
    const std::string message =
        knowsLanguage ? Message(lost, GameEntry::Localization().Language)
                      : Message(lost, Language::ChineseSimplified) + "\n\n" + Message(lost, Language::English);
    runtime::UIExtension::OpenCommonDialog(message, nullptr, nullptr, false, 0, "", true, false);
}

}  // namespace game

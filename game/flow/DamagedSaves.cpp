/*
 * Tells the player, by name, which saved values were left out. Two sets of keys are taken, one of
 * damaged and one of unknown values, and each gets its own message. The keys become text ids, the
 * ids become names in the player's language, and the joined names are put into the message. When
 * that language itself was lost, the dialog says it in both.
 */
#include "game/flow/DamagedSaves.h"

#include <map>
#include <set>
#include <string>

#include <fmt/format.h>

#include "config/Tables.h"
#include "config/tables/TextTables.h"
#include "engine/text/LocalizationComponent.h"
#include "game/Game.h"
#include "game/data/DataContainer.h"
#include "runtime/entry/GameEntry.h"
#include "runtime/forms/UIExtension.h"
#include "runtime/saves/LocalDataSaveUtil.h"

namespace game {

using engine::Language;
using runtime::GameEntry;

namespace {

constexpr int DamagedId = 90151, UnknownId = 90162, NotesId = 90155;
constexpr const char *Settings = "SettingData", *ChosenLanguage = "SettingData.Language";
constexpr int Belongings = 90159, Deck = 90158, Handbook = 90161;

/// Of saves, and of parts of them.
const std::map<std::string, int> Names{{Settings, 90152},
                                       {"PvpGamePersistenceData", 90154},
                                       {"GamePersistenceData", 90153},
                                       {"GamePersistenceData.MainLinePersistenceData", 90156},
                                       {"GamePersistenceData.BattleRoleDataPersistenceData", 90157},
                                       {"GamePersistenceData.PokerPersistenceData", Deck},
                                       {"GamePersistenceData.ComposePokerPersistenceData", Deck},
                                       {"GamePersistenceData.RemainsPersistenceData", Belongings},
                                       {"GamePersistenceData.PotionPersistenceData", Belongings},
                                       {"GamePersistenceData.ItemConfigPersistenceData", Belongings},
                                       {"GamePersistenceData.RoleSkillPersistenceData", Belongings},
                                       {"GamePersistenceData.BossSkillPersistenceData", Belongings},
                                       {"GamePersistenceData.GameBuffPersistenceData", Belongings},
                                       {"GamePersistenceData.HeroPersistenceData", 90160},
                                       {"GamePersistenceData.HandbookUnlockPersistenceData", Handbook},
                                       {"GamePersistenceData.CardSetUnlockPersistenceData", Handbook}};

// Tries the whole key, then the part before the first dot. An unlisted "GamePersistenceData.X"
// becomes 90153, the name of the whole save; "X.Y", of which neither is listed, becomes NotesId. A
// key without a dot is simply looked up twice.
int NameOf(const std::string& lost) {
    auto name = Names.find(lost);
    if (name == Names.end()) name = Names.find(lost.substr(0, lost.find('.')));
    return name == Names.end() ? NotesId : name->second;
}

// Every language other than English gets the Chinese text.
std::string Text(int id, Language language) {
    const auto& row = Tables().TbLanguage_Config->Get(id);
    return language == Language::English ? row.English : row.Schinese;
}

// The message comes from the table, so its format is known only at run time. Names follow the
// order of their ids: 90158 comes before 90159, with a separator between them but none at the
// ends.
std::string Message(int messageId, const std::set<int>& parts, Language language) {
    std::string names;
    for (const int id : parts) {
        if (!names.empty()) names += language == Language::English ? ", " : "、";
        names += Text(id, language);
    }
    return fmt::format(fmt::runtime(Text(messageId, language)), names);
}

void Tell(int messageId, const std::set<std::string>& keys) {
    if (keys.empty()) return;
    // A set, because several keys share a name: both keys that map to Deck put 90158 in once.
    std::set<int> parts;
    for (const std::string& key : keys) parts.insert(NameOf(key));
    const auto message = [&](Language language) { return Message(messageId, parts, language); };
    // The player's language was lost with the settings.
    const bool knowsLanguage = !keys.contains(Settings) && !keys.contains(ChosenLanguage);
    runtime::UIExtension::OpenCommonDialog(
        knowsLanguage ? message(GameEntry::Localization().Language)
                      : message(Language::ChineseSimplified) + "\n\n" + message(Language::English),
        nullptr, nullptr, false, 0, "", true, false);
}

}  // namespace

// `game::` is needed, as the bare name would find this method and not the function above. If both
// sets hold something, two dialogs are opened.
void DamagedSaves::Tell() {
    game::Tell(DamagedId, runtime::LocalDataSaveUtil::TakeDamaged());
    game::Tell(UnknownId, Run().TakeUnknown());
}

}  // namespace game

#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "config/rows/BuffRows.h"
#include "game/base/AttributeAmounts.h"
#include "game/util/tips/TipPlaceholders.h"

/// What abilities, buffs, relics and potions do, in the player's words: their texts from the tables with everything in
/// braces filled in. All numbers come from the rows, none from a duel.
///
/// Missing rows leave a gap in the text and a line in the log.
namespace game::InteractableTipHandle {

/// How a word stands out. The panel of the tips has these colours' twins for paper.
enum class EHoverTipColor { None, PrimaryTitle, SkillTitle, KeyWord, Bracket, Trigger, Blue, Red };
std::string FormatHoverTip(const std::string& des, EHoverTipColor color);

/// Between the parts of a list, in the player's language.
std::string_view Comma();

/// Something in a text that is explained beside it: a word, a buff, or a card to look at.
struct HoverTipBuffOrEffectDataReturn {
    std::string BuffName{}, BuffDes{};
    int RenderCardId = 0;
};
using Explanations = std::vector<HoverTipBuffOrEffectDataReturn>;

struct HoverTipAllDataReturn {
    std::string PrimaryDes;
    Explanations Secondary;
};
/// An ability, by what its row has.
HoverTipAllDataReturn SkillDesc(int descId, int triggerId, const std::vector<int>& buffs,
                                const std::vector<int>& effects = {});

struct HoverTipBuffDataReturn {
    std::string BuffName, BuffDes;
    Explanations Secondary;
};
/// A buff in play tells how much it has `changed`; else its row says how much it will. What depends on the duel is an
/// X.
HoverTipBuffDataReturn BuffDesc(int buffId, const AttributeAmounts& changed = {});

struct HoverTipRemainsOrPotionDataReturn {
    std::string PrimaryDes;
    /// Each ability that the text has taken in, and their names.
    std::vector<HoverTipAllDataReturn> AllData;
    std::string ExtraCardDes;
    /// What the words of its own text mean.
    Explanations Secondary;
};
/// A relic or a potion with these abilities.
HoverTipRemainsOrPotionDataReturn RemainsOrPotions(int descId, const std::vector<int>& skillIds);

/// The moment of a trigger; empty when there is none.
std::string OnGetTrigger(int triggerId);
/// The creature of a card; empty when there is none.
std::string OnGetCard(int cardId);
/// What a buff changes, "+2 attack, +1 HP".
std::string OnGetAttributes(const config::BuffData_Config& buff, const AttributeAmounts& changed = {});
/// An amount as that attribute shows it.
std::string Format(const config::Attribute_Config* attr, float value);
/// Empty for 0.
std::string Localization(int descId);

/// The text with the words of `TbKeyWord` in place of their braces: a name or, if allowed, an icon for two braces, its
/// meaning for one. `found` gets each word once.
std::string ReplaceKeyWord(const std::string& descStr, std::vector<ExtractorKeyWordData>& found, bool isNotReadIconId);
/// Explains the words that stood in two braces, and fills those in all explanations.
void AddKeyWordSecondary(const std::vector<ExtractorKeyWordData>& keyWords, Explanations& secondary);

}  // namespace game::InteractableTipHandle

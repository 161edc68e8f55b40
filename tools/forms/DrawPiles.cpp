#include "tools/forms/DrawPiles.h"

#include "config/Tables.h"
#include "config/tables/CardTables.h"
#include "engine/data/Text.h"
#include "engine/text/LocalizationComponent.h"
#include "game/Game.h"
#include "game/duel/cards/PokerManager.h"
#include "runtime/entry/GameEntry.h"
#include "runtime/forms/UIExtension.h"

namespace tools {

using runtime::GameEntry;

game::PokerPile* DrawPileOf(game::CampType camp) {
    const auto* piles = game::Cards().GetPokerPileInfo(camp);
    return piles ? piles->DrawPile.get() : nullptr;
}

std::optional<std::vector<int>> TypedCards(const std::string& text) {
    std::vector<int> ids;
    for (std::size_t begin = 0; begin <= text.size();) {
        const std::size_t end = std::min(text.find(',', begin), text.size());
        const std::string word = text.substr(begin, end - begin);
        const auto id = engine::ReadNumber<int>(engine::Trimmed(word));
        if (!id || !game::Tables().TbCard->GetOrDefault(*id)) {
            runtime::UIExtension::OpenTips(GameEntry::Localization().GetFormatStr("95423", {word}), true);
            return {};
        }
        ids.push_back(*id);
        begin = end + 1;
    }
    return ids;
}

}  // namespace tools

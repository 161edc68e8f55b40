#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "engine/core/Value.h"
#include "engine/data/Enum.h"
#include "game/data/records/RunRecords.h"
#include "game/duel/cards/Poker.h"

namespace game {

ENUM(ECommonPokerSelectType, None, Remove);

/// What the form that shows the deck, `EUIFormId::UICommonPokerSelectForm`, is opened with: to look at cards, or to
/// pick some.
class CommonPokerSelectFormData : public engine::Shared {
public:
    /// Cards to choose from, in entries of the deck.
    std::vector<PokerLocalizationData> PlayerPokerData;
    /// So many have to be picked; when cards are removed, up to so many. 0: they are only shown.
    int SelectCount = 1;
    bool IsShowConfirmBtn = true;
    /// There is no way back without a choice.
    bool IsMust = false;
    /// The number of its title's text.
    int TitleId = 0;
    std::function<void(const Pokers& chosen)> OnConfirmAction;
    bool ExceptAce = false;
    /// The form stays a moment after the choice.
    bool NeedDelayClose = true;
    ECommonPokerSelectType CommonPokerSelectType{};
    /// Offers only cards for which it is true.
    std::function<bool(const Poker&)> PredicatePoker;
    /// Other than 0 when cards are removed for gold. The form shows how much then, as `Trade::CutPrice` says.
    int OriginalPrice = 0;

    CommonPokerSelectFormData(std::vector<PokerLocalizationData> playerPokerData, int selectCount, int titleId,
                              std::function<void(const Pokers&)> onConfirmAction = nullptr, bool exceptAce = false,
                              bool needDelayClose = true, int originalPrice = 0)
        : PlayerPokerData(std::move(playerPokerData)),
          SelectCount(selectCount),
          TitleId(titleId),
          OnConfirmAction(std::move(onConfirmAction)),
          ExceptAce(exceptAce),
          NeedDelayClose(needDelayClose),
          OriginalPrice(originalPrice) {}
    void HideConfirmBtn() { IsShowConfirmBtn = false; }

    static std::shared_ptr<CommonPokerSelectFormData> ToLookAt(std::vector<PokerLocalizationData> deck) {
        constexpr int YourDeck = 30005;
        auto data = std::make_shared<CommonPokerSelectFormData>(std::move(deck), 0, YourDeck);
        data->HideConfirmBtn();
        return data;
    }
};

}  // namespace game

#include "game/util/UtilsExtension.h"

#include <functional>
#include <optional>

#include "boot/log/Logger.h"
#include "config/rows/ItemRows.h"
#include "engine/core/Application.h"
#include "engine/text/LocalizationComponent.h"
#include "engine/ui/Ui.h"
#include "game/Game.h"
#include "game/data/run/MainLineData.h"
#include "game/road/Trade.h"
#include "runtime/constants/BusinessConstants.h"
#include "runtime/entry/GameEntry.h"
#include "runtime/forms/UIExtension.h"

namespace game {

using runtime::EUIFormId;

namespace {

std::string TextOr(const char* key, const char* otherwise) {
    const auto& texts = runtime::GameEntry::Localization();
    return texts.HasRawString(key) ? texts.GetString(key) : otherwise;
}

/// Its goods are there before he sees it.
std::optional<EUIFormId> ShopForm() {
    const config::Shop_Config* shop = Way().CurrentShopConfig();
    if (!shop) return std::nullopt;
    if (shop->SoldItem != 1) return EUIFormId::UICardRemoveOrComposeForm;
    Trade::Wares();
    return EUIFormId::UIShopForm;
}

/// Looks once a frame whether it holds, for so many seconds of game time.
engine::Task<> WaitFor(std::function<bool()> condition, float seconds) {
    const engine::Clock& clock = engine::Application::The().Clock();
    const double start = clock.Time();
    while (!condition()) {
        if (clock.Time() - start > seconds) {
            boot::Logger::Warning("Animation timeout.");
            co_return;
        }
        co_await engine::NextFrame();
    }
}

}  // namespace

std::string UtilsExtension::GetTypeName(config::ItemType itemType) {
    switch (itemType) {
        case config::ItemType::Potion:
            return TextOr(runtime::BusinessConstants::Localization_Potion, "Potion");
        case config::ItemType::Remains:
            return TextOr(runtime::BusinessConstants::Localization_Remains, "Remains");
        case config::ItemType::Card:
            return TextOr(runtime::BusinessConstants::Localization_Card, "Card");
        default:
            return "??";
    }
}

engine::Vector3 UtilsExtension::UIConvertMainCameraWorldPos(const engine::Object& tf) {
    auto& ui = engine::Get<engine::Ui>();
    const engine::Camera* stage = ui.MainCamera();
    if (!stage) return {};
    const engine::Vector2 place = ui.ToScreen(tf, {});
    return stage->ToWorld({place.x, place.y, -stage->View().place.z});  // as deep as the stage
}

int UtilsExtension::OpenShop() {
    const auto form = ShopForm();
    return form ? runtime::UIExtension::OpenUI(*form) : -1;
}

engine::Task<> UtilsExtension::OpenShopAsync() {
    if (const auto form = ShopForm()) co_await runtime::UIExtension::OpenUIAsync<boot::UIBaseForm>(*form);
}

engine::Task<> UtilsExtension::WaitForAnimationToFinish(engine::Ref<engine::Animator> animator, std::string stateName,
                                                        float endProgress, float timeout) {
    if (!animator) co_return;
    if (!animator->InTransition()) animator->Play(stateName);
    std::function<bool()> begun = [&] {
        return !animator || (!animator->InTransition() && animator->Current().name == stateName);
    };
    co_await WaitFor(std::move(begun), 1);
    std::function<bool()> seen = [&] { return !animator || animator->Current().normalizedTime >= endProgress; };
    co_await WaitFor(std::move(seen), timeout);
}

}  // namespace game

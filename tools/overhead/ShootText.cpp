/*
 * Turns requests for floating texts into objects over things of the world and moves them until
 * they have faded. A request enters through `CreatShootText` and waits in the queue; `Release`
 * takes out at most one a frame and `Make` builds it from the loaded templates. From then on
 * `Step` places, scales and fades it, until `Release` finds it moving and transparent and destroys
 * it. `Load` has to finish before anything leaves the queue, though requests are accepted earlier.
 */
#include "tools/overhead/ShootText.h"

#include <algorithm>

#include "boot/log/Logger.h"
#include "engine/core/Application.h"
#include "engine/data/Text.h"
#include "engine/ui/Label.h"
#include "engine/ui/Parts.h"
#include "engine/ui/Picture.h"
#include "runtime/assets/ResourceComponentExtension.h"
#include "runtime/assets/SpriteCollectionComponent.h"
#include "runtime/constants/AssetUtility.h"
#include "runtime/constants/BusinessConstants.h"
#include "runtime/entry/GameEntry.h"
#include "runtime/forms/UIExtension.h"
#include "runtime/scene/CameraComponent.h"
#include "tools/overhead/Followers.h"

namespace tools {

using boot::Logger;
using engine::Vector2;
using engine::Vector3;
using runtime::AssetUtility;
using runtime::GameEntry;

// Fields for the pace and the parabola's curve are not listed, so they keep the header's values
// unless code sets them.
static const engine::Part<ShootText> Known("ShootText", [](auto& part) {
    part("textAnimationType", &ShootText::textAnimationType)("textMoveType", &ShootText::textMoveType);
    part("textShowComponentType", &ShootText::textShowComponentType)("delayMoveTime", &ShootText::delayMoveTime);
    part("initializedVerticalPositionOffset", &ShootText::initializedVerticalPositionOffset);
    part("initializedHorizontalPositionOffset", &ShootText::initializedHorizontalPositionOffset);
    part("verticalMoveSpeed", &ShootText::verticalMoveSpeed)("horizontalMoveSpeed", &ShootText::horizontalMoveSpeed);
    part("moveLifeTime", &ShootText::moveLifeTime)("shootTextScaleFactor", &ShootText::shootTextScaleFactor);
});

namespace {

/// Which way each move goes, right and up positive.
Vector2 WayOf(TextMoveType move) {
    switch (move) {
        case TextMoveType::None:
            return {};
        case TextMoveType::Up:
            return {0, 1};
        case TextMoveType::Down:
            return {0, -1};
        case TextMoveType::Left:
            return {-1, 0};
        case TextMoveType::Right:
            return {1, 0};
        case TextMoveType::LeftDown:
            return {-1, -1};
        case TextMoveType::RightDown:
            return {1, -1};
        case TextMoveType::LeftUp:
        // A parabola shares the way of its diagonal; `Move` adds the bend. Diagonals are not
        // normalised, as each axis has its own speed.
        case TextMoveType::LeftParabola:
            return {-1, 1};
        case TextMoveType::RightUp:
        case TextMoveType::RightParabola:
            return {1, 1};
    }
    return {};
}

/// The picture of a character, "a/+".
void ShowCharacter(engine::Picture& image, const std::string& character) {
    const std::string group = runtime::BusinessConstants::AssetGroupName::BusinessAssets;
    runtime::SetSpriteExtensions::SetSpriteAsync(image, AssetUtility::UI::GetSpriteCollectionPath(group, "shoottext"),
                                                 AssetUtility::UI::GetSpritePath(group, "a/" + character, "png"));
}

}  // namespace

void ShootText::Started() {
    // The fade is fixed here: a later change of `moveLifeTime` leaves this curve as it is, while
    // `Move` reads the new value for the parabola.
    shootTextCure = engine::Curve({{0, 1}, {moveLifeTime, 0}});
    updateCreatTime = updateCreatTempTime = updateCreatDefualtTime;
    m_ShootTextRoot = &runtime::UIExtension::GetShootTextRoot<ShootTextRoot>();
    const engine::Scope::Use inside(WhileAlive());
    Detach(Load());
}

engine::Task<> ShootText::Load() {
    const auto load = [](const char* name) {
        return runtime::ResourceComponentExtension::LoadAssetAsync<engine::Template>(
            GameEntry::Resource(), AssetUtility::UI::GetUIPrefabAsset(std::string("UIShootText/") + name));
    };
    const auto text = load("Text_ShootText"), image = load("Image_ShootText"), item = load("ShootText_Pure");
    shootTextComponentPrefabs[TextShowComponentType::Text] = co_await text;
    shootTextComponentPrefabs[TextShowComponentType::Image] = co_await image;
    // Assigned last on purpose of order: `CanInstanceShootText` is also asked while loading, and
    // its `all_of` is true for an empty map, so this pointer is what shows that the others have
    // arrived.
    shootTextPrefab = co_await item;
}

void ShootText::CreatShootText(const std::string& content, engine::Object& targetTranform) {
    CreatShootText(content, textAnimationType, textMoveType, delayMoveTime, initializedVerticalPositionOffset,
                   initializedHorizontalPositionOffset, textShowComponentType, targetTranform);
}

void ShootText::CreatShootText(const std::string& content, TextAnimationType animationType, TextMoveType moveType,
                               float delay, float verticalPositionOffset, float horizontalPositionOffset,
                               TextShowComponentType showComponentType, engine::Object& tempTransform) {
    // The order is that of the fields in `ShootTextInfo`. Vertical comes before horizontal, and as
    // both are floats, a swap would still compile.
    CreatShootText({content, animationType, moveType, delay, &tempTransform, verticalPositionOffset,
                    horizontalPositionOffset, showComponentType});
}

void ShootText::CreatShootText(ShootTextInfo info) {
    // Counts only waiting requests, not texts on the screen: with 20 waiting, the next one is
    // refused.
    if (IsAllowAddShootText()) {
        waitShootTextGroup.push(std::move(info));
    } else {
        Logger::Debug("数量过多不能添加!!!");
    }
}

bool ShootText::CanInstanceShootText() const {
    return shootTextPrefab &&
           std::ranges::all_of(shootTextComponentPrefabs, [](const auto& one) { return one.second != nullptr; });
}

void ShootText::ClearShootText() {
    // The list is emptied before the objects are destroyed, so nothing can meet a half-cleared
    // one. Waiting requests stay in the queue.
    for (const auto& item : std::exchange(handleShootTextGroup, {})) {
        if (item) item->Owner().Destroy();
    }
}

void ShootText::Step() {
    const engine::Camera* eye = GameEntry::Camera().CurUseCamera();
    std::erase(handleShootTextGroup, nullptr);
    // Iterates over a copy, so that a change to the member list cannot invalidate the loop.
    const auto shown = handleShootTextGroup;
    for (const auto& item : shown) {
        // Without its thing or a camera a text cannot be placed. Alpha 0 together with `isMove` is
        // what `Release` looks for, so it is removed in this same frame.
        if (!item->cacheTranform || !eye) {
            item->ChangeAlpha(0);
            item->isMove = true;
            continue;
        }
        const engine::View view = eye->View();
        const Heights heights = HeightsOf(*item->cacheTranform);
        // The offsets are added before the projection, which makes them world units: they shrink
        // on the screen with distance.
        const Vector2 anchor = view.ToViewport(heights.top + Vector3{item->initializedHorizontalPositionOffset,
                                                                     item->initializedVerticalPositionOffset, 0});
        item->Area().SetAnchors(anchor, anchor);
        item->Area().SetAnchoredPosition(
            Vector2{static_cast<float>(item->xMoveOffeset), static_cast<float>(item->yMoveOffeset)} + anchor);
        if (engine::Application::The().Clock().Time() >= item->delayMoveTime) item->isMove = true;
        // The thing's height in pixels sets the size: at 100 pixels the scale is 0.6 by default,
        // at 50 it is 0.3.
        const float height = view.ToScreen(heights.top).y - view.ToScreen(heights.bottom).y;
        item->ChangeScale(height / 100 * shootTextScaleFactor);
        if (item->isMove) {
            Move(*item, height);
        } else {
            item->ChangeAlpha(1);
        }
    }
    // Comes before `Release`, which may take the new interval in the same frame.
    SetPace();
    if (CanInstanceShootText()) Release();
}

void ShootText::Move(ShootTextItem& item, float height) const {
    const float delta = engine::Application::The().Clock().Delta();
    const Vector2 way = WayOf(item.moveType);
    // Drift is in pixels and grows with the thing's height: a height of 100, a frame of 0.02 s and
    // a speed of 10 give 20 pixels.
    item.xMoveOffeset += way.x * height * delta * horizontalMoveSpeed;
    item.yMoveOffeset += way.y * height * delta * verticalMoveSpeed;
    if (item.moveType == TextMoveType::LeftParabola || item.moveType == TextMoveType::RightParabola) {
        // The curve is read by the share of the lifetime: with `moveLifeTime` 2 it gives 1 at the
        // start, 0 after one second and -1 at the end.
        item.yMoveOffeset += shootParabolaCure.At(static_cast<float>(item.fadeCurveTime) / moveLifeTime);
    }
    // This clock runs only while the text moves, so the delay is extra: 0.3 s of waiting and 2 s
    // of fading make 2.3 s.
    item.fadeCurveTime += delta;
    item.ChangeAlpha(shootTextCure.At(static_cast<float>(item.fadeCurveTime)));
}

/// From some waiting requests on, the pace grows with each frame.
void ShootText::SetPace() {
    if (waitShootTextGroup.size() >= accelerateThresholdValue) {
        // With the defaults, ten or more waiting take the interval from 0.2 to 0.1 to 0.05 in
        // successive frames; below ten it is 0.2 again at once.
        updateCreatTime /= accelerateFactor;
    } else {
        updateCreatTime = updateCreatDefualtTime;
    }
}

void ShootText::Release() {
    updateCreatTempTime -= engine::Application::The().Clock().Delta();
    // The timer restarts even when the queue is empty, so a request after a quiet spell may still
    // wait for the rest of an interval.
    if (updateCreatTempTime <= 0) {
        updateCreatTempTime = updateCreatTime;
        if (!waitShootTextGroup.empty()) {
            // A copy, because `pop` destroys the element that `front` refers to.
            const ShootTextInfo next = waitShootTextGroup.front();
            waitShootTextGroup.pop();
            Make(next);
        }
    }
    std::erase_if(handleShootTextGroup, [](const engine::Ref<ShootTextItem>& item) {
        // `isMove` keeps a text that was made just above, whatever its opacity, until its delay is
        // over.
        const bool hasFaded = item->isMove && item->Alpha() <= 0;
        if (hasFaded) item->Owner().Destroy();
        return hasFaded;
    });
}

void ShootText::Make(const ShootTextInfo& info) {
    // The request has already left the queue, so it is lost here.
    if (!m_ShootTextRoot) {
        Logger::Error("ShootTextRoot丢失");
        return;
    }
    engine::Object& item = shootTextPrefab->Make(&m_ShootTextRoot->Owner());
    // `Step` gets here only after `CanInstanceShootText`, so both templates are there.
    const engine::Template& element = *shootTextComponentPrefabs[info.textShowComponentType];
    if (info.textShowComponentType == TextShowComponentType::Text) {
        element.Make(&item).GetInChildren<engine::Label>()->SetText(info.content);
    } else {
        // Goes by characters, not bytes: "+12" makes three pictures, for "a/+", "a/1" and "a/2".
        for (const char32_t character : engine::ToCharacters(info.content)) {
            ShowCharacter(*element.Make(&item).Get<engine::Picture>(), engine::ToUtf8({&character, 1}));
        }
    }
    // Has to follow the contents, since `SetInfo` records the children and their sizes; one added
    // later would not be scaled.
    auto& shown = item.Add<ShootTextItem>();
    shown.SetInfo(info);
    handleShootTextGroup.emplace_back(&shown);
}

}  // namespace tools

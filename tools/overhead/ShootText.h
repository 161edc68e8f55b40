#pragma once

#include <map>
#include <memory>
#include <queue>
#include <string>
#include <vector>

#include "engine/core/Flow.h"
#include "engine/motion/Curve.h"
#include "engine/ui/Layouts.h"
#include "tools/overhead/ShootTextItem.h"
#include "tools/overhead/ShootTextRoot.h"

namespace tools {

/// Texts such as "+12345" that rise over things of the world, one after the other.
///
/// Requests wait in a queue and are shown at a steady pace, faster when many wait; when too many do, further ones are
/// refused with a log line. The game's own numbers are `game::DamageNumberManager`'s.
class ShootText : public engine::Component {
public:
    // How texts look and move unless a request says otherwise
    TextAnimationType textAnimationType = TextAnimationType::Normal;
    TextMoveType textMoveType = TextMoveType::Up;
    TextShowComponentType textShowComponentType = TextShowComponentType::Text;
    float delayMoveTime = 0.3f;                                                               ///< seconds
    float initializedVerticalPositionOffset = 0.8f, initializedHorizontalPositionOffset = 0;  ///< world units

    // How all of them move: speeds are in heights of their thing a second
    float verticalMoveSpeed = 0, horizontalMoveSpeed = 10;
    float moveLifeTime = 2;             ///< seconds until a moving text has faded
    float shootTextScaleFactor = 0.6f;  ///< their size for a thing that is 100 pixels high
    engine::Curve shootParabolaCure = engine::Curve::Through({{0, 1}, {0.5f, 0}, {1, -1}});

    // The pace
    std::size_t MaxWaitCount = 20, accelerateThresholdValue = 10;
    float accelerateFactor = 2, updateCreatDefualtTime = 0.2f;

    void CreatShootText(const std::string& content, engine::Object& targetTranform);
    void CreatShootText(const std::string& content, TextAnimationType animationType, TextMoveType moveType, float delay,
                        float verticalPositionOffset, float horizontalPositionOffset,
                        TextShowComponentType showComponentType, engine::Object& tempTransform);
    void CreatShootText(ShootTextInfo info);

    bool IsAllowAddShootText() const { return waitShootTextGroup.size() < MaxWaitCount; }
    /// What texts are made from has been loaded.
    bool CanInstanceShootText() const;
    void ClearShootText();
    const std::vector<engine::Ref<ShootTextItem>>& Shown() const { return handleShootTextGroup; }
    std::size_t Waiting() const { return waitShootTextGroup.size(); }

    void Started() override;
    void Step() override;
    void Destroyed() override { ClearShootText(); }

private:
    engine::Task<> Load();
    void Move(ShootTextItem& item, float height) const;
    void SetPace();
    void Release();
    void Make(const ShootTextInfo& info);

    std::shared_ptr<engine::Template> shootTextPrefab;
    std::map<TextShowComponentType, std::shared_ptr<engine::Template>> shootTextComponentPrefabs;
    std::vector<engine::Ref<ShootTextItem>> handleShootTextGroup;
    std::queue<ShootTextInfo> waitShootTextGroup;
    engine::Ref<ShootTextRoot> m_ShootTextRoot;
    engine::Curve shootTextCure;
    float updateCreatTime = 0, updateCreatTempTime = 0;
};

}  // namespace tools

#pragma once

#include "game/flow/scenes/TransitionScene.h"

namespace game {

/// The opening of a run: the hero walks in, Boss Dang has a word with him, and the road begins. It can be skipped at
/// any moment, to his last words.
class CharacterTransitionScene : public HeroOnTheWay {
public:
    engine::Ref<engine::Object> Player, playerTargetTf;   ///< the hero, and where he stops
    engine::Ref<engine::Object> npcStartTf, npcTargetTf;  ///< where the other one comes in and stops

    void Skip();

    void Started() override;

private:
    engine::Task<> Play();
    engine::Task<> LoadChat();
    engine::Task<> SkipToEndOfTimeline();
    engine::Task<> SpawnBoss(const engine::Object& from);
    void Finish();

    bool _isSkip = false;
    engine::Task<> m_Boss;  ///< on his way, or there
};

}  // namespace game

/*
 * Turns the events of a figure's clips into sounds. Created finds out once which side the owner is
 * on; OnClipEvent looks the name up in the table and lets PlaySound choose by that side.
 */
#include "game/battle/effects/AnimatorTriggerEvent.h"

#include "engine/ui/Parts.h"
#include "game/battle/stage/StageRoles.h"
#include "runtime/sound/SoundManager.h"

namespace game {

namespace {

// A clip may call a sound by either name: "dead" and "stand001audiobreak" both play 30029 for the
// player and 30036 for the enemy.
struct ClipSound {
    const char *event, *longEvent;
    int player, enemy;
};
constexpr ClipSound Sounds[] = {{"birth", "stand001audiobirth", 30028, 30035},
                                {"dead", "stand001audiobreak", 30029, 30036},
                                {"vsstar", "stand001audiovsstar", 30031, 30038},
                                {"attack", "stand001audioattack", 30027, 30034}};
constexpr int HardBreak = 30032;

}  // namespace

// Null if there are fewer than five objects above.
engine::Object* AnimatorTriggerEvent::OwnerOfFigure() const {
    engine::Object* at = &Owner();
    for (int i = 0; i < 5 && at; ++i) at = at->Parent();
    return at;
}

// The figure must already hang below its owner. Without a role up there the side stays None and
// PlaySound is silent.
void AnimatorTriggerEvent::Created() {
    const engine::Object* owner = OwnerOfFigure();
    const auto* character = owner ? owner->Get<CharacterRole>() : nullptr;
    const CampType camp = character ? character->CharacterCamp() : CampType::None;
    if (camp == CampType::Player || camp == CampType::Enemy) _campType = camp;
}

void AnimatorTriggerEvent::PlaySound(int playerSoundId, int enemySoundId) {
    const int sound = _campType == CampType::Player ? playerSoundId : _campType == CampType::Enemy ? enemySoundId : 0;
    if (sound != 0) runtime::SoundManager::PlaySound(sound);
}

void AnimatorTriggerEvent::OnClipEvent(const std::string& name) {
    // The same for both sides, and heard even if the side is None. Names are compared whole, so
    // this one doesn't match "stand001audiobreak" in the table.
    if (name == "stand001audiobreakstr") {
        runtime::SoundManager::PlaySound(HardBreak);
        return;
    }
    for (const ClipSound& sound : Sounds) {
        if (name == sound.event || name == sound.longEvent) PlaySound(sound.player, sound.enemy);
    }
}

static const engine::PlainParts<AnimatorTriggerEvent> Known;

}  // namespace game

#include "game/battle/effects/AnimatorTriggerEvent.h"

#include "engine/core/Application.h"
#include "engine/text/LocalizationComponent.h"
#include "engine/ui/Parts.h"
#include "engine/ui/Pointers.h"
#include "engine/ui/Ui.h"
#include "engine/window/Input.h"
#include "game/battle/stage/StageRoles.h"
#include "runtime/constants/BusinessConstants.h"
#include "runtime/entry/CustomGameEntry.h"
#include "runtime/entry/GameEntry.h"
#include "runtime/sound/SoundManager.h"
#include "ui/toolkit/tips/HoverTipViewManage.h"

namespace game {

using runtime::CustomGameEntry;
using toolkit::HoverTipViewManage;

namespace {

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

engine::Object* AnimatorTriggerEvent::OwnerOfFigure() const {
    engine::Object* at = &Owner();
    for (int i = 0; i < 5 && at; ++i) at = at->Parent();
    return at;
}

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
    if (name == "stand001audiobreakstr") {
        runtime::SoundManager::PlaySound(HardBreak);
        return;
    }
    for (const ClipSound& sound : Sounds) {
        if (name == sound.event || name == sound.longEvent) PlaySound(sound.player, sound.enemy);
    }
}

bool AnimatorTriggerEvent::IsPointerOverUI() {
    const auto hit = engine::Get<engine::Ui>().TopAt(engine::Get<engine::Input>().Pointer());
    return hit.graphic && !hit.inWorld;
}

void AnimatorTriggerEvent::OnPointerEnter(engine::PointerEvent& event) {
    if (_campType == CampType::None || IsPointerOverUI()) return;
    if (engine::Get<engine::Pointers>().Dragged(event.pointer)) return;
    const auto& texts = runtime::GameEntry::Localization();
    CustomGameEntry::Get<HoverTipViewManage>().CreateHoverTipMainCamera(
        Owner(), texts.GetString(runtime::BusinessConstants::Localization_Phantom_Title),
        texts.GetString(runtime::BusinessConstants::Localization_Phantom_Des), 100);
}

void AnimatorTriggerEvent::OnPointerExit(engine::PointerEvent&) {
    CustomGameEntry::Get<HoverTipViewManage>().HideTip();
}

static const engine::PlainParts<AnimatorTriggerEvent> Known;

}  // namespace game

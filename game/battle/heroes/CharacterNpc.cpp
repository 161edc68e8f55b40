#include "game/battle/heroes/CharacterNpc.h"

#include "game/battle/behaviours/MoveToPointBehaviour.h"

namespace game {

void CharacterNpc::OnShow(const engine::Value& userData) {
    Character::OnShow(userData);
    const auto* data = dynamic_cast<const CharacterNpcData*>(Data());
    if (data) Owner().SetScale({data->Scale, data->Scale, data->Scale});
}

void CharacterNpc::Arrived() {
    const auto* data = dynamic_cast<const CharacterNpcData*>(Data());
    if (data) Detach(Find<MoveToPointBehaviour>()->MoveToWithAnimation(data->EndPos, 1.2f, false));
}

}  // namespace game

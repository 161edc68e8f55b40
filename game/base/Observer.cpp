#include "game/base/Observer.h"

namespace game {

using engine::NameOf;
namespace {

CampType CampOf(BuffOrSKillOwnerType ownerType) {
    using enum BuffOrSKillOwnerType;
    switch (ownerType) {
        case Player:
        case Remains:
        case PlayerPoker:
        case PlayerSoldier:
            return CampType::Player;
        case Enemy:
        case EnemyPoker:
        case EnemySoldier:
            return CampType::Enemy;
    }
    return CampType::None;
}

}  // namespace

SkillOwner::SkillOwner(BuffOrSKillOwnerType ownerType, Observer* ownerObj)
    : OwnerType(ownerType), OwnerObj(ownerObj), CampType(CampOf(ownerType)) {}

std::string ITriggerObserver::TriggerObserverUniqueID(const std::string& split) const {
    return NameOf(TriggerObserverCampType()) + split + NameOf(GetTriggerObserverType()) + split + LocalizationId();
}

void Observer::BeginAnotherLife() {
    if (m_Life) m_Life->who = nullptr;
    m_Life.reset();
}

ObserverRef::ObserverRef(const Observer* who) {
    if (!who) return;
    if (!who->m_Life) {
        who->m_Life = std::make_shared<Observer::Life>();
        who->m_Life->who = const_cast<Observer*>(who);
    }
    m_Life = who->m_Life;
}

}  // namespace game

// How a hero is seen: his figure, his panel, the great glass behind him.
#include <fmt/format.h>

#include "boot/events/MessengerInfo.h"
#include "boot/log/Logger.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/LayoutGroup.h"
#include "game/Game.h"
#include "game/battle/behaviours/FigureBehaviours.h"
#include "game/battle/behaviours/SoldierAnimationBehaviour.h"
#include "game/battle/effects/EffectManager.h"
#include "game/battle/heroes/Character.h"
#include "game/battle/heroes/ItemDataConfigExt.h"
#include "game/battle/soldiers/SoldierPanel.h"
#include "game/battle/stage/CustomUIManager.h"
#include "game/data/DataContainer.h"
#include "game/duel/GameLogic.h"
#include "game/duel/skills/SkillBase.h"
#include "game/flow/SceneManager.h"
#include "game/util/HoverTips.h"
#include "runtime/assets/ResourceComponentExtension.h"
#include "runtime/constants/AssetUtility.h"
#include "runtime/constants/BusinessConstants.h"
#include "runtime/constants/EventNames.h"
#include "runtime/entry/CustomGameEntry.h"
#include "runtime/entry/GameEntry.h"

namespace game {

using engine::Object;
using engine::Ref;
using engine::Task;
using engine::Value;
using runtime::CustomGameEntry;
using runtime::GameEntry;
using runtime::ResourceComponentExtension;

void Character::OnInit(const Value& userData) {
    CustomEntityLogicBase::OnInit(userData);
    m_Panel = Owner().GetInChildren<CharacterUIComponent>(true);
}

void Character::OnShow(const Value& userData) {
    CustomEntityLogicBase::OnShow(userData);
    BeginAnotherLife();
    m_IsLoaded = m_HasFallen = false;
    m_Data = userData.Is<CharacterData>() ? userData.As<CharacterData>() : nullptr;
    if (!m_Data) return;
    InitSkill(false);

    const bool isPlayer = CampType() == game::CampType::Player, isEnemy = CampType() == game::CampType::Enemy;
    m_Panel->Owner().Get<engine::CanvasGroup>()->opacity = 1;
    m_Panel->Health->SetActive(isPlayer || isEnemy);
    m_Panel->characterGold->Owner().SetActive(isPlayer || isEnemy);
    m_Panel->PlayerCircle->SetActive(isPlayer);
    m_Panel->EnemyCircle->SetActive(isEnemy);
    m_Panel->PvpRoot->SetActive(isEnemy && Scenes().InnerPvp());
    if (isPlayer || isEnemy) {
        Util::CreateHoverByHoverType(Id(), Util::HoverType::Character, m_Panel->HoverTipTrigger.Get(), this);
    }
    const engine::Scope::Use inside(WhileShown());
    Detach(Appear());
}

void Character::OnHide(bool isShutdown, const Value& userData) {
    if (m_Glass) m_Glass->Hide();
    m_Panel->BuffItemList->ApplyData({}, -1);
    BeginAnotherLife();
    m_Data = nullptr;
    CustomEntityLogicBase::OnHide(isShutdown, userData);
}

void Character::RestFigures() {
    for (const auto& [name, art] : m_Figures) {
        auto* figure = art ? art->GetInChildren<engine::Puppet>(true) : nullptr;
        if (figure) Rest(*figure);
    }
}

Task<> Character::Appear() {
    const Task<> glass = SpawnPhantomFigure();
    co_await LoadCharacterResource();
    if (CampType() == game::CampType::Player) ItemDataConfigExt::ReplacePlayerBodyByItemConfig();
    UpdateCharacter();
    FigureBehaviours::AddTo(*this);
    FigureBehaviours::Use(*this, m_Figure.Get());
    co_await glass;
    m_IsLoaded = true;
    Arrived();
}

Task<> Character::LoadCharacterResource() {
    const ObserverRef self(this);
    const std::string name = m_Data->GetCharacterResourcePath();
    Ref<Object> figure = m_Figures[name];
    if (!figure) {
        figure = co_await ResourceComponentExtension::LoadDrovelCharacter(GameEntry::Resource(), name, &Owner());
        if (!figure) co_return;
        // He may have gone, or got this figure, or become somebody else, while it was loading.
        if (!self || m_Figures[name]) {
            figure->Destroy();
            co_return;
        }
        m_Figures[name] = figure;
        figure->SetActive(false);
    }
    if (name == m_Data->GetCharacterResourcePath()) RefreshCharacterRoleEntity(*figure);
}

void Character::RefreshCharacterRoleEntity(Object& figure) {
    if (m_Figure) m_Figure->SetActive(false);
    m_Figure = &figure;
    const bool isPlayer = CampType() == game::CampType::Player;
    figure.SetPosition({});
    figure.SetRotation({});
    figure.SetScale({isPlayer ? -2.0f : 2.0f, 2, 2});
    figure.GetOrAdd<engine::SortingGroup>().order = 1;  // before soldiers who wait behind him
    figure.SetActive(true);

    // Art that is no figure is higher.
    const bool isFigure = figure.GetInChildren<engine::Puppet>(true);
    const auto raise = [](Object& element, float height) {
        auto& area = engine::RectTransform::On(element);
        area.SetAnchoredPosition({area.AnchoredPosition().x, height});
    };
    raise(*m_Panel->Health, isFigure ? 205 : 420);
    raise(m_Panel->BuffItemList->Owner(), isFigure ? 261 : 473);
}

Task<> Character::SetNewResource(std::string resource) {
    const ObserverRef self(this);
    if (!m_Data) co_return;
    m_Data->NewResourceName = std::move(resource);
    co_await LoadCharacterResource();
    if (self) FigureBehaviours::Use(*this, m_Figure.Get());
}

/// The glass that he had in his last duel serves again when it is the right one.
Task<> Character::SpawnPhantomFigure() {
    const int id = m_Data->PhantomId();
    if (m_Glass && m_Glass->IsSelf(id)) co_return;
    if (m_Glass) m_Glass->Owner().Destroy();
    const config::EntityDataConfig* row = id ? EffectManager::RowOf(id) : nullptr;
    Object* mount = Owner().Find("PhantomFigure");
    if (!row || !mount) {
        if (id) boot::Logger::Debug(fmt::format("法天象地资源在实例表中不存在: {}", id));
        co_return;
    }
    // It looks towards the other side.
    const float way = CampType() == game::CampType::Player ? 1.0f : -1.0f;
    mount->SetPosition({way * std::abs(mount->Position().x), mount->Position().y});
    mount->SetScale({way, 1, 1});
    const Ref<Object> loaded = co_await ResourceComponentExtension::LoadAssetAsync(
        GameEntry::Resource(), runtime::AssetUtility::Entity::GetEntityAsset("BusinessAssets", row->AssetName), mount);
    if (!loaded) co_return;
    m_Glass = &loaded->Add<game::PhantomFigure>();
    m_Glass->Init(*this, *row);
}

// His panel

bool Character::CanShowFuel() const {
    const LogicEntityBase* side = Duel().GetEntityBase(CampType());
    if (side && side->CurrentFuel() >= 1) return true;
    if (CampType() != game::CampType::Player) return false;
    const std::vector<int> races = Hero().HeroRace();
    return std::ranges::count(races, runtime::BusinessConstants::Common::RobertRaceId) > 0;
}

void Character::UpdateCharacter() {
    if (!m_Data) return;
    const int most = m_Data->ExportMaxHp(), left = std::max(0, m_Data->CurHp());
    OnceLanded([=, this] {
        m_Panel->HPText->SetText(fmt::format("{}/{}", left, most));
        m_Panel->HPSlider->Set(static_cast<float>(left) / static_cast<float>(most));
    });
    const LogicEntityBase* side = Duel().GetEntityBase(CampType());
    if (side && CampType() != game::CampType::Npc) {
        m_Panel->damageReduceObj->SetActive(side->CurrentDamageReduce() != 0);
        m_Panel->textDamageReduce->SetText(std::to_string(side->CurrentDamageReduce()));
        m_Panel->fuelObj->SetActive(CanShowFuel());
        m_Panel->fuelText->SetText(std::to_string(side->CurrentFuel()));
    }
    GameEntry::Messenger().SendEvent(runtime::AZorvEventName::EVENT_ON_ROLE_HP_CHANGE,
                                     boot::MessengerInfo::Numbers(left, most, CampType()));
}

Task<> Character::RefreshBuff() {
    // The more there are, the closer they stand: his gold lies beside them.
    constexpr float Room = 140, Icon = 28, Gap = 3;
    const auto buffs = BuffItemsOf(this);
    const auto count = static_cast<float>(buffs.size());
    m_Panel->BuffItemList->Owner().Get<engine::HorizontalGroup>()->spacing =
        count > 1 ? std::min(Gap, (Room - Icon * count) / (count - 1)) : Gap;
    m_Panel->BuffItemList->ApplyData(buffs, -1);
    co_return;
}

// What is seen of his skills

Object* Character::GetTransform(bool is3D) const {
    if (is3D) {
        const auto* canvas = Owner().GetInChildren<engine::Canvas>();
        return canvas ? &canvas->Owner() : &Owner();
    }
    return CustomGameEntry::Get<CustomUIManager>().GetCharacterUITrans(CampType());
}

Task<> Character::BeforeSkillExecute(SkillBase& skill) {
    const config::Skill_Config* row = skill.GameSkillConfig();
    if (!row || !ShowsOff(skill)) co_return;
    const ObserverRef self(this);
    if (auto* moves = Find<SoldierAnimationBehaviour>()) co_await moves->PlayAnimation("5_Skill_Magic", 0, true, 1);
    if (!self || !row->SkillEffectEntityId) co_return;
    co_await CustomGameEntry::Get<EffectManager>().SpawnEffectByEntityTable(row->SkillEffectEntityId, this,
                                                                            game::CampType::Player, nullptr, {}, 1);
}

}  // namespace game

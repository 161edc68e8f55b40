/*
 * Plays a scripted battle as a chain of coroutines and writes down what happens with the clock's
 * time. Play subscribes to the entity events and then starts Perform, which opens the scene,
 * brings both lines and the heroes, lets them walk in, and leads through blows, deaths and effects
 * to the other places and the icons. The steps pick actors by fixed positions in m_Left and
 * m_Right, so their order matters: whoever fell must not be used by a later step. What is awaited
 * sets the pace, and what is detached runs beside it.
 */
#include "support/StageShow.h"

#include <fmt/format.h>

#include "config/ConfigComponent.h"
#include "engine/art/Artwork.h"
#include "engine/core/Application.h"
#include "engine/event/EventComponent.h"
#include "engine/motion/Tween.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Layouts.h"
#include "engine/ui/Ui.h"
#include "game/battle/behaviours/CommonApperanceBehaviour.h"
#include "game/battle/behaviours/CommonBattleBehaviour.h"
#include "game/battle/behaviours/CommonEffectBehaviour.h"
#include "game/battle/behaviours/FigureBehaviours.h"
#include "game/battle/behaviours/MoveToPointBehaviour.h"
#include "game/battle/behaviours/SoldierAnimationBehaviour.h"
#include "game/battle/effects/DamageNumberManager.h"
#include "game/battle/effects/EffectManager.h"
#include "game/battle/effects/UIEffectManager.h"
#include "game/battle/stage/CharacterUIComponent.h"
#include "runtime/assets/ResourceComponentExtension.h"
#include "runtime/constants/AssetUtility.h"
#include "runtime/constants/BusinessConstants.h"
#include "runtime/constants/ConstantUI.h"
#include "runtime/entry/CustomGameEntry.h"
#include "runtime/entry/GameEntry.h"
#include "runtime/scene/EntityComponentExtension.h"
#include "runtime/scene/SceneComponentExtension.h"
#include "runtime/time/AwaitableExtensions.h"
#include "support/LoadedGame.h"

namespace tests {

using namespace engine;
using namespace game;
using runtime::CustomGameEntry;
using runtime::GameEntry;

namespace {

constexpr Color Red{1, 0, 0, 1}, Green{0, 1, 0, 1};

// Loss and gain both go out as the Heal type, so only the sign and the color that the caller
// passes tell them apart. It is detached, so the fight doesn't wait for the number.
void Number(const StageActor& over, int amount, const char* sign, const Color& color) {
    const Vector3 place = over.Owner().WorldPosition() + Vector3{0, -0.35f};
    Detach(CustomGameEntry::Get<DamageNumberManager>().Spawn(static_cast<float>(amount), place, sign, color, nullptr,
                                                             EDamageNumberType::Heal));
}

}  // namespace

// Loads the figure below this actor and sets up what depends on it. Camp, isHero, attack and
// health must be set before, since the scales, the panel and the numbers are chosen by them. If
// nothing loads, only `who` has changed: numbers and behaviours are left out.
Task<> StageActor::Dress(std::string name) {
    who = name;
    // A plus joins two looks: of "crab+night_owl" only "crab" is loaded, and the other look is
    // fused into it below.
    const bool isFused = name.find('+') != std::string::npos;
    const std::string resource = isFused ? name.substr(0, name.find('+')) : name;
    const Ref<Object> loaded =
        co_await runtime::ResourceComponentExtension::LoadDrovelCharacter(GameEntry::Resource(), resource, &Owner());
    if (!loaded) co_return;
    figure = loaded->Get<Puppet>();
    if (isFused) {
        const ArtLibrary& art = engine::Get<Artwork>().Library();
        // Skips the plus as well: "crab" has 4 letters, so the other name begins at 5.
        const std::string other = name.substr(resource.size() + 1);
        figure->Dress(Fuse(art.Look(resource), art.Look(other), {PartKind::Hair, PartKind::Weapon, PartKind::Body}));
    }
    if (isHero) {
        // A negative width mirrors the figure, so that the two heroes face opposite ways.
        loaded->SetScale({camp == CampType::Player ? -2.0f : 2.0f, 2, 2});
        const auto* panel = Owner().GetInChildren<CharacterUIComponent>();
        (camp == CampType::Player ? panel->PlayerCircle : panel->EnemyCircle)->SetActive(true);
        panel->characterGold->SetGold(camp == CampType::Player ? 30 : 14, true);
    } else {
        loaded->SetScale({1.3f, 1.3f, 1});
        // Here the whole actor is mirrored for the player's side, not just the figure. TransBack
        // gets the same factor once more, and -1 times -1 is 1, so what lies in it isn't mirrored.
        const float way = camp == CampType::Player ? -1.0f : 1.0f;
        Owner().SetScale({way, 1, 1});
        Owner().Find("Panel/TransBack")->SetScale({way, 1, 1});
        Owner().Find("buff_holyshield")->SetActive(false);
        for (const char* badge : {"ReduceDamage", "AttackComb", "GuideItem"}) {
            // Goes by the name alone, at whatever depth, and hides each area that bears it, not
            // just the first.
            for (auto* area : Owner().GetAllInChildren<RectTransform>()) {
                if (area->Owner().Name() == badge) area->Owner().SetActive(false);
            }
        }
    }
    ShowNumbers();
    FigureBehaviours::AddTo(*this);
    FigureBehaviours::Use(*this, &figure->Owner());
}

// Brings the labels up to date with the fields. Nothing calls it by itself, so whoever changes
// health has to call it afterwards.
void StageActor::ShowNumbers() {
    if (isHero) {
        const auto* panel = Owner().GetInChildren<CharacterUIComponent>();
        panel->HPText->SetText(fmt::format("{}/20", health));
        // The slider takes a share of 1, and 20 is the full health that Bring gives to heroes:
        // after blows of 3 and 6 it shows "11/20" and stands at 0.55.
        panel->HPSlider->Set(health / 20.0f);
        return;
    }
    for (RichLabel* label : Owner().GetAllInChildren<RichLabel>()) {
        // Health can drop below zero, as when a blow of 6 meets 3, but the label stops at 0.
        if (label->Owner().Name() == "TxtM_HP") label->SetText(std::to_string(std::max(health, 0)));
        if (label->Owner().Name() == "TxtM_Attack") label->SetText(std::to_string(attack));
    }
}

// The game has to be loaded first, because the effect manager is taken from its entry. The
// destructor makes the matching call for leaving.
StageShow::StageShow() {
    LoadGame();
    CustomGameEntry::Get<EffectManager>().OnEnterScene();
}

StageShow::~StageShow() {
    CustomGameEntry::Get<EffectManager>().OnLeaveScene();
}

void StageShow::Say(const std::string& what) {
    m_Moments.push_back(fmt::format("{:.3f} {}", Application::The().Clock().Time(), what));
}

// Subscribes before the first step, so that no entity of the show is missed. Both handlers keep a
// bare pointer to this show, so it has to outlive the events that they hear.
void StageShow::Play() {
    GameEntry::Event().Subscribe<EntityShown>(On([this](const Value&, const std::shared_ptr<EntityShown>& event) {
        // Actors and other entities come through the same event; only an effect that has its data
        // is written down.
        const auto* effect = event->entity ? event->entity->Owner().Get<EffectEntity>() : nullptr;
        if (effect && effect->Data()) Say("effect " + effect->Data()->AssetName);
    }));
    GameEntry::Event().Subscribe<EntityHidden>(On([this](const Value&, const std::shared_ptr<EntityHidden>& event) {
        // Keeps what follows the last slash. Without a slash, rfind gives npos, and adding 1 wraps
        // it to 0, so the whole name stays.
        if (event->userData.IsNone()) Say("gone: " + event->assetName.substr(event->assetName.rfind('/') + 1));
    }));
    // Nobody awaits this task. It is kept here so that IsOver can ask whether it is done.
    m_Play = Perform();
}

Task<> StageShow::Perform() {
    co_await OpenPlace("BattleScene");
    const char* const left[] = {"imp", "stove_king", "finjack+imp", "rattle", "sporeling"};
    const char* const right[] = {"croaker", "vixen", "crab+night_owl", "duskwing", "honey_bear"};
    // Each one is awaited before the next, so the lines fill in the order of i, and the index in a
    // line is also the place on the stage.
    for (int i = 0; i < 5; ++i) {
        co_await Bring(left[i], CampType::Player, i, false);
        co_await Bring(right[i], CampType::Enemy, i, false);
    }
    co_await Bring("marlow", CampType::Player, 0, true);
    co_await Bring("odette", CampType::Enemy, 0, true);
    // The walks are gathered and awaited together, so that all of them overlap. Both lines have to
    // be complete by now, because WalkIn counts places in them.
    std::vector<Task<>> walks;
    for (const Line* line : {&m_Left, &m_Right}) {
        for (const Actor& actor : *line) walks.push_back(WalkIn(actor));
    }
    for (const Actor& hero : {m_LeftHero, m_RightHero}) walks.push_back(WalkIn(hero));
    co_await AllEnd(std::move(walks));
    co_await Delay(400);

    co_await Glasses();

    // The amounts are matched to the 6 health of a soldier. The first on the right loses 2 and 4
    // and is at 0, the first on the left loses 3 and 6 and is at -3. Blow doesn't make anybody
    // fall, so a Fall has to follow each deadly one.
    co_await Blow(m_Left[0], m_Right[0], 2, false);
    co_await Blow(m_Right[0], m_Left[0], 3, false);
    co_await Blow(m_Left[0], m_Right[0], 4, true);
    co_await Fall(m_Right[0], true);
    co_await Blow(m_Right[1], m_Left[0], 6, true);
    co_await Fall(m_Left[0], false);
    co_await Shadows();
    co_await Flights();
    co_await StrikeHero(m_Left[1], m_RightHero);

    m_Place->PlayShockWaveScreen();
    Say("a wave");
    co_await m_Place->FadeToSacrifice();
    Say("another place");
    co_await Delay(300);
    co_await m_Place->FadeToBattle();
    m_Place->MoveBgAnim(1);
    co_await Delay(1000);
    Say("the road went by");
    // The hero still has 11 health here: his end is part of the script and doesn't follow from the
    // numbers.
    auto* end = m_RightHero->Find<CommonBattleBehaviour>();
    co_await end->CharacterDieAnim();
    Say("Odette lies there");
    // Looked up again instead of keeping the pointer over the wait, in which frames go by. Fall
    // does the same.
    end = m_RightHero->Find<CommonBattleBehaviour>();
    co_await end->CharacterDieEffect();
    m_RightHero->Die();
    CustomGameEntry::Get<EffectManager>().SpawnEffect(7, 1.5f, {}, {}, {0.5f, 0.5f, 0.5f}, nullptr, {}, nullptr, 1);
    co_await Delay(1500);
    Say("the fight is over");
    // Clears the stage for the tour of places. No step after this may use an actor; Places and
    // Icons need none.
    GameEntry::Entity().HideAllLoadedEntities();

    co_await Places();
    co_await Icons();
    Say("the end");
}

// Unloads the former scene before it loads the next, so that the search from the root can't find
// the former scene's component. A scene without a BattleSceneComponent leaves m_Place null, so
// only steps that run in a battle scene may use it without asking.
Task<> StageShow::OpenPlace(std::string scene) {
    if (!m_Scene.empty()) co_await runtime::SceneComponentExtension::UnloadSceneAsync(m_Scene);
    m_Scene = runtime::AssetUtility::Scene::GetSceneAsset("BusinessAssets", scene);
    co_await runtime::AwaitableExtensions::LoadSceneAsync(GameEntry::Scene(), m_Scene);
    m_Place = Application::The().Root().GetInChildren<BattleSceneComponent>();
    if (m_Place) m_Place->OnEnter();
    Say("place " + scene);
}

Task<StageShow::Actor> StageShow::Bring(std::string name, CampType camp, int place, bool isHero) {
    const bool isPlayer = camp == CampType::Player;
    const auto data = std::make_shared<runtime::EntityData>(runtime::EntityComponentExtension::GenEntityId(), 0,
                                                            "BusinessAssets", isHero ? "Hero" : "Soldiers");
    const PointType point = isHero     ? isPlayer ? PointType::CharacterPoint_Player : PointType::CharacterPoint_Enemy
                            : isPlayer ? PointType::SoldierPoint_Player
                                       : PointType::SoldierPoint_Enemy;
    Vector3 home = m_Place ? m_Place->GetPointPosition(point) : Vector3();
    // Moves soldiers from their side's point toward the middle, 1.2 for each place. Place 0 is
    // shifted by 4.8 and place 4 not at all, to the right for the player and to the left for the
    // enemy. Heroes stand on the point itself.
    if (!isHero) home.x += (isPlayer ? 1 : -1) * 1.2f * static_cast<float>(4 - place);
    data->Position = {isPlayer ? -11.5f : 11.5f, home.y, home.z};  // behind the curtain
    const auto entity = co_await runtime::AwaitableExtensions::ShowEntityAsync(
        GameEntry::Entity(), EntityLogicType::Of<StageActor>(), isHero ? "Player" : "Soldiers", 1, data);
    // The entity exists only now, so its fields are filled here, before Dress reads them. `home`
    // is where WalkIn, Blow and StrikeHero send him.
    auto* actor = entity->Owner().Get<StageActor>();
    actor->camp = camp;
    actor->isHero = isHero;
    actor->home = home;
    // Gives 3 to 7 for places 0 to 4. It is only shown on the label: the damage of a blow comes
    // from the script.
    actor->attack = 3 + place;
    actor->health = isHero ? 20 : 6;
    const Actor shown(actor);
    co_await actor->Dress(name);
    Say(name + " is there");
    // A soldier is appended whatever his place is, so callers have to bring each side from the
    // front to the back. A hero replaces the one before him.
    if (isHero) {
        (isPlayer ? m_LeftHero : m_RightHero) = shown;
    } else {
        (isPlayer ? m_Left : m_Right).push_back(shown);
    }
    co_return shown;
}

/// The large figures behind the heroes: they come, grow, clash, and one breaks.
Task<> StageShow::Glasses() {
    // Swaps which sorting group counts, the hero's own or that of the mount below him. One of the
    // two is on at a time.
    const auto standInFront = [&](bool inFront) {
        for (const Actor& hero : {m_LeftHero, m_RightHero}) {
            hero->Owner().Get<SortingGroup>()->SetEnabled(!inFront);
            hero->Owner().Find("PhantomFigure")->Get<SortingGroup>()->SetEnabled(inFront);
        }
    };
    standInFront(false);
    // Filled in the order of the loop below: 0 is the player's and 1 the enemy's. The end relies
    // on it, where 1 breaks and 0 attacks.
    std::vector<Ref<Object>> glasses;
    for (const Actor& hero : {m_LeftHero, m_RightHero}) {
        Object* mount = hero->Owner().Find("PhantomFigure");
        const Vector3 place = mount->Position();
        // Side is -1 for the player and 1 for the enemy, so the factor is 1 and -1: the player's
        // mount stays where it is, and the enemy's is mirrored, in place as in scale.
        mount->SetPosition({place.x * -static_cast<float>(hero->Side()), place.y});
        mount->SetScale({-static_cast<float>(hero->Side()), 1, 1});
        const auto* row = EffectManager::RowOf(hero->camp == CampType::Player ? 131 : 132);
        const std::string path = runtime::AssetUtility::Entity::GetEntityAsset("BusinessAssets", row->AssetName);
        glasses.push_back(
            co_await runtime::ResourceComponentExtension::LoadAssetAsync(GameEntry::Resource(), path, mount));
        glasses.back()->Find("pos/scale")->SetScale({1.5f, 1.5f, 1.5f});
    }
    const auto play = [&](const char* clip) {
        for (const auto& glass : glasses) glass->Find("pos/scale/stand")->Get<Animator>()->Play(clip);
    };
    play("birth");
    for (const auto& glass : glasses) glass->Find("eff/birth/teleportyelloworb")->SetActive(true);
    co_await Delay(900);
    for (const auto& glass : glasses) glass->Find("pos/scale/stand")->Get<Animator>()->SetTrigger("idle");
    // The growth takes 0.5 s and isn't awaited; the 800 ms after it leave room for it.
    for (const auto& glass : glasses) Tween::Scale(*glass->Find("pos/scale"), 2.2f, 0.5f).Ease(Ease::OutBack);
    co_await Delay(800);
    Say("the glasses are full");
    standInFront(true);
    play("vs");
    for (const auto& glass : glasses) {
        // A delay of 0.3 s and a move of 0.3 s end just with the 600 ms below, when the next clip
        // begins.
        Tween::Move(*glass->Find("pos"), {5, 0.9f, 0}, 0.3f).Delay(0.3f).Ease(Ease::OutBack);
    }
    co_await Delay(600);
    play("vsloop");
    co_await Delay(800);
    play("vsend");
    glasses[0]->Find("pos/scale/stand/vsend/vseffect")->SetActive(true);
    co_await Delay(500);
    glasses[1]->Find("pos/scale/stand")->Get<Animator>()->Play("break");
    co_await Delay(700);
    glasses[0]->Find("pos/scale/stand")->Get<Animator>()->Play("attack");
    Tween::Move(*glasses[0]->Find("pos"), {6, -0.9f, 0}, 0.3f);
    co_await Delay(400);
    glasses[0]->Find("eff/21attack/21p_strike")->SetActive(true);
    co_await Delay(600);
    Say("one glass is left");
    for (const auto& glass : glasses) glass->Destroy();
    // Gives the heroes their own sorting back, which the fight after this goes on with.
    standInFront(false);
}

Task<> StageShow::WalkIn(Actor actor) {
    const auto& line = actor->camp == CampType::Player ? m_Left : m_Right;
    // A hero isn't in the line, so the search ends behind it and gives him the line's size: with
    // five soldiers he counts as place 5 and starts last.
    const auto place = std::ranges::find(line, actor.Get(), &Actor::Get) - line.begin();
    co_await Delay(150 * place);
    // What is added to the wait is taken from this time: place 0 has 0 and 1.6, place 4 has 0.6
    // and 1.0, a hero 0.75 and 0.85. The sum is 1.6 for each.
    co_await actor->Find<MoveToPointBehaviour>()->MoveToWithAnimation(actor->home, 1.6f - 0.15f * place, false);
    Say(actor->who + " stands");
}

// The effect runs beside the swing, but the damage counts only when the swing is over. `isHard`
// changes just the effect and the clip, not the amount.
Task<> StageShow::Blow(Actor from, Actor to, int damage, bool isHard) {
    Say(fmt::format("{} strikes {}", from->who, to->who));
    Detach(from->Find<CommonEffectBehaviour>()->AddAttackEffect(isHard ? 35 : 111, to.Get(), to->camp, 0.5f, 1));
    const Task<> swing =
        from->Find<CommonBattleBehaviour>()->PlayAnimation(isHard ? "5_Skill_Normal" : "2_Attack_Normal", 0, true, 1);
    co_await swing;
    to->health -= damage;
    to->ShowNumbers();
    Number(*to, damage, "-", Red);
    co_await to->Find<CommonBattleBehaviour>()->Hit(false, false, true, 1, 0.05f);
    Say(fmt::format("{} has {} left", to->who, to->health));
    co_await Delay(300);
    // Whoever has nothing left stays where the hit left him, for Fall to take over. The others go
    // back to their places, so that the next step finds them there.
    if (to->health <= 0) co_return;
    co_await to->Find<MoveToPointBehaviour>()->MoveTo(to->home, 0.2f);
    co_await Delay(100);
}

// Die comes last, since the effects before it are played by the actor's own behaviours. The actor
// keeps his entry in the line, so the indices of the others don't move.
Task<> StageShow::Fall(Actor actor, bool isScattered) {
    auto* battle = actor->Find<CommonBattleBehaviour>();
    if (isScattered) {
        co_await battle->SoldierDieEffect();
    } else {
        co_await battle->CharacterDieAnim();
        co_await Delay(200);
        battle = actor->Find<CommonBattleBehaviour>();
        co_await battle->CharacterDieEffect();
    }
    Say(actor->who + " fell");
    actor->Die();
}

Task<> StageShow::Shadows() {
    const auto look = [](const Actor& actor) { return actor->Find<CommonApperanceBehaviour>(); };
    // These and the stun are detached, so they show while the other soldier disappears and
    // returns. Each is undone further down, before the next step begins.
    Detach(look(m_Left[2])->ToShadow());
    Detach(look(m_Right[2])->ToShadow());
    Detach(m_Left[3]->Find<CommonBattleBehaviour>()->CharacterStun(true));
    const Task<> leaves = look(m_Right[3])->ToEffectDisappear(CampType::Enemy);
    co_await leaves;
    Say(m_Right[3]->who + " disappeared");
    const Task<> returns = look(m_Right[3])->ToEffectUnDisappear();
    co_await returns;
    Say(m_Right[3]->who + " is back");
    Detach(look(m_Left[2])->ToEntity());
    Detach(look(m_Right[2])->ToEntity());
    Detach(m_Left[3]->Find<CommonBattleBehaviour>()->CharacterStun(false));
    const Task<> boosted =
        m_Left[2]->Find<CommonEffectBehaviour>()->AddBuffEffect(121, CampType::Player, 0, nullptr, {});
    co_await boosted;
    // Only the number is shown; neither attack nor health changes.
    Number(*m_Left[2], 2, "+", Green);
    Say(m_Left[2]->who + " is stronger");
    co_await Delay(500);
}

/// What flies above the forms, from the stage to the stage.
Task<> StageShow::Flights() {
    namespace flights = runtime::BusinessConstants::EntityAsset::UIEffect;
    auto& effects = CustomGameEntry::Get<UIEffectManager>();
    // Takes the place at the moment of the call, 0.9 above the actor's own.
    const auto place = [](const Actor& actor) { return actor->Owner().WorldPosition() + Vector3{0, 0.9f}; };
    const Ref<Object> end = &m_LeftHero->Owner();
    for (const char* spray : {flights::CoinTrail, flights::DiamondTrail, flights::PokerPoint, flights::RemainsExcute}) {
        Detach(effects.SpawnUIParticleEffect(spray, 14, 1.5f, {2, 2.5f, 0}, end));
        // The sprays aren't awaited, so this pause only staggers their starts.
        co_await Delay(350);
    }
    for (const char* shot : {flights::SoldierExcuteCommon, flights::SoldierExcuteHelth, flights::SoldierExcuteDamage,
                             flights::SoldierExcuteAttackStrength}) {
        Detach(effects.SpawnBezierCurveEffect(shot, place(m_Left[1]), place(m_Right[3]), 0.4f));
        co_await Delay(150);
    }
    // Puts the three glows side by side, at -4, 0 and 4.
    float x = -4;
    for (const char* glow : {flights::DuelCardWinEffect, flights::CardWinEffect, flights::CardLoseEffect}) {
        Detach(effects.SpawnEffect(glow, {x, 2.2f, 0}, 1));
        x += 4;
    }
    const Ref<Object> screen = &engine::Get<Ui>().Root();
    Detach(CustomGameEntry::Get<DamageNumberManager>().SpawnUIWithoutNumber(screen, {0, 60}, "Spilled!", Red));
    co_await Delay(1000);
    Say("all has flown");
}

Task<> StageShow::StrikeHero(Actor from, Actor hero) {
    // Stops 1.9 short of the hero, on the side toward the middle: to the left of an enemy, whose
    // Side is 1, and to the right of a player's.
    const Vector3 before = hero->Owner().WorldPosition() + Vector3{-1.9f * hero->Side(), 0, 0};
    co_await from->Find<MoveToPointBehaviour>()->MoveToWithAnimation(before, 1.2f, false);
    // From 20 the hero goes to 17 and then to 11, so he outlives both blows.
    for (const int damage : {3, 6}) {
        Detach(from->Find<CommonEffectBehaviour>()->AddAttackEffect(111, hero.Get(), hero->camp, 0.5f, 1));
        co_await from->Find<CommonBattleBehaviour>()->PlayAnimation("5_Skill_Normal", 0, true, 1);
        hero->health -= damage;
        hero->ShowNumbers();
        Number(*hero, damage, "-", Red);
        co_await hero->Find<CommonBattleBehaviour>()->CharacterHit(static_cast<float>(damage), 1);
        Say(fmt::format("{} has {} left", hero->who, hero->health));
    }
    co_await from->Find<MoveToPointBehaviour>()->MoveToWithAnimation(from->home, 0.6f, true);
}

Task<> StageShow::Places() {
    for (const char* const scene : {"BattleSceneDocks", "BattleSceneKilns", "PvpScene", "MainScene", "TransitionScene",
                                    "CharacterTransitionScene"}) {
        // Each call unloads the scene before it, the first one the battle's; the last scene stays
        // loaded.
        co_await OpenPlace(scene);
        co_await Delay(400);
    }
}

// Shows the icons in pages of 81, each icon in three sizes side by side.
Task<> StageShow::Icons() {
    constexpr std::size_t columns = 9, rows = 9;
    std::vector<std::string> names;
    for (const auto& [name, drawing] : engine::Get<Artwork>().Library().Drawings()) {
        if (name.starts_with("icon.")) names.push_back(name);
    }
    const Ref<Object> page = &Object::Create("Icons", &engine::Get<Ui>().Root());
    page->Add<Canvas>();
    RectTransform::On(*page).Fill();
    for (std::size_t first = 0; first < names.size(); first += columns * rows) {
        while (!page->Children().empty()) page->Children().back()->Destroy();
        page->Add<Picture>().color = Color::Hex(0x3E6660);
        for (std::size_t i = first; i < std::min(first + columns * rows, names.size()); ++i) {
            const std::size_t place = i - first, line = place / columns;
            const auto column = static_cast<float>(place % columns), row = static_cast<float>(line);
            // The left edge of the cell: -950 for the first column, 746 for the ninth.
            float x = -950 + column * 212;
            for (const int size : {96, 64, 32}) {
                auto& icon = Object::Create(names[i], page.Get()).Add<engine::Picture>();
                icon.Area().SetSize({size * 1.12f, size * 1.12f});
                // The position is that of the middle, so half of the width is added to the left
                // edge: 53.76 for size 96, whose area is 107.52 wide. The next size then begins
                // where this one ends.
                icon.Area().SetAnchoredPosition({x + size * 0.56f, 480 - row * 118});
                icon.Show(fmt::format("{}@{}", names[i], size));
                x += static_cast<float>(size) * 1.12f;
            }
        }
        co_await Delay(500);
        // Counts the icons so far, not those on the page: of 200 it would say 81, 162 and 200.
        Say(fmt::format("{} icons", std::min(first + columns * rows, names.size())));
    }
    page->Destroy();
}

}  // namespace tests

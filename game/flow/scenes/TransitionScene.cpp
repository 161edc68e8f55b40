#include "game/flow/scenes/TransitionScene.h"

#include "config/rows/HeroRows.h"
#include "engine/motion/Animator.h"
#include "engine/ui/Parts.h"
#include "game/Game.h"
#include "game/data/DataContainer.h"
#include "game/flow/SceneManager.h"
#include "runtime/assets/ResourceComponentExtension.h"
#include "runtime/entry/GameEntry.h"

namespace game {

using engine::Object;
using engine::Ref;

static const engine::Part<TransitionScene> Known("TransitionScene", [](auto& part) {
    part("Timeline", &TransitionScene::Timeline).Optional();
    part("DrovelPlayerInScene", &TransitionScene::DrovelPlayerInScene);
});

engine::Task<> HeroOnTheWay::BindHero() {
    const auto* hero = Hero().HeroDataConfig;
    if (!hero) co_return;
    const Ref<Object> parent(DrovelPlayerInScene->Parent());
    const Ref<Object> figure = co_await runtime::ResourceComponentExtension::LoadDrovelCharacter(
        runtime::GameEntry::Resource(), hero->ResourceName, parent);
    if (!figure) co_return;
    DrovelPlayerInScene->SetActive(false);
    figure->SetPosition(DrovelPlayerInScene->Position());
    figure->SetScale(DrovelPlayerInScene->Scale());
    if (!Timeline) co_return;
    // The last one when none is his.
    const auto& outputs = Timeline->outputs;
    std::size_t track = 0;
    while (track + 1 < outputs.size() && !(outputs[track] && outputs[track]->Name() == _palyerRootName)) ++track;
    if (!outputs.empty()) Timeline->SetBinding(track, figure->GetInChildren<engine::Animator>(true));
}

void HeroOnTheWay::OnSelectEvent(int) {
    Scenes().SelectMainLine();
}

void TransitionScene::Started() {
    const engine::Scope::Use inside(WhileAlive());
    Detach(Play());
}

engine::Task<> TransitionScene::Play() {
    co_await BindHero();
    if (Timeline) Timeline->Play();
}

}  // namespace game

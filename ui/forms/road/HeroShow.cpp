#include "ui/forms/road/HeroShow.h"

#include "engine/ui/Parts.h"
#include "game/Game.h"
#include "game/data/DataContainer.h"
#include "game/util/Util.h"

namespace forms {

using engine::Ref;

static const engine::Part<HeroShow> Known("HeroShow", [](auto& part) { part("Scale", &HeroShow::Scale); });

void HeroShow::ShowEntity(std::string resourceName, std::string plays) {
    Hide();
    m_Wanted = std::move(resourceName);
    m_Plays = std::move(plays);
    if (_resourceNameToEntityDic.contains(m_Wanted)) {
        Present();
        return;
    }
    const engine::Scope::Use inside(WhileAlive());
    Detach(LoadEntity(m_Wanted));
}

void HeroShow::ShowHeroOfRun() {
    const auto* hero = game::Hero().HeroDataConfig;
    if (hero) ShowEntity(hero->ResourceName);
}

void HeroShow::Hide() {
    if (_entity) _entity->SetActive(false);
    _entity = nullptr;
    m_Wanted.clear();
}

engine::Task<> HeroShow::LoadEntity(std::string resourceName) {
    const Ref<engine::Object> figure =
        co_await game::Util::LoadDrovelPrefab(resourceName, &Owner(), static_cast<float>(Scale));
    figure->SetActive(false);
    const auto size = static_cast<float>(Scale);
    figure->SetScale({-size, size, size});  // all figures look to the left
    if (_resourceNameToEntityDic.contains(resourceName)) {
        figure->Destroy();  // he was asked for again meanwhile
        co_return;
    }
    _resourceNameToEntityDic[resourceName] = figure;
    if (m_Wanted == resourceName) Present();
}

void HeroShow::Present() {
    _entity = _resourceNameToEntityDic[m_Wanted];
    if (!_entity) return;
    _entity->SetActive(true);
    if (engine::Animator* figure = Figure()) figure->idle = m_Plays;
}

}  // namespace forms

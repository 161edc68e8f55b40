#pragma once

#include <map>
#include <string>

#include "engine/core/Flow.h"
#include "engine/motion/Animator.h"
#include "engine/scene/Object.h"

namespace forms {

/// A place for heroes on a form: one of them is seen at a time, looking to the right.
///
///     <box name="Hero" at="200,400,0,0" parts="HeroShow" Scale="160"/>
///
/// Each is loaded once, so it costs little to go from one to the other.
class HeroShow : public engine::Component {
public:
    int Scale = 200;

    /// By the name of his figure, and what he does there.
    void ShowEntity(std::string resourceName, std::string plays = "0_idle");
    /// The hero of the run; nobody without one.
    void ShowHeroOfRun();
    void Hide();

    /// Who is seen; null while he is on his way.
    engine::Animator* Figure() const { return _entity ? _entity->GetInChildren<engine::Animator>(true) : nullptr; }

private:
    engine::Task<> LoadEntity(std::string resourceName);
    void Present();

    std::map<std::string, engine::Ref<engine::Object>> _resourceNameToEntityDic;
    engine::Ref<engine::Object> _entity;
    std::string m_Wanted, m_Plays;
};

}  // namespace forms

#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/fsm/Fsm.h"
#include "engine/scene/Component.h"

namespace engine {

class Turn;

/// Makes the state machines and updates them each frame, in order of their creation. A machine made during that pass,
/// and a state that its own machine's update enters, is first updated in the next frame.
class FsmComponent : public FrameworkComponent {
public:
    /// Throws when a living machine has that name. The owner is a component or a shared object, or nothing.
    FsmPtr Create(std::string name, Value owner, std::vector<std::shared_ptr<State>> states);
    /// The living machine of that name, or null.
    FsmPtr Find(std::string_view name) const;
    bool Has(std::string_view name) const { return Find(name) != nullptr; }
    /// False when there is none.
    bool Destroy(std::string_view name);
    /// Some machine may have something to do again.
    void Wake();

    void Created() override;
    void Destroyed() override;

private:
    void Update();

    std::vector<FsmPtr> m_Machines;
    std::shared_ptr<Turn> m_Updating;
};

}  // namespace engine

#pragma once

#include <memory>
#include <set>
#include <string>

#include "engine/core/Handle.h"
#include "engine/scene/Object.h"

namespace tests {

/// What nobody has written so: the number of a text, what stands for another one, a tag, a name of the code. Empty when
/// there is none.
std::string MisprintIn(const std::string& text);

/// Reads all that is shown, and all that has a tip, a few times a second for as long as it lives.
class Reader : public engine::Tracked {
public:
    Reader();
    /// For what is shown for one frame only.
    void Look();
    /// What is misprinted, and what is cut because it finds no room: each text once, with where it stands.
    const std::set<std::string>& Misprints() const { return m_Misprints; }

private:
    void Read(const std::string& text, const engine::Object& where);

    int m_Frames = 0, m_Width = 0;
    std::set<std::string> m_Known, m_Misprints;
    std::shared_ptr<void> m_Reading;
};

}  // namespace tests

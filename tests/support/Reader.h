#pragma once

#include <memory>
#include <set>
#include <string>
#include <unordered_set>

#include "engine/core/Handle.h"
#include "engine/scene/Object.h"

namespace tests {

/// What nobody has written so: the number of a text, what stands for another one, a tag, a name of the code. Empty when
/// there is none.
std::string MisprintIn(const std::string& text);

/// Reads all that is shown a few times a second for as long as it lives, and the tips of all that stays for a while.
class Reader : public engine::Tracked {
public:
    Reader();
    /// For what is shown for one frame only.
    void Look() {
        LookAtLabels();
        LookAtTips();
    }
    /// What is misprinted, and what is cut because it finds no room: each text once, with where it stands.
    const std::set<std::string>& Misprints() const { return m_Misprints; }

private:
    void LookAtLabels();
    void LookAtTips();
    void Read(const std::string& text, const engine::Object& where);

    int m_Frames = 0, m_Width = 0;
    std::unordered_set<std::string> m_Known;
    std::set<std::string> m_Misprints;
    std::shared_ptr<void> m_Reading;
};

}  // namespace tests

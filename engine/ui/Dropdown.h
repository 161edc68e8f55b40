#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/ui/Label.h"
#include "engine/ui/Selectable.h"

namespace engine {

class ScrollView;

/// One choice out of a list that opens below it.
class Dropdown : public Button {
public:
    /// Shows the chosen option.
    Ref<Label> caption;
    /// Also tells of choices that code makes.
    Signal<int> Changed;
    float rowHeight = 64;
    int rowsShown = 6;

    const std::vector<std::string>& Options() const { return m_Options; }
    /// A number as text is a text id. The choice is kept as far as there are that many options.
    void SetOptions(std::vector<std::string> options);
    int Value() const { return m_Value; }
    void Set(int value);
    void SetQuietly(int value);

    void Open();
    /// The choice stays as it was.
    void Close();
    bool IsOpen() const { return static_cast<bool>(m_List); }
    /// The one whose list is open; null when none is.
    static Dropdown* Opened();
    /// For whoever has no pointer: another row of the open list is marked, so many rows further down. The next press
    /// chooses it.
    void Mark(int rows);
    /// The open list: its rows are buttons named "Option_0", "Option_1" …
    engine::Object* List() const { return m_List.Get(); }

    Dropdown();
    void Disabled() override;

private:
    std::vector<std::string> m_Options;
    int m_Value = 0, m_Marked = 0;
    Ref<engine::Object> m_List, m_Outside;
    Ref<ScrollView> m_Rows;
};

}  // namespace engine

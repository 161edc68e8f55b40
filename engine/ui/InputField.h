#pragma once

#include <functional>
#include <string>

#include "engine/ui/Label.h"
#include "engine/ui/Selectable.h"

namespace engine {

/// A text that the player types, with caret, selection, clipboard and input methods. It takes keys while it is the
/// selected element.
class InputField : public Selectable, public KeyHandler, public DragHandler {
public:
    enum class Accepts { Text, Integer, Decimal };

    InputField() { moves = false; }

    /// Shows the text, and what stands there while there is none.
    Ref<Label> label, hint;
    /// In characters; 0 is no limit.
    int limit = 0;
    bool multiLine = false;
    bool password = false;
    bool readOnly = false;
    Accepts accepts = Accepts::Text;

    /// Told of each change, also by code.
    Signal<const std::string&> Changed;
    /// Enter was pressed, or the field was left.
    Signal<const std::string&> Finished;

    const std::string& Text() const { return m_Text; }
    void SetText(const std::string& text);
    void SetQuietly(const std::string& text);

    /// Characters before it.
    int Caret() const { return m_Caret; }
    void SelectAll();
    std::string SelectedText() const;
    /// What an input method is putting together and has not yet given.
    const std::u32string& Composing() const { return m_Composing; }

    void OnPointerDown(PointerEvent& event) override;
    void OnDrag(PointerEvent& event) override;
    void OnSelect() override;
    void OnDeselect() override;
    void OnKey(const InputEvent& event) override;
    void Disabled() override;

private:
    friend class InputMarks;

    void Insert(std::u32string text);
    void EraseSelection();
    void Press(Key key, bool shift, bool command);
    void MoveTo(int place, bool select);
    int AtPointer(const PointerEvent& event) const;
    bool Fits(const std::u32string& text) const;
    void Edited();
    void Show();

    std::u32string m_Characters, m_Composing;
    std::int64_t m_Selected = 0;  // in which frame
    std::string m_Text;
    int m_Caret = 0, m_Anchor = 0;
    double m_Moved = 0;
};

/// Draws a field's selection and caret. It sits on the label's object, below the text.
class InputMarks : public Graphic {
public:
    explicit InputMarks(InputField* field) : m_Field(field) { catchesPointer = false; }
    void Draw(DrawList& list) override;
    void CopyTo(engine::Object&) const override {}

private:
    Ref<InputField> m_Field;
};

}  // namespace engine

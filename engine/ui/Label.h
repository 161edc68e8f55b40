#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>

#include "engine/text/TextLayout.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/LayoutGroup.h"

namespace engine {

/// Shows a text in its rectangle.
///
/// A label that was authored as a number shows the text of that number in the current language, and follows when the
/// language changes, until code gives it another text.
class Label : public Graphic, public SizeSource {
public:
    Label() : Label(false) {}

    const std::string& Text() const { return m_Text; }
    void SetText(std::string text);
    /// As the layout has it: the number of a text, or the text itself. A number that no text has is shown as it is.
    void Author(std::string text);
    const std::string& Authored() const { return m_Authored; }
    /// Shows the authored number's text in the current language.
    void Translate();

    const TextStyle& Style() const { return m_Style; }
    void SetStyle(const TextStyle& style);
    /// Changes one thing of the style: `label.Restyle([](TextStyle& s) { s.size = 40; });`
    void Restyle(const std::function<void(TextStyle&)>& change);

    /// The text as it is laid out in the rectangle now.
    const TextLayout& Layout() const;
    /// The size it takes in a rectangle of that width.
    Vector2 Measure(float width) const;

    /// Called with the corners of its characters each time it is drawn: 6 a character.
    DrawList::TextChange change;

    WantedSize Wants(int axis) const override;
    void Draw(DrawList& list) override;
    void CopyTo(engine::Object& other) const override;

protected:
    explicit Label(bool hasTags);
    virtual Label& CopyOn(engine::Object& other) const;

private:
    void Changed();
    bool HasTags() const { return m_Style.tags && m_Text.find('<') != std::string::npos; }

    std::string m_Text, m_Authored;
    std::optional<int> m_Id;
    TextStyle m_Style;
    mutable std::unique_ptr<TextLayout> m_Layout;
    mutable Vector2 m_LaidOut{-1, -1};
    mutable Color m_LaidOutColor;
    mutable Vector2 m_Measured;
    mutable float m_MeasuredFor = -1;
};

/// A label whose text may hold tags: colours, sizes, icons.
class RichLabel : public Label {
public:
    RichLabel() : Label(true) {}

protected:
    Label& CopyOn(engine::Object& other) const override;
};

}  // namespace engine

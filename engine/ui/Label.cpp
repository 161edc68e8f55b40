#include "engine/ui/Label.h"

#include "engine/core/Application.h"
#include "engine/data/Text.h"
#include "engine/scene/Object.h"
#include "engine/ui/Ui.h"

namespace engine {

Label::Label(bool hasTags) {
    catchesPointer = false;
    color = Ink;
    m_Style.color = {1, 1, 1, 1};  // the label's own colour multiplies it
    m_Style.tags = hasTags;
}

void Label::Changed() {
    m_Layout.reset();
    m_MeasuredFor = -1;
    Owner().MarkChanged();
}

void Label::SetText(std::string text) {
    m_Id.reset();
    if (text == m_Text) return;
    m_Text = std::move(text);
    Changed();
}

void Label::Author(std::string text) {
    m_Authored = text;
    SetText(std::move(text));
    m_Id = ReadNumber<int>(m_Authored);
    Translate();
}

void Label::Translate() {
    if (!m_Id) return;
    const int id = *m_Id;
    std::string text = engine::Get<Ui>().Text(id);
    // Digits that are no text's number fill their place until code writes.
    SetText(text.empty() ? m_Authored : std::move(text));
    m_Id = id;
}

void Label::SetStyle(const TextStyle& style) {
    if (style == m_Style) return;
    m_Style = style;
    Changed();
}

void Label::Restyle(const std::function<void(TextStyle&)>& change) {
    TextStyle style = m_Style;
    change(style);
    SetStyle(style);
}

const TextLayout& Label::Layout() const {
    const Vector2 size = Area().Size();
    // The colour of plain texts is laid over them when they are drawn; words with a colour of their own must keep it.
    const Color base = HasTags() ? color.WithOpacity(1) : Color{};
    if (!m_Layout || size != m_LaidOut || base != m_LaidOutColor) {
        TextStyle style = m_Style;
        style.color = base;
        m_Layout = std::make_unique<TextLayout>(m_Text, style, size);
        m_LaidOut = size;
        m_LaidOutColor = base;
    }
    return *m_Layout;
}

Vector2 Label::Measure(float width) const {
    if (m_MeasuredFor != width) {
        m_Measured = TextLayout::Measure(m_Text, m_Style, width);
        m_MeasuredFor = width;
    }
    return m_Measured;
}

WantedSize Label::Wants(int axis) const {
    if (axis == 0) return {0, Measure(0).x, 0};
    const float height = Measure(m_Style.wrap ? Area().Width() : 0).y;
    return {height, height, 0};
}

void Label::Draw(DrawList& list) {
    if (m_Text.empty()) return;
    const Affine world = Place();
    Affine centre = world;
    centre.place = world.Point(Area().Local().Centre());
    Look look = Looks();
    if (HasTags()) look.tint = Color{1, 1, 1, look.tint.a};
    list.Text(centre, Layout(), look, change ? &change : nullptr);
}

void Label::CopyTo(engine::Object& other) const {
    Label& copy = CopyOn(other);
    CopyBasics(copy);
    copy.m_Text = m_Text;
    copy.m_Style = m_Style;
    copy.change = change;
}

Label& Label::CopyOn(engine::Object& other) const {
    return other.Add<Label>();
}
Label& RichLabel::CopyOn(engine::Object& other) const {
    return other.Add<RichLabel>();
}

}  // namespace engine

#include "engine/ui/Dropdown.h"

#include <algorithm>
#include <string>

#include "engine/core/Application.h"
#include "engine/scene/Object.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Picture.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Ui.h"

namespace engine {

namespace {

constexpr int ListOrder = 20000;  // above every form

Ref<Dropdown> TheOpened;

/// Takes the clicks beside an open list.
class Outside : public TouchArea, public PointerDownHandler {
public:
    explicit Outside(Dropdown* list) : m_List(list) {}
    void OnPointerDown(PointerEvent&) override {
        if (m_List) m_List->Close();
    }

private:
    Ref<Dropdown> m_List;
};

}  // namespace

Dropdown::Dropdown() {
    moves = false;
    Clicked.Add([this] {
        if (!IsOpen()) {
            Open();
            return;
        }
        Close();
        Set(m_Marked);
    });
}

void Dropdown::SetOptions(std::vector<std::string> options) {
    Close();
    m_Options = std::move(options);
    SetQuietly(m_Value);
}

void Dropdown::SetQuietly(int value) {
    m_Value = std::clamp(value, 0, std::max(0, static_cast<int>(m_Options.size()) - 1));
    if (caption) caption->Author(m_Options.empty() ? std::string() : m_Options[m_Value]);
}

void Dropdown::Set(int value) {
    const int before = m_Value;
    SetQuietly(value);
    if (m_Value != before) Changed(m_Value);
}

Dropdown* Dropdown::Opened() {
    return TheOpened && TheOpened->IsOpen() ? TheOpened.Get() : nullptr;
}

void Dropdown::Mark(int rows) {
    if (!IsOpen()) return;
    m_Marked = std::clamp(m_Marked + rows, 0, static_cast<int>(m_Options.size()) - 1);
    const auto& all = m_Rows->content->Owner().Children();
    for (int i = 0; i < static_cast<int>(all.size()); ++i) {
        all[i]->Get<Picture>()->color = Color::Hex(i == m_Marked ? 0xF2B33D : 0xFFFBEC);
    }
    m_Rows->Reveal(RectTransform::On(*all[m_Marked]), 0);
}

void Dropdown::Open() {
    if (IsOpen() || m_Options.empty()) return;
    TheOpened = this;
    // One canvas above all forms: first what closes the list, then the list.
    auto& outside = engine::Object::Create("Outside", &Owner());
    m_Outside = &outside;
    auto& canvas = outside.Add<Canvas>();
    canvas.ownOrder = true;
    canvas.order = ListOrder;
    RectTransform::On(outside).SetSizeDelta({20000, 20000});
    outside.Add<Outside>(this);

    auto& list = engine::Object::Create("List", &Owner());
    m_List = &list;
    auto& front = list.Add<Canvas>();
    front.ownOrder = true;
    front.order = ListOrder + 1;
    const int rows = std::min(rowsShown, static_cast<int>(m_Options.size()));
    auto& area = RectTransform::On(list);
    const float height = rows * rowHeight + 12;
    // Upwards where the screen ends below.
    const Vector2 end = engine::Get<Ui>().ToScreen(Owner(), {0, RectTransform::On(Owner()).Local().y - height - 8});
    const float edge = end.y < 0 ? 1 : 0;
    area.SetAnchors({0, edge}, {1, edge});
    area.SetPivot({0.5f, 1 - edge});
    area.SetSizeDelta({0, height});
    area.SetAnchoredPosition({0, edge * 16 - 8});
    auto& board = list.Add<Picture>();
    board.board = Cardboard{.face = Color::Hex(0xFFFBEC), .radius = 14, .thickness = 0, .light = false};

    auto& window = engine::Object::Create("Rows", &list);
    RectTransform::On(window).Fill(6, 6, 6, 6);
    window.Add<RectMask>();
    window.Add<TouchArea>();
    auto& content = engine::Object::Create("Content", &window);
    auto& inner = RectTransform::On(content);
    inner.SetAnchors({0, 1}, {1, 1});
    inner.SetPivot({0.5f, 1});
    inner.SetSizeDelta({0, m_Options.size() * rowHeight});
    inner.SetAnchoredPosition({0, 0});
    m_Rows = &window.Add<ScrollView>();
    m_Rows->content = &inner;

    for (std::size_t i = 0; i < m_Options.size(); ++i) {
        auto& row = engine::Object::Create("Option_" + std::to_string(i), &content);
        auto& place = RectTransform::On(row);
        place.SetAnchors({0, 1}, {1, 1});
        place.SetPivot({0.5f, 1});
        place.SetSizeDelta({0, rowHeight});
        place.SetAnchoredPosition({0, -static_cast<float>(i) * rowHeight});
        row.Add<Picture>();
        auto& button = row.Add<Button>();
        button.moves = false;
        button.Clicked.Add(this, [this, i] {
            Close();
            Set(static_cast<int>(i));
        });
        auto& text = engine::Object::Create("Text", &row);
        RectTransform::On(text).Fill(18, 0, 18, 0);
        auto& label = text.Add<RichLabel>();
        if (caption) label.SetStyle(caption->Style());
        label.Author(m_Options[i]);
    }
    m_Marked = m_Value;
    Mark(0);
}

void Dropdown::Close() {
    if (m_List) m_List->Destroy();
    if (m_Outside) m_Outside->Destroy();
}

void Dropdown::Disabled() {
    Button::Disabled();
    Close();
}

}  // namespace engine

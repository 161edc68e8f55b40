#include "engine/ui/Picture.h"

#include <algorithm>

#include "engine/core/Application.h"
#include "engine/text/TextLayout.h"
#include "engine/ui/Selectable.h"
#include "engine/ui/Ui.h"

namespace engine {

void Picture::Show(const std::string& key) {
    m_Key = key;
    m_Sprite = key.empty() ? nullptr : engine::Get<Ui>().Picture(key);
}

void Picture::Show(std::shared_ptr<Sprite> sprite) {
    m_Sprite = std::move(sprite);
    m_Key = m_Sprite ? m_Sprite->name : std::string();
}

void Picture::SetNativeSize() {
    if (m_Sprite) Area().SetSize(m_Sprite->Size());
}

Rect Picture::Inside() const {
    Rect area = Area().Local();
    if ((keepsShape || covers) && m_Sprite) {
        const Vector2 size = m_Sprite->Size();
        const float wide = area.width / size.x, high = area.height / size.y;
        const float scale = covers ? std::max(wide, high) : std::min(wide, high);
        area = Rect::Around(area.Centre(), size * scale);
    }
    if (swells && Lift() > 0) area = Rect::Around(area.Centre(), area.Size() * 1.1f);
    return area;
}

void Picture::Draw(DrawList& list) {
    const Affine world = Place();
    const Look look = Looks();
    if (board) {
        Rect area = Area().Local();
        if (kind == Kind::Filled && m_Key.empty()) {
            if (amount <= 0) return;
            area.width = std::max(area.width * amount, std::min(2 * board->radius, area.width));
        }
        board->Draw(list, world, area, look, Owner().Get<Selectable>() ? Lift() : 0);
        if (!m_Sprite && m_Key.empty()) return;
    }
    if (m_Sprite) {
        const Rect area = Inside();
        switch (kind) {
            case Kind::Plain:
                list.Picture(world, area, *m_Sprite, look);
                break;
            case Kind::Sliced:
                list.Sliced(world, area, *m_Sprite, look);
                break;
            case Kind::Filled:
                list.Filled(world, area, *m_Sprite, fill, amount, look);
                break;
        }
    } else if (!m_Key.empty()) {
        // What is missing says so, and stops nobody.
        const Rect area = Area().Local();
        Cardboard{.radius = 10, .line = 3, .thickness = 0, .light = false, .shadow = false}.Draw(list, world, area,
                                                                                                 look.Faded(0.6f));
        TextStyle style;
        style.size = 18;
        style.color = Ink;
        style.alignX = AlignX::Centre;
        style.alignY = AlignY::Middle;
        style.fit = TextFit::Shrink;
        style.minimumSize = 10;
        Affine centre = world;
        centre.place = world.Point(area.Centre());
        list.Text(centre, TextLayout(m_Key, style, area.Inset(4).Size()), look);
    } else if (!emptyIsClear) {
        Rect area = Area().Local();
        if (kind == Kind::Filled) area.width *= amount;
        list.Box(world, area, look);
    }
}

void Picture::CopyTo(engine::Object& other) const {
    auto& copy = other.Add<Picture>();
    CopyBasics(copy);
    copy.kind = kind;
    copy.fill = fill;
    copy.amount = amount;
    copy.keepsShape = keepsShape;
    copy.covers = covers;
    copy.emptyIsClear = emptyIsClear;
    copy.board = board;
    copy.m_Sprite = m_Sprite;
    copy.m_Key = m_Key;
}

void RawPicture::Draw(DrawList& list) {
    if (texture) list.Picture(Place(), Area().Local(), texture, Looks());
}

void RawPicture::CopyTo(engine::Object& other) const {
    auto& copy = other.Add<RawPicture>();
    CopyBasics(copy);
    copy.texture = texture;
}

}  // namespace engine

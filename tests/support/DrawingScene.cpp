#include "support/DrawingScene.h"

#include <cmath>

namespace tests {

using namespace engine;

namespace {

constexpr const char* FigurePicture = R"(<svg xmlns="http://www.w3.org/2000/svg" width="100" height="120">
<g stroke="#2A2036" stroke-width="5" stroke-linejoin="round">
<path d="M30 64 L70 64 L76 112 L24 112 Z" fill="#A65B3C"/>
<path d="M50 18 C76 18 82 36 82 50 C82 70 68 78 50 78 C32 78 18 70 18 50 C18 36 24 18 50 18 Z" fill="#FFF3D6"/>
<path d="M10 32 L90 32 L90 24 L70 24 L66 5 L34 5 L30 24 L10 24 Z" fill="#E8623C"/></g>
<circle cx="40" cy="52" r="5" fill="#2A2036"/><circle cx="62" cy="52" r="5" fill="#2A2036"/>
<path d="M38 65 Q50 73 62 65" fill="none" stroke="#2A2036" stroke-width="4"/></svg>)";

constexpr const char* CardPicture = R"(<svg xmlns="http://www.w3.org/2000/svg" width="248" height="344">
<rect x="6" y="6" width="236" height="332" rx="20" fill="#FFF3D6" stroke="#2A2036" stroke-width="5"/>
<rect x="68" y="18" width="162" height="262" rx="12" fill="#F2A65E" stroke="#2A2036" stroke-width="4"/>
<path d="M70 200 L110 120 L150 190 L190 110 L228 190 L228 270 Q228 278 220 278 L80 278 Q70 278 70 268 Z" fill="#D9703F"/>
<rect x="62" y="288" width="174" height="38" rx="10" fill="#8A2F3C" stroke="#2A2036" stroke-width="4"/>
<path d="M24 90 h32 M24 104 h32 M24 118 h32" stroke="#2A2036" stroke-width="4"/></svg>)";

constexpr const char* BoardPicture = R"(<svg xmlns="http://www.w3.org/2000/svg" width="80" height="80">
<rect x="4" y="4" width="72" height="72" rx="18" fill="#B9741F" stroke="#2A2036" stroke-width="5"/>
<rect x="7" y="7" width="66" height="56" rx="16" fill="#F2B33D"/></svg>)";

constexpr const char* CoinPicture = R"(<svg xmlns="http://www.w3.org/2000/svg" width="64" height="64">
<circle cx="32" cy="32" r="27" fill="#F2B33D" stroke="#2A2036" stroke-width="5"/>
<circle cx="32" cy="32" r="16" fill="none" stroke="#B9741F" stroke-width="5"/></svg>)";

std::shared_ptr<Sprite> Make(const char* picture, const char* name, float density = 1) {
    return std::make_shared<Sprite>(name, Texture::Decode(picture, name, density));
}

const Color Paper = Color::Hex(0xFFF3D6), Gold = Color::Hex(0xF2B33D);

}  // namespace

Affine At(Vector2 place, float degrees, float scale) {
    return Affine::From(place / UnitsPerWorld, Quaternion::Euler({0, 0, degrees}),
                        Vector3{1, 1, 1} * (scale / UnitsPerWorld));
}

DrawingScene::DrawingScene()
    : figure(Make(FigurePicture, "figure")),
      card(Make(CardPicture, "card")),
      board(Make(BoardPicture, "board")),
      coin(Make(CoinPicture, "coin")) {
    board->border = {24, 28, 24, 24};
    TextIcons::SetSource([coin = coin](int) { return coin; });
}

void DrawingScene::Crowd(DrawList& list, int count, const Rect& area, float seconds) const {
    const int columns = std::max(1, static_cast<int>(std::sqrt(count * area.width / area.height)));
    const Vector2 step{area.width / columns, area.height / std::ceil(float(count) / columns)};
    const Effect effects[] = {Effect::Grey, Effect::Flash, Effect::Dissolve, Effect::Outline};
    for (int i = 0; i < count; ++i) {
        const Vector2 place = area.Min() + Vector2{(i % columns + 0.5f) * step.x, (i / columns + 0.5f) * step.y};
        const float wave = std::sin(i * 2.4f + seconds * 3);
        Look look(Lerp(Color{}, Color::Hex(i % 3 == 0 ? 0xF2B33D : i % 3 == 1 ? 0x57A9CC : 0x86A845), 0.5f));
        if (i % 12 == 0) look = Look(look.tint, effects[i / 12 % 4], 0.6f, i / 12 % 4 == 2 ? Gold : Paper);
        list.Picture(At(place, wave * 25, 0.42f + wave * 0.05f), Rect::Around({}, figure->Size()), *figure, look);
    }
}

void DrawingScene::Cards(DrawList& list, Vector2 centre) const {
    TextStyle digits;
    digits.font = "Title";
    digits.size = 58;
    digits.color = Ink;
    digits.alignX = AlignX::Centre;
    digits.alignY = AlignY::Middle;
    TextStyle name = digits;
    name.size = 24;
    name.color = Color::Hex(0xFFF6E0);
    const TextLayout point("7", digits, {60, 60}), title("Cinder Imp", name, {170, 36});
    for (int i = -2; i <= 2; ++i) {
        const Affine world = Affine::From((centre + Vector2{i * 165.0f, 0}) / UnitsPerWorld,
                                          Quaternion::Euler({i == 0 ? 50.0f : 0, i * 28.0f, i * -3.0f}),
                                          Vector3{1, 1, 1} * (0.8f / UnitsPerWorld));
        list.Picture(world, Rect::Around({}, card->Size()), *card);
        const auto on = [&](Vector2 place) { return world * Affine::From(place, {}, {1, 1, 1}); };
        list.Picture(on({25, -40}), Rect::Around({}, figure->Size() * 1.2f), *figure);
        list.Text(on({-86, 108}), point);
        list.Text(on({25, -135}), title);
    }
}

void DrawingScene::Effects(DrawList& list, Vector2 centre) const {
    struct Shown {
        Effect effect;
        float amount;
        Color accent;
    };
    const Shown shown[] = {{Effect::Plain, 0, Paper},     {Effect::Grey, 1, Paper},
                           {Effect::Outline, 0.8f, Gold}, {Effect::Dissolve, 0.45f, Gold},
                           {Effect::Flash, 0.7f, {}},     {Effect::Hologram, 1, Color::Hex(0x57A9CC)},
                           {Effect::Silhouette, 1, Ink},  {Effect::Shine, 0.5f, Paper}};
    Vector2 place = centre - Vector2{7 * 60, -70};
    for (const auto& [effect, amount, accent] : shown) {
        list.Picture(At(place), Rect::Around({}, figure->Size()), *figure, Look({}, effect, amount, accent));
        place.x += 120;
    }
    place = centre - Vector2{7 * 60, 70};
    list.Sliced(At(place), Rect::Around({}, {110, 90}), *board);
    list.Sliced(At(place + Vector2{180, 0}), Rect::Around({}, {200, 60}), *board);
    list.Filled(At(place + Vector2{330, 0}), Rect::Around({}, {90, 90}), *coin, Fill::Clockwise, 0.7f);
    list.Filled(At(place + Vector2{430, 0}), Rect::Around({}, {90, 90}), *coin, Fill::Upwards, 0.6f);

    list.Clip(At(place + Vector2{530, 0}, 20), Rect::Around({}, {70, 70}));
    list.Picture(At(place + Vector2{530, 0}), Rect::Around({}, {100, 120}), *figure);
    list.Unclip();
    list.Clip(At(place + Vector2{630, 0}), Rect::Around({}, {70, 70}));
    list.Picture(At(place + Vector2{630, 0}), Rect::Around({}, {100, 120}), *figure);
    list.Unclip();
    list.Mask(At(place + Vector2{730, 0}), Rect::Around({}, {100, 100}), *coin);
    list.Picture(At(place + Vector2{730, 0}), Rect::Around({}, {124, 172}), *card);
    list.Unclip();

    Material hole(Effect::Hole);
    hole.SetFloat("_MaskType", 2);
    hole.SetFloat("_Raid", 14);
    hole.SetVector("_Origin", {10, 5, 50, 40});
    list.Box(At(place + Vector2{840, 0}), Rect::Around({}, {100, 100}), Look(Ink.WithOpacity(0.7f), hole));
    list.Box(At(place + Vector2{840, 110}), Rect::Around({}, {100, 100}), Look(Paper, Effect::Ring, 0.6f));
}

void DrawingScene::Texts(DrawList& list, Vector2 centre) const {
    const float column = 560;
    TextStyle body;
    body.color = Ink;
    body.size = 26;
    const auto board = [&](Vector2 place, Vector2 size, const TextStyle& style, const char* text) {
        list.Sliced(At(place), Rect::Around({}, size + Vector2{40, 40}), *this->board, Look(Paper));
        list.Text(At(place), TextLayout(text, style, size));
    };
    const Vector2 left = centre - Vector2{column + 60, 0}, right = centre + Vector2{column + 60, 0};
    board(left, {column, 230}, body,
          "Draw until you stand. <color=red>Above 21</color> your glass <b>spills</b>: <u>every soldier</u> of the "
          "round loses <#C8433A>2</color> <sprite=1>, <size=36>large</size> and <size=18>small</size> letters, "
          "<nobr>never torn apart</nobr>,<space=30>a gap, <color=#7C5CABB0>half seen</color>.<br>A new line & 3 < 5.");
    board(centre, {column, 230}, body,
          "抽牌直到你停牌。<color=red>超过21点</color>，杯子就会<b>溢出</b>：本回合的<u>每个士兵</u>都会失去"
          "<#C8433A>2</color><sprite=7>点生命。“纸偶”列队上场，依次进攻；最后站着的一方，攻击对方的英雄！<br>"
          "<size=36>大字</size>和<size=18>小字</size>，<color=#3C7A74>牌桌</color>（毖谰耪锨）。");
    TextStyle title;
    title.font = "Title";
    title.size = 44;
    title.outline = 6;
    title.color = Color::Hex(0xFFF6E0);
    title.alignX = AlignX::Centre;
    title.alignY = AlignY::Middle;
    list.Text(At(right + Vector2{0, 95}), TextLayout("Draw 7  抽牌 <color=gold>+21</color>", title, {column, 60}));
    title.size = 72;
    list.Text(At(right + Vector2{0, 20}, 4), TextLayout("Brimtal 满杯", title, {column, 90}));
    title.size = 32;
    title.outline = 0;
    title.color = Ink;
    title.fit = TextFit::Cut;
    title.wrap = false;
    const auto button = [&](Vector2 place, const char* text) {
        list.Sliced(At(place), Rect::Around({}, {200, 70}), *this->board);
        list.Text(At(place + Vector2{0, 4}), TextLayout(text, title, {160, 44}));
    };
    button(right + Vector2{-215, -80}, "Stand");
    button(right + Vector2{0, -80}, "A name too long for this");
    title.fit = TextFit::Shrink;
    button(right + Vector2{215, -80}, "Shrinks to fit it");
}

}  // namespace tests

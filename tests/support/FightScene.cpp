#include "support/FightScene.h"

#include "engine/art/Artwork.h"
#include "engine/core/Application.h"
#include "engine/draw/Camera.h"
#include "engine/motion/Animator.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"
#include "engine/ui/Ui.h"

namespace tests {

using namespace engine;

FightScene::FightScene(int soldiers) {
    engine::Get<Ui>().SetPictures([](const std::string& key) { return engine::Get<Artwork>().Picture(key); });
    Object& eye = Object::Create("MainCamera");
    eye.SetPosition({0, 0, -10});
    engine::Get<Ui>().SetMainCamera(&eye.Add<Camera>());

    m_Stage = &Object::Create("Stage");
    m_Stage->Add<Canvas>().inWorld = true;
    Object& place = Object::Create("Place", m_Stage.Get());
    auto& backdrop = place.Add<Picture>();
    backdrop.Show("place.hills");
    backdrop.SetNativeSize();
    place.SetScale({1 / UnitsPerWorld, 1 / UnitsPerWorld, 1});
    place.SetPosition({0, 1.46f});

    // From the middle outwards, the pair in front last: it covers the others.
    const ArtLibrary& art = engine::Get<Artwork>().Library();
    const auto& names = art.Cast().Names();
    const float step = soldiers > 5 ? 0.84f : 1.2f, size = soldiers > 5 ? 1.04f : 1.3f;
    for (int i = soldiers - 1; i >= 0; --i) {
        const PuppetLook& look = art.Look(names[i * 3 % 40]);
        const PuppetLook fused = Fuse(art.Look("finjack"), look, {PartKind::Hair, PartKind::Weapon, PartKind::Body});
        left.push_back(Add(i % 3 == 2 ? fused : look, -0.72f - i * step, size, true));
        right.push_back(Add(art.Look(names[(i * 3 + 20) % 40]), 0.72f + i * step, size, false));
    }
    left.push_back(Add(art.Look("marlow"), -7.46f, 2.03f, true));
    right.push_back(Add(art.Look("odette"), 7.46f, 2.03f, false));
}

Puppet* FightScene::Add(const PuppetLook& look, float x, float size, bool mirrored) {
    Object& figure = Puppet::Create(look, m_Stage.Get());
    figure.SetPosition({x, -1.3f});
    figure.SetScale({mirrored ? -size : size, size, 1});
    return figure.Get<Puppet>();
}

void FightScene::Strike() {
    const std::size_t front = left.size() - 2;
    const auto animator = [](Puppet* puppet) { return puppet->Owner().Get<Animator>(); };
    animator(left[front])->SetTrigger("2_Attack_Normal");
    right[front]->Owner().Find("UnitRoot/Effect")->Get<Animator>()->SetTrigger("hit");
    for (std::size_t i = 0; i < front; ++i) animator(right[i])->SetBool("1_Run", true);
    if (front > 0) animator(left[front - 1])->SetTrigger("4_Death");
}

void FightScene::DealHand(int cards) {
    const auto& names = engine::Get<Artwork>().Library().Cast().Names();
    Object& hand = Object::Create("Hand", &engine::Get<Ui>().Root());
    hand.Add<Canvas>();
    RectTransform::On(hand).SetSize({10, 10});
    for (int i = 0; i < cards; ++i) {
        const float place = static_cast<float>(i) - static_cast<float>(cards - 1) / 2;
        Object& card = Object::Create("Card", &hand);
        auto& front = card.Add<Picture>();
        front.Area().SetSize({240, 336});
        front.Area().SetAnchoredPosition({place * 66, -400 - place * place * 4});
        front.Show("card." + names[i * 4 % 40]);
        card.SetScale({0.8f, 0.8f, 1});
        card.SetEuler({0, 0, place * -1.5f});
        for (const auto& [text, at] : {std::pair{"9", Vector2{-86, 106}}, {"5", {-85, -60}}, {"7", {-85, -123}}}) {
            Object& digits = Object::Create("Digits", &card);
            auto& label = digits.Add<RichLabel>();
            label.Area().SetSize({60, 60});
            label.Area().SetAnchoredPosition(at);
            label.SetText(text);
        }
    }
}

}  // namespace tests

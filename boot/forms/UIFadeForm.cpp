#include "boot/forms/UIFadeForm.h"

#include "engine/motion/Tween.h"
#include "engine/ui/Parts.h"

namespace boot {

using engine::Task;
using engine::Tween;

static const engine::Part<UIFadeForm> Known("LaunchFade", [](engine::Part<UIFadeForm>& part) {
    part("m_Img_bg", &UIFadeForm::m_Img_bg)("m_AnimFadeTime", &UIFadeForm::m_AnimFadeTime)("m_AnimMoveTime",
                                                                                           &UIFadeForm::m_AnimMoveTime);
});

void UIFadeForm::OnInit(const engine::Value& userData) {
    UIBaseForm::OnInit(userData);
    m_Img_bg->color.a = 0;
}

Task<> UIFadeForm::OpenWithFade() {
    return Fade(0, 1);
}

Task<> UIFadeForm::OpenWithMove() {
    return Move(ScreenHeight(), 0);
}

Task<> UIFadeForm::CloseWithFade() {
    return Fade(1, 0);
}

Task<> UIFadeForm::CloseWithMove() {
    return Move(0, ScreenHeight());
}

Task<> UIFadeForm::Fade(float from, float to) {
    Tween::KillAll(m_Img_bg);
    Place(0);
    m_Img_bg->color.a = from;
    m_Img_bg->catchesPointer = true;
    const auto show = [image = m_Img_bg, isGoing = to < from](float opacity) {
        image->color.a = opacity;
        if (isGoing) image->catchesPointer = opacity > 0.5f;  // he sees by then what he presses
    };
    return Tween::Value<float>(m_Img_bg, from, to, m_AnimFadeTime, show).Unscaled().Wait();
}

Task<> UIFadeForm::Move(float from, float to) {
    Tween::KillAll(m_Img_bg);
    m_Img_bg->color.a = 1;
    m_Img_bg->catchesPointer = true;
    Place(from);
    return Tween::Value<float>(m_Img_bg, from, to, m_AnimMoveTime, [this](float y) { Place(y); }).Unscaled().Wait();
}

void UIFadeForm::Place(float y) {
    m_Img_bg->Owner().SetPosition({0, y, 0});
}

float UIFadeForm::ScreenHeight() const {
    return engine::RectTransform::On(Owner()).Height();
}

}  // namespace boot

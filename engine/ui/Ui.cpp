#include "engine/ui/Ui.h"

#include <algorithm>
#include <cmath>

#include "engine/art/Artwork.h"
#include "engine/core/Application.h"
#include "engine/core/Log.h"
#include "engine/motion/ClipRunner.h"
#include "engine/text/LocalizationComponent.h"
#include "engine/ui/Label.h"
#include "engine/ui/LayoutGroup.h"
#include "engine/ui/Layouts.h"
#include "engine/ui/Pointers.h"

namespace engine {

void Ui::Attached() {
    m_Layout = Application::The().During(Phase::Layout, [this] { Arrange(); });
    engine::Get<Pointers>();
    engine::Get<Layouts>();
    TextIcons::SetSource([](int number) { return engine::Get<Ui>().Picture("sprite." + std::to_string(number)); });
}

Object& Ui::Root() {
    if (!m_Root) Build();
    return *m_Root;
}

Camera& Ui::TheCamera() {
    if (!m_Camera) Build();
    return *m_Camera;
}

void Ui::Build() {
    if (!m_Camera) {
        Object& eye = Object::Create("UICamera", &Owner());
        constexpr float Distance = 10;
        eye.SetPosition({0, 0, -Distance});
        m_Camera = &eye.Add<Camera>();
        m_Camera->depth = 10;
        // Seen in perspective, what lies flat is as large as without it.
        m_Camera->fieldOfView = std::atan(m_Camera->size / Distance) * 360 / Pi;
        m_Paints = m_Camera->Paints([this](DrawList& list) { m_OnScreen.Draw(list); });
    }
    if (!m_Root) {
        Object& root = Object::Create("UI Form Instances", &Owner());
        root.layer = "UI";
        m_Root = &root;
        root.Add<Canvas>();
        root.Add<CanvasScaler>();
    }
}

Camera* Ui::MainCamera() const {
    if (m_MainCamera) return m_MainCamera.Get();
    for (Camera* camera : Camera::All()) {
        if (m_Camera != camera) return camera;
    }
    return nullptr;
}

std::shared_ptr<Sprite> Ui::Picture(const std::string& key) const {
    if (m_Pictures) return m_Pictures(key);
    try {
        return engine::Get<Artwork>().Picture(key);
    } catch (const Error& why) {
        // Without the drawings all elements show their keys.
        static std::string told;
        if (told != why.what()) Log::Write(LogLevel::Warning, told = why.what());
        return nullptr;
    }
}

void Ui::SetTexts(Texts source) {
    m_Texts = std::move(source);
    LanguageChanged();
}

std::string Ui::Text(int id) const {
    if (m_Texts) return m_Texts(id);
    const auto* texts = engine::Find<LocalizationComponent>();
    return texts && texts->HasRawString(std::to_string(id)) ? texts->GetString(id) : std::string();
}

void Ui::LanguageChanged() {
    for (const Canvas* canvas : m_Canvases) {
        if (canvas->Outer()) continue;
        for (Label* label : canvas->Owner().GetAllInChildren<Label>(true)) label->Translate();
    }
}

void Ui::SetMainCamera(Camera* camera) {
    m_MainCamera = camera;
    Application::The().Root().MarkChanged();
}

/// Places what layout groups hold.
void Ui::Arrange() {
    // Canvases in the world are shown by the stage's camera, which may be another one by now.
    if (Camera* main = MainCamera(); m_PaintedBy != main) {
        m_PaintedBy = main;
        m_PaintsWorld = main ? main->Paints([this](DrawList& list) { m_InWorld.Draw(list); }) : nullptr;
    }
    ArrangeChanged();
}

std::vector<Ui::Hit> Ui::At(Vector2 screen) {
    std::vector<Hit> hits;
    for (const auto& hit : m_OnScreen.At(screen, TheCamera().View())) hits.push_back({hit.graphic, hit.local, false});
    if (Camera* main = MainCamera()) {
        for (const auto& hit : m_InWorld.At(screen, main->View())) hits.push_back({hit.graphic, hit.local, true});
    }
    return hits;
}

Ui::Hit Ui::TopAt(Vector2 screen) {
    if (const auto* hit = m_OnScreen.TopAt(screen, TheCamera().View())) return {hit->graphic, hit->local, false};
    if (Camera* main = MainCamera()) {
        if (const auto* hit = m_InWorld.TopAt(screen, main->View())) return {hit->graphic, hit->local, true};
    }
    return {nullptr, {}, false};
}

Camera* Ui::CameraOf(const Object& element) {
    Canvas* canvas = element.GetInParents<Canvas>();
    return canvas && canvas->Topmost().inWorld ? MainCamera() : &TheCamera();
}

Vector2 Ui::ToScreen(const Object& element, Vector2 local) {
    if (auto* clips = engine::Find<ClipRunner>()) clips->Show();
    Camera* camera = CameraOf(element);
    return camera ? camera->ToScreen(element.World().Point(local)).XY() : Vector2{};
}

}  // namespace engine

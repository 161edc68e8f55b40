#include "engine/draw/Screen.h"

#include <algorithm>
#include <cmath>

#include "engine/core/Application.h"
#include "engine/core/Log.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Renderer.h"
#include "engine/files/Files.h"

namespace engine {

namespace {

/// An hour is enough for all that repeats itself, and small enough to be exact.
float Seconds() {
    return static_cast<float>(std::fmod(Application::The().Clock().Time(TimeKind::Game), 3600));
}

}  // namespace

Screen::Screen() : m_Renderer(std::make_unique<Renderer>()) {}

Screen::~Screen() = default;

void Screen::Created() {
    m_EachFrame = Application::The().During(Phase::Draw, [this] { Draw(); });
}

void Screen::Destroyed() {
    // While the window and its card are still there.
    SetRenderer(nullptr);
}

void Screen::SetSize(int width, int height) {
    width = std::max(width, 1);
    height = std::max(height, 1);
    if (width == m_Width && height == m_Height) return;
    m_Width = width;
    m_Height = height;
    ++m_Version;
    for (const auto& handler : Resized.Snapshot()) handler();
}

bool Screen::Draws() const {
    return m_Renderer->Draws();
}

void Screen::SetRenderer(std::unique_ptr<Renderer> renderer, std::function<void()> show) {
    m_Renderer = renderer ? std::move(renderer) : std::make_unique<Renderer>();
    m_Show = std::move(show);
    s_IsSeen = Draws();
    if (m_EachFrame) m_EachFrame->SetIdle(false);
}

void Screen::Capture(std::function<void(Image)> then) {
    m_Captures.push_back(std::move(then));
    if (m_EachFrame) m_EachFrame->SetIdle(false);
}

void Screen::Save(const std::string& path) {
    Capture([path](const Image& image) {
        try {
            Files::Write(path, image.EncodePng());
        } catch (...) {
            Log::Failure("A picture isn't kept");
        }
    });
}

void Screen::Draw() {
    if (!m_Show && m_Captures.empty()) return m_EachFrame->SetIdle(true);
    if (Draws()) {
        // All is collected before anything is drawn: a painter may draw into textures of its own meanwhile.
        const auto cameras = Camera::All();
        while (m_Lists.size() < cameras.size()) m_Lists.push_back(std::make_unique<DrawList>());
        for (std::size_t i = 0; i < cameras.size(); ++i) {
            m_Lists[i]->SetView(cameras[i]->View());
            cameras[i]->Collect(*m_Lists[i]);
        }
        std::vector<const DrawData*> seen(cameras.size());
        std::size_t lowest = 0;
        bool isFine = false;
        for (std::size_t i = 0; i < cameras.size(); ++i) {
            seen[i] = &m_Lists[i]->Finish();
            if (seen[i]->FillsView()) lowest = i;
        }
        for (std::size_t i = lowest; i < cameras.size(); ++i) isFine |= seen[i]->IsFine();
        m_Renderer->Begin(m_Width, m_Height, Seconds(), isFine);
        for (std::size_t i = lowest; i < cameras.size(); ++i) {
            if (cameras[i]->background.a > 0) m_Renderer->Cover(cameras[i]->background);
            m_Renderer->Draw(cameras[i]->View(), *seen[i]);
        }
        m_Renderer->End();
        for (const auto& list : m_Lists) list->Clear();
    }
    const auto captures = std::exchange(m_Captures, {});
    if (!captures.empty()) {
        const Image image = Draws() ? m_Renderer->Read() : Image(m_Width, m_Height);
        for (const auto& capture : captures) capture(image);
    }
    if (m_Show) m_Show();
}

void Screen::Paint(Texture& target, const engine::View& view, const std::function<void(DrawList&)>& painter) {
    if (!Draws()) return;
    engine::View sized = view;
    sized.pixels = {static_cast<float>(target.Width()), static_cast<float>(target.Height())};
    DrawList list;
    list.SetView(sized);
    painter(list);
    const DrawData& data = list.Finish();
    m_Renderer->Begin(target.Width(), target.Height(), Seconds(), data.IsFine(), &target);
    m_Renderer->Draw(sized, data);
    m_Renderer->End();
}

}  // namespace engine

/*
 * Runs an ImGui console within the game's own UI, with named pages as tabs. SetOpen makes the
 * context and the UI object at the first opening and keeps them on closing. While it is open, each
 * Step reads the input, runs the shown page and renders, which leaves draw data that Window::Draw
 * later turns into the engine's meshes. ImGui counts from the upper left with y down, the UI from
 * the centre with y up, so positions are converted on the way in and out.
 */
#include "engine/debug/DebuggerComponent.h"

#include <imgui.h>
#include <imgui_freetype.h>
#include <imgui_internal.h>

#include <algorithm>

#include "engine/core/Application.h"
#include "engine/core/Log.h"
#include "engine/files/Files.h"
#include "engine/text/Font.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/Ui.h"
#include "engine/window/Input.h"

namespace engine {

namespace {

constexpr float LetterSize = 26;
constexpr int AboveAll = 30000;
constexpr Key Opens = Key::F12;

/// The one of its own that ImGui works with while this lives.
class Use {
public:
    // ImGui's current context is global; the earlier one, even null, comes back at the end of the
    // scope, so other users of ImGui aren't disturbed.
    explicit Use(ImGuiContext* context) : m_Before(ImGui::GetCurrentContext()) { ImGui::SetCurrentContext(context); }
    ~Use() { ImGui::SetCurrentContext(m_Before); }

private:
    ImGuiContext* m_Before;
};

// In units of the UI, not pixels of the window; these serve as ImGui's display size.
Vector2 ScreenSize() {
    return RectTransform::On(engine::Get<Ui>().Root()).Size();
}

std::shared_ptr<Texture> MakeLetters(ImFontAtlas& fonts) {
    // Has to be set before the atlas is built, which GetTexDataAsRGBA32 does further down.
    fonts.FontBuilderIO = ImGuiFreeType::GetBuilderForFreeType();
    const auto add = [&](const char* file, const ImWchar* range, bool isFirst) {
        const std::string path = Font::Folder() + "/" + file;
        // ImGui asserts on a font file it can't load, so a missing one is left out.
        if (!Files::Exists(path)) return;
        ImFontConfig config;
        // Merging adds the glyphs to the font before, so one text can mix Latin and Chinese
        // letters.
        config.MergeMode = !isFirst;
        fonts.AddFontFromFileTTF(path.c_str(), LetterSize, &config, range);
    };
    add("noto-sans-sc-latin-700-normal.woff", fonts.GetGlyphRangesDefault(), true);
    // The merge below needs a font to add to, even when the Latin file is missing.
    if (fonts.Fonts.empty()) fonts.AddFontDefault();
    add("noto-sans-sc-chinese-simplified-700-normal.woff", fonts.GetGlyphRangesChineseSimplifiedCommon(), false);
    unsigned char* pixels = nullptr;
    Image image;
    fonts.GetTexDataAsRGBA32(&pixels, &image.width, &image.height);
    // The pixels belong to the atlas and are freed by ClearTexData, so they are copied first.
    // There are four bytes to a pixel, and starting from std::size_t keeps the product from being
    // computed as int.
    image.pixels.assign(pixels, pixels + std::size_t(4) * image.width * image.height);
    fonts.ClearTexData();
    auto letters = Texture::FromImage(std::move(image), "console");
    letters->SetMipmaps(false);
    return letters;
}

}  // namespace

/// Shows what the pages have said, and keeps the pointer from what lies behind.
class DebuggerComponent::Window : public Graphic {
public:
    DebuggerComponent* console = nullptr;

    // Where the console's window stood in the last step, in the UI's coordinates; beside it the
    // pointer still reaches the game.
    bool Covers(Vector2 point) const override { return console->m_Place.Contains(point); }
    void CopyTo(engine::Object&) const override {}
    void Draw(DrawList& list) override;
};

void DebuggerComponent::Window::Draw(DrawList& list) {
    const Use inside(console->m_Context);
    const ImDrawData* all = ImGui::GetDrawData();
    // There is nothing to draw before the first Render.
    if (!all || !all->Valid) return;
    const Affine& world = Owner().World();
    // With a display of 1920 by 1080 this is (-960, 540), and ImGui's (100, 50) lands at (-860,
    // 490).
    const Vector2 corner{-all->DisplaySize.x / 2, all->DisplaySize.y / 2};  // ImGui counts from there, down
    std::vector<Vertex> vertices;
    std::vector<std::uint32_t> triangles;
    for (int i = 0; i < all->CmdListsCount; ++i) {
        const ImDrawList& part = *all->CmdLists[i];
        vertices.clear();
        for (const ImDrawVert& vertex : part.VtxBuffer) {
            const ImVec4 color = ImGui::ColorConvertU32ToFloat4(vertex.col);
            vertices.push_back({{corner.x + vertex.pos.x, corner.y - vertex.pos.y, 0},
                                {vertex.uv.x, vertex.uv.y},
                                {color.x, color.y, color.z, color.w}});
        }
        for (const ImDrawCmd& command : part.CmdBuffer) {
            // A command is a run of indices into the vertices of its whole part, so the same
            // vertices go along with each command.
            const auto first = part.IdxBuffer.begin() + command.IdxOffset;
            triangles.assign(first, first + command.ElemCount);
            const ImVec4& clip = command.ClipRect;
            // ImGui gives left, top, right and bottom, while the rectangle here is the lower left
            // corner and a size: 100, 50, 300, 250 on 1920 by 1080 becomes -860, 290, 200, 200.
            list.Clip(world, {corner.x + clip.x, corner.y - clip.w, clip.z - clip.x, clip.w - clip.y});
            // Plain shapes use a white spot in the font atlas, so boxes and letters share this one
            // texture.
            list.Mesh(world, vertices, triangles, console->m_Letters);
            list.Unclip();
        }
    }
}

DebuggerComponent::DebuggerComponent() = default;

DebuggerComponent::~DebuggerComponent() {
    // To ImGui, null means the current context, which may be another's.
    if (m_Context) ImGui::DestroyContext(m_Context);
}

// A known name keeps its tab's place and only gets the new function. Pages can be set before the
// console was ever open.
void DebuggerComponent::SetPage(const std::string& name, std::function<void()> draw) {
    const auto known = std::ranges::find(m_Pages, name, &Page::name);
    if (known != m_Pages.end()) {
        known->draw = std::move(draw);
    } else {
        m_Pages.push_back({name, std::move(draw)});
    }
}

void DebuggerComponent::SetOpen(bool isOpen) {
    if (m_IsOpen == isOpen) return;
    m_IsOpen = isOpen;
    // Comes before the next line because the first opening makes m_Window here.
    if (isOpen) Begin();
    m_Window->Owner().SetActive(isOpen);
    // Ends the text input that ReadInput starts, which kept the keys from the game.
    if (!isOpen) engine::Get<Input>().StopText();
}

// Runs at each opening, but makes the context and the window only once. The log level is set each
// time and stays after closing.
void DebuggerComponent::Begin() {
    Log::SetLevel(LogLevel::Debug);
    if (!m_Context) {
        m_Context = ImGui::CreateContext();
        const Use inside(m_Context);
        ImGuiIO& io = ImGui::GetIO();
        // ImGui writes no settings file, so the window starts at its default place in each run.
        io.IniFilename = nullptr;
        constexpr std::pair<ImGuiKey, Key> Keys[] = {{ImGuiKey_Tab, Key::Tab},
                                                     {ImGuiKey_LeftArrow, Key::Left},
                                                     {ImGuiKey_RightArrow, Key::Right},
                                                     {ImGuiKey_UpArrow, Key::Up},
                                                     {ImGuiKey_DownArrow, Key::Down},
                                                     {ImGuiKey_Home, Key::Home},
                                                     {ImGuiKey_End, Key::End},
                                                     {ImGuiKey_Delete, Key::Delete},
                                                     {ImGuiKey_Backspace, Key::Backspace},
                                                     {ImGuiKey_Enter, Key::Enter},
                                                     {ImGuiKey_Escape, Key::Escape},
                                                     {ImGuiKey_A, Key::A},
                                                     {ImGuiKey_C, Key::C},
                                                     {ImGuiKey_V, Key::V},
                                                     {ImGuiKey_X, Key::X},
                                                     {ImGuiKey_Z, Key::Z},
                                                     {ImGuiKey_Space, Key::Space},
                                                     {ImGuiKey_PageUp, Key::PageUp},
                                                     {ImGuiKey_PageDown, Key::PageDown}};
        // ImGui looks its own keys up in KeysDown by these numbers, and ReadInput fills that array
        // by the engine's Key values; the two have to stay in step.
        for (const auto& [theirs, ours] : Keys) io.KeyMap[theirs] = static_cast<int>(ours);
        // Multiplies the present sizes, so a second call on the same context would scale them
        // again.
        ImGui::GetStyle().ScaleAllSizes(1.6f);
        m_Letters = MakeLetters(*io.Fonts);
    }
    if (!m_Window) {
        engine::Object& place = engine::Object::Create("Console", &engine::Get<Ui>().Root());
        RectTransform::On(place).Fill();
        auto& canvas = place.Add<Canvas>();
        canvas.ownOrder = true;
        canvas.order = AboveAll;
        m_Window = &place.Add<Window>();
        m_Window->console = this;
    }
}

void DebuggerComponent::Step() {
    if (opensByKey && engine::Get<Input>().WentDown(Opens)) SetOpen(!m_IsOpen);
    // An opening by key just above goes on to a full frame in the same step; a closing ends here.
    if (!m_IsOpen) return;
    const Use inside(m_Context);
    ReadInput();
    // Input has to be set before this. Render closes the frame, and its draw data stays valid for
    // Draw until the next NewFrame.
    ImGui::NewFrame();
    DrawPages();
    ImGui::Render();
}

void DebuggerComponent::ReadInput() {
    auto& input = engine::Get<Input>();
    auto& ui = engine::Get<Ui>();
    const Vector2 size = ScreenSize();
    ImGuiIO& io = ImGui::GetIO();
    io.DisplaySize = {size.x, size.y};
    // ImGui needs a step above zero. Unscaled time keeps the console going when the game's time is
    // slowed or stopped.
    io.DeltaTime = std::max(Application::The().Clock().Delta(TimeKind::Unscaled), 0.001f);
    // The pointer is projected onto the plane of the UI. When it misses, the substitute ends up
    // half a screen left of the display, where it touches nothing.
    const auto point = ui.TheCamera().View().OnPlane(input.Pointer(), ui.Root().World()).value_or(Vector2{-size.x, 0});
    // The reverse of the conversion in Draw: (-860, 490) becomes (100, 50) again.
    io.MousePos = {point.x + size.x / 2, size.y / 2 - point.y};
    constexpr PointerButton Buttons[] = {PointerButton::Left, PointerButton::Right, PointerButton::Middle};
    // A button pressed and released between two steps is no longer down, but WentDown still lets
    // the click through.
    for (int i = 0; i < 3; ++i) io.MouseDown[i] = input.IsDown(Buttons[i]) || input.WentDown(Buttons[i]);
    io.MouseWheel = input.Wheel();
    for (int key = 0; key < KeyCount; ++key) io.KeysDown[key] = input.IsDown(static_cast<Key>(key));
    io.KeyCtrl = input.IsDown(Key::LeftControl) || input.IsDown(Key::RightControl);
    io.KeyShift = input.IsDown(Key::LeftShift) || input.IsDown(Key::RightShift);
    for (const InputEvent& event : input.Events()) {
        if (event.kind == InputEvent::Kind::Text) io.AddInputCharactersUTF8(event.text.c_str());
    }
    // Asked in each step, so text input comes back if something else has ended it.
    if (!input.TakesText()) input.StartText(input.Pointer(), {1, 1});  // the game behind gets no keys
}

/// Whatever a page that throws has begun is ended, so that all else is drawn.
void DebuggerComponent::DrawSafely(const Page& page) {
    m_ShownPage = page.name;
    ImGui::BeginChild(page.name.c_str());
    // The page's own child window, and the mark down to which a failed page is unwound.
    const ImGuiWindow* place = ImGui::GetCurrentWindow();
    try {
        page.draw();
    } catch (...) {
        Log::Failure("The page '" + page.name + "' of the console failed");
        // Closes windows the page left open, innermost first. In each, the recovery first ends
        // what is open inside it, such as tables, trees and pushed styles, since ImGui wants these
        // ended in the window that began them.
        while (ImGui::GetCurrentWindow() != place) {
            ImGui::ErrorCheckEndWindowRecover(nullptr);
            // ImGui ends child windows by another call than ordinary ones.
            const bool isChild = ImGui::GetCurrentWindow()->Flags & ImGuiWindowFlags_ChildWindow;
            isChild ? ImGui::EndChild() : ImGui::End();
        }
        // The same for what the page left open directly in its own child window, which the
        // EndChild below then closes.
        ImGui::ErrorCheckEndWindowRecover(nullptr);
    }
    ImGui::EndChild();
}

void DebuggerComponent::DrawPages() {
    const Vector2 size = ScreenSize();
    ImGui::SetNextWindowPos({size.x * 0.08f, size.y * 0.1f}, ImGuiCond_FirstUseEver);
    ImGui::SetNextWindowSize({size.x * 0.84f, size.y * 0.8f}, ImGuiCond_FirstUseEver);
    bool staysOpen = true;
    // End is due whatever Begin returns, but EndTabBar only after a BeginTabBar that returned
    // true.
    if (ImGui::Begin("Console", &staysOpen, ImGuiWindowFlags_NoCollapse) && ImGui::BeginTabBar("Pages")) {
        // A copy, drawn once the tab bar is closed: a page may call SetPage while it runs, which
        // can move m_Pages or replace the running function.
        Page shown;
        for (const Page& page : m_Pages) {
            const bool isWanted = page.name == m_WantedPage;
            if (!ImGui::BeginTabItem(page.name.c_str(), nullptr, isWanted ? ImGuiTabItemFlags_SetSelected : 0))
                continue;
            shown = page;
            ImGui::EndTabItem();
        }
        // A wish holds for one pass, or the user couldn't change tabs afterwards. While the window
        // is collapsed or hidden it waits.
        m_WantedPage.clear();
        ImGui::EndTabBar();
        if (shown.draw) DrawSafely(shown);
    }
    const ImVec2 at = ImGui::GetWindowPos(), extent = ImGui::GetWindowSize();
    // The lower left corner, counted from the centre: a window at (154, 108) of 1612 by 864 on
    // 1920 by 1080 gives -806, -432. It is read before End, while the window is still the current
    // one.
    m_Place = {at.x - size.x / 2, size.y / 2 - at.y - extent.y, extent.x, extent.y};
    ImGui::End();
    // Only after End, so the window is properly finished; Step still renders this frame.
    if (!staysOpen) SetOpen(false);
}

}  // namespace engine

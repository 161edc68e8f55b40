#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/draw/Camera.h"
#include "engine/scene/Object.h"
#include "engine/ui/DrawOrder.h"

namespace engine {

/// The screen's elements as a whole: the object under which all of them hang, the camera that sees them, and where
/// their pictures and texts come from.
class Ui : public FrameworkComponent {
public:
    /// "UI Form Instances": the topmost canvas of the screen. 100 of its units are one unit of the world.
    Object& Root();
    /// "UICamera".
    Camera& TheCamera();
    /// The camera that shows the stage and the canvases in the world; null without one.
    Camera* MainCamera() const;
    void SetMainCamera(Camera* camera);

    /// A picture by its key; null when there is none, and the element then shows the key. The game's drawings unless
    /// another source is set.
    using Pictures = std::function<std::shared_ptr<Sprite>(const std::string& key)>;
    void SetPictures(Pictures source) { m_Pictures = std::move(source); }
    std::shared_ptr<Sprite> Picture(const std::string& key) const;

    /// A text of the current language by its number; empty when there is none. From the localisation unless another
    /// source is set.
    using Texts = std::function<std::string(int id)>;
    void SetTexts(Texts source);
    std::string Text(int id) const;
    /// Labels that were authored as a number show the text of the new language.
    void LanguageChanged();

    // What the pointer could touch
    struct Hit {
        Graphic* graphic;
        Vector2 local;
        bool inWorld;
    };
    /// Under a point of the screen, the topmost first; what hangs in the world comes last.
    std::vector<Hit> At(Vector2 screen);
    /// The first of them; without an element when there is none.
    Hit TopAt(Vector2 screen);
    /// The camera that shows an element.
    Camera* CameraOf(const Object& element);
    /// Where an element's point is seen, in pixels from the lower left corner.
    Vector2 ToScreen(const Object& element, Vector2 local);

    /// Those that are awake.
    const std::vector<Canvas*>& Canvases() const { return m_Canvases; }
    void Add(Canvas& canvas) { m_Canvases.push_back(&canvas); }
    void Remove(Canvas& canvas) { std::erase(m_Canvases, &canvas); }
    DrawOrder& OnScreen() { return m_OnScreen; }
    DrawOrder& InWorld() { return m_InWorld; }

    void Attached() override;

private:
    void Arrange();
    void Build();

    Ref<Object> m_Root;
    Ref<Camera> m_Camera, m_MainCamera, m_PaintedBy;
    Pictures m_Pictures;
    Texts m_Texts;
    std::vector<Canvas*> m_Canvases;
    DrawOrder m_OnScreen{false}, m_InWorld{true};
    std::shared_ptr<void> m_Layout, m_Paints, m_PaintsWorld;
};

}  // namespace engine

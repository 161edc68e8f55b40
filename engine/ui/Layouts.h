#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <unordered_map>
#include <vector>

#include "engine/core/Value.h"
#include "engine/scene/Object.h"
#include "engine/ui/Cardboard.h"
#include "engine/ui/LayoutNode.h"

namespace engine {

class AnimationController;
class Button;
class Layouts;
class RectTransform;

/// A layout, or a named part of one, from which any number of objects can be made. It is read once and never changes.
class Template : public Shared {
public:
    explicit Template(std::shared_ptr<const LayoutNode> node) : m_Node(std::move(node)) {}

    std::string Name() const { return m_Node->Name(); }
    const LayoutNode& Node() const { return *m_Node; }
    /// The part of that name; throws when there is none.
    std::shared_ptr<Template> Part(const std::string& name) const;
    /// A new object with all below it. Its components are created within the call, after all their fields are set.
    /// Throws an `Error` with file and line when the layout has a fault; nothing is left behind then.
    Object& Make(Object* parent) const;

private:
    std::shared_ptr<const LayoutNode> m_Node;
};

/// One element while it is being made from its layout.
struct Making {
    const LayoutNode& node;
    AttributeReader& read;
    engine::Object& object;
    Layouts& layouts;
    /// Null for objects that stand in the world.
    RectTransform* area;
    /// The size of what is around it, and its own, on a screen of 1920 x 1080.
    Vector2 room, size;
    /// Where its children go; another object for lists and the like.
    engine::Object* inside;
    /// The size there.
    Vector2 sizeInside;
    /// Done when the whole layout stands, before its components are created.
    std::function<void(std::function<void()>)> later;
    /// Sets the fields of a component that upper layers made known, from the attributes of this element.
    std::function<void(Component&)> fill;
};

/// All layouts: one XML file a form, a widget, a list entry, an entity or a scene.
///
/// The tag says what an element is, the order is the drawing order, `name` carries the binding prefix, a number as text
/// is a text id, `<use src="…">` puts in another file and changes what it likes of it. What elements of one kind share
/// stands in the style file, so a new form needs little more than its controls.
class Layouts : public FrameworkComponent {
public:
    Layouts();

    /// Finds the files by the names of their forms, widgets and entries. The program's folder "ui" is known
    /// from the start. As an asset, a layout is found under every path that ends with its name and ".prefab", or
    /// ".scene".
    void AddFolder(const std::string& folder);
    /// A layout that is not in a file.
    void Add(const std::string& name, std::string xml);
    /// Colours, boards and styles.
    void AddStyles(const std::string& xml, const std::string& file = "styles");
    void AddStyleFile(const std::string& path);

    bool Has(const std::string& name) const { return m_Files.contains(name); }
    void Attached() override;
    /// Sorted.
    std::vector<std::string> Names() const;
    /// Read once and kept. Throws an `Error` with file and line.
    std::shared_ptr<Template> Get(const std::string& name);
    engine::Object& Make(const std::string& name, engine::Object* parent) { return Get(name)->Make(parent); }
    /// From text that nobody else needs.
    std::shared_ptr<Template> Read(const std::string& xml, const std::string& file);

    /// Animations from a file of that name, `<animations>`.
    std::shared_ptr<const AnimationController> Clips(const std::string& name);
    bool IsClips(const std::string& name) const;

    const ColorNames& Colors() const { return m_Palette; }
    /// A piece of cardboard by its name in the style file.
    struct Board {
        Cardboard look;
        Color text;
    };
    const Board* FindBoard(const std::string& name) const;

    /// What a tag stands for. Upper layers add their own; a later one takes the place of an earlier one.
    using Kind = std::function<void(Making&)>;
    static void AddKind(const std::string& tag, Kind kind);
    /// The class of all buttons; upper layers put theirs here.
    static void SetButton(std::function<Button&(engine::Object&)> maker);
    static Button& AddButton(engine::Object& object);

    /// Where an object was written, "file:line"; empty for one that code made.
    static std::string OriginOf(const engine::Object& object);

private:
    friend class Template;
    struct File {
        std::string path, xml, twin;  // the twin is another file of the same name
        std::shared_ptr<Template> made;
        bool reading = false;

        std::string Text() const;
    };
    struct Style {
        std::vector<std::pair<std::string, std::string>> attributes;
    };

    LayoutNode Parse(const std::string& xml, const std::string& file) const;
    void Expand(LayoutNode& node);
    void PutIn(LayoutNode& use);
    void Dress(LayoutNode& node) const;
    engine::Object& Build(const LayoutNode& node, engine::Object* parent);
    void BuildOne(const LayoutNode& node, engine::Object& object, Vector2 room,
                  std::vector<std::function<void()>>& later);

    ColorNames m_Palette;
    std::map<std::string, File> m_Files;
    std::map<std::string, Board> m_Boards;
    std::map<std::string, Style> m_Styles;
    std::map<std::string, std::shared_ptr<const AnimationController>> m_Clips;
};

}  // namespace engine

#include "engine/scene/Object.h"

#include <algorithm>

#include "engine/core/Application.h"
#include "engine/core/Log.h"
#include "engine/scene/SceneComponent.h"

namespace engine {

Object& Object::Create(std::string name, Object* parent) {
    Object& above = parent ? *parent : Application::The().Root();
    above.m_Children.push_back(std::unique_ptr<Object>(new Object(std::move(name))));
    Object& made = *above.m_Children.back();
    made.m_Parent = &above;
    made.m_ActiveInTree = above.m_ActiveInTree;
    above.MarkTreeChanged();
    return made;
}

Object::~Object() {
    while (!m_Components.empty()) m_Components.pop_back();
}

void Object::Destroy() {
    if (m_Gone) return;
    End();
    Application::The().Bury(Release());
}

/// Ends this subtree for everybody: children first, then the components in order, then the handles.
void Object::End() {
    if (m_Gone) return;
    m_Gone = true;
    m_Active = false;
    RefreshActive();
    for (std::size_t i = 0; i < m_Children.size(); ++i) m_Children[i]->End();
    for (std::size_t i = 0; i < m_Components.size(); ++i) m_Components[i]->End();
    Renew();
}

std::unique_ptr<Object> Object::Release() {
    auto& siblings = m_Parent->m_Children;
    const auto at = std::ranges::find(siblings, this, &std::unique_ptr<Object>::get);
    std::unique_ptr<Object> self = std::move(*at);
    siblings.erase(at);
    m_Parent->MarkTreeChanged();
    return self;
}

void Object::MarkChanged() {
    for (Object* at = this; at; at = at->m_Parent) ++at->m_Changes;
}

void Object::MarkTreeChanged() {
    ++s_TreeVersion;
    MarkChanged();
}

Object* Object::Parent() const {
    return m_Parent && m_Parent->m_Parent ? m_Parent : nullptr;
}

void Object::SetParent(Object* parent, bool keepWorld) {
    Object& above = parent ? *parent : Application::The().Root();
    if (&above == m_Parent || above.IsInside(*this)) return;
    if (m_Gone || above.m_Gone) {
        Log::Write(LogLevel::Warning, "'" + m_Name + "' stays below its parent: one of the two is being destroyed");
        return;
    }
    const Affine way = above.World().Inverse() * m_Parent->World();
    above.m_Children.push_back(Release());
    m_Parent = &above;
    MarkChanged();
    if (keepWorld) {
        // Sizes that a turned parent would skew can't be kept exactly; lengths along the axes are.
        const Affine seen = way * Affine::From(m_Position, m_Rotation, {1, 1, 1});
        const auto unit = [](Vector3 v) { return v == Vector3{} ? v : v / v.Length(); };
        const float mirrored = seen.x.Dot(seen.y.Cross(seen.z)) < 0 ? -1 : 1;  // no turn can do that
        const Vector3 x = unit(seen.x) * mirrored, z = unit(x.Cross(seen.y));
        m_Position = seen.place;
        m_Rotation = z == Vector3{} ? Quaternion{} : Quaternion::FromAxes(x, z.Cross(x), z);
        m_Scale = m_Scale * Vector3{seen.x.Length() * mirrored, seen.y.Length(), seen.z.Length()};
    }
    TransformChanged();
    for (std::size_t i = 0; i < m_Components.size(); ++i) m_Components[i]->ParentChanged(keepWorld);
    RefreshActive();
}

int Object::SiblingIndex() const {
    const auto& siblings = m_Parent->m_Children;
    return static_cast<int>(std::ranges::find(siblings, this, &std::unique_ptr<Object>::get) - siblings.begin());
}

void Object::SetSiblingIndex(int index) {
    auto& siblings = m_Parent->m_Children;
    auto self = Release();
    const auto last = static_cast<int>(siblings.size());
    siblings.insert(siblings.begin() + std::clamp(index, 0, last), std::move(self));
}

bool Object::IsInside(const Object& ancestor) const {
    const Object* at = this;
    while (at && at != &ancestor) at = at->m_Parent;
    return at;
}

Object* Object::Find(std::string_view path) const {
    const std::size_t slash = path.find('/');
    const std::string_view name = path.substr(0, slash);
    for (const auto& child : m_Children) {
        if (child->m_Name != name) continue;
        if (slash == std::string_view::npos) return child.get();
        if (Object* found = child->Find(path.substr(slash + 1))) return found;
    }
    return nullptr;
}

Object* Object::FindInScenes(std::string_view path) {
    const Object& root = Application::The().Root();
    if (Object* found = root.Find(path)) return found;
    for (const auto& top : root.m_Children) {
        Object* found = top->Get<Scene>() ? top->Find(path) : nullptr;
        if (found) return found;
    }
    return nullptr;
}

void Object::SetActive(bool active) {
    if (m_Gone || m_Active == active) return;
    m_Active = active;
    RefreshActive();
}

void Object::RefreshActive() {
    if (!IsActivityNew()) return;
    MarkTreeChanged();
    TakeActivity();
    MarkTreeChanged();
}

bool Object::IsActivityNew() const {
    return m_ActiveInTree != (m_Active && m_Parent && m_Parent->m_ActiveInTree);
}

/// The whole tree is told once, before and after, not by each object in it.
void Object::TakeActivity() {
    m_ActiveInTree = !m_ActiveInTree;
    ++m_Changes;
    // Hooks may add, remove and switch; the lists are walked by index and each step asks anew.
    for (std::size_t i = 0; i < m_Components.size(); ++i) m_Components[i]->Refresh(m_ActiveInTree);
    for (std::size_t i = 0; i < m_Children.size(); ++i) {
        if (m_Children[i]->IsActivityNew()) m_Children[i]->TakeActivity();
    }
    ++m_Changes;
}

void Object::SetPosition(Vector3 position) {
    m_Position = position;
    TransformChanged();
}

void Object::SetRotation(Quaternion rotation) {
    m_Rotation = rotation == Quaternion{0, 0, 0, 0} ? Quaternion{} : rotation;
    TransformChanged();
}

void Object::SetScale(Vector3 scale) {
    m_Scale = scale;
    TransformChanged();
}

void Object::TransformChanged() {
    if (!m_WorldKnown) return;  // nor is that of any child, which needs it
    m_WorldKnown = false;
    for (const auto& child : m_Children) child->TransformChanged();
}

const Affine& Object::World() const {
    if (!m_WorldKnown) {
        m_World = Affine::From(m_Position, m_Rotation, m_Scale);
        if (m_Parent) m_World = m_Parent->World() * m_World;
        m_WorldKnown = true;
        m_IsPlain = m_World == Affine();
    }
    return m_World;
}

void Object::SetWorldPosition(Vector3 position) {
    // What holds the things of the stage mostly stands where the world does.
    const Affine& above = m_Parent->World();
    SetPosition(m_Parent->m_IsPlain ? position : above.Inverse().Point(position));
}

void Object::Attach(std::unique_ptr<Component> component, unsigned steps, const std::type_info* framework) {
    Component& made = *component;
    made.m_Object = this;
    made.m_Steps = steps;
    m_Components.push_back(std::move(component));
    MarkTreeChanged();
    if (framework) Application::The().Register(*framework, made);
    made.Attached();
    Application::The().Steps().Add(made);
    made.Refresh(m_ActiveInTree);
}

}  // namespace engine

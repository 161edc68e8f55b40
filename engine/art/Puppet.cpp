#include "engine/art/Puppet.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/art/Artwork.h"
#include "engine/art/PuppetEffect.h"
#include "engine/core/Application.h"
#include "engine/motion/Animator.h"
#include "engine/motion/Ease.h"
#include "engine/ui/Canvas.h"

namespace engine {
namespace {

/// World units that one unit of a drawing measures on a figure of scale 1.
constexpr float Unit = 1 / 118.0f;
/// How long a new movement takes over from the one before; after a blow, which ends on its strike, the way back is part
/// of the movement. Whoever lies in a heap takes his time to get up.
constexpr float TakeOver = 0.06f, WayBack = 0.2f, GettingUp = 0.6f;

constexpr std::string_view FigureFolder = "Assets/Resources/Figures/";
constexpr std::array<PartKind, Puppet::SourceCount> SourceKinds{PartKind::Head, PartKind::Hair, PartKind::Body,
                                                                PartKind::Weapon, PartKind::Back};

/// Figures shown very large get finer lines.
float LinesFor(float size) {
    return size <= 1.9f ? 1 : std::round(1.8f / size * 20) / 20;
}

std::string_view NameOf(Slot slot) {
    constexpr std::array<std::string_view, SlotCount> names{"P_Back",     "P_RearWeapon", "P_RearArm", "P_FrontLeg",
                                                            "P_RearLeg",  "Body",         "Belt",      "P_Weapon",
                                                            "P_FrontArm", "Head",         "UnderHair", "Hair"};
    return names[static_cast<int>(slot)];
}

}  // namespace

std::shared_ptr<PartSprite> PartSprite::Make(const std::string& name) {
    const ArtLibrary& art = engine::Get<Artwork>().Library();
    const Drawing* drawing = art.Find(name);
    if (!drawing) return nullptr;
    const WornPart worn{name, art.Shadow().colours};
    const Rect area = drawing->Extent().Inset(-1);
    constexpr float density = 2;
    auto texture = std::make_shared<Texture>(
        name, static_cast<int>(std::ceil(area.width * density)), static_cast<int>(std::ceil(area.height * density)),
        [drawing = *drawing, area, colours = worn.colours] {
            SvgPainter painter;
            painter.Paint(drawing, *colours);
            return Image::Decode(painter.Document(area, density));
        },
        density);
    auto sprite = std::make_shared<PartSprite>(name, std::move(texture));
    sprite->pivot = {-area.x / area.width, 1 + area.y / area.height};
    sprite->worn = worn;
    return sprite;
}

void PuppetPart::Wear(WornPart part) {
    m_Worn = std::move(part);
    m_Sprite = nullptr;
    m_Density = 0;
}

void PuppetPart::Show(std::shared_ptr<Sprite> sprite) {
    const auto part = std::dynamic_pointer_cast<PartSprite>(sprite);
    m_Worn = part ? part->worn : WornPart();
    m_Sprite = std::move(sprite);
    m_Density = 0;
}

void PuppetPart::Place(const Vector3& position, float turn) {
    // Whoever has moved it away keeps it until the puppet rests.
    if (m_IsPlaced && !(Owner().Position() == m_Placed)) return;
    m_Placed = position;
    m_IsPlaced = true;
    Owner().SetPosition(position);
    Owner().SetEuler({0, 0, turn});
}

Object& Puppet::Create(const PuppetLook& look, engine::Object* parent) {
    engine::Object& object = engine::Object::Create(look.name, parent);
    Build(object, look);
    return object;
}

Puppet& Puppet::Build(engine::Object& object, const PuppetLook& look) {
    Puppet& puppet = object.Add<Puppet>();
    puppet.Dress(look);
    object.Add<Animator>(engine::Get<Artwork>().Clips());
    object.Add<FeedbackPlayer>(engine::Get<Artwork>().Library().Feedbacks().Get("figure"));
    puppet.m_Effect = &engine::Object::Create("Effect", puppet.m_Unit);
    puppet.m_Effect->Add<PuppetEffect>(puppet).material = PuppetEffect::HitMaterial();
    puppet.m_Effect->Add<Animator>(PuppetEffect::HitController());
    for (const auto& decorate : engine::Get<Artwork>().whenFigureMade) decorate(object);
    return puppet;
}

Object& Puppet::Create(std::string_view name, engine::Object* parent) {
    engine::Object& object = Create(engine::Get<Artwork>().Library().Look(name), parent);
    object.SetName(std::string(name));
    return object;
}

void Puppet::Attached() {
    Graphic::Attached();
    if (m_Unit) return;
    catchesPointer = false;
    Area().SetPivot({0.5f, 0});
    Area().SetSize({0.9f, 1.4f});

    m_Unit = &engine::Object::Create("UnitRoot", &Owner());
    m_Unit->SetScale({-Unit, Unit, 1});
    m_Shadow = &engine::Object::Create("Shadow", m_Unit);
    m_Shadow->Add<PuppetPart>(Slot::Body).color.a = 0.32f;
    m_Root = &engine::Object::Create("Root", m_Unit);
    engine::Object& all = engine::Object::Create("BodySet", m_Root);
    engine::Object& body = engine::Object::Create("P_Body", &all);
    engine::Object& headSet = engine::Object::Create("HeadSet", &body);
    m_Head = &engine::Object::Create("P_Head", &headSet);
    for (int i = 0; i < SlotCount; ++i) {
        const Slot slot = static_cast<Slot>(i);
        engine::Object* under = slot >= Slot::Head ? m_Head : slot >= Slot::Body ? &body : &all;
        m_Parts.push_back(&engine::Object::Create(std::string(NameOf(slot)), under).Add<PuppetPart>(slot));
    }
    m_Phase = NextPhase();
}

/// Each one sways at another moment. Not by chance: a picture is the same in each run.
float Puppet::NextPhase() {
    return std::fmod(engine::Get<Artwork>().CountFigure() * 0.618f, 1.0f) * 1.8f;
}

void Puppet::Become(const PuppetLook& look) {
    const Puppet fresh;
    color = fresh.color;
    material = fresh.material;
    rim = fresh.rim;
    hasRim = fresh.hasRim;
    cover = fresh.cover;
    m_FlashAmount = 0;
    m_WasSeen = false;
    m_Phase = NextPhase();
    for (PuppetPart* part : m_Parts) part->material = nullptr;
    Rest();
    Dress(look);
    for (const engine::Object* moving : {&Owner(), m_Effect}) {
        auto& animator = *moving->Get<Animator>();
        animator.Forget();
        animator.SetSpeed(1);
        animator.idle.clear();
    }
    auto& feedback = *Owner().Get<FeedbackPlayer>();
    feedback.Stop();
    feedback.items = engine::Get<Artwork>().Library().Feedbacks().Get("figure");
    feedback.durationMultiplier = 1;
}

void Puppet::Dress(const PuppetLook& look) {
    m_Look = look;
    m_IsPrepared = false;
    m_Sources.clear();
    for (PuppetPart* part : m_Parts) {
        part->color = {};
        // What is worn besides: empty until something of the run is put there.
        const bool extra = part->slot == Slot::RearWeapon || part->slot == Slot::Belt || part->slot == Slot::UnderHair;
        part->Wear(extra ? WornPart() : look[KindAt(part->slot)]);
    }
    m_Hold = engine::Get<Artwork>().Library().HoldOf(look);
    m_Shadow->Get<PuppetPart>()->Wear(engine::Get<Artwork>().Library().Shadow());
}

std::vector<PuppetPart*> Puppet::PartsOf(PartKind kind) const {
    switch (kind) {
        case PartKind::Hair:
            return {Part(Slot::UnderHair), Part(Slot::Hair)};
        case PartKind::Back:
            return {Part(Slot::Back)};
        case PartKind::Weapon:
            return {Part(Slot::Weapon), Part(Slot::Belt), Part(Slot::RearWeapon)};
        default:
            return {};
    }
}

std::vector<Puppet::Source> Puppet::Sources() const {
    return m_Sources.empty() ? SourcesOf(m_Look.name) : m_Sources;
}

std::vector<Puppet::Source> Puppet::SourcesOf(std::string_view figure) {
    std::vector<Source> sources;
    for (const PartKind kind : SourceKinds) {
        sources.push_back({fmt::format("{}{}.png", FigureFolder, figure), std::string(engine::NameOf(kind)), {}});
    }
    return sources;
}

PuppetLook Puppet::LookOf(const std::vector<Source>& sources, const PuppetLook& base) {
    const ArtLibrary& art = engine::Get<Artwork>().Library();
    PuppetLook look = base;
    for (std::size_t i = 0; i < sources.size() && i < SourceKinds.size(); ++i) {
        const PartKind kind = SourceKinds[i];
        std::string_view name = sources[i].texture;
        if (name.empty()) continue;
        name.remove_prefix(name.find_last_of('/') + 1);
        name = name.substr(0, name.find(".png"));
        const PuppetLook* from = art.Cast().Find(name);
        look[kind] = from && sources[i].name == engine::NameOf(kind) ? (*from)[kind] : WornPart();
        if (kind != PartKind::Body) continue;
        for (const PartKind limb : {PartKind::Arm, PartKind::Leg}) look[limb] = from ? (*from)[limb] : WornPart();
    }
    return look;
}

void Puppet::Dress(const std::vector<Source>& sources) {
    Dress(LookOf(sources, m_Look));
    m_Sources = sources;
    for (PuppetPart* part : m_Parts) {
        PartKind kind = KindAt(part->slot);
        if (kind == PartKind::Arm || kind == PartKind::Leg) kind = PartKind::Body;
        const auto source = std::ranges::find(SourceKinds, kind) - SourceKinds.begin();
        if (source < std::ssize(sources)) part->color = sources[static_cast<std::size_t>(source)].color;
    }
}

void Puppet::Show(std::string_view clip, float time) {
    if (clip != m_Clip || time < m_Moment) {
        const auto isLoop = [&](std::string_view name) {
            const MotionClip* known = engine::Get<Artwork>().Library().Motions().FindClip(name);
            return known && known->period > 0;
        };
        m_Before = m_Seen;
        const bool isWayBack = !m_Clip.empty() && !isLoop(m_Clip) && isLoop(clip);
        m_TakesOver = !m_WasSeen ? 0 : m_Before.pile > 0 ? GettingUp : isWayBack ? WayBack : TakeOver;
        m_Begun = time;
    }
    m_Clip = clip;
    m_Moment = time;
}

void Puppet::Rest() {
    for (PuppetPart* part : m_Parts) part->m_IsPlaced = false;
    m_Clip.clear();
    m_Moment = 0;
    m_TakesOver = 0;
}

void Puppet::Flash(engine::Color color, float amount) {
    m_Flash = color;
    m_FlashAmount = amount;
}

Pose Puppet::Now() const {
    const Motions& motions = engine::Get<Artwork>().Library().Motions();
    const MotionClip* clip = motions.FindClip(m_Clip.empty() ? "0_idle" : m_Clip);
    if (!clip) return motions.At(m_Clip, 0, m_Hold);
    const double time = m_Clip.empty() ? std::fmod(Application::The().Clock().Time(), 3600) : m_Moment;
    const Pose now = Motions::At(*clip, static_cast<float>(time) + (clip->period > 0 ? m_Phase : 0), m_Hold);
    const float since = m_Moment - m_Begun;
    const Pose own = since < m_TakesOver ? Lerp(m_Before, now, Eased(Ease::OutBack, since / m_TakesOver)) : now;
    const Pose* thrown = cover.hit > 0 ? motions.FindPose("hit.0") : nullptr;
    return thrown ? Lerp(own, thrown->Holding(m_Hold), cover.hit) : own;
}

void Puppet::Apply() {
    const Pose pose = m_Seen = Now();
    m_WasSeen = true;
    m_Root->SetScale({pose.stretch.x, pose.stretch.y, 1});
    const auto places = PlaceParts(pose);
    const auto turned = [&](Slot slot) { return -places[static_cast<int>(slot)].turn; };
    const auto placed = [&](Slot slot) {
        const Vector2 place = places[static_cast<int>(slot)].place;
        return Vector3{place.x, -place.y};
    };
    m_Head->SetPosition(placed(Slot::Head));
    m_Head->SetEuler({0, 0, turned(Slot::Head)});
    for (PuppetPart* part : m_Parts) {
        if (part->slot < Slot::Head) {
            part->Place(placed(part->slot), turned(part->slot));
            continue;
        }
        // Head and hat hang in the head's own space, which lies elsewhere once the hat has come off.
        const Vector3 away = placed(part->slot) - placed(Slot::Head);
        part->Place(Quaternion::Euler({0, 0, -turned(Slot::Head)}) * away, turned(part->slot) - turned(Slot::Head));
    }
}

void Puppet::DrawPart(DrawList& list, PuppetPart& part, int face, float density, float lines) {
    if (part.IsEmpty() || !part.IsAwake()) return;
    const bool isRim = face == static_cast<int>(Artwork::Face::Rim);
    std::shared_ptr<Sprite> sprite = part.m_Sprite;
    if (sprite && part.m_Worn.drawing.empty()) {
        if (isRim) return;
    } else {
        if (part.m_Density != density || part.m_Lines != lines) {
            part.m_Faces = {};
            part.m_Density = density;
            part.m_Lines = lines;
        }
        auto& known = part.m_Faces[face];
        if (!known) known = engine::Get<Artwork>().Part(part.m_Worn, static_cast<Artwork::Face>(face), density, lines);
        sprite = known;
    }
    if (!sprite) return;
    const Color paper = cover.hasRim ? cover.rim : rim;
    engine::Look look = part.material ? engine::Look(color, *part.material) : Looks();
    look.tint = look.tint * cover.look.tint * (isRim ? paper.WithOpacity(paper.a * part.color.a) : part.color);
    if (cover.look.effect != Effect::Plain) {
        look.effect = cover.look.effect;
        look.amount = cover.look.amount;
        look.accent = cover.look.accent;
    } else if (m_FlashAmount > 0) {
        look.effect = Effect::Flash;
        look.amount = m_FlashAmount;
        look.accent = m_Flash;
    }
    const Vector2 size = sprite->Size();
    list.Picture(part.Owner().World(), {-sprite->pivot.x * size.x, -sprite->pivot.y * size.y, size.x, size.y}, *sprite,
                 look);
}

/// UI units that one of its drawings' units measures: of the whole figure, as a squash must not ask for other pictures.
float Puppet::Size() const {
    return Owner().World().y.Length() * Unit * UnitsPerWorld;
}

void Puppet::PrepareAll(float size) {
    const float density = Artwork::DensityFor(size), lines = LinesFor(size);
    Canvas* canvas = Owner().GetInParents<Canvas>();
    if (!canvas) return;
    std::vector<PuppetLook> looks;
    for (Puppet* puppet : canvas->Topmost().Owner().GetAllInChildren<Puppet>()) {
        if (puppet->m_IsPrepared) continue;
        const float own = puppet->Size();
        if (Artwork::DensityFor(own) != density || LinesFor(own) != lines) continue;
        puppet->m_IsPrepared = true;
        looks.push_back(puppet->m_Look);
    }
    engine::Get<Artwork>().Prepare(looks, density, lines);
}

void Puppet::Draw(DrawList& list) {
    Apply();
    const float size = Size();
    if (!m_IsPrepared) PrepareAll(size);
    const float density = Artwork::DensityFor(size), lines = LinesFor(size);
    constexpr int plain = static_cast<int>(Artwork::Face::Plain), hurt = static_cast<int>(Artwork::Face::Hurt),
                  rimmed = static_cast<int>(Artwork::Face::Rim);

    DrawPart(list, *m_Shadow->Get<PuppetPart>(), plain, density, 1);
    if (hasRim) {
        for (PuppetPart* part : m_Parts) DrawPart(list, *part, rimmed, density, lines);
    }
    for (PuppetPart* part : m_Parts) {
        PuppetPart* next = part;
        // What is held in front of the body is painted over the arm.
        if (m_Hold == Hold::Guard && part->slot == Slot::Weapon) next = Part(Slot::FrontArm);
        if (m_Hold == Hold::Guard && part->slot == Slot::FrontArm) next = Part(Slot::Weapon);
        DrawPart(list, *next, m_Seen.hurt > 0.5f && next->slot == Slot::Head ? hurt : plain, density, lines);
    }
}

void Puppet::CopyTo(engine::Object& other) const {
    Puppet& copy = other.Add<Puppet>();
    CopyBasics(copy);
    copy.Dress(m_Look);
    copy.rim = rim;
}

}  // namespace engine

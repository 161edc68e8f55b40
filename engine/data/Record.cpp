/*
 * Moves records between memory and JSON, guided by descriptions of their types. Read and ToJson
 * are mirror images: each switches on the kind of the type, casts the untyped pointer to match,
 * and calls itself for items and fields. FromJson and Salvage both run Read and differ in the Path
 * they start it with, which decides whether Fail throws or notes the place and lets reading go on.
 * The pointer passed along must point to an object of exactly the type described, as nothing here
 * can check it.
 */
#include "engine/data/Record.h"

#include <charconv>
#include <cmath>

#include "engine/data/Salvage.h"

namespace engine {

const Field* RecordType::Find(const std::string& name) const {
    const auto found = m_ByName.find(name);
    // The map holds positions and not pointers, because m_Fields may move its fields as it grows.
    return found == m_ByName.end() ? nullptr : &m_Fields[found->second];
}

void RecordType::Add(Field field) {
    // The size before the push is the position the new field will get. A repeated name throws
    // before m_Fields changes.
    if (!m_ByName.emplace(field.name, m_Fields.size()).second) {
        throw Error(m_Name + " has two fields named " + field.name);
    }
    m_Fields.push_back(std::move(field));
}

// JSON ------------------------------------------------------------------------------------------------------------

namespace {

/// The shortest fraction that gives the same float again: 0.1, not 0.10000000149011612.
double Shortest(float value) {
    if (!std::isfinite(value)) return value;
    char text[32];
    const char* end = std::to_chars(text, std::end(text), value).ptr;
    double shortest = value;
    std::from_chars(text, end, shortest);
    return shortest;
}

/// A member's place, for messages: "Cards[3].Id". Only built when something is wrong.
struct Path {
    // Null marks the root, whose text is empty. The links point to the callers' own paths on the
    // stack, so a Path must not outlive the Read that made it.
    const Path* parent = nullptr;
    // Null for an item of a list, which is then named by its index.
    const std::string* name = nullptr;
    std::size_t index = 0;
    std::vector<std::string>* lost = parent ? parent->lost : nullptr;  ///< notes what can't be read, if wanted

    // Works from the root down: "Cards", then "[3]" added without a dot, then ".Id".
    std::string Text() const {
        if (!parent) return "";
        const std::string before = parent->Text();
        if (!name) return before + "[" + std::to_string(index) + "]";
        return before.empty() ? *name : before + "." + *name;
    }
};

// Returns normally when places are being noted, so the callers must leave the value alone
// afterwards; most do so by returning its result.
void Fail(const Path& path, const Json& json, const std::string& wanted) {
    const std::string place = path.Text();
    if (path.lost) return path.lost->push_back(place);
    throw Error((place.empty() ? "" : place + ": ") + json.KindName() + " where " + wanted + " is expected");
}

// Fills the value from the JSON. Null empties a text, list, map or optional, but is a failure for
// a bool, number or record.
void Read(const Json& json, const Type& type, void* value, const Path& path) {
    switch (type.kind) {
        case Type::Kind::Bool:
            if (!json.IsBool()) return Fail(path, json, "a bool");
            *static_cast<bool*>(value) = json.AsBool();
            break;
        case Type::Kind::Int:
            // Set gives false when it refuses the number; that counts as a failure just like a
            // wrong kind.
            if (!json.IsInt() || !static_cast<const IntType&>(type).Set(value, json.AsInt())) {
                Fail(path, json, "a whole number of the field's size");
            }
            break;
        case Type::Kind::Float:
            if (!json.IsNumber()) return Fail(path, json, "a number");
            *static_cast<float*>(value) = static_cast<float>(json.AsDouble());
            break;
        case Type::Kind::Double:
            if (!json.IsNumber()) return Fail(path, json, "a number");
            *static_cast<double*>(value) = json.AsDouble();
            break;
        case Type::Kind::Text:
            if (!json.IsText() && !json.IsNull()) return Fail(path, json, "text");
            *static_cast<std::string*>(value) = json.IsNull() ? std::string() : json.AsText();
            break;
        case Type::Kind::List: {
            const auto& list = static_cast<const ListType&>(type);
            if (!json.IsArray() && !json.IsNull()) return Fail(path, json, "an array");
            static const Json::Array none;
            const auto& items = json.IsNull() ? none : json.AsArray();
            std::size_t at = 0;
            const auto fill = [&](void* item) {
                // The path copies the index here, before the next line raises it for the following
                // item.
                const Path here{&path, nullptr, at};
                Read(items[at++], list.Item(), item, here);
            };
            if (!list.Fill(value, items.size(), fill)) Fail(path, json, "an array of another length");
            break;
        }
        case Type::Kind::Map: {
            const auto& map = static_cast<const MapType&>(type);
            if (!json.IsObject() && !json.IsNull()) return Fail(path, json, "an object");
            // Comes before the check for null, so that null too leaves an empty map, and old
            // entries don't mix with the new ones.
            map.Clear(value);
            if (json.IsNull()) break;
            for (const auto& [name, item] : json.AsObject()) {
                const Path here{&path, &name};
                // The map makes the item and hands it to the callback to be filled. When it
                // refuses the name, the name itself is reported as the JSON value, so the message
                // says "text where a number as name is expected".
                if (!map.Add(value, name, [&](void* made) { Read(item, map.Item(), made, here); })) {
                    Fail(here, name, "a number as name");
                }
            }
            break;
        }
        case Type::Kind::Optional: {
            const auto& optional = static_cast<const OptionalType&>(type);
            // Emptied first, so null needs no more work. The item is read under the same path, as
            // an optional adds no step to a place.
            optional.Reset(value);
            if (!json.IsNull()) Read(json, optional.Item(), optional.Make(value), path);
            break;
        }
        case Type::Kind::Record:
            if (!json.IsObject()) return Fail(path, json, "an object");
            // Goes by the fields and not by the members: a field without a member keeps the value
            // it had, and members that no field names are ignored.
            for (const Field& field : static_cast<const RecordType&>(type).Fields()) {
                const Json* member = json.Find(field.name);
                if (!member) continue;
                Read(*member, field.type(), field.In(value), Path{&path, &field.name});
            }
            break;
        case Type::Kind::Json:
            *static_cast<Json*>(value) = json;
            break;
    }
}

}  // namespace

// An empty Path has nowhere to note failures, so the first one throws; what was read before it
// stays in the value.
void FromJson(const Json& json, const Type& type, void* value) {
    Read(json, type, value, Path());
}

void Salvage(const Json& json, const Type& type, void* value, std::vector<std::string>& lost) {
    Read(json, type, value, Path{.lost = &lost});
    // An empty place stands for the root itself. A record that is no object fails before its
    // fields are read, so with a list that came in empty it is enough to look at the first entry.
    if (!lost.empty() && lost.front().empty())
        throw Error(std::string(json.KindName()) + " where a record is expected");
}

Json ToJson(const Type& type, const void* value) {
    switch (type.kind) {
        case Type::Kind::Bool:
            return *static_cast<const bool*>(value);
        case Type::Kind::Int:
            return static_cast<const IntType&>(type).Get(value);
        case Type::Kind::Float:
            // Widening the float directly would write its binary rounding error out as extra
            // digits.
            return Shortest(*static_cast<const float*>(value));
        case Type::Kind::Double:
            return *static_cast<const double*>(value);
        case Type::Kind::Text:
            return *static_cast<const std::string*>(value);
        case Type::Kind::List: {
            const auto& list = static_cast<const ListType&>(type);
            Json::Array items;
            items.reserve(list.Size(value));
            list.Each(value, [&](const void* item) { items.push_back(ToJson(list.Item(), item)); });
            return items;
        }
        case Type::Kind::Map: {
            const auto& map = static_cast<const MapType&>(type);
            Json::Object members;
            map.Each(value, [&](const std::string& key, const void* item) {
                members.push_back({key, ToJson(map.Item(), item)});
            });
            return members;
        }
        case Type::Kind::Optional: {
            const auto& optional = static_cast<const OptionalType&>(type);
            const void* item = optional.Get(value);
            // An empty optional becomes null, which Read turns back into an empty one.
            return item ? ToJson(optional.Item(), item) : Json();
        }
        case Type::Kind::Record: {
            const auto& fields = static_cast<const RecordType&>(type).Fields();
            Json::Object members;
            members.reserve(fields.size());
            // Writes all fields in their declared order, including those that hold defaults.
            for (const Field& field : fields) members.push_back({field.name, ToJson(field.type(), field.In(value))});
            return members;
        }
        case Type::Kind::Json:
            return *static_cast<const Json*>(value);
    }
    return {};
}

}  // namespace engine

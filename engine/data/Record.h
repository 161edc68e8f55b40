#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "engine/core/Error.h"
#include "engine/data/Type.h"
#include "engine/math/Color.h"
#include "engine/math/Vector.h"

/// Records: plain structs that know their fields. Table rows, saves, settings and version lists are records.
///
///     struct Potion {
///         RECORD(Potion);
///         FIELD(int, Id);
///         FIELD(std::string, Name);
///         FIELD(int, Uses, 1);                       // starts as 1; without a value, as 0, false, "" or empty
///         FIELD(std::vector<Effect>, Effects);       // lists, maps, other records, enums, optional values
///     };
///
/// A new field is one new line, and everything that reads or writes the record knows it. A type with a comma in it
/// needs a name first (`using Counts = std::map<int, int>;`). Members declared without FIELD are left alone.
///
/// JSON: members in the order of declaration, nulls written, enums as numbers, the keys of maps as text. Reading keeps
/// what a missing member has from its construction, ignores unknown members, and fails as a whole at a wrong type; null
/// empties texts, lists, maps and optional values and is a wrong type for the rest.
namespace engine {

struct Field {
    std::string name;
    std::size_t offset;
    const Type& (*type)();
    std::string note;  ///< what FIELD_NOTE says, for whoever checks or shows records

    void* In(void* record) const { return static_cast<char*>(record) + offset; }
    const void* In(const void* record) const { return static_cast<const char*>(record) + offset; }
};

class RecordType : public Type {
public:
    using Maker = std::shared_ptr<void> (*)();

    RecordType(const char* name, const void* sample, Maker make)
        : Type(Kind::Record), m_Name(name), m_Sample(sample), m_Make(make) {}

    const std::string& Name() const { return m_Name; }
    const std::vector<Field>& Fields() const { return m_Fields; }
    /// Null when there is none of that name.
    const Field* Find(const std::string& name) const;
    /// A record as it is constructed.
    const void* Sample() const { return m_Sample; }
    std::shared_ptr<void> Make() const { return m_Make(); }

    template <class T, class R>
    void Add(const char* name, T R::*member, const char* note = "") {
        const R* sample = static_cast<const R*>(m_Sample);
        const auto* place = reinterpret_cast<const char*>(&(sample->*member));
        Add({name, static_cast<std::size_t>(place - static_cast<const char*>(m_Sample)), &TypeOf<T>, note});
    }
    template <class Base, class R>
    void AddBase() {
        const Base* base = static_cast<const R*>(m_Sample);
        const auto start = reinterpret_cast<const char*>(base) - static_cast<const char*>(m_Sample);
        for (Field field : RecordTypeOf<Base>().Fields()) {
            field.offset += start;
            Add(std::move(field));
        }
    }

private:
    void Add(Field field);

    std::string m_Name;
    const void* m_Sample;
    Maker m_Make;
    std::vector<Field> m_Fields;
    std::unordered_map<std::string, std::size_t> m_ByName;
};

// Reading and writing ----------------------------------------------------------------------------------------------

Json ToJson(const Type& type, const void* value);
/// Throws `Error` with the path of the member that has a wrong type; `value` is then half filled.
void FromJson(const Json& json, const Type& type, void* value);

/// T is a record, or a list or map of them.
template <class T>
Json ToJson(const T& value) {
    return ToJson(TypeOf<T>(), &value);
}
/// Throws `Error` at a wrong type. Missing members stay as they are in `start`.
template <class T>
T FromJson(const Json& json, T start = {}) {
    FromJson(json, TypeOf<T>(), &start);
    return start;
}

/// "Skill" and 2 is the field "Skill2". Null when there is no such field of that type.
template <class T, class R>
const T* FindNumbered(const R& record, std::string_view name, int number) {
    const Field* field = RecordTypeOf<R>().Find(std::string(name) + std::to_string(number));
    return field && &field->type() == &TypeOf<T>() ? static_cast<const T*>(field->In(&record)) : nullptr;
}
/// The fields "Skill1", "Skill2" ... as far as they run without a gap.
template <class T, class R>
std::vector<T> Numbered(const R& record, std::string_view name) {
    std::vector<T> values;
    for (int i = 1; const T* value = FindNumbered<T>(record, name, i); ++i) values.push_back(*value);
    return values;
}

// How fields are found ----------------------------------------------------------------------------------------------

template <int N>
struct FieldAt {};

template <class T>
requires requires {
    T::RecordName();
}
struct FieldsOf<T> {
    static const char* RecordName() { return T::RecordName(); }
    template <int N = 0>
    static void List(RecordType& fields) {
        if constexpr (requires { T::RecordField(FieldAt<N>(), fields); }) {
            T::RecordField(FieldAt<N>(), fields);
            List<N + 1>(fields);
        }
    }
};

template <class T>
const RecordType& RecordTypeOf() {
    static const T sample{};
    static const auto type = [] {
        auto made = std::make_unique<RecordType>(FieldsOf<T>::RecordName(), &sample,
                                                 []() -> std::shared_ptr<void> { return std::make_shared<T>(); });
        FieldsOf<T>::List(*made);
        return made;
    }();
    return *type;
}

template <class T>
const Type& TypeOf() {
    if constexpr (DescribedRecord<T>) {
        return RecordTypeOf<T>();
    } else {
        static const typename decltype(types::Describe<T>())::type type;
        return type;
    }
}

// Types that aren't records of their own but travel in some.
template <>
struct FieldsOf<Vector2> {
    static const char* RecordName() { return "Vector2"; }
    static void List(RecordType& fields) {
        fields.Add("x", &Vector2::x);
        fields.Add("y", &Vector2::y);
    }
};
template <>
struct FieldsOf<Vector3> {
    static const char* RecordName() { return "Vector3"; }
    static void List(RecordType& fields) {
        fields.Add("x", &Vector3::x);
        fields.Add("y", &Vector3::y);
        fields.Add("z", &Vector3::z);
    }
};
template <>
struct FieldsOf<Color> {
    static const char* RecordName() { return "Color"; }
    static void List(RecordType& fields) {
        fields.Add("r", &Color::r);
        fields.Add("g", &Color::g);
        fields.Add("b", &Color::b);
        fields.Add("a", &Color::a);
    }
};

}  // namespace engine

// The lists of fields are templates so that only the sources which read or write a record compile them.

/// First line of a record. With a second name, that record's fields come first: RECORD(BossRow, EnemyRow).
#define RECORD(Class, ...)                                               \
    using RecordClass = Class;                                           \
    enum { RecordStart = __COUNTER__ };                                  \
    template <class Fields>                                              \
    static void RecordField(engine::FieldAt<0>, Fields& fields) {        \
        __VA_OPT__(fields.template AddBase<__VA_ARGS__, RecordClass>();) \
    }                                                                    \
    static const char* RecordName() {                                    \
        return #Class;                                                   \
    }                                                                    \
    static_assert(true)

#define FIELD(FieldType, Name, ...) FIELD_NOTE("", FieldType, Name __VA_OPT__(, ) __VA_ARGS__)

/// A field with a note that its readers can look at.
#define FIELD_NOTE(note, FieldType, Name, ...)                                            \
    template <class Fields>                                                               \
    static void RecordField(engine::FieldAt<__COUNTER__ - RecordStart>, Fields& fields) { \
        fields.Add(#Name, &RecordClass::Name, note);                                      \
    }                                                                                     \
    FieldType Name {                                                                      \
        __VA_ARGS__                                                                       \
    }

/// Lists a member that a base class declares, at this place among the fields.
#define FIELD_OF_BASE(note, Name)                                                         \
    template <class Fields>                                                               \
    static void RecordField(engine::FieldAt<__COUNTER__ - RecordStart>, Fields& fields) { \
        decltype(RecordClass::Name) RecordClass::*const member = &RecordClass::Name;      \
        fields.Add(#Name, member, note);                                                  \
    }                                                                                     \
    static_assert(true)

/*
 * Describes C++ types at run time, so that ordinary functions can walk values they know only as
 * void pointers. TypeOf picks one shared description for a type, through Describe or, for records,
 * RecordTypeOf; lists, maps and optionals lead on to the description of what they hold, which
 * makes the walk recursive. The descriptions hold nothing of the values: each call gets the
 * value's address. That address must be of exactly the type described, as the casts inside check
 * nothing.
 */
#pragma once

#include <array>
#include <concepts>
#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <type_traits>
#include <vector>

#include "engine/data/Enum.h"
#include "engine/data/Json.h"
#include "engine/data/Text.h"

/// What records are made of, seen without templates: each reader and writer (JSON, binary tables, the content compiler)
/// is one ordinary function that walks these.
namespace engine {

// A reference is all that is needed here; the class derives from Type and is defined in Record.h.
class RecordType;

// Walkers look at `kind` and cast down to the class that goes with it, so a subclass has to pass
// the kind that matches its interface.
class Type {
public:
    // Bool, Float, Double, Text and Json have no accessors of their own: whoever walks them casts
    // the pointer to the value's type directly.
    enum class Kind { Bool, Int, Float, Double, Text, List, Map, Optional, Record, Json };

    explicit Type(Kind kind) : kind(kind) {}
    // A copy would have another address and so count as another type.
    Type(const Type&) = delete;
    virtual ~Type() = default;

    const Kind kind;
};

/// The one description of T; its address tells types apart.
template <class T>
const Type& TypeOf();

/// Any whole number or enum.
class IntType : public Type {
public:
    explicit IntType(const EnumTable* names) : Type(Kind::Int), names(names) {}
    virtual std::int64_t Get(const void* value) const = 0;
    /// False, and nothing changed, when the number doesn't fit.
    virtual bool Set(void* value, std::int64_t number) const = 0;
    /// Of an enum; else null.
    const EnumTable* const names;
};

/// Vectors, sets, arrays of fixed length.
class ListType : public Type {
public:
    using Visitor = std::function<void(const void* item)>;
    using Filler = std::function<void(void* item)>;

    ListType() : Type(Kind::List) {}
    virtual const Type& Item() const = 0;
    virtual std::size_t Size(const void* list) const = 0;
    // Items are lent for the length of the call; a visitor that wants to keep one copies it.
    virtual void Each(const void* list, const Visitor& visit) const = 0;
    /// Makes the list anew: `fill` gets that many items in turn. False when the list can't have that length.
    virtual bool Fill(void* list, std::size_t size, const Filler& fill) const = 0;
};

/// Maps whose key is text or a whole number.
class MapType : public Type {
public:
    using Visitor = std::function<void(const std::string& key, const void* item)>;
    using Filler = std::function<void(void* item)>;

    MapType() : Type(Kind::Map) {}
    virtual const Type& Item() const = 0;
    // Add doesn't empty the map, so replacing its content takes a Clear first.
    virtual void Clear(void* map) const = 0;
    // With whole numbers as keys, the key's text is a temporary that ends with the visit.
    virtual void Each(const void* map, const Visitor& visit) const = 0;
    /// False when the key is no number where the map needs one.
    virtual bool Add(void* map, const std::string& key, const Filler& fill) const = 0;
};

/// std::optional and owning pointers: what can be null.
class OptionalType : public Type {
public:
    OptionalType() : Type(Kind::Optional) {}
    virtual const Type& Item() const = 0;
    /// Null when there is none.
    virtual const void* Get(const void* optional) const = 0;
    virtual void Reset(void* optional) const = 0;
    // Replaces whatever is there by a newly constructed item and returns its address for the
    // caller to fill.
    virtual void* Make(void* optional) const = 0;
};

// The descriptions themselves -------------------------------------------------------------------------------------

/// Whether T has a list of its fields; see Record.h.
template <class T>
struct FieldsOf;
// FieldsOf has no general definition, so this is false until a specialization is seen. That must
// happen before the first use of TypeOf for the type, or it is described as something else.
template <class T>
concept DescribedRecord = requires {
    FieldsOf<T>::RecordName();
};

template <class T>
const RecordType& RecordTypeOf();

namespace types {

// Sets have no mapped_type, which is what keeps them among the lists.
template <class T>
concept MapLike = requires(T map) {
    typename T::mapped_type;
    map[typename T::key_type()];
};
// Met by std::optional, std::unique_ptr and std::shared_ptr alike; Optional::Make tells them
// apart.
template <class T>
concept PointerLike = requires(T pointer) {
    pointer.reset();
    *pointer;
};

template <class T>
struct Int final : IntType {
    // Null also for an enum that doesn't meet NamedEnum, so readers can't take null to mean a
    // plain number.
    static const EnumTable* Names() {
        if constexpr (NamedEnum<T>) return &NamesOf(T{});
        return nullptr;
    }
    Int() : IntType(Names()) {}
    std::int64_t Get(const void* value) const override {
        return static_cast<std::int64_t>(*static_cast<const T*>(value));
    }
    bool Set(void* value, std::int64_t number) const override {
        const T converted = static_cast<T>(number);
        // What doesn't fit comes back changed: 300 in a std::uint8_t becomes 44, and is refused.
        if (static_cast<std::int64_t>(converted) != number) return false;
        // The way back alone isn't enough for std::uint64_t, where -1 becomes the largest value
        // and returns as -1.
        if (std::is_unsigned_v<T> && number < 0) return false;
        *static_cast<T*>(value) = converted;
        return true;
    }
};

template <class T>
struct List final : ListType {
    using Element = typename T::value_type;
    const Type& Item() const override { return TypeOf<Element>(); }
    std::size_t Size(const void* list) const override { return static_cast<const T*>(list)->size(); }
    void Each(const void* list, const Visitor& visit) const override {
        for (const Element& item : *static_cast<const T*>(list)) visit(&item);
    }
    bool Fill(void* list, std::size_t size, const Filler& fill) const override {
        // Filled aside and moved in at the end, so the old list survives if `fill` throws.
        T made;
        // std::set, for one, has nothing to reserve.
        if constexpr (requires { made.reserve(size); }) made.reserve(size);
        for (std::size_t i = 0; i < size; ++i) {
            Element item{};
            fill(&item);
            // Inserting at the end suits vectors and sets. A set drops duplicates, so it can end
            // up with fewer items than `size`.
            made.insert(made.end(), std::move(item));
        }
        *static_cast<T*>(list) = std::move(made);
        return true;
    }
};

template <class E, std::size_t N>
struct List<std::array<E, N>> final : ListType {
    const Type& Item() const override { return TypeOf<E>(); }
    std::size_t Size(const void*) const override { return N; }
    void Each(const void* list, const Visitor& visit) const override {
        for (const E& item : *static_cast<const std::array<E, N>*>(list)) visit(&item);
    }
    bool Fill(void* list, std::size_t size, const Filler& fill) const override {
        // Checked before any item is touched: three items for an array of four change nothing.
        if (size != N) return false;
        // Filled in place, unlike the other lists: if `fill` throws, the items before it are
        // already changed.
        for (E& item : *static_cast<std::array<E, N>*>(list)) fill(&item);
        return true;
    }
};

template <class T>
struct Map final : MapType {
    using Key = typename T::key_type;
    static constexpr bool ByText = std::same_as<Key, std::string>;

    const Type& Item() const override { return TypeOf<typename T::mapped_type>(); }
    void Clear(void* map) const override { *static_cast<T*>(map) = T(); }
    void Each(const void* map, const Visitor& visit) const override {
        for (const auto& [key, item] : *static_cast<const T*>(map)) {
            if constexpr (ByText) {
                visit(key, &item);
            } else {
                // Enum keys are written as their numbers too; Add reads the same form back.
                visit(std::to_string(static_cast<std::int64_t>(key)), &item);
            }
        }
    }
    bool Add(void* map, const std::string& text, const Filler& fill) const override {
        Key key{};
        if constexpr (ByText) {
            key = text;
        } else if (const auto number = ReadNumber<std::int64_t>(text); !number || !Int<Key>().Set(&key, *number)) {
            return false;
        }
        // A new key gets an item as constructed; a known one hands out its present item, so a
        // repeated key is filled over the earlier value. The key is in the map before `fill` runs
        // and stays if that throws.
        fill(&(*static_cast<T*>(map))[key]);
        return true;
    }
};

template <class T>
struct Optional final : OptionalType {
    using Element = std::remove_cvref_t<decltype(*std::declval<T&>())>;
    const Type& Item() const override { return TypeOf<Element>(); }
    const void* Get(const void* optional) const override {
        const T& value = *static_cast<const T*>(optional);
        return value ? &*value : nullptr;
    }
    void Reset(void* optional) const override { static_cast<T*>(optional)->reset(); }
    void* Make(void* optional) const override {
        T& value = *static_cast<T*>(optional);
        if constexpr (std::same_as<T, std::optional<Element>>) {
            value.emplace();
        } else {
            // The pointer takes ownership, and what it owned before is released.
            value = T(new Element());
        }
        return &*value;
    }
};

template <Type::Kind What>
struct Plain final : Type {
    Plain() : Type(What) {}
};

// Used only inside decltype, so what counts is the type carried by type_identity. The order of the
// cases matters: bool is integral as well, and texts and Json have to be taken out before the
// tests by shape.
template <class T>
auto Describe() {
    using enum Type::Kind;
    if constexpr (std::same_as<T, bool>) {
        return std::type_identity<Plain<Bool>>();
    } else if constexpr (std::integral<T> || std::is_enum_v<T>) {
        return std::type_identity<types::Int<T>>();
    } else if constexpr (std::same_as<T, float>) {
        return std::type_identity<Plain<Float>>();
    } else if constexpr (std::same_as<T, double>) {
        return std::type_identity<Plain<Double>>();
    } else if constexpr (std::same_as<T, std::string>) {
        return std::type_identity<Plain<Text>>();
    } else if constexpr (std::same_as<T, engine::Json>) {
        return std::type_identity<Plain<Type::Kind::Json>>();
    } else if constexpr (MapLike<T>) {
        return std::type_identity<types::Map<T>>();
    } else if constexpr (PointerLike<T>) {
        return std::type_identity<types::Optional<T>>();
    } else {
        // Whatever is left counts as a list; a type without value_type fails to compile in List.
        return std::type_identity<types::List<T>>();
    }
}

}  // namespace types
}  // namespace engine

#pragma once

#include <functional>
#include <map>
#include <string>
#include <typeindex>

#include "engine/core/Handle.h"
#include "engine/scene/Component.h"

namespace tools {

/// Fields of behaviours by their names. A class makes known what may be reached so, private fields from inside:
///
///     static inline const RemoteFields::Of<Dummy> Known{{"health", &Dummy::health}};
class RemoteFields {
public:
    template <class Class>
    struct Of {
        template <class T>
        struct Entry {
            const char* name;
            T Class::*field;
        };
        template <class... T>
        explicit Of(Entry<T>... entries) {
            (Add(entries), ...);
        }

    private:
        template <class T>
        static void Add(const Entry<T>& entry) {
            All()[{typeid(Class), entry.name}] = {
                &typeid(T), [field = entry.field](engine::Component& component) {
                    return static_cast<void*>(&(static_cast<Class&>(component).*field));
                }};
        }
    };

    /// Null when the behaviour has no field of that name and type.
    template <class T>
    static T* Find(engine::Component* target, const std::string& name) {
        if (!target) return nullptr;
        const auto found = All().find({typeid(*target), name});
        if (found == All().end() || *found->second.type != typeid(T)) return nullptr;
        return static_cast<T*>(found->second.get(*target));
    }

private:
    struct Field {
        const std::type_info* type;
        std::function<void*(engine::Component&)> get;
    };
    using Fields = std::map<std::pair<std::type_index, std::string>, Field>;
    static Fields& All() {
        static Fields fields;
        return fields;
    }
};

/// A named field of another behaviour, such as the health that a bar shows.
template <class T>
struct RemoteField {
    engine::Ref<engine::Component> targetScript;
    std::string fieldName;

    /// 0 or nothing when there is no such field.
    T Value() const {
        const T* field = RemoteFields::Find<T>(targetScript.Get(), fieldName);
        return field ? *field : T();
    }
    /// Without effect when there is no such field.
    void SetValue(T value) const {
        if (T* field = RemoteFields::Find<T>(targetScript.Get(), fieldName)) *field = std::move(value);
    }
};
using RemoteFloatHealth = RemoteField<float>;
using RemoteIntHealth = RemoteField<int>;

}  // namespace tools

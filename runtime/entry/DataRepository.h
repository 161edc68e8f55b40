#pragma once

#include <functional>
#include <memory>
#include <string>
#include <typeindex>
#include <unordered_map>
#include <vector>

#include "engine/core/TypeName.h"
#include "engine/core/Value.h"
#include "engine/scene/Component.h"

namespace runtime {

/// Holds what the server tells about the player: one object of each class that a key of its answers leads to.
class DataRepository : public engine::FrameworkComponent {
public:
    /// A key of the answers and the class that takes its data. Several keys may lead to one class.
    struct ChildData {
        std::string funcName;
        std::type_index type;
        std::function<std::shared_ptr<engine::Shared>()> make;

        template <class T>
        static ChildData Of(std::string funcName) {
            return {std::move(funcName), typeid(T), [] { return std::make_shared<T>(); }};
        }
    };
    /// The online services set it, before the repository is made.
    static void SetChildMaps(std::vector<ChildData> childMaps) { s_ChildMaps = std::move(childMaps); }

    /// Null, with an error line, for a class that no key leads to.
    template <class T>
    T* GetDataInstance() const {
        return static_cast<T*>(Find(typeid(T)));
    }
    /// Null for an unknown key.
    std::shared_ptr<engine::Shared> GetDataInstanceByFuncName(const std::string& funcName) const;
    /// Adds an object of that class unless there is one.
    template <class T>
    void SetDataInstanceByName() {
        Add(ChildData::Of<T>(""));
    }

    void Created() override;

private:
    engine::Shared* Find(const std::type_info& type) const;
    void Add(const ChildData& data);

    static inline std::vector<ChildData> s_ChildMaps;
    std::unordered_map<std::type_index, std::shared_ptr<engine::Shared>> _childDataInstanceMap;
};

}  // namespace runtime

#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/core/Value.h"

namespace boot {

/// An object or a class in the language of Android's own programs, seen from the game. Phones reach them through the
/// system's bridge; everywhere else a class is there when the program has registered one of that name.
class AndroidJavaObject : public engine::Shared {
public:
    using Args = std::vector<engine::Value>;

    virtual engine::Value Call(const std::string& methodName, const Args& args) { return {}; }
    virtual engine::Value CallStatic(const std::string& methodName, const Args& args) { return {}; }
    virtual engine::Value Get(const std::string& fieldName) { return {}; }
    virtual engine::Value GetStatic(const std::string& fieldName) { return {}; }
    /// The game needs it no longer. It may still live on the other side.
    virtual void Dispose() {}
};
using AndroidJavaPtr = std::shared_ptr<AndroidJavaObject>;

/// Work of the game that the other side runs.
struct AndroidJavaRunnable : engine::Shared {
    explicit AndroidJavaRunnable(std::function<void()> run) : run(std::move(run)) {}
    std::function<void()> run;
};

/// The classes that there are. Each makes objects; the class itself is one that was made without arguments.
class AndroidJava {
public:
    using Maker = std::function<AndroidJavaPtr(const AndroidJavaObject::Args&)>;

    /// Makes a class known: `static const AndroidJava::Class Known("SDKActivity", &MakeIt);`
    struct Class {
        Class(const std::string& name, Maker maker);
    };
    /// Null when there is no such class.
    static AndroidJavaPtr Make(const std::string& className, const AndroidJavaObject::Args& args = {});
};

}  // namespace boot

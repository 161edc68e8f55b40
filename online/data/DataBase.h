#pragma once

#include <functional>
#include <map>
#include <string>

#include "engine/core/Value.h"
#include "engine/data/Json.h"

namespace online {

/// Keeps a part of what the server knows of the player. `MainSceneData` hands it what comes, by the name of the data:
/// "main" is all of it, "_main" and the like are changes.
class ServerData : public engine::Shared {
public:
    using Handler = std::function<void(const engine::Json& value)>;

    /// Seconds of real time since the game's start at which something came last.
    float TimeStamp = 0;
    void RefreshTime();

    /// Null for data that it doesn't take.
    const Handler* Find(const std::string& name) const;

protected:
    std::map<std::string, Handler> Handlers;
};

template <class T>
class DataBase : public ServerData {
public:
    virtual const T& ReadData() const = 0;
};

}  // namespace online

/*
 * Notes the real time at which data last came, and looks up the handler for data of a given name.
 */
#include "online/data/DataBase.h"

#include "engine/core/Application.h"

namespace online {

void ServerData::RefreshTime() {
    TimeStamp = static_cast<float>(engine::Application::The().Clock().Time(engine::TimeKind::Real));
}

const ServerData::Handler* ServerData::Find(const std::string& name) const {
    const auto found = Handlers.find(name);
    return found == Handlers.end() ? nullptr : &found->second;
}

}  // namespace online

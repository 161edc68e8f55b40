/*
 * Registers the names of the data that MainServerData takes, and passes each member of an answer
 * to the holder of its name. A login comes in through Init, which sends its user_info on as full
 * data; changes enter at Dispatcher, where their names get an underscore in front.
 */
#include "online/data/MainSceneData.h"

#include <algorithm>

#include <fmt/format.h>

#include "boot/log/Logger.h"
#include "online/data/DataBase.h"
#include "online/data/MainServerData.h"
#include "runtime/entry/CustomGameEntry.h"
#include "runtime/entry/DataRepository.h"

namespace online {

using boot::Logger;
using engine::Json;
using runtime::DataRepository;

/// Who gets what
static const struct ChildDataMap {
    ChildDataMap() {
        std::vector<DataRepository::ChildData> all;
        for (const char* name : {"_cost", "_main", "_main_to", "main"}) {
            all.push_back(DataRepository::ChildData::Of<MainServerData>(name));
        }
        DataRepository::SetChildMaps(std::move(all));
    }
} Known;

void MainSceneData::Init(const Json& info) {
    _curFrameCount = 0;
    // Emptied first, so that neither a null answer nor one that can't be read leaves the earlier
    // login in place.
    _login = {};
    if (info.IsNull()) return;
    _login = engine::FromJson<online::Login>(info);
    if (const Json& player = info["user_info"]; !player.IsNull()) Dispatcher(player, false, "channels_login");
}

void MainSceneData::Dispatcher(const Json& data, bool isIncremental, const std::string& apiName) {
    Logger::Debug(fmt::format("Dispatcher:{} isIncremental:{} CurFrameCount:{} LastFrameCount:{}", apiName,
                              isIncremental ? "True" : "False", _curFrameCount + 1, _curFrameCount));
    ++_curFrameCount;
    Json::Object members = data.AsObject();
    // Members that pass the test move to the front and otherwise keep their order: main_to, cost,
    // main becomes cost, main, main_to.
    std::ranges::stable_partition(members, [](const Json::Member& member) { return member.name != "main_to"; });
    for (const auto& [key, value] : members) {
        const std::string name = isIncremental ? "_" + key : key;
        const auto holder = std::dynamic_pointer_cast<ServerData>(
            runtime::CustomGameEntry::Get<DataRepository>().GetDataInstanceByFuncName(name));
        const ServerData::Handler* take = holder ? holder->Find(name) : nullptr;
        if (!take) continue;
        if (value.IsNull()) {
            Logger::Warning("json data is null !!!");
            continue;
        }
        (*take)(value);
        // Not reached when the handler throws, so the time stands for data that was really taken.
        holder->RefreshTime();
    }
}

}  // namespace online

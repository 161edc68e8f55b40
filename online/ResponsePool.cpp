#include "online/ResponsePool.h"

#include <fmt/format.h>
#include <fmt/ranges.h>

#include "boot/log/Logger.h"
#include "engine/core/Log.h"
#include "online/data/MainSceneData.h"
#include "runtime/entry/CustomGameEntry.h"

namespace online {

using boot::Logger;
using engine::Json;

namespace {

constexpr int retryResponseMaxCount = 10;
/// Whoever asks for these wants to see the player as he was before.
constexpr const char* UpdateIncrementalAfterDataApi = "get_character_info";

template <class Map>
std::string KeysOf(const Map& map) {
    std::vector<std::int64_t> keys;
    for (const auto& [key, value] : map) keys.push_back(key);
    return fmt::format("{}", fmt::join(keys, ", "));
}

}  // namespace

void ResponsePool::GiveUp(std::int64_t requestId) {
    if (PostRequestMap.erase(requestId) && PostRequestMap.size() <= PostResponseMap.size()) ExecuteAllIncremental();
}

void ResponsePool::AddToResponsePool(std::int64_t requestId, const Json& response,
                                     const std::shared_ptr<Outcome>& outcome) {
    const std::string api = PostRequestMap.at(requestId);
    const Json& done = response["done"];
    if (!done.IsInt() || PostResponseMap.contains(done.AsInt())) {
        Logger::Error(fmt::format("{}  {}", api, done.IsInt() ? "doneid 重复" : "没有doneid"));
        outcome->Fail(response);
        GiveUp(requestId);
        return;
    }
    PostResponseMap.emplace(done.AsInt(), Held{requestId, api, response, outcome});
    Logger::Info(fmt::format("消息：{} 加入接受池 doneId:{}", api, done.AsInt()));
    Logger::Info(fmt::format("当前 发送  池：{}   当前接受池：{}", KeysOf(PostRequestMap), KeysOf(PostResponseMap)));

    if (PostRequestMap.size() <= PostResponseMap.size()) {
        ExecuteAllIncremental();
    } else if (retryResponseCurrentCount == retryResponseMaxCount) {
        Logger::Error("当前网络不稳定,请道友重新登录~");
        Clear();
    } else {
        ++retryResponseCurrentCount;
    }
}

void ResponsePool::Clear() {
    retryResponseCurrentCount = 0;
    PostRequestMap.clear();
    for (const auto& [done, answer] : std::exchange(PostResponseMap, {})) answer.outcome->Fail(answer.response);
}

void ResponsePool::ExecuteAllIncremental() {
    retryResponseCurrentCount = 0;
    while (!PostResponseMap.empty()) {
        const Held answer = std::move(PostResponseMap.extract(PostResponseMap.begin()).mapped());
        PostRequestMap.erase(answer.requestId);
        try {
            Apply(answer);
        } catch (...) {
            engine::Log::Failure("增量更新错误：" + answer.api);
            answer.outcome->Fail(answer.response);
        }
    }
}

void ResponsePool::Apply(const Held& answer) {
    const Json& response = answer.response;
    Logger::Info("当前执行的接受消息：" + answer.api);
    const auto succeed = [&] {
        if (response["status"] == Json(true)) answer.outcome->Succeed(response["data"], response);
    };
    if (answer.api == UpdateIncrementalAfterDataApi) succeed();
    if (const Json& changes = response["incremental"]; !changes.IsNull()) {
        Logger::Info(fmt::format("更新增量到serverData:{}   {}", answer.api, response["done"].AsInt()));
        runtime::CustomGameEntry::Get<MainSceneData>().Dispatcher(changes, true, answer.api);
    }
    succeed();
}

}  // namespace online

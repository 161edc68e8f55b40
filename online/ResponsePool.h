#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <string>

#include "engine/data/Json.h"
#include "online/Outcome.h"

namespace online {

/// Applies the game server's answers in the order in which it completed the requests, however they arrive: each says as
/// "done" the how manieth it was, and may change what is known of the player ("incremental").
///
/// They wait until every request that was sent has its answer, or will never have one. Ten of them in a row may wait;
/// one more, and all are dropped. Whoever asked hears of it in each case.
class ResponsePool {
public:
    /// An answer to this request will come, and joins the order.
    void Await(std::int64_t requestId, const std::string& api) { PostRequestMap.try_emplace(requestId, api); }
    bool IsAwaited(std::int64_t requestId) const { return PostRequestMap.contains(requestId); }
    /// None will come any more.
    void GiveUp(std::int64_t requestId);

    /// The answer to a request that is awaited. One that doesn't say its place in the order, or one that another has,
    /// has failed.
    void AddToResponsePool(std::int64_t requestId, const engine::Json& response,
                           const std::shared_ptr<Outcome>& outcome);
    /// Awaits nothing any more. Those whose answers waited here hear that they failed.
    void Clear();

private:
    struct Held {
        std::int64_t requestId;
        std::string api;
        engine::Json response;
        std::shared_ptr<Outcome> outcome;
    };

    void ExecuteAllIncremental();
    static void Apply(const Held& answer);

    std::map<std::int64_t, std::string> PostRequestMap;  ///< the api that was asked, by the request's id
    std::map<std::int64_t, Held> PostResponseMap;        ///< by "done"
    int retryResponseCurrentCount = 0;                   ///< answers in a row that had to wait
};

}  // namespace online

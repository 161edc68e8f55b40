#include "online/Outcome.h"

#include <utility>

#include "engine/core/Log.h"

namespace online {

/// False when that fails, which is logged.
static bool Tell(const Outcome::Callback& callback, const engine::Json& what) {
    try {
        if (callback) callback(what);
        return true;
    } catch (...) {
        engine::Log::Failure("An answer of the server was of no use");
        return false;
    }
}

void Outcome::Succeed(const engine::Json& data, const engine::Json& answer) {
    if (!std::exchange(m_IsTold, true) && !Tell(m_Succeeded, data)) Tell(m_Failed, answer);
}

void Outcome::Fail(const engine::Json& answer) {
    if (!std::exchange(m_IsTold, true)) Tell(m_Failed, answer);
}

}  // namespace online

#include "runtime/time/CancellationToken.h"

#include "engine/core/Application.h"
#include "engine/core/Log.h"
#include "runtime/time/TimerComponent.h"

namespace runtime {

int CancellationToken::Add(Action callback) {
    if (m_Fired) return 0;
    m_Actions.emplace(++m_LastKey, std::move(callback));
    return m_LastKey;
}

void CancellationToken::Cancel() {
    if (!m_Actions.empty()) Invoke();
}

void CancellationToken::Invoke() {
    m_Fired = true;
    const auto actions = std::exchange(m_Actions, {});
    try {
        for (const auto& [key, action] : actions) action();
    } catch (const std::exception& why) {
        engine::Log::Write(engine::LogLevel::Error, why.what());
    }
}

engine::Task<> CancellationToken::CancelAfter(std::int64_t afterTimeCancel) {
    if (m_Actions.empty()) co_return;
    const auto self = shared_from_this();
    co_await engine::Get<TimerComponent>().OnceTimerAsync(afterTimeCancel);
    if (!m_Fired) Invoke();
}

}  // namespace runtime

#pragma once

#include <functional>

#include "engine/data/Json.h"

namespace online {

/// Whom a request tells how it ended: one of the two hears it, once, whatever else still comes.
class Outcome {
public:
    using Callback = std::function<void(const engine::Json&)>;

    Outcome(Callback succeeded, Callback failed) : m_Succeeded(std::move(succeeded)), m_Failed(std::move(failed)) {}

    bool IsTold() const { return m_IsTold; }
    /// A caller who can't use the data has failed.
    void Succeed(const engine::Json& data, const engine::Json& answer);
    void Fail(const engine::Json& answer);

private:
    Callback m_Succeeded, m_Failed;
    bool m_IsTold = false;
};

}  // namespace online

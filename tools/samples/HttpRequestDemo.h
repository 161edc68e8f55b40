#pragma once

#include <vector>

#include "engine/net/WebRequestComponent.h"

namespace tools {

/// Asks a web page of the developer's choice in all the ways in which the game asks, and logs what becomes of it.
class HttpRequestDemo : public engine::Component {
public:
    // Typed into the console's page "Samples" and kept in the settings
    static constexpr const char *AddressKey = "Samples_Address", *WordKey = "Samples_Word";

    /// As it is, with headers, and with a query.
    void RequestGet();
    /// A form, without headers and with them.
    void RequestPost();

    /// The serial ids of its requests.
    std::vector<int> m_Requests;

    void Started() override;

private:
    void OnWebRequestSuccessFinishMethod(const engine::Value& sender,
                                         const std::shared_ptr<engine::WebRequestSucceeded>& e);
    void OnWebRequestFailureFinishMethod(const engine::Value& sender,
                                         const std::shared_ptr<engine::WebRequestFailed>& e);
};

}  // namespace tools

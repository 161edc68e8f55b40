/*
 * Sends sample requests to the address from the settings and logs how they end. RequestGet and
 * RequestPost store the serial id of each request in m_Requests; the two handlers, subscribed in
 * Started, look ids up there. Started must have run before an answer comes, or nothing is logged.
 */
#include "tools/samples/HttpRequestDemo.h"

#include <algorithm>

#include <fmt/format.h>

#include "boot/log/Logger.h"
#include "boot/util/WebRequestComponentExtension.h"
#include "engine/event/EventComponent.h"
#include "engine/files/SettingComponent.h"
#include "engine/ui/Parts.h"
#include "runtime/entry/GameEntry.h"

namespace tools {

using boot::Logger;
using runtime::GameEntry;
using Requests = boot::WebRequestComponentExtension;

static const engine::PlainParts<HttpRequestDemo> Known;

namespace {

/// Empty, with a log line, when there is none.
std::string Address() {
    const std::string address = GameEntry::Setting().GetText(HttpRequestDemo::AddressKey);
    if (address.empty()) Logger::Info("The console's page \"Samples\" wants an address to ask.");
    return address;
}

// The same two pairs serve as the query of a GET and as the form of a POST; "Brimtal" stands in
// where the settings hold no word.
engine::HttpFields Pairs() {
    return {{"name", GameEntry::Setting().GetText(HttpRequestDemo::WordKey, "Brimtal")}, {"value", "yes"}};
}

}  // namespace

void HttpRequestDemo::Started() {
    auto& events = GameEntry::Event();
    events.Subscribe<engine::WebRequestSucceeded>(engine::On<&HttpRequestDemo::OnWebRequestSuccessFinishMethod>(this));
    events.Subscribe<engine::WebRequestFailed>(engine::On<&HttpRequestDemo::OnWebRequestFailureFinishMethod>(this));
}

void HttpRequestDemo::RequestGet() {
    const std::string address = Address();
    // Address has logged the reason already, so nothing is sent and m_Requests stays as it was.
    if (address.empty()) return;
    auto& web = GameEntry::WebRequest();
    m_Requests.push_back(web.AddWebRequest(address));
    // An empty set of fields tries the call with headers without adding one.
    m_Requests.push_back(Requests::AddWebRequestWithHeader(web, address, engine::HttpFields()));
    m_Requests.push_back(web.AddWebRequest(Requests::JointUrl(address, Pairs())));
}

void HttpRequestDemo::RequestPost() {
    const std::string address = Address();
    if (address.empty()) return;
    auto& web = GameEntry::WebRequest();
    const engine::HttpForm form{Pairs()};
    m_Requests.push_back(web.AddWebRequest(address, form));
    m_Requests.push_back(Requests::AddWebRequestWithHeader(web, address, form, engine::HttpFields()));
}

void HttpRequestDemo::OnWebRequestSuccessFinishMethod(const engine::Value&,
                                                      const std::shared_ptr<engine::WebRequestSucceeded>& e) {
    // The events may tell of other senders' requests too, so only ids from m_Requests are logged.
    // The ids stay in the list after the answer.
    if (std::ranges::count(m_Requests, e->serialId)) Logger::Debug(fmt::format("Request #{} success.", e->serialId));
}

void HttpRequestDemo::OnWebRequestFailureFinishMethod(const engine::Value&,
                                                      const std::shared_ptr<engine::WebRequestFailed>& e) {
    if (std::ranges::count(m_Requests, e->serialId)) {
        Logger::Debug(fmt::format("Request #{} failed: {}", e->serialId, e->message));
    }
}

}  // namespace tools

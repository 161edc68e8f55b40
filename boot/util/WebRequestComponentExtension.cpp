#include "boot/util/WebRequestComponentExtension.h"

#include "boot/util/ZorvWebRequestAgentHelper.h"
#include "engine/core/Log.h"
#include "engine/net/Address.h"

namespace boot {

using Extension = WebRequestComponentExtension;

int Extension::AddWebRequestWithHeader(Component& webRequest, const std::string& webRequestUri, const Map& header) {
    return AddWebRequestWithHeader(webRequest, webRequestUri, Body(), "", 0, header);
}
int Extension::AddWebRequestWithHeader(Component& webRequest, const std::string& webRequestUri, const std::string& tag,
                                       const Map& header) {
    return AddWebRequestWithHeader(webRequest, webRequestUri, Body(), tag, 0, header);
}
int Extension::AddWebRequestWithHeader(Component& webRequest, const std::string& webRequestUri, int priority,
                                       const Map& header) {
    return AddWebRequestWithHeader(webRequest, webRequestUri, Body(), "", priority, header);
}
int Extension::AddWebRequestWithHeader(Component& webRequest, const std::string& webRequestUri, const std::string& tag,
                                       int priority, const Map& header) {
    return AddWebRequestWithHeader(webRequest, webRequestUri, Body(), tag, priority, header);
}
int Extension::AddWebRequestWithHeader(Component& webRequest, const std::string& webRequestUri, const Body& body,
                                       const Map& header) {
    return AddWebRequestWithHeader(webRequest, webRequestUri, body, "", 0, header);
}
int Extension::AddWebRequestWithHeader(Component& webRequest, const std::string& webRequestUri, const Body& body,
                                       const std::string& tag, const Map& header) {
    return AddWebRequestWithHeader(webRequest, webRequestUri, body, tag, 0, header);
}
int Extension::AddWebRequestWithHeader(Component& webRequest, const std::string& webRequestUri, const Body& body,
                                       int priority, const Map& header) {
    return AddWebRequestWithHeader(webRequest, webRequestUri, body, "", priority, header);
}
int Extension::AddWebRequestWithHeader(Component& webRequest, const std::string& webRequestUri, const Body& body,
                                       const std::string& tag, int priority, const Map& header) {
    return webRequest.AddWebRequest(webRequestUri, body, std::make_shared<WebRequestHeader>(header), tag, priority);
}

std::string Extension::JointUrl(const std::string& url, const Map* param) {
    if (!param) return url;
    return url + "?" + engine::HttpForm{*param}.Encoded();
}

Extension::Component* Extension::GetResourceManager() {
    auto* manager = engine::Find<Component>();
    if (!manager) engine::Log::Write(engine::LogLevel::Fatal, "Web request manager is invalid.");
    return manager;
}

engine::BaseComponent* Extension::BaseComponent() {
    return engine::Find<engine::BaseComponent>();
}

}  // namespace boot

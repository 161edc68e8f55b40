#pragma once

#include <string>

#include "engine/assets/BaseComponent.h"
#include "engine/net/WebRequestComponent.h"

namespace boot {

/// Web requests with headers, and addresses with a query.
class WebRequestComponentExtension {
public:
    using Component = engine::WebRequestComponent;
    using Body = engine::HttpBody;
    using Map = engine::HttpFields;  ///< from text to text, in the caller's order

    /// All return the serial id. Without a body they are GET; a form or bytes are posted.
    static int AddWebRequestWithHeader(Component& webRequest, const std::string& webRequestUri, const Map& header);
    static int AddWebRequestWithHeader(Component& webRequest, const std::string& webRequestUri, const std::string& tag,
                                       const Map& header);
    static int AddWebRequestWithHeader(Component& webRequest, const std::string& webRequestUri, int priority,
                                       const Map& header);
    static int AddWebRequestWithHeader(Component& webRequest, const std::string& webRequestUri, const std::string& tag,
                                       int priority, const Map& header);
    static int AddWebRequestWithHeader(Component& webRequest, const std::string& webRequestUri, const Body& body,
                                       const Map& header);
    static int AddWebRequestWithHeader(Component& webRequest, const std::string& webRequestUri, const Body& body,
                                       const std::string& tag, const Map& header);
    static int AddWebRequestWithHeader(Component& webRequest, const std::string& webRequestUri, const Body& body,
                                       int priority, const Map& header);
    static int AddWebRequestWithHeader(Component& webRequest, const std::string& webRequestUri, const Body& body,
                                       const std::string& tag, int priority, const Map& header);

    /// The address, "?", and the encoded pairs joined by "&". No map leaves the address as it is.
    static std::string JointUrl(const std::string& url, const Map* param);
    static std::string JointUrl(const std::string& url, const Map& param) { return JointUrl(url, &param); }

    /// Null, with a fatal line, when the framework has none.
    static Component* GetResourceManager();
    static engine::BaseComponent* BaseComponent();
};

}  // namespace boot

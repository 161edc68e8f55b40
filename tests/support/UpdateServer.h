#pragma once

#include <functional>
#include <map>
#include <optional>
#include <string>

#include "support/TestServer.h"

/// What an update server offers. At first that is what the package has: nothing is newer.
struct Offer {
    Offer();
    void AddTable(const std::string& name, const std::string& bytes);
    void AddModule(const std::string& name, const std::string& bytes);
    void AddAsset(const std::string& path, const std::string& bytes);

    std::string configs, modules;  ///< the version lists
    std::string version;           ///< "ResourceVersion.txt"; made of the others when it is empty
    std::map<std::string, std::string> assets;
    /// Answers a request in another way; the count is that of earlier requests for the same path.
    std::function<std::optional<TestServer::Answer>(const std::string& path, int count)> trouble;

    TestServer::Files files;  ///< all but the lists, by their paths
};

/// Serves it as long as it lives, on this machine alone.
class UpdateServer : public TestServer {
public:
    explicit UpdateServer(const Offer& offer);
};

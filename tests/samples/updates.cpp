// An update server to try the launch with: sample_updates, then ./play --updates ADDRESS. It ends after ten minutes.
#include <fmt/format.h>

#include <chrono>
#include <cstdio>
#include <thread>

#include "engine/core/Application.h"
#include "support/UpdateServer.h"

int main() {
    engine::Application application({});
    Offer offer;
    for (int i = 0; i < 40; ++i) {
        offer.AddAsset(fmt::format("Assets/Zorv/sample/{}.bytes", i), std::string(700'000 + i, 'x'));
    }
    offer.trouble = [](const std::string& path, int count) -> std::optional<TestServer::Answer> {
        if (path.starts_with("/Assets")) std::this_thread::sleep_for(std::chrono::milliseconds(300));
        if (path.starts_with("/Assets/Zorv/sample/7.") && count == 0) return TestServer::Answer{.body = "damaged"};
        return std::nullopt;
    };
    const UpdateServer server(offer);
    fmt::print("{}\n", server.Address());
    std::fflush(stdout);
    std::this_thread::sleep_for(std::chrono::minutes(10));
}

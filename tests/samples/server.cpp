// A server for duels between players: sample_server, then in as many windows as you like
// ./play --duels --server ADDRESS --save-folder DIR, each with a folder of its own. Whoever sets out meets the run of
// somebody who has won and lost as often. Ctrl+C ends it, and forgets all.
#include <fmt/format.h>

#include <chrono>
#include <cstdio>
#include <thread>

#include "engine/core/Application.h"
#include "support/GameServer.h"

int main() {
    engine::Application application({});
    const GameServer server;
    fmt::print("{}\n", server.Address());
    std::fflush(stdout);
    for (;;) std::this_thread::sleep_for(std::chrono::hours(1));
}

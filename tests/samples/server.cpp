// A server for duels between players: sample_server, then in as many windows as you like
// ./play --duels --server ADDRESS --save-folder DIR, each with a folder of its own. Whoever sets out meets the run of
// somebody who has won and lost as often. Ctrl+C ends it, and forgets all; who plays goes on when it is started again.
#include <fmt/format.h>

#include <chrono>
#include <cstdio>
#include <random>
#include <thread>

#include "engine/core/Application.h"
#include "support/GameServer.h"

int main() {
    constexpr int Port = 8199;  // the games find it there again
    engine::Application application({});
    // Others than those of an earlier start, with which some may still come.
    const int firstId = static_cast<int>(std::random_device()() % 4'000'000) + 1;
    const GameServer server(firstId, Port);
    fmt::print("{}\n", server.Address());
    std::fflush(stdout);
    for (;;) std::this_thread::sleep_for(std::chrono::hours(1));
}

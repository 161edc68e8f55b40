// Puts the opponents that come with the game into one list: content_opponents SOURCES OUTPUT. There each run is a text,
// as players exchange them; in the sources it can be read.
#include <fmt/format.h>

#include <cstdio>

#include "engine/core/Error.h"
#include "engine/data/Json.h"
#include "engine/files/Files.h"

using engine::Files;
using engine::Json;

int main(int count, char** words) {
    if (count != 3) return 2;
    try {
        Json all;
        for (const std::string& path : Files::List(words[1])) {
            if (!path.ends_with(".json")) continue;
            Json opponent = Json::Parse(Files::Read(path), path);
            opponent.Set("user_data", opponent["user_data"].Write());
            all.Push(std::move(opponent));
        }
        Files::Write(words[2], all.Write());
        return 0;
    } catch (const engine::Error& error) {
        fmt::print(stderr, "{}\n", error.what());
        return 1;
    }
}

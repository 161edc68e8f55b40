// Makes the game's sounds from their texts.
//   sounds effects EFFECTS.txt FOLDER          each effect as NAME.wav
//   sounds music TUNE.txt SOUNDFONT OUT.ogg    a piece of music, cut so that it loops without a seam
#include <fmt/format.h>
#include <sys/wait.h>
#include <unistd.h>

#include <cstdio>
#include <filesystem>
#include <fstream>

#include "content/compilers/sound/Score.h"
#include "content/compilers/sound/Synthesiser.h"
#include "engine/core/Error.h"

using engine::Error;
using namespace sounds;

namespace {

/// Runs another program without a shell; throws when it fails.
void Run(const std::vector<std::string>& words) {
    std::vector<char*> arguments;
    for (const std::string& word : words) arguments.push_back(const_cast<char*>(word.c_str()));
    arguments.push_back(nullptr);
    const pid_t child = fork();
    if (child == 0) {
        if (!std::freopen("/dev/null", "w", stdout)) _exit(127);
        execvp(arguments[0], arguments.data());
        _exit(127);
    }
    int status = 0;
    waitpid(child, &status, 0);
    if (!WIFEXITED(status) || WEXITSTATUS(status) != 0) throw Error(words[0] + " failed; is it installed?");
}

void MakeEffects(const std::string& recipes, const std::string& folder) {
    std::filesystem::create_directories(folder);
    for (const EffectRecipe& recipe : ReadEffects(recipes)) {
        SaveSound(fmt::format("{}/{}.wav", folder, recipe.name), {Render(recipe)});
    }
}

void MakeMusic(const std::string& tune, const std::string& soundFont, const std::string& out) {
    const Score score(tune);
    const std::string midi = out + ".mid", raw = out + ".wav";
    std::filesystem::create_directories(std::filesystem::path(out).parent_path());
    const std::string notes = score.Midi();
    std::ofstream(midi, std::ios::binary).write(notes.data(), static_cast<std::streamsize>(notes.size()));
    // Only the instruments that play are unpacked, which takes half the time.
    Run({"fluidsynth", "-ni", "-q", "-g", "0.5", "-r", "44100", "-o", "synth.dynamic-sample-loading=1", "-F", raw,
         soundFont, midi});
    const double length = score.Seconds();
    SaveSound(out, score.Loops() ? CutLoop(LoadSound(raw), length, length, score.Loudness())
                                 : CutLoop(LoadSound(raw), 0, length + 2.5, score.Loudness()));
    std::filesystem::remove(midi);
    std::filesystem::remove(raw);
}

}  // namespace

int main(int count, char** words) try {
    const std::vector<std::string> asked(words + 1, words + count);
    if (asked.size() == 3 && asked[0] == "effects")
        MakeEffects(asked[1], asked[2]);
    else if (asked.size() == 4 && asked[0] == "music")
        MakeMusic(asked[1], asked[2], asked[3]);
    else
        throw Error("usage: sounds effects EFFECTS FOLDER | sounds music TUNE SOUNDFONT OUT.ogg");
    return 0;
} catch (const std::exception& why) {
    fmt::print(stderr, "{}\n", why.what());
    return 1;
}

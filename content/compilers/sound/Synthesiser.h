#pragma once

#include <map>
#include <string>
#include <vector>

#include "content/compilers/sound/Wave.h"

namespace sounds {

/// The recipe of one sound effect: layers of struck things, paper, drops, strings and reeds.
/// `content/sounds/README.md` explains how one is written.
struct EffectRecipe {
    struct Layer {
        std::string kind;
        std::vector<double> pitches;  // Hz
        std::map<std::string, double> values;

        double Get(const std::string& name, double usual) const;
    };

    std::string number;  // in the sound table; "-" for one that is asked for by name
    std::string name;
    double loudness = -20;
    double room = 0.12;
    std::vector<Layer> layers;
};

/// Reads a file of recipes. Throws `Error` with file and line.
std::vector<EffectRecipe> ReadEffects(const std::string& path);

/// Makes the sound. The same recipe gives the same samples each time. Throws `Error` for an unknown kind of layer.
Samples Render(const EffectRecipe& recipe);

}  // namespace sounds

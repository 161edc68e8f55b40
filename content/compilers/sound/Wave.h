#pragma once

#include <string>
#include <vector>

#include "engine/sound/Mixer.h"

namespace sounds {

using engine::SampleRate;

/// Sound as samples from -1 to 1, one list a channel.
using Samples = std::vector<double>;

/// Writes a file whose kind its ending tells: .wav (16 bits) or .ogg. Throws `Error` when it can't.
void SaveSound(const std::string& path, const std::vector<Samples>& channels);
/// Reads a file of any common kind; a single channel is given twice. Throws `Error` when it is none.
std::vector<Samples> LoadSound(const std::string& path);

double Peak(const Samples& samples);
/// How loud a piece of music is on the whole, in dB, as ears weigh it (ITU-R BS.1770 with its gates).
double AverageLoudness(const std::vector<Samples>& channels);
/// How loud an effect is: its loudest fifth of a second, in dB.
double LoudestMoment(const Samples& samples);

/// Cuts a loop out of a rendering that holds the piece twice and its beginning once more: the second pass is kept, so
/// the echo of the end lies under the beginning. A start of 0 cuts a piece that doesn't loop and lets it fade.
std::vector<Samples> CutLoop(const std::vector<Samples>& rendering, double startSeconds, double lengthSeconds,
                             double loudness);

}  // namespace sounds

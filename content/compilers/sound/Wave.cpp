/*
 * Stores and loads sound files through libsndfile, measures how loud samples are heard, and cuts a
 * rendering to a piece of the wanted loudness. Both loudness measures go the same way: the
 * channels are weighted, their power is taken in overlapping windows, and only the result is
 * turned into decibels. CutLoop measures after cutting and blending, so its gain fits exactly what
 * it returns. The channels given together must be equally long, and there must be at least one.
 */
#include "content/compilers/sound/Wave.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <sndfile.hh>

#include "engine/core/Error.h"

namespace sounds {

using engine::Error;

namespace {

// Takes a mean square, hence 10 and not 20 before the logarithm. Silence gets the floor of -120,
// as zero has no logarithm.
double Decibels(double power) {
    return power > 1e-12 ? 10 * std::log10(power) - 0.691 : -120;
}

/// A second-order filter with fixed coefficients, run over all samples.
void Filter(Samples& samples, double b0, double b1, double b2, double a0, double a1, double a2) {
    double x1 = 0, x2 = 0, y1 = 0, y2 = 0;
    for (double& v : samples) {
        const double y = (b0 * v + b1 * x1 + b2 * x2 - a1 * y1 - a2 * y2) / a0;
        x2 = x1, x1 = v, y2 = y1, y1 = y, v = y;
    }
}

/// The ear's weighting: more treble, less of the lowest bass.
Samples Weighted(Samples samples) {
    const double turn = 2 * std::numbers::pi / SampleRate;
    // A shelf that lifts the treble by 4 dB comes first, then a high pass at 38 Hz. The
    // coefficients are worked out from SampleRate and not yet divided by a0, which Filter does.
    const double a = std::pow(10, 3.99984385397 / 40);
    double c = std::cos(turn * 1681.97445), s = std::sin(turn * 1681.97445) / (2 * 0.70717524);
    const double r = 2 * std::sqrt(a) * s;
    Filter(samples, a * (a + 1 + (a - 1) * c + r), -2 * a * (a - 1 + (a + 1) * c), a * (a + 1 + (a - 1) * c - r),
           a + 1 - (a - 1) * c + r, 2 * (a - 1 - (a + 1) * c), a + 1 - (a - 1) * c - r);
    c = std::cos(turn * 38.1354709), s = std::sin(turn * 38.1354709) / (2 * 0.50032704);
    Filter(samples, (1 + c) / 2, -(1 + c), (1 + c) / 2, 1 + s, -2 * c, 1 - s);
    return samples;
}

/// The power in each window of that length; the windows overlap by three quarters.
std::vector<double> Powers(const std::vector<Samples>& channels, double seconds) {
    std::vector<Samples> heard;
    for (const Samples& channel : channels) heard.push_back(Weighted(channel));
    const std::size_t length = static_cast<std::size_t>(seconds * SampleRate), size = channels[0].size();
    std::vector<double> powers;
    // The first window is taken even if the sound is shorter, so the list is never empty. It is
    // still divided by the full length: a steady sound of .1 s in a window of .2 s counts 3 dB
    // lower.
    for (std::size_t at = 0; at == 0 || at + length <= size; at += length / 4) {
        double sum = 0;
        for (const Samples& channel : heard) {
            for (std::size_t i = at; i < std::min(at + length, size); ++i) sum += channel[i] * channel[i];
        }
        powers.push_back(sum / static_cast<double>(length));
    }
    return powers;
}

double MeanAbove(const std::vector<double>& powers, double gate) {
    double sum = 0;
    int count = 0;
    for (const double power : powers) {
        // Powers are averaged, not decibels. If no window passes the gate, the mean is 0, which
        // Decibels turns into -120.
        if (Decibels(power) > gate) sum += power, ++count;
    }
    return sum / std::max(1, count);
}

}  // namespace

void SaveSound(const std::string& path, const std::vector<Samples>& channels) {
    const int count = static_cast<int>(channels.size());
    const int kind = path.ends_with(".ogg") ? SF_FORMAT_OGG | SF_FORMAT_VORBIS : SF_FORMAT_WAV | SF_FORMAT_PCM_16;
    SndfileHandle file(path, SFM_WRITE, kind, count, SampleRate);
    double quality = 0.4;
    file.command(SFC_SET_VBR_ENCODING_QUALITY, &quality, sizeof quality);
    Samples mixed;
    for (std::size_t i = 0; i < channels[0].size(); ++i) {
        for (const Samples& channel : channels) mixed.push_back(std::clamp(channel[i], -1.0, 1.0));
    }
    // The Ogg encoder keeps a block on the stack that grows with what it gets at once.
    constexpr std::size_t atOnce = 4096;
    // The block size counts single values, not frames. libsndfile wants whole frames in each call,
    // which 4096 gives for one, two or four channels.
    for (std::size_t at = 0; at < mixed.size(); at += atOnce) {
        const auto part = static_cast<sf_count_t>(std::min(atOnce, mixed.size() - at));
        if (file.write(mixed.data() + at, part) != part) throw Error("Can't write " + path);
    }
}

std::vector<Samples> LoadSound(const std::string& path) {
    SndfileHandle file(path);
    if (file.error() || file.samplerate() != SampleRate) throw Error("No sound of 44,100 Hz: " + path);
    const auto count = static_cast<std::size_t>(file.channels());
    Samples mixed(static_cast<std::size_t>(file.frames()) * count);
    mixed.resize(static_cast<std::size_t>(file.read(mixed.data(), static_cast<sf_count_t>(mixed.size()))));
    std::vector<Samples> channels(count);
    for (std::size_t i = 0; i < mixed.size(); ++i) channels[i % count].push_back(mixed[i]);
    // A mono file is doubled, so callers get at least two channels.
    if (count == 1) channels.push_back(channels[0]);
    return channels;
}

double Peak(const Samples& samples) {
    double most = 0;
    for (const double v : samples) most = std::max(most, std::abs(v));
    return most;
}

double AverageLoudness(const std::vector<Samples>& channels) {
    const auto powers = Powers(channels, 0.4);
    double gate = -70;
    // Quiet passages shouldn't pull the average down: if the windows above -70 average -24, the
    // next gate is -34; if those above it average -22, the last gate is -32.
    for (int pass = 0; pass < 2; ++pass) gate = Decibels(MeanAbove(powers, gate)) - 10;
    return Decibels(MeanAbove(powers, gate));
}

double LoudestMoment(const Samples& samples) {
    return Decibels(std::ranges::max(Powers({samples}, 0.2)));
}

std::vector<Samples> CutLoop(const std::vector<Samples>& rendering, double startSeconds, double lengthSeconds,
                             double loudness) {
    const auto first = static_cast<std::size_t>(std::lround(startSeconds * SampleRate));
    const auto count = static_cast<std::size_t>(std::lround(lengthSeconds * SampleRate));
    const std::size_t seam = SampleRate / 50, fade = std::min<std::size_t>(SampleRate / 2, count);
    const bool loops = startSeconds > 0;
    std::vector<Samples> cut;
    for (const Samples& channel : rendering) {
        if (loops && channel.size() < first + count) throw Error("The rendering is shorter than the piece");
        Samples piece(count);
        // If the piece doesn't loop, a rendering that ends early leaves zeros at the end.
        std::copy_n(channel.begin() + first, std::min(count, channel.size() - first), piece.begin());
        // At i = 0 the sample is wholly the one that followed the end, so the jump back continues
        // the wave; after 10 ms it is half of each, and after 20 ms the beginning is unchanged.
        for (std::size_t i = 0; loops && i < seam && first + count + i < channel.size(); ++i) {
            // What would have come next fades into the beginning.
            piece[i] += (channel[first + count + i] - channel[first + i]) * (1 - static_cast<double>(i) / seam);
        }
        for (std::size_t i = 0; !loops && i < fade; ++i) {
            piece[count - 1 - i] *= static_cast<double>(i) / static_cast<double>(fade);
        }
        cut.push_back(std::move(piece));
    }
    double most = 0;
    for (const Samples& channel : cut) most = std::max(most, Peak(channel));
    double gain = std::pow(10, (loudness - AverageLoudness(cut)) / 20);
    // The peak limit wins over the wanted loudness: with a peak of .5 and a gain of 2.5 the gain
    // drops to 1.9. All channels share one gain, which keeps their balance.
    if (most * gain > 0.95) gain = 0.95 / most;
    for (Samples& channel : cut) {
        for (double& v : channel) v *= gain;
    }
    return cut;
}

}  // namespace sounds

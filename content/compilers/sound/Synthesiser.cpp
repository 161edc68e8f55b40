/*
 * Builds sound effects out of noise and sine waves, following recipes read from text. ReadEffects
 * gathers a heading and its indented layers into one EffectRecipe; Render hands the pitches of
 * each layer to Sound, which picks a model by the layer's kind, and adds the results into one
 * buffer. Echoes, the trimming of the end and the final gain follow in this order, since each
 * works on what the step before left. A layer draws its random numbers from one Noise, so an extra
 * draw anywhere changes all that comes later in that layer.
 */
#include "content/compilers/sound/Synthesiser.h"

#include <algorithm>
#include <array>
#include <cctype>
#include <cmath>
#include <cstdint>
#include <numbers>
#include <set>
#include <sstream>

#include "content/compilers/sound/Lines.h"
#include "engine/core/Error.h"

namespace sounds {

using engine::Error;

double EffectRecipe::Layer::Get(const std::string& name, double usual) const {
    const auto found = values.find(name);
    return found == values.end() ? usual : found->second;
}

namespace {

using Layer = EffectRecipe::Layer;
constexpr double Turn = 2 * std::numbers::pi;

struct Noise {
    std::uint32_t state;
    double operator()() {
        state = state * 1664525u + 1013904223u;
        // The lowest bits of such a generator repeat after a few steps, so they are shifted out;
        // the 24 that remain run from -1 to just under 1.
        return (state >> 8) / 8388608.0 - 1;
    }
    double Between(double a, double b) { return a + (b - a) * ((*this)() + 1) / 2; }
};

/// A second-order filter whose frequency may move with every sample.
struct MovingFilter {
    struct Out {
        double low, band, high;
    };
    Out operator()(double in, double hertz, double q) {
        // The clamp keeps the angle under a quarter turn, where the tangent goes to infinity: at
        // 44,100 Hz, 18000 Hz gives 1.28 against a limit of 1.57.
        const double g = std::tan(std::numbers::pi * std::clamp(hertz, 20.0, 18000.0) / SampleRate), k = 1 / q;
        const double high = (in - (g + k) * m_Band - m_Low) / (1 + g * (g + k));
        const double band = g * high + m_Band, low = g * band + m_Low;
        m_Band = g * high + band, m_Low = g * band + low;
        return {low, band * k, high};
    }

private:
    double m_Low = 0, m_Band = 0;
};

/// What things sound like when struck: ratio, strength and ring of each mode, then how long the whole rings (s) and
/// how much of the blow itself is heard.
struct Matter {
    std::vector<std::array<double, 3>> modes;
    double ring, click;
};

const std::map<std::string, Matter>& Matters() {
    static const std::map<std::string, Matter> matters{
        {"wood", {{{1, 1, 1}, {1.52, .5, .7}, {2.61, .45, .5}, {4.1, .2, .3}}, .09, .5}},
        {"box", {{{1, 1, 1}, {1.58, .7, .8}, {2.24, .4, .6}, {3.3, .25, .4}, {4.7, .12, .3}}, .16, .4}},
        {"glass", {{{1, 1, 1}, {1.004, .5, 1}, {2.32, .55, .7}, {4.25, .35, .45}, {6.63, .2, .3}}, 1, .15}},
        {"coin", {{{1, .7, 1}, {1.73, 1, .9}, {2.33, .7, .7}, {3.91, .5, .5}, {4.11, .35, .45}}, .35, .25}},
        {"bell", {{{1, 1, 1}, {1.003, .4, 1}, {2.76, .5, .6}, {5.4, .25, .35}, {8.93, .1, .2}}, 1.1, .1}},
        {"tin", {{{1, 1, 1}, {1.35, .8, .9}, {1.83, .7, .8}, {2.41, .6, .6}, {2.95, .5, .5}, {3.7, .3, .4}}, .16, .5}},
        {"skin", {{{1, 1, 1}, {1.59, .55, .6}, {2.14, .35, .45}, {2.65, .2, .35}}, .3, .35}},
        {"felt", {{{1, 1, 1}, {1.7, .25, .5}}, .09, .15}},
    };
    return matters;
}

double Seconds(std::size_t sample) {
    return static_cast<double>(sample) / SampleRate;
}
Samples Silence(double seconds) {
    return Samples(static_cast<std::size_t>(seconds * SampleRate));
}

Samples Strike(const Layer& layer, const Matter& matter, double hertz, Noise& noise) {
    const double to = layer.Get("to", hertz), ring = layer.Get("ring", matter.ring);
    const double click = layer.Get("click", matter.click);
    const bool soft = layer.kind == "skin" || layer.kind == "felt";  // gives way under the blow: begins higher
    Samples out = Silence(ring * 1.1 + .02);
    for (const auto& [ratio, strength, lasts] : matter.modes) {
        // A mode loses 60 dB in ring * lasts seconds, as e^-6.9 is about .001. The detuning is
        // drawn before the test below, so a skipped mode uses up its random number too.
        const double fall = 6.9 / (ring * lasts), f = hertz * ratio * (1 + noise() * .003);
        if (f > 16000) continue;
        double phase = 0;
        for (std::size_t i = 0; i < out.size(); ++i) {
            const double t = Seconds(i), k = static_cast<double>(i) / static_cast<double>(out.size());
            // The pitch moves, so the phase is summed step by step; computing it from t and the
            // current pitch would bend it wrongly. Soft materials begin 35 percent higher, and
            // about a third of that is left after 1/60 s.
            phase += Turn * f * std::pow(to / hertz, k) * (1 + (soft ? .35 : 0) * std::exp(-t * 60)) / SampleRate;
            out[i] += strength * std::sin(phase) * std::exp(-t * fall) * std::min(1.0, t * 3000);
        }
    }
    MovingFilter dull;
    const double edge = layer.kind == "felt" ? 500 : std::min(9000.0, hertz * 3);
    for (std::size_t i = 0; i < std::min<std::size_t>(out.size(), SampleRate / 40); ++i) {
        out[i] += click * dull(noise(), edge, .8).low * std::exp(-Seconds(i) * 500) * 2;
    }
    return out;
}

/// How a sound swells and fades: rises within `in`, falls, and is silent at its end.
struct Shape {
    Shape(const Layer& layer, double length) : length(length), in(layer.Get("in", .005)), fall(layer.Get("fall", 4)) {}
    double operator()(double t) const {
        // The fall is spread over the length, not counted per second: with the usual 4, short and
        // long sounds both come down to about .02. The last 5 ms then go straight to zero, so that
        // the end doesn't click.
        return std::min(1.0, t / in) * std::exp(-fall * std::max(0.0, t - in) / length) *
               std::min(1.0, (length - t) * 200);
    }
    double length, in, fall;
};

/// Noise in a moving band; `grain` makes it rustle.
Samples Paper(const Layer& layer, double hertz, Noise& noise) {
    const double length = layer.Get("len", .2), to = layer.Get("to", hertz), grain = layer.Get("grain", 0);
    const double q = layer.Get("q", .8);
    const Shape shape(layer, length);
    MovingFilter first, second, rumble;
    double rustle = 0;
    Samples out = Silence(length);
    for (std::size_t i = 0; i < out.size(); ++i) {
        const double t = Seconds(i), now = hertz * std::pow(to / hertz, t / length);
        // About 3 samples in 1000 pass this test, some 130 a second, and each sets a new strength
        // that fades to a third within 15 ms. The draws happen even if grain is 0.
        if (noise() > .994) rustle = noise.Between(.3, 1.6);
        rustle *= .9985;
        const double v = rumble(second(first(noise(), now, q).band, now, q).band, 300, .7).high;
        out[i] = v * shape(t) * (1 - grain + grain * rustle * 2);
    }
    return out;
}

/// A bubble: short, and rising while it fades.
Samples Drop(const Layer& layer, double hertz) {
    const double length = layer.Get("len", .2), to = layer.Get("to", hertz * 1.8);
    const Shape shape(layer, length);
    double phase = 0;
    Samples out = Silence(length);
    for (std::size_t i = 0; i < out.size(); ++i) {
        const double t = Seconds(i), k = t / length;
        // Squaring k holds the pitch back at first and lets it rise late: by default a drop of
        // 1000 Hz has reached 1158 Hz halfway and nears 1800 Hz at the end.
        phase += Turn * hertz * std::pow(to / hertz, k * k) / SampleRate;
        out[i] = std::sin(phase) * shape(t);
    }
    return out;
}

/// A string: noise that runs through a softening delay.
Samples Pluck(const Layer& layer, double hertz, Noise& noise) {
    const double length = layer.Get("len", .2), soft = layer.Get("soft", .5);
    // What is left after one trip round the line. A trip takes about one period, so .001 remains
    // after hertz * ring trips: at 440 Hz and .5 s these are 220 trips, each keeping .969.
    const double keep = std::pow(.001, 1 / (hertz * layer.Get("ring", length)));
    Samples out = Silence(length), line(static_cast<std::size_t>(std::max(2.0, SampleRate / hertz - .5)));
    Samples raw(out.size() + line.size());
    for (double& v : line) v = noise();
    double last = 0;
    // With soft at 0 the noise stays as it is; at 1 each value goes only a fifth of the way. The
    // second pass starts from the end of the line, which also smooths the place where the loop
    // closes.
    for (int pass = 0; pass < 2; ++pass) {
        for (double& v : line) v = last += (v - last) * (1 - soft * .8);
    }
    for (std::size_t i = 0; i < raw.size(); ++i) {
        double& v = line[i % line.size()];
        raw[i] = v;
        v = keep * (.5 * v + .5 * line[(i + 1) % line.size()]);
    }
    // The line has whole samples: play it a little faster to be in tune.
    const double speed = (static_cast<double>(line.size()) + .5) * hertz / SampleRate;
    for (std::size_t i = 0; i < out.size(); ++i) {
        const double at = static_cast<double>(i) * speed;
        const std::size_t k = std::min(static_cast<std::size_t>(at), raw.size() - 2);
        const double between = raw[k] + (raw[k + 1] - raw[k]) * (at - static_cast<double>(k));
        out[i] = between * std::min(1.0, static_cast<double>(out.size() - i) / 400);
    }
    return out;
}

/// Kazoo, little horn, a puppet's voice; `wah` opens and closes the hand in front of it.
Samples Reed(const Layer& layer, double hertz) {
    const double length = layer.Get("len", .2), to = layer.Get("to", hertz), in = std::max(layer.Get("in", .005), .015);
    const double wah = layer.Get("wah", 0), shake = layer.Get("shake", .01), bright = layer.Get("bright", 1800);
    const double fall = layer.Get("fall", .5);
    MovingFilter hand, body;
    double phase = 0;
    Samples out = Silence(length);
    for (std::size_t i = 0; i < out.size(); ++i) {
        const double t = Seconds(i), k = t / length;
        const double now =
            hertz * std::pow(to / hertz, k) * (1 + shake * std::sin(Turn * 6 * t) * std::min(1.0, t * 6));
        phase += now / SampleRate;
        double v = 0;
        // Harmonics of strength 1/h add up to a sawtooth. Stopping below 9000 Hz keeps them from
        // folding back as false tones: 1000 Hz gets 8 of them, 300 Hz all 23.
        for (int h = 1; h * now < 9000 && h < 24; ++h) v += std::sin(Turn * phase * h) / h;
        // Without wah the filter stays at 1.05 * bright. With wah at 1 and the usual 1800 it opens
        // from 90 Hz to 2970 Hz, about 37 percent of the way through, and closes again.
        const double open = bright * (1 - wah + wah * 1.6 * std::sin(std::numbers::pi * std::pow(k, .7)) + .05);
        v = hand(v, open, 2).low + .4 * body(v, 900, 3).band;
        out[i] = v * std::min(1.0, t / in) * std::min(1.0, (length - t) / .04) * std::exp(-fall * k);
    }
    return out;
}

// ReadLayer doesn't check the kind, so an unknown one is noticed only here, when the effect is
// rendered.
Samples Sound(const Layer& layer, double hertz, Noise& noise) {
    const auto matter = Matters().find(layer.kind);
    if (matter != Matters().end()) return Strike(layer, matter->second, hertz, noise);
    if (layer.kind == "paper") return Paper(layer, hertz, noise);
    if (layer.kind == "drop") return Drop(layer, hertz);
    if (layer.kind == "pluck") return Pluck(layer, hertz, noise);
    if (layer.kind == "reed") return Reed(layer, hertz);
    throw Error("There is no sound of the kind " + layer.kind);
}

/// The wooden stage that everything stands on: four short echoes that feed each other.
void AddRoom(Samples& all, double amount) {
    all.resize(all.size() + static_cast<std::size_t>(.35 * SampleRate));
    // Between 9.5 and 20 ms long. The lengths are primes, so the repeats of different lines seldom
    // coincide.
    std::array<Samples, 4> lines{Samples(419), Samples(557), Samples(701), Samples(887)};
    std::array<double, 4> soft{};
    for (std::size_t i = 0; i < all.size(); ++i) {
        double sum = 0;
        for (std::size_t k = 0; k < 4; ++k) sum += soft[k] += (lines[k][i % lines[k].size()] - soft[k]) * .45;
        // Taking half the sum from each of the four values mixes them without changing their total
        // energy, so the factor .72 makes the echoes die out. The input must still be dry here,
        // which is why the echoes are added to it afterwards.
        for (std::size_t k = 0; k < 4; ++k) lines[k][i % lines[k].size()] = all[i] + .72 * (soft[k] - sum / 2);
        all[i] += amount * sum;
    }
}

void TrimEnd(Samples& all) {
    const double quiet = Peak(all) * .004;
    while (all.size() > 1 && std::abs(all.back()) < quiet) all.pop_back();
    const std::size_t fade = std::min<std::size_t>(all.size(), 1200);
    for (std::size_t i = 0; i < fade; ++i) all[all.size() - 1 - i] *= static_cast<double>(i) / 1200;
}

/// A number in Hz, or a note such as d6 or eb5.
double Hertz(const std::string& text) {
    if (std::isdigit(static_cast<unsigned char>(text[0])) || text[0] == '.') return std::stod(text);
    static const std::map<char, int> steps{{'c', 0}, {'d', 2}, {'e', 4}, {'f', 5}, {'g', 7}, {'a', 9}, {'b', 11}};
    const int note = steps.at(text[0]) + (text[1] == '#') - (text.size() > 2 && text[1] == 'b');
    // Semitones from a4, with the octave taken from the last character: d6 gives 2 + 84 - 69 = 17
    // and so 1174.7 Hz, eb5 gives 3 + 72 - 69 = 6 and so 622.3 Hz.
    return 440 * std::pow(2, (note + 12 * (text.back() - '0' + 1) - 69) / 12.0);
}

Layer ReadLayer(std::istringstream& words, const std::string& kind) {
    static const std::set<std::string> known{"at",    "gap",  "times",  "hurry", "less", "loose", "gain",
                                             "to",    "ring", "click",  "len",   "in",   "fall",  "q",
                                             "grain", "wah",  "bright", "shake", "soft"};
    Layer layer{kind, {}, {}};
    std::string word, value;
    words >> value;
    std::istringstream pitches(value);
    for (std::string pitch; std::getline(pitches, pitch, ',');) layer.pitches.push_back(Hertz(pitch));
    while (words >> word >> value) {
        // Get answers a missing name with the usual value, so without this test a misspelt word
        // would go unnoticed. A new setting has to be added to the known words as well.
        if (!known.contains(word)) throw Error("no such word: " + word);
        layer.values[word] = Hertz(value);
    }
    if (layer.pitches.empty()) throw Error("a layer needs a pitch");
    return layer;
}

}  // namespace

std::vector<EffectRecipe> ReadEffects(const std::string& path) {
    std::vector<EffectRecipe> effects;
    ReadLines(path, [&](const std::string& line) {
        std::istringstream words(line);
        std::string word;
        words >> word;
        if (line[0] == ' ') {
            if (effects.empty()) throw Error("a layer without an effect");
            effects.back().layers.push_back(ReadLayer(words, word));
            return;
        }
        EffectRecipe& effect = effects.emplace_back();
        effect.number = word;
        if (!(words >> effect.name >> effect.loudness)) throw Error("an effect has a number, a name and a loudness");
        // Without this word the room keeps its default of .12; "room 0" turns the echoes off, as
        // Render adds them only above 0.
        if (words >> word && word == "room") words >> effect.room;
    });
    return effects;
}

Samples Render(const EffectRecipe& recipe) {
    // A hash of the name (FNV-1a), so renaming an effect changes its noise but moving it in the
    // file doesn't. Every layer adds 977 to it, so a layer put in front gives those behind it
    // other seeds.
    std::uint32_t seed = 2166136261u;
    for (const char c : recipe.name) seed = (seed ^ static_cast<std::uint8_t>(c)) * 16777619u;
    Samples all;
    for (const Layer& layer : recipe.layers) {
        Noise noise{seed += 977};
        double at = layer.Get("at", 0), gap = layer.Get("gap", .1), gain = layer.Get("gain", 1);
        const double loose = layer.Get("loose", 0);
        const int times = static_cast<int>(layer.Get("times", static_cast<double>(layer.pitches.size())));
        for (int i = 0; i < times; ++i) {
            const double hertz = layer.pitches[static_cast<std::size_t>(i) % layer.pitches.size()];
            const Samples one = Sound(layer, hertz * (1 + loose * noise() * .3), noise);
            // Dividing by the sound's own peak lets gain compare layers whatever level their
            // models have; the lower limit avoids a division by zero for silence.
            const double strength = gain * (1 + loose * noise()) / std::max(Peak(one), 1e-9);
            const auto from = static_cast<std::size_t>(std::max(0.0, at + loose * gap * noise() * .5) * SampleRate);
            if (all.size() < from + one.size()) all.resize(from + one.size());
            for (std::size_t k = 0; k < one.size(); ++k) all[from + k] += one[k] * strength;
            // The start moves on before the gap changes: a gap of .1 with hurry .5 gives starts at
            // 0, .1, .15 and .175 s.
            at += gap, gap *= layer.Get("hurry", 1), gain *= layer.Get("less", 1);
        }
    }
    if (recipe.room > 0) AddRoom(all, recipe.room);
    TrimEnd(all);
    const double gain = std::pow(10, (recipe.loudness - LoudestMoment(all)) / 20);
    for (double& v : all) {  // the highest peaks are rounded, nothing clips
        v *= gain;
        const double size = std::abs(v);
        // The curve leaves .6 with a slope of 1, so there is no kink, and approaches .95: a value
        // of 1 becomes about .885.
        if (size > .6) v = std::copysign(.6 + .35 * std::tanh((size - .6) / .35), v);
    }
    return all;
}

}  // namespace sounds

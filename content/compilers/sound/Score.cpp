#include "content/compilers/sound/Score.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <functional>
#include <optional>
#include <sstream>
#include <tuple>

#include "content/compilers/sound/Lines.h"
#include "engine/core/Error.h"
#include "engine/data/Text.h"

namespace sounds {

using engine::Error;
using engine::Trimmed;

/// How an instrument of the sound font is reached and used: where it sounds good, which share of a written note it
/// holds, and how many dB it lacks to stand beside the others.
struct Instrument {
    int bank, program;
    const char *low, *high;
    double hold, level;

    bool IsDrums() const { return bank == 128; }
};

namespace {

constexpr int Ticks = 480;  // a quarter note
constexpr double Hair = 1e-6;

const std::map<std::string, Instrument>& Band() {
    static const std::map<std::string, Instrument> band{
        {"accordion", {8, 21, "f3", "a6", .96, 3.5}}, {"bandoneon", {0, 23, "c3", "a6", .94, 5.5}},
        {"reedorgan", {0, 20, "c3", "c6", .97, 2}},   {"clarinet", {0, 71, "d3", "c6", .95, .7}},
        {"bassoon", {0, 70, "a#1", "c5", .9, -.5}},   {"flute", {0, 73, "c4", "c7", .95, -3}},
        {"whistle", {0, 78, "d5", "d7", .92, -4}},    {"trumpet", {0, 59, "e3", "b5", .93, -.5}},
        {"tuba", {0, 58, "d1", "f4", .8, -3.2}},      {"bass", {0, 32, "e1", "g3", .85, -.2}},
        {"pizzicato", {0, 45, "c2", "e6", .5, 6.5}},  {"violin", {0, 40, "g3", "e6", .97, .3}},
        {"cello", {0, 42, "c2", "a4", .97, -1.8}},    {"mandolin", {16, 25, "g3", "e6", .7, .3}},
        {"ukulele", {8, 24, "g3", "a5", .8, 1}},      {"guitar", {0, 24, "e2", "b5", .9, 5}},
        {"harp", {0, 46, "c2", "g6", .95, 2.5}},      {"glockenspiel", {0, 9, "g5", "c8", .9, 3}},
        {"celesta", {0, 8, "c4", "c8", .9, 5}},       {"musicbox", {0, 10, "c4", "c7", .95, 12}},
        {"xylophone", {0, 13, "f4", "c7", .5, 11}},   {"marimba", {0, 12, "c3", "c6", .6, 3.6}},
        {"drums", {128, 40, "c0", "g9", .5, -1}},     {"fairdrums", {128, 48, "c0", "g9", .5, 1}},
    };
    return band;
}

const std::map<std::string, std::vector<int>>& ChordSteps() {
    static const std::map<std::string, std::vector<int>> steps{{"", {0, 4, 7}},
                                                               {"m", {0, 3, 7}},
                                                               {"7", {0, 4, 7, 10}},
                                                               {"m7", {0, 3, 7, 10}},
                                                               {"maj7", {0, 4, 7, 11}},
                                                               {"6", {0, 4, 7, 9}},
                                                               {"m6", {0, 3, 7, 9}},
                                                               {"dim", {0, 3, 6}},
                                                               {"dim7", {0, 3, 6, 9}},
                                                               {"m7b5", {0, 3, 6, 10}},
                                                               {"sus4", {0, 5, 7}},
                                                               {"9", {0, 4, 7, 10, 14}},
                                                               {"7b9", {0, 4, 7, 10, 13}},
                                                               {"aug", {0, 4, 8}},
                                                               {"add9", {0, 4, 7, 14}},
                                                               {"7sus4", {0, 5, 7, 10}},
                                                               {"5", {0, 7, 12}}};
    return steps;
}

const std::map<char, int> Drums{{'k', 36}, {'C', 57}, {'q', 37}, {'s', 38}, {'l', 39}, {'b', 40}, {'h', 42},
                                {'H', 46}, {'m', 45}, {'M', 48}, {'c', 49}, {'r', 51}, {'t', 54}, {'S', 55},
                                {'z', 70}, {'w', 76}, {'W', 77}, {'i', 80}, {'I', 81}, {'e', 85}, {'g', 69}};
const std::map<std::string, int> Strengths{{"pp", 40}, {"p", 52}, {"mp", 64}, {"mf", 76}, {"f", 90}, {"ff", 104}};

/// Reads a text from left to right.
struct Reader {
    const std::string& text;
    std::size_t at = 0;

    bool End() const { return at == text.size(); }
    bool Take(char c) { return !End() && text[at] == c && ++at; }
    std::optional<char> TakeOne(std::string_view of) {
        if (End() || of.find(text[at]) == std::string_view::npos) return {};
        return text[at++];
    }
};

/// The half tone of a letter with its sign, c = 0.
std::optional<int> TakeTone(Reader& reader, std::string_view letters = "cdefgab") {
    const auto letter = reader.TakeOne(letters);
    if (!letter) return {};
    static constexpr int steps[] = {9, 11, 0, 2, 4, 5, 7};
    int tone = steps[(*letter | 32) - 'a'];
    if (reader.Take('#'))
        ++tone;
    else if (reader.Take('b'))
        --tone;
    return tone;
}

/// A note with its octave, "a#1", as a MIDI number.
int Pitch(const std::string& text) {
    Reader reader{text};
    const auto tone = TakeTone(reader);
    const auto octave = reader.TakeOne("0123456789");
    if (!tone || !octave || !reader.End()) throw Error(text + " is no note");
    return *tone + 12 * (*octave - '0' + 1);
}

/// One word of a bar, or several in brackets that share one place.
struct Word {
    std::string text;
    std::vector<Word> inner;
};

struct Bar {
    std::vector<Word> words;
    std::vector<std::pair<std::size_t, std::string>> marks;  // before which word, "mf" or "..f"
};

Bar ReadBar(const std::string& text) {
    Bar bar;
    std::vector<std::vector<Word>> open(1);
    std::string spaced;
    for (const char c : text) spaced += c == '(' || c == ')' ? std::string{' ', c, ' '} : std::string{c};
    std::istringstream words(spaced);
    for (std::string word; words >> word;) {
        if (word == "(") {
            open.emplace_back();
        } else if (word == ")") {
            if (open.size() == 1) throw Error("a bracket closes that was not opened");
            Word group{"", std::move(open.back())};
            open.pop_back();
            open.back().push_back(std::move(group));
        } else if (word[0] == '@') {
            bar.marks.emplace_back(open[0].size(), word.substr(1));
        } else {
            open.back().push_back({word, {}});
        }
    }
    if (open.size() != 1) throw Error("a bracket stays open");
    bar.words = std::move(open[0]);
    return bar;
}

/// Shares a time evenly among words; a group is one word and shares its own part.
void Spread(const std::vector<Word>& words, double at, double length,
            const std::function<void(const std::string&, double, double)>& use) {
    const double each = length / static_cast<double>(std::max<std::size_t>(1, words.size()));
    for (const Word& word : words) {
        if (word.inner.empty())
            use(word.text, at, each);
        else
            Spread(word.inner, at, each, use);
        at += each;
    }
}

/// "| a | b |" as its bars; "%" repeats the one before.
std::vector<std::string> Bars(const std::string& text) {
    std::string inner(Trimmed(text));
    if (inner.starts_with('|')) inner.erase(0, 1);
    if (inner.ends_with('|')) inner.pop_back();
    std::vector<std::string> bars;
    std::istringstream stream(inner);
    for (std::string bar; std::getline(stream, bar, '|');) {
        bar = std::string(Trimmed(bar));
        bars.push_back(bar == "%" && !bars.empty() ? bars.back() : bar);
    }
    return bars;
}

void AddVariable(std::string& out, std::uint32_t value) {
    std::string bytes(1, static_cast<char>(value & 127));
    while (value >>= 7) bytes.insert(0, 1, static_cast<char>((value & 127) | 128));
    out += bytes;
}

void AddNumber(std::string& out, std::uint32_t value, int size) {
    for (int shift = 8 * (size - 1); shift >= 0; shift -= 8) out += static_cast<char>(value >> shift & 255);
}

/// A hand that is never exact, but always in the same way.
struct Hand {
    std::uint32_t state;
    double Between(double a, double b) {
        state = state * 1664525u + 1013904223u;
        return a + (b - a) * (state >> 8) / 16777216.0;
    }
};

}  // namespace

Score::Score(const std::string& path) {
    Read(path);
    m_Bar = Number("bar", 4);
    std::string doing = "form";
    try {
        std::istringstream form(Head("form", ""));
        for (std::string name; form >> name;) {
            doing = "section " + name;
            if (!m_Sections.contains(name)) throw Error("it is not written");
            m_Length += AddSection(m_Sections[name], m_Length) * m_Bar;
        }
        if (m_Chords.empty()) throw Error("there are no chords");
        m_Chords.push_back(m_Chords.front());  // what follows the end is the beginning
        m_Chords.back().at = m_Length;
        for (Part& part : m_Parts) {
            doing = "part " + part.name;
            Write(part);
        }
    } catch (const std::exception& why) {
        throw Error(fmt::format("{}, {}: {}", path, doing, why.what()));
    }
}

std::string Score::Head(const std::string& key, const std::string& usual) const {
    const auto found = m_Head.find(key);
    return found == m_Head.end() ? usual : found->second;
}

double Score::Number(const std::string& key, double usual) const {
    const auto found = m_Head.find(key);
    return found == m_Head.end() ? usual : std::stod(found->second);
}

void Score::Read(const std::string& path) {
    Section* section = nullptr;
    ReadLines(path, [&](const std::string& line) {
        const std::string_view text = Trimmed(line);
        const std::size_t space = std::min(text.find(' '), text.size());
        const std::string word(text.substr(0, space)), rest(Trimmed(text.substr(space)));
        if (word[0] == '[') {
            const Section before = rest.starts_with("like ") ? m_Sections.at(rest.substr(5)) : Section{};
            section = &(m_Sections[word.substr(1, word.size() - 2)] = before);
        } else if (word == "part") {
            ReadPart(rest);
        } else if (section) {
            (*section)[word] = rest;
        } else {
            m_Head[word] = rest;
        }
    });
}

void Score::ReadPart(const std::string& line) {
    std::istringstream words(line);
    Part part;
    std::string instrument, key, value;
    words >> part.name >> instrument;
    const auto found = Band().find(instrument);
    if (found == Band().end()) throw Error("there is no instrument " + instrument);
    part.instrument = &found->second;
    part.low = Pitch(part.instrument->low);
    while (words >> key >> value) {
        if (key == "level")
            part.level = std::stod(value);
        else if (key == "pan")
            part.pan = std::stoi(value);
        else if (key == "echo")
            part.echo = std::stoi(value);
        else if (key == "low")
            part.low = Pitch(value);
        else if (key == "with")
            part.with = value;
        else
            throw Error("a part has no " + key);
    }
    m_Parts.push_back(std::move(part));
}

int Score::AddSection(const Section& section, double at) {
    const auto rows = Bars(section.at("chords"));
    for (std::size_t i = 0; i < rows.size(); ++i) {
        Spread(ReadBar(rows[i]).words, at + static_cast<double>(i) * m_Bar, m_Bar,
               [this](const std::string& word, double start, double) {
                   if (word == "-") return;
                   Reader reader{word};
                   const auto root = TakeTone(reader, "ABCDEFG");
                   const std::size_t slash = std::min(word.find('/'), word.size());
                   const auto steps = ChordSteps().find(word.substr(reader.at, slash - reader.at));
                   std::optional<int> bass = root;
                   if (slash < word.size()) {
                       Reader below{word, slash + 1};
                       bass = TakeTone(below, "ABCDEFG");
                   }
                   if (!root || !bass || steps == ChordSteps().end()) throw Error("there is no chord " + word);
                   Chord chord{start, (*root + 12) % 12, (*bass + 12) % 12, steps->second, {}};
                   for (const int step : chord.steps) chord.tones.push_back((chord.root + step) % 12);
                   m_Chords.push_back(std::move(chord));
               });
    }
    for (const auto& [name, text] : section) {
        if (name == "chords") continue;
        const auto part = std::ranges::find(m_Parts, name, &Part::name);
        if (part == m_Parts.end()) throw Error("there is no part " + name);
        const auto own = Bars(text);
        for (std::size_t i = 0; i < rows.size(); ++i) {  // a line shorter than the section starts again
            part->bars.emplace_back(at + static_cast<double>(i) * m_Bar, own[i % own.size()]);
        }
    }
    return static_cast<int>(rows.size());
}

std::size_t Score::ChordAt(double at) const {
    std::size_t found = 0;
    while (found + 1 < m_Chords.size() && m_Chords[found + 1].at <= at + Hair) ++found;
    return found;
}

/// Between two marks the level stands, or glides if the second begins with "..".
double Score::LoudnessAt(const Part& part, double at) const {
    double level = Strengths.at("mf"), since = 0;
    for (const Mark& mark : part.marks) {
        if (mark.at > at + Hair) {
            return mark.glides ? level + (mark.loudness - level) * (at - since) / (mark.at - since) : level;
        }
        level = mark.loudness, since = mark.at;
    }
    return level;
}

void Score::Write(Part& part) {
    std::vector<int> voices;
    std::size_t held = 0;  // the notes from here on are the ones that "-" makes longer
    for (const auto& [at, text] : part.bars) {
        const Bar bar = ReadBar(text);
        for (const auto& [word, mark] : bar.marks) {
            const bool glides = mark.starts_with("..");
            part.marks.push_back({at + m_Bar * static_cast<double>(word) / std::max<double>(1, bar.words.size()),
                                  Strengths.at(glides ? mark.substr(2) : mark), glides});
        }
        const std::string& first = bar.words.empty() ? text : bar.words[0].text;
        if (bar.words.size() == 1 && (first == "u" || first.starts_with('='))) {
            const auto lead = std::ranges::find(m_Parts, part.with, &Part::name);
            if (lead == m_Parts.end()) throw Error("it follows no part");
            const int shift = first.size() > 1 ? std::stoi(first.substr(1)) : 0;
            for (Note note : lead->notes) {
                if (note.at < at - Hair || note.at >= at + m_Bar - Hair) continue;
                note.pitch = first == "u" ? SecondVoice(note) : note.pitch + shift;
                part.notes.push_back(note);
            }
            held = part.notes.size();
            continue;
        }
        Spread(bar.words, at, m_Bar, [&](const std::string& word, double start, double length) {
            if (word == "-") {
                for (std::size_t i = held; i < part.notes.size(); ++i) part.notes[i].length += length;
                return;
            }
            held = part.notes.size();
            if (word != ".") WriteNote(part, word, start, length, voices);
        });
    }
}

void Score::WriteNote(Part& part, const std::string& word, double at, double length, std::vector<int>& voices) {
    const Instrument& instrument = *part.instrument;
    Reader reader{word};
    Note note{at, length, 0};
    const auto takeEnd = [&] {
        while (const auto sign = reader.TakeOne(">'")) (*sign == '>' ? note.accent : note.cut) = true;
        return reader.End();
    };
    const auto last = [&] {
        for (auto it = part.notes.rbegin(); it != part.notes.rend(); ++it) return it->pitch;
        return (Pitch(instrument.low) + Pitch(instrument.high)) / 2;
    };
    if (instrument.IsDrums()) {
        note.accent = word.ends_with('>');
        for (const char drum : word.substr(0, word.find('>'))) {
            const auto found = Drums.find(drum);
            if (found == Drums.end()) throw Error(word + " is no drum");
            note.pitch = found->second;
            part.notes.push_back(note);
        }
        return;
    }
    // A note by its letter: without a number the nearest to the note before.
    note.grace = reader.Take('/');
    if (const auto tone = TakeTone(reader)) {
        const auto octave = reader.TakeOne("0123456789");
        note.pitch = octave ? *tone + 12 * (*octave - '0' + 1)
                            : *tone + 12 * static_cast<int>(std::nearbyint((last() - *tone) / 12.0));
        if (!takeEnd()) throw Error(word + " is no note");
        part.notes.push_back(note);
        return;
    }
    // A step of the chord, or the whole chord.
    const std::size_t index = ChordAt(at);
    const Chord& chord = m_Chords[index];
    const Chord& next = m_Chords[std::min(index + 1, m_Chords.size() - 1)];
    const bool whole = reader.Take('x');
    const auto step = reader.TakeOne(whole ? "123456789" : "13578n");
    const int shift = reader.Take('_') ? -12 : reader.Take('^') ? 12 : 0;
    if ((!whole && !step) || note.grace || !takeEnd()) throw Error(word + " is no note");
    if (whole) {
        voices = Voicing(chord, voices, part.low);
        const int count = static_cast<int>(voices.size());
        for (int i = 0; i < count; ++i) {
            const int wanted = step ? *step - '1' : i;
            note.pitch = voices[wanted % count] + 12 * (wanted / count) + shift;
            part.notes.push_back(note);
            if (step) break;
        }
        return;
    }
    const int low = part.low;
    if (*step == 'n') {  // leads a half tone into the next root
        const int goal = low + (next.bass - low % 12 + 12) % 12;
        note.pitch = last() <= goal && goal - 1 >= low ? goal - 1 : goal + 1;
    } else {
        const int root = *step == '1' ? chord.bass : chord.root;
        const int base = low + (root - low % 12 + 12) % 12;
        const int up = *step == '1'   ? 0
                       : *step == '8' ? 12
                       : *step == '3' ? chord.steps[1]
                       : *step == '5' ? chord.steps[2]
                                      : (chord.steps.size() > 3 ? chord.steps[3] : 9);
        note.pitch = base + up;
        const bool deep = &instrument == &Band().at("bass") || &instrument == &Band().at("tuba");
        if (*step == '5' && deep && note.pitch - 12 >= low) note.pitch -= 12;
    }
    note.pitch += shift;
    part.notes.push_back(note);
}

/// The nearest chord tone a third to a sixth below.
int Score::SecondVoice(const Note& note) const {
    const Chord& chord = m_Chords[ChordAt(note.at)];
    for (int pitch = note.pitch - 3; pitch > note.pitch - 10; --pitch) {
        const int gap = (note.pitch - pitch) % 12;
        if (std::ranges::count(chord.tones, pitch % 12) && gap != 10 && gap != 11 && gap != 6) return pitch;
    }
    return note.pitch - 12;
}

/// The close position that moves least from the chord before.
std::vector<int> Score::Voicing(const Chord& chord, const std::vector<int>& before, int low) const {
    std::vector<int> tones = chord.tones, best;
    if (tones.size() > 3) tones.erase(tones.begin());  // four tones do without the root
    const std::vector<int> goal = before.empty() ? std::vector<int>{low + 4, low + 8, low + 12} : before;
    int least = 0;
    for (int start = low; start < low + 10; ++start) {
        if (!std::ranges::count(tones, start % 12)) continue;
        std::vector<int> notes;
        for (const int tone : tones) notes.push_back(start + (tone - start % 12 + 12) % 12);
        std::ranges::sort(notes);
        int cost = std::abs(notes[0] - low - 3);
        for (std::size_t i = 0; i < std::min(notes.size(), goal.size()); ++i) cost += std::abs(notes[i] - goal[i]);
        if (best.empty() || cost < least) least = cost, best = notes;
    }
    return best;
}

double Score::Swung(double at) const {
    const double swing = Number("swing", .5);
    if (swing == .5) return at;
    const double whole = std::floor(at + 1e-9), rest = at - whole;
    return whole + (rest < .5 ? rest * 2 * swing : swing + (rest - .5) * 2 * (1 - swing));
}

std::vector<Score::Played> Score::Play(const Part& part) const {
    Hand hand{2166136261u};
    for (const char c : Head("seed", "1") + part.name)
        hand.state = (hand.state ^ static_cast<std::uint8_t>(c)) * 16777619u;
    const double beat = Number("beat", 1);
    std::vector<Played> played;
    for (const Note& note : part.notes) {
        const double place = std::fmod(note.at, m_Bar), onBeat = std::fmod(place / beat, 1);
        double strength = LoudnessAt(part, note.at) + (note.accent ? 14 : 0);
        strength += place < Hair ? 5 : onBeat < Hair ? 0 : -6;
        const int velocity = std::clamp(static_cast<int>(std::lround(strength + hand.Between(-3.5, 3.5))), 12, 120);
        double from = Swung(note.at) + hand.Between(0, .012);
        const double begins = Swung(note.at), ends = Swung(note.at + note.length);
        const double to = begins + (ends - begins) * (note.cut ? .45 : part.instrument->hold);
        if (note.grace) {
            played.push_back({from, from + .09, note.pitch - 1, std::max(12, velocity - 16)});
            from += .09;
        }
        played.push_back({from, std::max(to, from + .05), note.pitch, velocity});
    }
    return played;
}

double Score::Seconds() const {
    return m_Length * std::round(60e6 / Number("tempo", 120)) / 1e6;
}

std::string Score::Midi() const {
    std::string tempo{"\0\xff\x51\x03", 4};
    AddNumber(tempo, static_cast<std::uint32_t>(std::lround(60e6 / Number("tempo", 120))), 3);
    const std::string end{"\0\xff\x2f\0", 4};
    std::vector<std::string> tracks{tempo + end};
    int next = 0;
    for (const Part& part : m_Parts) {
        const Instrument& instrument = *part.instrument;
        const int channel = instrument.IsDrums() ? 9 : next++;
        if (next == 9) ++next;
        const double volume = 100 * std::pow(10, (part.level + instrument.level) / 40);
        const int room = part.echo >= 0 ? part.echo : static_cast<int>(Number("room", 45));
        std::string track;
        const auto add = [&](int status, int first, int second = -1) {
            track += static_cast<char>(status | channel);
            track += static_cast<char>(first);
            if (second >= 0) track += static_cast<char>(second);
        };
        const std::pair<int, int> settings[] = {
            {7, std::min(127, static_cast<int>(std::lround(volume)))}, {10, 64 + part.pan}, {91, room}, {93, 0}};
        track += '\0', add(0xB0, 0, instrument.bank % 128);
        track += '\0', add(0xC0, instrument.program);
        for (const auto& [what, value] : settings) track += '\0', add(0xB0, what, value);

        // Ends come before beginnings in the same tick, so that a repeated note is struck anew.
        std::vector<std::tuple<long, bool, int, int>> events;
        const auto tick = [](double at) { return std::lround(at * Ticks); };
        for (int pass = 0; pass < (Loops() ? 3 : 1); ++pass) {
            const double move = pass * m_Length;
            for (const Played& note : Play(part)) {
                if (pass == 2 && note.from >= m_Bar) continue;
                events.emplace_back(tick(note.from + move), true, note.pitch, note.strength);
                events.emplace_back(tick(note.to + move), false, note.pitch, 0);
            }
        }
        std::ranges::sort(events);
        long last = 0;
        for (const auto& [at, begins, pitch, strength] : events) {
            AddVariable(track, static_cast<std::uint32_t>(at - last));
            add(begins ? 0x90 : 0x80, pitch, strength);
            last = at;
        }
        tracks.push_back(track + end);
    }
    std::string file = "MThd";
    AddNumber(file, 6, 4), AddNumber(file, 1, 2), AddNumber(file, static_cast<std::uint32_t>(tracks.size()), 2);
    AddNumber(file, Ticks, 2);
    for (const std::string& track : tracks) {
        file += "MTrk";
        AddNumber(file, static_cast<std::uint32_t>(track.size()), 4);
        file += track;
    }
    return file;
}

}  // namespace sounds

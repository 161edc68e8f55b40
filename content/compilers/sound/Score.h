#pragma once

#include <map>
#include <string>
#include <vector>

namespace sounds {

/// A piece of music as readable text (`content/sounds/README.md` explains the form), turned into a MIDI file.
///
/// Reading checks everything that is written and throws `Error` with the file and the part. What a score leaves open,
/// the playing adds: swing, loudness within the bar, small irregularities. The same score gives the same file.
class Score {
public:
    explicit Score(const std::string& path);

    /// The whole MIDI file: the piece twice and its first bar once more, or once if it doesn't loop.
    std::string Midi() const;
    double Seconds() const;
    bool Loops() const { return Head("loop", "yes") == "yes"; }
    /// How loud it should be on the whole, in dB.
    double Loudness() const { return Number("loudness", -20); }

private:
    struct Chord {
        double at;
        int root, bass;
        std::vector<int> steps, tones;
    };
    struct Note {
        double at, length;
        int pitch;
        bool accent = false, cut = false, grace = false;
    };
    struct Mark {
        double at;
        int loudness;
        bool glides;
    };
    struct Part {
        std::string name, with;
        const struct Instrument* instrument = nullptr;
        double level = 0;
        int pan = 0, low = 0, echo = -1;
        std::vector<std::pair<double, std::string>> bars;
        std::vector<Note> notes;
        std::vector<Mark> marks;
    };
    using Section = std::map<std::string, std::string>;

    std::string Head(const std::string& key, const std::string& usual) const;
    double Number(const std::string& key, double usual) const;

    void Read(const std::string& path);
    void ReadPart(const std::string& words);
    int AddSection(const Section& section, double at);
    void Write(Part& part);
    void WriteNote(Part& part, const std::string& word, double at, double length, std::vector<int>& voices);
    std::vector<int> Voicing(const Chord& chord, const std::vector<int>& before, int low) const;
    int SecondVoice(const Note& note) const;
    std::size_t ChordAt(double at) const;
    double LoudnessAt(const Part& part, double at) const;
    double Swung(double at) const;

    struct Played {
        double from, to;
        int pitch, strength;
    };
    std::vector<Played> Play(const Part& part) const;

    std::map<std::string, std::string> m_Head;
    std::map<std::string, Section> m_Sections;
    std::vector<Part> m_Parts;  // in the order of the file: a part follows one written above it
    std::vector<Chord> m_Chords;
    double m_Bar = 4, m_Length = 0;
};

}  // namespace sounds

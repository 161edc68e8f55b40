#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

namespace engine {

/// A width and a height, written as 1920x1080.
struct PixelSize {
    int width = 0, height = 0;
};

/// Reads the words behind the program's name into the options that have registered here.
class CommandLine {
public:
    /// The form says how the option is written: its name, and an example of its value if it takes one.
    template <class T>
    class Option;

    /// Returns the exit code when the program has nothing more to do: 0 after `--help`, 2 after a word that is wrong,
    /// which one line on the terminal names.
    std::optional<int> Read(int count, const char* const* words);
    /// The same without the terminal: throws `Error` at the first wrong word.
    void Read(const std::vector<std::string>& words);
    std::string Help() const;

protected:
    CommandLine() = default;
    CommandLine(const CommandLine&) = delete;  // it knows its options by their place
    ~CommandLine() = default;

private:
    class Entry {
    public:
        Entry(CommandLine* line, std::string form, std::string purpose);
        virtual ~Entry() = default;
        virtual void Take(const std::string& word) = 0;

        std::string name, example, purpose;

    protected:
        void Read(const std::string& word, bool& value) const;
        void Read(const std::string& word, std::uint64_t& value) const;
        void Read(const std::string& word, std::string& value) const;
        void Read(const std::string& word, PixelSize& value) const;
    };
    std::vector<Entry*> m_Entries;
};

/// Kinds of values: bool (takes none), std::uint64_t, std::string, PixelSize. An example such as "en|zh" lists all
/// words that a text may be; "ADDRESS" is one that may be asked.
template <class T>
class CommandLine::Option : Entry {
public:
    Option(CommandLine* line, std::string form, std::string purpose, T usual = {})
        : Entry(line, std::move(form), std::move(purpose)), m_Value(std::move(usual)) {}

    operator const T&() const { return m_Value; }
    const T& operator*() const { return m_Value; }
    const T* operator->() const { return &m_Value; }
    bool IsGiven() const { return m_IsGiven; }

private:
    void Take(const std::string& word) override {
        Read(word, m_Value);
        m_IsGiven = true;
    }
    T m_Value;
    bool m_IsGiven = false;
};

/// What can be said when starting the game. A new option is one line here.
class Options : public CommandLine {
public:
    Option<bool> help{this, "--help", "shows this list"};
    Option<bool> headless{this, "--headless", "plays without a window, as fast as the machine can"};
    Option<std::uint64_t> frames{this, "--frames N", "ends after N frames"};
    Option<std::string> screenshot{this, "--screenshot FILE.png", "keeps a picture of the last frame; needs --frames"};
    Option<PixelSize> size{this, "--size 1920x1080", "of the window or the picture", {1280, 720}};
    Option<std::uint64_t> seed{this, "--seed N", "the chance of this run; else another one each time"};
    Option<std::string> language{this, "--language en|zh", "the language of this run, whatever the settings say"};
    Option<std::string> saveFolder{this, "--save-folder DIR",
                                   "where saves and settings are kept; another folder is another player"};
    Option<std::string> updates{this, "--updates ADDRESS", "first fetches what is newer on that server"};
    Option<bool> duels{this, "--duels", "lets the menu offer duels with other players"};
    Option<std::string> server{this, "--server ADDRESS",
                               "by which they meet; without one, all that come with the game"};
    Option<std::string> script{this, "--script FILE",
                               "plays the steps in that file, then ends; 1 if one of them fails"};
    Option<bool> console{this, "--console", "F12 opens the developer's console"};
    Option<std::string> log{this, "--log FILE", "writes the log to this file too, with all its details"};
};

}  // namespace engine

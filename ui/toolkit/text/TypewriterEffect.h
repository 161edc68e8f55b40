#pragma once

#include <string>
#include <unordered_map>

#include "engine/ui/Label.h"
#include "engine/ui/Signal.h"

namespace toolkit {

/// Shows the text of its label character by character, in real time. Coloured words are never seen half tagged, and a
/// space is followed by a short rest.
class TypewriterEffect : public engine::Component {
public:
    int charsPerSecond = 20;
    /// Seconds of rest after a space; `WordByWord` sets it as the language wants it.
    float delayOnSpace = 1;
    /// The whole text stands there, by itself or after `QuickShow`.
    engine::Signal<> onFinished;

    /// Begins in the next frame. A text that is still being shown is finished first.
    void WordByWord(const std::string& content);
    /// Shows the rest at once. Nothing happens, and nobody is told, when there is none.
    void QuickShow();
    void Finish();

    bool isActive() const { return mActive; }
    bool isComplete() const { return m_IsComplete; }

    /// Where a character that is shown stands in the whole text.
    struct cont {
        int realIdx;
        bool bCont;  ///< inside of tags
        std::string endStr = "</color>";
    };
    cont GetRealIndex(int index) const;
    /// The text without its tagged words' tags; fills what `GetRealIndex` reads.
    std::u32string ReplaceCharInTag(const std::u32string& lastText);
    /// Moves the index past a tag like "<color=#RRGGBBAA>". False when there is none.
    static bool ParseSymbol(const std::u32string& text, int& index);

    void Created() override;
    void Step() override;

private:
    void ShowFinalText();
    void ShowUpToHere();

    std::string m_Text;             // as it was given
    std::u32string val, mFullText;  // its characters, and those that are counted
    engine::Ref<engine::Label> mLabel;
    int mCurrentOffset = 0;
    double mNextChar = 0;
    bool mReset = false, mActive = false, m_IsComplete = true;
    std::unordered_map<int, cont> realPosList;
};

}  // namespace toolkit

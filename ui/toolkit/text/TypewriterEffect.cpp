#include "ui/toolkit/text/TypewriterEffect.h"

#include <algorithm>

#include "engine/core/Application.h"
#include "engine/data/Text.h"
#include "engine/text/LocalizationComponent.h"
#include "engine/text/RichText.h"
#include "engine/ui/Parts.h"
#include "runtime/entry/GameEntry.h"
#include "runtime/util/StringUtils.h"
#include "ui/toolkit/text/GetStringByLocalization.h"

namespace toolkit {

using engine::Language;
using runtime::StringUtils;

static const engine::Part<TypewriterEffect> Known("TypewriterEffect", [](auto& part) {
    part("charsPerSecond", &TypewriterEffect::charsPerSecond);
});

namespace {

/// A run "<tag>words</tag>" from `from` on: where it begins, its words, where it ends.
struct Run {
    std::size_t begin, words, wordsEnd, end;
};
bool FindRun(const std::u32string& text, std::size_t from, Run& run) {
    constexpr auto npos = std::u32string::npos;
    for (run.begin = text.find(U'<', from); run.begin != npos; run.begin = text.find(U'<', run.begin + 1)) {
        const std::size_t close = text.find(U'>', run.begin);
        if (close == npos) return false;
        run.words = close + 1;
        run.wordsEnd = text.find(U'<', run.words);
        if (run.wordsEnd == npos) return false;
        if (run.wordsEnd + 1 >= text.size() || text[run.wordsEnd + 1] != U'/') continue;
        const std::size_t end = text.find(U'>', run.wordsEnd);
        if (end == npos) return false;
        run.end = end + 1;
        return true;
    }
    return false;
}

}  // namespace

void TypewriterEffect::Created() {
    mLabel = Owner().Get<engine::Label>();
    mLabel->SetText("");
    onFinished.Add(this, [this] { ShowFinalText(); });
}

void TypewriterEffect::ShowFinalText() {
    m_IsComplete = true;
    mCurrentOffset = static_cast<int>(mFullText.size());
    mLabel->SetText(GetStringByLocalization(m_Text));
}

void TypewriterEffect::WordByWord(const std::string& content) {
    QuickShow();
    delayOnSpace = runtime::GameEntry::Localization().Language == Language::English ? 0.01f : 1;
    m_IsComplete = false;
    m_Text = StringUtils::Replace(content, "，", ",");
    val = engine::ToCharacters(m_Text);
    mReset = mActive = true;
}

void TypewriterEffect::QuickShow() {
    mReset = false;
    Finish();
}

void TypewriterEffect::Finish() {
    if (!mActive) return;
    mActive = false;
    if (!mReset) {
        mCurrentOffset = static_cast<int>(mFullText.size());
        mLabel->SetText(m_Text);
    }
    onFinished();
}

void TypewriterEffect::Step() {
    if (!mActive) return;
    if (mReset) {
        mReset = false;
        mNextChar = 0;
        mCurrentOffset = 0;
        mLabel->SetText("");
        realPosList.clear();
        mFullText = mLabel->Style().tags ? ReplaceCharInTag(val) : val;
    }
    const int length = static_cast<int>(mFullText.size());
    const double now = engine::Application::The().Clock().Time(engine::TimeKind::Real);
    const int before = mCurrentOffset;
    while (mCurrentOffset < length && mNextChar <= now) {
        const bool isSpace = mFullText[mCurrentOffset] == U' ';
        charsPerSecond = std::max(charsPerSecond, 1);
        while (ParseSymbol(mFullText, mCurrentOffset)) {
        }
        mCurrentOffset = std::min(mCurrentOffset + 1, length);
        if (mNextChar == 0) mNextChar = now;
        mNextChar += 1.0 / charsPerSecond + (isSpace ? delayOnSpace : 0);
    }
    if (mCurrentOffset != before) ShowUpToHere();
    if (mCurrentOffset < length) return;
    // Whoever is told may begin the next text.
    mActive = false;
    onFinished();
}

void TypewriterEffect::ShowUpToHere() {
    if (!mLabel->Style().tags) {
        mLabel->SetText(engine::ToUtf8(std::u32string_view(mFullText).substr(0, mCurrentOffset)));
        return;
    }
    const cont last = GetRealIndex(mCurrentOffset - 1);
    std::string shown = engine::ToUtf8(std::u32string_view(val).substr(0, last.realIdx + 1));
    if (last.bCont) shown += last.endStr;
    mLabel->SetText(std::move(shown));
}

TypewriterEffect::cont TypewriterEffect::GetRealIndex(int index) const {
    const auto found = realPosList.find(index);
    return found == realPosList.end() ? cont{index, false} : found->second;
}

std::u32string TypewriterEffect::ReplaceCharInTag(const std::u32string& lastText) {
    realPosList.clear();
    Run run{};
    if (!FindRun(lastText, 0, run)) return lastText;
    std::u32string plain;
    const auto add = [&](std::size_t from, std::size_t to, bool tagged) {
        for (std::size_t i = from; i < to; ++i) {
            realPosList[static_cast<int>(plain.size())] = {static_cast<int>(i), tagged};
            plain += lastText[i];
        }
    };
    std::size_t done = 0;
    do {
        add(done, run.begin, false);
        // Words with a line break appear as a whole, with what comes behind them.
        const bool oneLine = std::u32string_view(lastText).substr(run.words, run.wordsEnd - run.words).find(U'\n') ==
                             std::u32string_view::npos;
        if (oneLine) add(run.words, run.wordsEnd, true);
        done = run.end;
    } while (FindRun(lastText, done, run));
    add(done, lastText.size(), false);
    return plain;
}

bool TypewriterEffect::ParseSymbol(const std::u32string& text, int& index) {
    constexpr int Length = 17;
    const std::u32string_view rest = std::u32string_view(text).substr(std::min<std::size_t>(index, text.size()));
    if (rest.size() < Length || !rest.starts_with(U"<color=#") || rest[Length - 1] != U'>') return false;
    index += Length;
    return true;
}

}  // namespace toolkit

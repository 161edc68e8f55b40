/*
 * Keeps values that couldn't be written in memory, by name, and writes them again until each is
 * taken. `Keep` wakes the component; `Step` then tries once per pause, leads to the dialog while
 * something is left, and goes idle when the map is empty. `Forget` and `ForgetAll` only empty the
 * containers, so the next `Step` does the rest.
 */
#include "runtime/saves/UnsavedValues.h"

#include "boot/forms/UIInitRootForm.h"
#include "engine/core/Application.h"
#include "engine/core/Error.h"
#include "engine/core/Log.h"
#include "engine/text/LocalizationComponent.h"
#include "runtime/entry/GameEntry.h"
#include "runtime/forms/UIExtension.h"
#include "runtime/saves/LocalDataSaveUtil.h"

namespace runtime {

using engine::Log;
using engine::LogLevel;

namespace {

constexpr double Pause = 3;
constexpr const char* MessageTextId = "90150";

double Now() {
    return engine::Application::The().Clock().Time(engine::TimeKind::Unscaled);
}

}  // namespace

void UnsavedValues::Keep(const std::string& dataName, Stored value) {
    // Only the first value starts the pause. With `Keep` at 10 s and again at 12 s, both are tried
    // at 13 s, so a stream of failures can't put the try off.
    if (m_Values.empty()) m_NextTry = Now() + Pause;
    m_Values[dataName] = std::move(value);
    SetIdle(false);
}

const UnsavedValues::Stored* UnsavedValues::Find(const std::string& dataName) const {
    const auto found = m_Values.find(dataName);
    return found == m_Values.end() ? nullptr : &found->second;
}

void UnsavedValues::Forget(const std::string& dataName) {
    m_Values.erase(dataName);
    m_Protected.erase(dataName);
}
void UnsavedValues::ForgetAll() {
    m_Values.clear();
    m_Protected.clear();
}

void UnsavedValues::TryAgain() {
    // A value that fails again stays, and the ones after it still get their turn.
    std::erase_if(m_Values, [](const auto& each) {
        const auto& [dataName, value] = each;
        try {
            LocalDataSaveUtil::Write(dataName, value.typeName, value.bytes);
            return true;
        } catch (const engine::Error&) {
            return false;  // the log has it already
        }
    });
}

void UnsavedValues::Step() {
    if (!m_Values.empty() && Now() >= m_NextTry) {
        TryAgain();
        m_NextTry = Now() + Pause;
        if (m_Values.empty()) Log::Write(LogLevel::Info, "What couldn't be saved is saved now");
    }
    if (m_Values.empty()) {
        m_IsTold = false;
        SetIdle(true);
    } else if (!m_IsTold) {
        Tell();
    }
}

/// Told is who has closed the dialog: a change of scenes takes it away, too.
void UnsavedValues::Tell() {
    const auto& texts = GameEntry::Localization();
    // Leaving here sets no flag, so the next `Step` asks again until the text is there and no
    // other dialog is in the way.
    if (!texts.HasRawString(MessageTextId) || boot::UIInitRootForm::CoversGame() ||
        UIExtension::IsOpenOrLoading(EUIFormId::UIDialogForm)) {
        return;
    }
    const auto told = [self = engine::Ref<UnsavedValues>(this)](const engine::Value&) {
        // If all was written while the dialog was open, the flag stays false and a later failure
        // is told anew.
        if (self) self->m_IsTold = !self->m_Values.empty();
    };
    UIExtension::OpenCommonDialog(texts.GetString(MessageTextId), told, nullptr, false, 0, "", true, false);
}

}  // namespace runtime

#include "boot/forms/UIBaseForm.h"

#include <algorithm>

#include "boot/forms/ZorvUIGroupHelper.h"
#include "boot/launch/GameEntryMain.h"
#include "engine/core/Application.h"
#include "engine/core/Log.h"
#include "engine/data/Text.h"
#include "engine/text/Font.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Label.h"
#include "engine/ui/Ui.h"

namespace boot {

namespace {

/// Not so digits that only filled a place until code wrote there.
bool IsNumberOfText(const std::string& text) {
    const auto number = engine::ReadNumber<int>(text);
    return number && !engine::Get<engine::Ui>().Text(*number).empty();
}

}  // namespace

int UIBaseForm::Depth() const {
    return m_CachedCanvas->order;
}

void UIBaseForm::OnInit(const engine::Value& userData) {
    UIFormLogic::OnInit(userData);
    m_CachedCanvas = &Owner().GetOrAdd<engine::Canvas>();
    m_CachedCanvas->ownOrder = true;
    m_OriginalDepth = m_CachedCanvas->order;
    m_CanvasGroup = &Owner().GetOrAdd<engine::CanvasGroup>();
    engine::RectTransform::On(Owner()).Fill();
    LanguageRefresh(true);
}

void UIBaseForm::OnOpen(const engine::Value& userData) {
    UIFormLogic::OnOpen(userData);
    OnRegisterEvent();
}

void UIBaseForm::OnClose(bool isShutdown, const engine::Value& userData) {
    UIFormLogic::OnClose(isShutdown, userData);
    m_IsShutdown = isShutdown;
    if (isShutdown) StopCoroutine();
    OnUnRegisterEvent();
}

void UIBaseForm::OnDepthChanged(int uiGroupDepth, int depthInUIGroup) {
    const int old = Depth();
    UIFormLogic::OnDepthChanged(uiGroupDepth, depthInUIGroup);
    const int delta =
        ZorvUIGroupHelper::DepthFactor + uiGroupDepth + DepthFactor * depthInUIGroup + m_OriginalDepth - old;
    for (engine::Canvas* canvas : Owner().GetAllInChildren<engine::Canvas>(true)) canvas->order += delta;
}

void UIBaseForm::SendEvent(EventId eventName, const engine::Value& pSender) {
    GameEntryMain::Messenger().SendEvent(eventName, pSender);
}

void UIBaseForm::RegisterEvent(EventId eventName, RegistFunction pFunction) {
    GameEntryMain::Messenger().RegisterEvent(eventName, std::move(pFunction));
}

void UIBaseForm::UnRegisterEvent(EventId eventName, const RegistFunction& pFunction) {
    GameEntryMain::Messenger().UnRegisterEvent(eventName, pFunction);
}

void UIBaseForm::StopCoroutine() {
    if (m_OpenCoroutine) m_OpenCoroutine->End();
    if (m_CloseCoroutine) m_CloseCoroutine->End();
}

void UIBaseForm::LanguageRefresh(bool isInit) {
    if (isInit) m_OriginalTexts.clear();
    for (engine::Label* label : Owner().GetAllInChildren<engine::Label>(true)) {
        if (isInit) m_OriginalTexts.emplace_back(label, label->Authored());
        if (label->Text().empty()) continue;
        const auto known = std::ranges::find(m_OriginalTexts, label, [](const auto& one) { return one.first.Get(); });
        if (known == m_OriginalTexts.end()) {
            label->Translate();  // of an entry that came later
        } else if (IsNumberOfText(known->second)) {
            label->Author(known->second);
        }
    }
}

void UIBaseForm::SetMainFont(std::shared_ptr<engine::Font> font) {
    if (!font) {
        engine::Log::Write(engine::LogLevel::Error, "Main font is invalid.");
        return;
    }
    s_MainFont = std::move(font);
}

}  // namespace boot

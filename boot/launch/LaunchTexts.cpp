/*
 * Finds the launch's texts, using the Chinese sentence itself as the key to the English one. If
 * the settings or a translation are missing, the Chinese is shown, so changing a sentence in the
 * code without its key loses its translation.
 */
#include "boot/launch/LaunchTexts.h"

#include "boot/launch/GameEntryMain.h"
#include "boot/launch/ZorvSettingsUtils.h"
#include "engine/core/Random.h"
#include "engine/text/LocalizationComponent.h"

namespace boot {

namespace {

std::shared_ptr<LaunchTexts> All() {
    return ZorvSettingsUtils::GetSingletonAssetsByResources<LaunchTexts>("Settings/LaunchTexts");
}

}  // namespace

std::string LaunchTexts::Tell(engine::HttpOutcome failure) {
    switch (failure) {
        case engine::HttpOutcome::Timeout:
            return InLanguage("服务器半天没有回应");
        case engine::HttpOutcome::ProtocolError:
            return InLanguage("服务器的回答没法用");
        default:
            return InLanguage("连不上服务器");
    }
}

std::string LaunchTexts::AnyAdvice() {
    const auto texts = All();
    if (!texts || texts->Advice.empty()) return "";
    engine::Random& chance = engine::RandomOf(engine::RandomStream::Pictures);
    // Relies on Range leaving out its upper bound: four lines give 0 to 3.
    return InLanguage(texts->Advice[chance.Range(0, static_cast<int>(texts->Advice.size()))]);
}

// May return the argument itself, so a caller that passes a temporary must use or copy the result
// within the same expression.
const std::string& LaunchTexts::InLanguage(const std::string& chinese) {
    if (GameEntryMain::Localization().Language != engine::Language::English) return chinese;
    const auto texts = All();
    if (!texts) return chinese;
    const auto found = texts->English.find(chinese);  // the resources keep it
    return found == texts->English.end() ? chinese : found->second;
}

}  // namespace boot

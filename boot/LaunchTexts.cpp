#include "boot/LaunchTexts.h"

#include "boot/GameEntryMain.h"
#include "boot/ZorvSettingsUtils.h"
#include "engine/text/LocalizationComponent.h"

namespace boot {

const std::string& LaunchTexts::InLanguage(const std::string& chinese) {
    if (GameEntryMain::Localization().Language != engine::Language::English) return chinese;
    const auto texts = ZorvSettingsUtils::GetSingletonAssetsByResources<LaunchTexts>("Settings/LaunchTexts");
    if (!texts) return chinese;
    const auto found = texts->English.find(chinese);  // the resources keep it
    return found == texts->English.end() ? chinese : found->second;
}

}  // namespace boot

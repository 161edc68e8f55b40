#include "boot/launch/GameEntryMain.h"
#include "engine/text/LocalizationComponent.h"
#include "engine/ui/Parts.h"
#include "engine/ui/Picture.h"

namespace boot {

namespace {

/// On an image that has words in it: `<image picture="GameName" parts="LanguagePicture"/>` shows "GameName_English" or
/// "GameName_ChineseSimplified", as the language is when it appears.
struct LanguagePicture : engine::Component {
    std::string picture;

    void Enabled() override {
        const std::string language = NameOf(GameEntryMain::Localization().Language);
        Owner().Get<engine::Picture>()->Show(picture + "_" + language);
    }
};

const engine::Part<LanguagePicture> Known("LanguagePicture",
                                          [](auto& part) { part("picture", &LanguagePicture::picture); });

}  // namespace

}  // namespace boot

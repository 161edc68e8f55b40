/*
 * Maps the game's numeric types to colours, text ids and coloured texts, and builds the paths of
 * composed unit pictures. What it needs from the rest of the game comes through the hooks in
 * TheLookups. A hook that isn't set has a fallback, so these functions also work before the hooks
 * are filled in.
 */
#include "runtime/BusinessConstants.h"

#include "engine/core/Random.h"

namespace runtime::BusinessConstants {

namespace {

std::string Localized(const std::string& key) {
    const Lookups& lookups = TheLookups();
    return lookups.localizedText ? lookups.localizedText(key) : std::string();
}

}  // namespace

// One object for the whole program, made at the first call, so that even a static initializer
// elsewhere can set hooks in it.
Lookups& TheLookups() {
    static Lookups lookups;
    return lookups;
}

std::optional<engine::Color> RatioTypeColor(int type) {
    switch (type) {
        case 4:
            return engine::Color{1, 1, 0.325f, 1};  // luck
        case 5:
            return engine::Color{1, 0.5f, 0, 1};  // reflection
        case 6:
            return engine::Color{1, 0.13f, 0, 1};  // race
        case 7:
            return engine::Color{0.9f, 0, 0.9f, 1};  // last words
        case 8:
            return engine::Color{0.125f, 1, 0.21f, 1};  // healing
        default:
            return std::nullopt;
    }
}

int SoundId::GetEvilSoundId() {
    engine::Random& random = engine::RandomOf(engine::RandomStream::Pictures);
    // The size is passed as the upper end, so this relies on Range leaving that end out.
    return EvilSoundIds[static_cast<std::size_t>(random.Range(0, static_cast<int>(EvilSoundIds.size())))];
}

float BaseKey::WorkShopUseTimesChangeRatio() {
    const Lookups& lookups = TheLookups();
    // The ratio is 1, which changes nothing, both when the hook is missing and when it finds no
    // value.
    return lookups.baseConfigFloat ? lookups.baseConfigFloat(change_ratio).value_or(1.0f) : 1.0f;
}

engine::Color Color::GetColorByString(const std::string& colorStr) {
    // Text that can't be parsed gives black with an alpha of 0, thus an invisible colour, and no
    // error.
    return engine::Color::Parse(colorStr).value_or(engine::Color{0, 0, 0, 0});
}

std::string Color::GetColorStringByColor(const engine::Color& color) {
    // Only the first six characters stay: "ff8000ff" becomes "ff8000", and the alpha is lost.
    return color.ToHex().substr(0, 6);
}

std::string GetDurationTypeByType(int type) {
    // The ids don't follow the order of the types (1 gives 20043, 3 gives 20042), so they can't be
    // computed from them.
    switch (type) {
        case 1:
            return "20043";
        case 2:
            return "20044";
        case 3:
            return "20042";
        case 4:
            return "20045";
        default:
            return {};
    }
}

std::string GetResourceIdByType(int type) {
    switch (type) {
        case 1:
            return "20037";
        case 2:
            return "20040";
        case 3:
            return "20038";
        case 4:
            return "20039";
        // Types 5 to 7 have no id and end in the default's empty text.
        case 8:
            return "20141";
        default:
            return {};
    }
}

std::string GetMutationByType(int mutation) {
    switch (mutation) {
        case 0:
            return "<color=yellow>" + Localized("20113") + "</color>";
        case 1:
            return "<color=#ff402c>" + Localized("20114") + "</color>";
        case 2:
            // Mutations 1 and 2 share one text and differ in colour alone.
            return "<color=#2fea38>" + Localized("20114") + "</color>";
        default:
            return {};
    }
}

std::string UnitPicFolder() {
    const Lookups& lookups = TheLookups();
    return lookups.innerPvp && lookups.innerPvp() ? "PvpUnitPics" : "UnitPics";
}

std::string GetComposePicDir() {
    const Lookups& lookups = TheLookups();
    // Without hooks the folder is "./UnitPics", and a picture named "7" has the path
    // "./UnitPics/7.png".
    return (lookups.persistentDataPath ? lookups.persistentDataPath() : std::string(".")) + "/" + UnitPicFolder();
}

std::string GetComposePicPath(const std::string& picName) {
    return GetComposePicDir() + "/" + picName + ".png";
}

}  // namespace runtime::BusinessConstants

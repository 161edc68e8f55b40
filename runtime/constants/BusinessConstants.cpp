#include "runtime/constants/BusinessConstants.h"

#include "engine/assets/ResourceComponent.h"
#include "engine/core/Application.h"
#include "engine/core/Random.h"

namespace runtime::BusinessConstants {

namespace {

std::string Localized(const std::string& key) {
    const Lookups& lookups = TheLookups();
    return lookups.localizedText ? lookups.localizedText(key) : std::string();
}

}  // namespace

Lookups& TheLookups() {
    static Lookups lookups;
    return lookups;
}

int SoundId::GetEvilSoundId() {
    engine::Random& random = engine::RandomOf(engine::RandomStream::Pictures);
    return EvilSoundIds[static_cast<std::size_t>(random.Range(0, static_cast<int>(EvilSoundIds.size())))];
}

float BaseKey::WorkShopUseTimesChangeRatio() {
    const Lookups& lookups = TheLookups();
    return lookups.baseConfigFloat ? lookups.baseConfigFloat(change_ratio).value_or(1.0f) : 1.0f;
}

engine::Color Color::GetColorByString(const std::string& colorStr) {
    return engine::Color::Parse(colorStr).value_or(engine::Color{0, 0, 0, 0});
}

std::string Color::GetColorStringByColor(const engine::Color& color) {
    return color.ToHex().substr(0, 6);
}

std::string SpriteNames::GetMainlineTypeIconNameByType(config::MainlineType mainlineType) {
    return "Transition_" + engine::NameOf(mainlineType);
}

std::string StopWords::stopWords() {
    const auto file = engine::Get<engine::ResourceComponent>().BuiltIn<engine::TextAsset>("Settings/StopWords");
    return file ? file->text.substr(0, file->text.find_first_of("\r\n")) : "";
}

std::string GetDurationTypeByType(config::DurationType type) {
    switch (type) {
        case config::DurationType::Round:
            return "20043";
        case config::DurationType::Cycle:
            return "20044";
        case config::DurationType::Game:
            return "20042";
        case config::DurationType::Time:
            return "20045";
        default:
            return {};
    }
}

std::string GetResourceIdByType(config::ResourceType type) {
    switch (type) {
        case config::ResourceType::Coin:
            return "20037";
        case config::ResourceType::Diamond:
            return "20040";
        case config::ResourceType::HP:
            return "20038";
        case config::ResourceType::Mind:
            return "20039";
        case config::ResourceType::HPMax:
            return "20141";
        default:
            return {};
    }
}

std::string GetMutationByType(config::MutationType mutation) {
    switch (mutation) {
        case config::MutationType::None:
            return "<color=yellow>" + Localized("20113") + "</color>";
        case config::MutationType::Bad:
            return "<color=#ff402c>" + Localized("20114") + "</color>";
        case config::MutationType::Good:
            return "<color=#2fea38>" + Localized("20114") + "</color>";
        default:
            return {};
    }
}

static std::string FolderOf(bool isPvp) {
    return isPvp ? "PvpUnitPics" : "UnitPics";
}

static bool InnerPvp() {
    const Lookups& lookups = TheLookups();
    return lookups.innerPvp && lookups.innerPvp();
}

std::string UnitPicFolder() {
    return FolderOf(InnerPvp());
}

std::string GetComposePicDir() {
    return GetComposePicDir(InnerPvp());
}

std::string GetComposePicDir(bool isPvp) {
    const Lookups& lookups = TheLookups();
    return (lookups.persistentDataPath ? lookups.persistentDataPath() : std::string(".")) + "/" + FolderOf(isPvp);
}

std::string GetComposePicPath(const std::string& picName) {
    return GetComposePicDir() + "/" + picName + ".png";
}

}  // namespace runtime::BusinessConstants

#include "boot/util/ZorvLocalizationHelper.h"

#include <fmt/format.h>

#include "engine/core/Log.h"
#include "engine/data/Record.h"

namespace boot {

using engine::Log;
using engine::LogLevel;

bool ZorvLocalizationHelper::ParseData(engine::LocalizationComponent& localizationManager,
                                       const std::string& dictionaryString) {
    const std::string language = NameOf(localizationManager.Language);
    Log::Write(LogLevel::Info, language);
    try {
        const engine::Json dictionary = engine::Json::Parse(dictionaryString, "the texts");
        const engine::Json* texts = nullptr;
        for (const auto& [name, value] : dictionary.AsObject()) {
            if (!engine::FindEnum<engine::Language>(name)) throw engine::Error(name + " is no language");
            if (name == language) texts = &value;
        }
        if (!texts) {
            Log::Write(LogLevel::Warning, fmt::format("Can not find {0} language config  ", language));
            return false;
        }
        for (const auto& [id, text] : texts->AsObject()) localizationManager.AddRawString(id, text.AsText());
        return true;
    } catch (const engine::Error& error) {
        Log::Write(LogLevel::Warning,
                   fmt::format("Can not parse dictionary string with exception '{0}'.", error.what()));
        return false;
    }
}

}  // namespace boot

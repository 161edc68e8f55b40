#pragma once

#include <string>

#include "engine/text/LocalizationComponent.h"

namespace boot {

/// Reads the texts of all languages, {"English":{"1001":"text"}, ...}, and gives the localisation those of its current
/// language. What can't be read is a warning; texts added before stay.
class ZorvLocalizationHelper {
public:
    static bool ParseData(engine::LocalizationComponent& localizationManager, const std::string& dictionaryString);
};

}  // namespace boot

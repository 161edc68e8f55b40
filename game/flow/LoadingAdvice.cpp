#include "game/flow/LoadingAdvice.h"

#include "engine/core/Random.h"
#include "engine/text/LocalizationComponent.h"
#include "runtime/GameEntry.h"

namespace game {

namespace {

constexpr int FirstText = 90201;

}  // namespace

std::string LoadingAdvice::Next() {
    const auto& texts = runtime::GameEntry::Localization();
    int count = 0;
    while (texts.HasRawString(std::to_string(FirstText + count))) ++count;
    if (count == 0) return "";
    return texts.GetString(FirstText + engine::RandomOf(engine::RandomStream::Pictures).Range(0, count));
}

}  // namespace game

#pragma once

#include <functional>
#include <string>
#include <vector>

#include "boot/events/EventId.h"

/// What relics and skills have in common: the hero has each once, they stand in the order in which they came, and the
/// game hears of each change, by an event with the id.
namespace game::OwnedIds {

bool Has(const std::vector<int>& ids, int id);
/// False, with an error line that begins with `who`, when it is there already.
bool Add(std::vector<int>& ids, int id, boot::EventId changed, const char* who);
void Remove(std::vector<int>& ids, int id, boot::EventId changed);

/// Those of a save. What isn't known is left out of that part of it.
std::vector<int> Load(const std::vector<int>& saved, const char* part, const std::function<bool(int id)>& isKnown);

}  // namespace game::OwnedIds

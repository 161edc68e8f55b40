#include "config/tables/TextTables.h"

#include "engine/core/Random.h"

namespace config {

int TbLanguage_Config_Name::GetRandomId() const {
    const int index = engine::RandomOf(engine::RandomStream::General).Range(0, static_cast<int>(Count()));
    return DataList().at(index)->Id;
}

}  // namespace config

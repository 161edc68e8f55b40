#include "online/data/MainServerData.h"

namespace online {

MainServerData::MainServerData() {
    Handlers["main"] = [this](const engine::Json& value) { _data = engine::FromJson<Main>(value); };
    Handlers["_main"] = [](const engine::Json&) {};
    Handlers["_main_to"] = [this](const engine::Json& value) { _data = engine::FromJson<Main>(value, _data); };
    Handlers["_cost"] = [this](const engine::Json& value) { Cost(value); };
}

/// What the player has paid. Only the large numbers go down; the server sends the others anew.
void MainServerData::Cost(const engine::Json& value) {
    Main left = _data;
    for (const auto& [name, amount] : value.AsObject()) {
        const engine::Field* field = engine::RecordTypeOf<Main>().Find(name);
        if (!field || &field->type() != &engine::TypeOf<std::int64_t>()) continue;
        *static_cast<std::int64_t*>(field->In(&left)) -= amount.AsInt();
    }
    _data = std::move(left);
}

}  // namespace online

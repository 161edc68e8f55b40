/*
 * Holds the player's account record, which handlers registered by name replace, update or reduce
 * by what was paid.
 */
#pragma once

#include "online/data/AccountRecords.h"
#include "online/data/DataBase.h"

namespace online {

/// The player's account.
class MainServerData : public DataBase<Main> {
public:
    MainServerData();
    const Main& ReadData() const override { return _data; }

private:
    void Cost(const engine::Json& value);

    Main _data;
};

}  // namespace online

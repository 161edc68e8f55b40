#pragma once

#include <string>
#include <vector>

#include "config/ByteBuf.h"
#include "config/Enums.h"
#include "engine/data/Record.h"

/// How table rows are written down.
///
///     struct Potion_Config {
///         ROW(Potion_Config);
///         COLUMN(int, Id);
///         PICTURE(ResourceName);                // the name of a drawing or a figure
///         TEXT_ID(NameId);                      // the id of a text in both languages
///         TEXT_OF(NameId, PotionName);          // the same as plain text, for logs; the compiler fills it
///         ID_OF(TbSkill, Skill1);               // the key of a row of that table, 0 for none
///         IDS_OF(TBRace, BanId);
///     };
///
/// The order of the columns is their order in the table files. Rows are plain values: tables own them, everybody else
/// reads them. Members declared without one of these are no columns.
namespace config {

/// The number that a row class is known by: a hash of "Zorv." and its name. No file holds it.
constexpr int TypeIdOf(std::string_view name) {
    std::uint32_t hash = 0;
    for (const char c : std::string_view("Zorv.")) hash = hash * 31 + static_cast<unsigned char>(c);
    for (const char c : name) hash = hash * 31 + static_cast<unsigned char>(c);
    return static_cast<int>(hash);
}

/// "{ Id:3,Name:x,Buffs:[1,2],}"
std::string ToString(const engine::RecordType& type, const void* row);

}  // namespace config

#define ROW(Class, ...)                                               \
    RECORD(Class __VA_OPT__(, ) __VA_ARGS__);                         \
    static constexpr int RowClassId = config::TypeIdOf(#Class);       \
    int GetTypeId() const {                                           \
        return RowClassId;                                            \
    }                                                                 \
    template <class...>                                               \
    std::string ToString() const {                                    \
        return config::ToString(engine::RecordTypeOf<Class>(), this); \
    }                                                                 \
    template <class...>                                               \
    static Class Deserialize##Class(config::ByteBuf& buf) {           \
        return config::ReadRow<Class>(buf);                           \
    }                                                                 \
    static_assert(true)

#define COLUMN(ColumnType, Name) FIELD(ColumnType, Name)
#define PICTURE(Name) FIELD_NOTE("picture", std::string, Name)
#define TEXT_ID(Name) FIELD_NOTE("text", int, Name)
#define TEXT_OF(TextId, Name) FIELD_NOTE("=" #TextId, std::string, Name)
#define ID_OF(Table, Name) FIELD_NOTE(#Table, int, Name)
#define IDS_OF(Table, Name) FIELD_NOTE(#Table, std::vector<int>, Name)

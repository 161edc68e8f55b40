#include "config/Tables.h"

#include <algorithm>

#include "config/tables/CardTables.h"
#include "config/tables/HeroTables.h"
#include "config/tables/ItemTables.h"
#include "config/tables/MainlineTables.h"
#include "config/tables/MonsterTables.h"
#include "config/tables/PvpTables.h"
#include "config/tables/RuleTables.h"
#include "config/tables/SkillTables.h"
#include "config/tables/TextTables.h"

namespace config {

const engine::Field& TableBase::FieldAt(const engine::RecordType& type, const void* place) {
    const auto& fields = type.Fields();
    return *std::find_if(fields.begin(), fields.end(),
                         [&](const engine::Field& field) { return field.In(type.Sample()) == place; });
}

const std::vector<Tables::Info>& Tables::All() {
    static const auto all = [] {
        std::vector<Info> tables;
#define TABLE(Name) \
    tables.push_back({#Name, "", &engine::RecordTypeOf<config::Name::Row>(), &config::Name::KeyField()});
        CONFIG_TABLES(TABLE)
#undef TABLE
        for (Info& table : tables) {
            table.file = "zorv_" + table.name;
            for (char& c : table.file) {
                if (c >= 'A' && c <= 'Z') c += 'a' - 'A';
            }
        }
        return tables;
    }();
    return all;
}

const Tables::Info* Tables::InfoOf(const std::string& name) {
    const auto found = std::find_if(All().begin(), All().end(), [&](const Info& table) { return table.name == name; });
    return found == All().end() ? nullptr : &*found;
}

TableBase* Tables::Find(const std::string& name) const {
    static const std::unordered_map<std::string, TableBase* (*)(const Tables&)> finders = {
#define TABLE(Name) {#Name, [](const Tables& tables) -> TableBase* { return tables.Name; }},
        CONFIG_TABLES(TABLE)
#undef TABLE
    };
    const auto found = finders.find(name);
    return found == finders.end() ? nullptr : found->second(*this);
}

void Tables::Read(const std::string& name, ByteBuf buf) {
    static const std::unordered_map<std::string, TableBase* (*)(Tables&, ByteBuf&)> readers = {
#define TABLE(Name) \
    {#Name, [](Tables& tables, ByteBuf& buf) -> TableBase* { return tables.Name = new config::Name(buf); }},
        CONFIG_TABLES(TABLE)
#undef TABLE
    };
    m_Read.emplace_back(readers.at(name)(*this, buf));
}

namespace {

engine::Task<> ReadWhenLoaded(std::shared_ptr<Tables> tables, const Tables::Info* table, TableLoader loader) {
    ByteBuf buf = co_await loader(table->file);
    tables->Read(table->name, std::move(buf));
}

}  // namespace

engine::Task<std::shared_ptr<Tables>> Tables::LoadAsync(TableLoader loader) {
    auto tables = std::make_shared<Tables>();
    std::vector<engine::Task<>> jobs;
    for (const Info& table : All()) jobs.push_back(ReadWhenLoaded(tables, &table, loader));
    co_await engine::AllOrFirstError(std::move(jobs));

    LoadedTables loaded;
    for (const Info& table : All()) loaded["Zorv." + table.name] = tables->Find(table.name);
    for (const Info& table : All()) tables->Find(table.name)->Resolve(loaded);
    co_return tables;
}

void Tables::TranslateText(const Translator& translator) {
    for (const Info& table : All()) {
        if (TableBase* loaded = Find(table.name)) loaded->TranslateText(translator);
    }
}

}  // namespace config

#pragma once

#include <map>
#include <memory>
#include <string>

#include "boot/util/FileUtils.h"
#include "config/Tables.h"
#include "engine/scene/Component.h"

namespace config {

/// Loads the tables and hands out their files. Made by `ConfigComponent`.
class ConfigManager : public engine::Component {
public:
    engine::Task<std::shared_ptr<Tables>> LoadAllUserConfig();

    /// The bytes of a table's file, named without extension. Fails when the version list lacks it or it can't be read.
    static engine::Task<ByteBuf> ConfigLoader(std::string file);
};

/// The tables of the game, and the texts that come with them. `Tables` is null until they are loaded, and complete from
/// then on: `GameEntry::Config().Tables->TbCard->Get(1001)`.
class ConfigComponent : public engine::FrameworkComponent {
public:
    std::shared_ptr<config::Tables> Tables;

    /// Loads all tables and gives their texts to the localisation. Called once, before anybody reads a table.
    engine::Task<> LoadAllUserConfig();
    /// Hands over all texts again; the localisation takes those of its language. Throws when a text id occurs twice.
    void LocalizationParseData();

    void Created() override;

private:
    ConfigManager* m_ConfigManager = nullptr;
};

/// The texts of all languages as the localisation reads them. Throws when a text id occurs twice.
std::string LocalizationDocument(const Tables& tables);

}  // namespace config

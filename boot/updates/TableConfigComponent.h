#pragma once

#include <memory>
#include <string>

#include "boot/updates/ConfigInfo.h"

namespace boot {

/// Knows the files of the tables: which there are, and whether each is read in the package or among the downloaded
/// ones. Their list is "ConfigVersion.xml".
class TableConfigComponent : public engine::VersionedFiles {
public:
    std::string ListPath() const override;

    /// Reads the package's version list, which is all that a program without updates needs.
    engine::Task<> InitConfigVersion();
    engine::FilesToUpdate CheckConfigVersion();
    /// Fails when a file can't be had.
    engine::Task<> UpdateConfigs();

    /// The file that tables ask for under this name, as in "zorv_tbcard.bytes"; null when it isn't listed.
    std::shared_ptr<ConfigInfo> FindConfigInfoByName(const std::string& configName) const;

protected:
    List Parse(const std::string& text) const override;
    /// By their version alone: whoever changes a table gives the list a new one.
    bool AreSame(const List& packaged, const List& downloaded) const override {
        return packaged.version == downloaded.version;
    }
};

}  // namespace boot

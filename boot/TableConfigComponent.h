#pragma once

#include <functional>
#include <memory>
#include <string>

#include "boot/FileUtils.h"
#include "engine/scene/Component.h"

namespace boot {

/// Knows the files of the tables: which there are, and whether each is read in the package or among the downloaded
/// ones.
class TableConfigComponent : public engine::FrameworkComponent {
public:
    using OnInitConfigCompleteCallback = std::function<void()>;

    /// Reads the package's version list and calls back, also when it can't be read.
    void InitConfigVersion(OnInitConfigCompleteCallback complete);

    /// The file that tables ask for under this name, as in "zorv_tbcard.bytes"; null when it isn't listed.
    std::shared_ptr<ConfigInfo> FindConfigInfoByName(const std::string& configName) const;

    /// Where a listed file lies.
    static std::string PathOf(const ConfigInfo& info);

private:
    FileUtils::ConfigInfos m_OnlyReadConfigs;
    std::string m_OnlyReadConfigVersion;
};

}  // namespace boot

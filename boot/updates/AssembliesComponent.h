#pragma once

#include <memory>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "boot/updates/AssemblyInfo.h"

namespace boot {

/// Knows the files of the game's modules and keeps them up to date like the tables. Their list is
/// "AssembliesVersion.dat".
///
/// The modules themselves are part of the program: their files are fetched and checked, and never run.
class AssembliesComponent : public engine::VersionedFiles {
public:
    std::string ListPath() const override;

    /// Reads the package's version list, which is all that a program without updates needs.
    engine::Task<> InitAssembliesVersion();
    engine::FilesToUpdate CheckAssemblies(const std::string& groupName) { return CheckFiles(groupName); }
    /// Fails when a file can't be had.
    engine::Task<> UpdateAssemblies(std::string groupName) { return UpdateFiles(std::move(groupName)); }

    /// Null when it isn't listed.
    std::shared_ptr<AssemblyInfo> FindAssemblyInfoByName(const std::string& assemblyName) const;
    std::vector<std::shared_ptr<AssemblyInfo>> GetHotUpdateAssemblies(const std::string& groupName) const;
    /// Nothing when the merged file has no part of that name.
    std::optional<AssemblyFileData> FindAssemblyFileDataByName(const std::string& fileName) const;

    /// Names and bytes, in the order in which the settings name them.
    using Modules = std::vector<std::pair<std::string, std::string>>;
    /// The modules of a group. One that isn't listed is left out; a file that can't be read fails the load.
    engine::Task<Modules> LoadHotUpdateAssembliesByGroupName(std::string groupName) const;
    /// What the merged file holds for the modules that the settings name.
    engine::Task<Modules> LoadMetadataForAOTAssembly() const;

protected:
    List Parse(const std::string& text) const override;
    bool AreSame(const List& packaged, const List& downloaded) const override {
        return AssembliesComparer::Equals(packaged, downloaded);
    }
    /// A package without the list has no files of modules, which the game can do without.
    engine::Task<std::optional<List>> ReadPackaged() override;

private:
    engine::Task<std::string> Load(std::shared_ptr<AssemblyInfo> info) const;
};

}  // namespace boot

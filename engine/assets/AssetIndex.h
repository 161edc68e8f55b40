#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "engine/core/Value.h"

namespace engine {

/// What there is under the paths that the game asks for, "Assets/…". The paths are keys: they are compared, saved and
/// used as pool names, so they keep their spelling whatever kind of file stands behind them.
///
/// The folders are read once, when they are added; after that, asking costs no look at the disk.
class AssetIndex {
public:
    using Maker = std::function<std::shared_ptr<Shared>()>;
    struct Entry {
        std::string file;  // empty for what is made by code: by `make`, or by the loader of its kind
        Maker make;
    };

    /// Everything below the folder, under its path from there behind the prefix. A later folder hides the same paths of
    /// an earlier one: downloaded files those of the package.
    void AddFolder(const std::string& folder, const std::string& prefix = "");
    /// One file, which hides what is there under its path.
    void AddFile(const std::string& path, const std::string& file) { m_Entries[path] = {file, {}}; }
    /// One asset that code makes when it is first loaded.
    void Add(const std::string& path, Maker make);
    /// Asked about paths that nothing else knows: whether their loaders can make the asset without a file.
    void AddMade(std::function<bool(const std::string& path)> knows) { m_Made.push_back(std::move(knows)); }
    /// A file that is found in every folder under this name, "UIShopForm.prefab". A path of its own goes first.
    void AddAnywhere(const std::string& name, const std::string& file) { m_Anywhere[name] = {file, {}}; }

    /// The entry of exactly this path, or one that differs only in its extension, which is then one of these.
    const Entry* Find(const std::string& path, const std::vector<std::string>& otherExtensions = {}) const;
    /// The first path that begins so and goes on with an extension; empty when there is none.
    std::string FindWithAnyExtension(const std::string& path) const;
    /// All paths that begin so, sorted.
    std::vector<std::string> Under(const std::string& prefix) const;

private:
    std::unordered_map<std::string, Entry> m_Entries, m_Anywhere;
    std::vector<std::function<bool(const std::string&)>> m_Made;
};

/// ".png" of "a/b.png"; empty when its name has none.
std::string_view ExtensionOf(std::string_view path);

}  // namespace engine

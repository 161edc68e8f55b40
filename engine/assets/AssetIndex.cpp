/*
 * Maps asset paths to files or makers. Adding overwrites what a path had, so the order of the
 * adding calls decides which entry stays. Find falls back from the exact path to other extensions,
 * then to the bare file name, then to the functions in m_Made, and its pointer leads into the
 * index itself.
 */
#include "engine/assets/AssetIndex.h"

#include <algorithm>

#include "engine/files/Files.h"

namespace engine {

void AssetIndex::AddFolder(const std::string& folder, const std::string& prefix) {
    for (const std::string& file : Files::List(folder, true)) {
        // The folder must come without a slash at its end, since the + 1 skips that slash: from
        // "data", "data/ui/a.png" becomes "ui/a.png".
        m_Entries[prefix + file.substr(folder.size() + 1)] = {file, {}};
    }
}

void AssetIndex::Add(const std::string& path, Maker make) {
    m_Entries[path] = {"", std::move(make)};
}

const AssetIndex::Entry* AssetIndex::Find(const std::string& path,
                                          const std::vector<std::string>& otherExtensions) const {
    if (const auto found = m_Entries.find(path); found != m_Entries.end()) return &found->second;
    const std::string stem = path.substr(0, path.size() - ExtensionOf(path).size());
    for (const std::string& extension : otherExtensions) {
        if (const auto found = m_Entries.find(stem + extension); found != m_Entries.end()) return &found->second;
    }
    const auto named = m_Anywhere.find(Files::NameOf(path));
    if (named != m_Anywhere.end()) return &named->second;
    static const Entry made;
    return std::ranges::any_of(m_Made, [&path](const auto& knows) { return knows(path); }) ? &made : nullptr;
}

std::string AssetIndex::FindWithAnyExtension(const std::string& path) const {
    const std::vector<std::string> found = Under(path + ".");
    return found.empty() ? "" : found.front();
}

std::vector<std::string> AssetIndex::Under(const std::string& prefix) const {
    std::vector<std::string> found;
    for (const auto& [path, entry] : m_Entries) {
        if (path.starts_with(prefix)) found.push_back(path);
    }
    // The hash map has no order, so sorting makes FindWithAnyExtension choose alike each time:
    // "a.json" before "a.png".
    std::sort(found.begin(), found.end());
    return found;
}

std::string_view ExtensionOf(std::string_view path) {
    const std::string_view name = path.substr(path.find_last_of('/') + 1);
    const std::size_t dot = name.rfind('.');
    // A leading dot starts no extension: ".hidden" gives "", "a.tar.gz" gives ".gz".
    return dot == name.npos || dot == 0 ? "" : name.substr(dot);
}

}  // namespace engine

#include "engine/files/FileSystem.h"

#include <algorithm>
#include <filesystem>
#include <fstream>

#include "engine/core/Error.h"
#include "engine/files/Files.h"
#include "engine/files/Pack.h"

namespace engine {

namespace {

// "BrimPack", how many files and blocks it may hold; then each file: the lengths of its name and its content, their
// checksum, both of them. The last one of a name counts.
constexpr std::string_view Magic = "BrimPack";
constexpr std::size_t HeaderSize = 16, EntrySize = 12;

std::string Numbers(std::initializer_list<std::uint32_t> numbers) {
    std::string bytes;
    for (const std::uint32_t number : numbers) {
        for (int shift = 0; shift < 32; shift += 8) bytes += static_cast<char>(number >> shift);
    }
    return bytes;
}

std::uint32_t NumberAt(const char* bytes) {
    std::uint32_t number = 0;
    for (int i = 3; i >= 0; --i) number = number << 8 | static_cast<unsigned char>(bytes[i]);
    return number;
}

std::uint32_t SumOf(std::string_view name, std::string_view bytes) {
    return static_cast<std::uint32_t>(Crc32(name)) ^ static_cast<std::uint32_t>(Crc32(bytes));
}

std::string EntryOf(std::string_view name, std::string_view bytes) {
    std::string entry = Numbers(
        {static_cast<std::uint32_t>(name.size()), static_cast<std::uint32_t>(bytes.size()), SumOf(name, bytes)});
    return entry.append(name).append(bytes);
}

int BlocksFor(std::size_t length) {
    return static_cast<int>(std::max<std::size_t>(1, (length + FileSystem::BlockSize - 1) / FileSystem::BlockSize));
}

}  // namespace

FileSystem::FileSystem(std::string fullPath) : m_FullPath(std::move(fullPath)) {
    std::ifstream file(m_FullPath, std::ios::binary);
    char head[HeaderSize];
    if (!file.read(head, sizeof head) || std::string_view(head, Magic.size()) != Magic) {
        throw Error("'" + m_FullPath + "' holds no files");
    }
    m_MaxFiles = static_cast<int>(NumberAt(head + 8));
    m_MaxBlocks = static_cast<int>(NumberAt(head + 12));
    m_End = HeaderSize;
    const std::int64_t size = Files::Size(m_FullPath);
    char entry[EntrySize];
    while (file.seekg(m_End) && file.read(entry, sizeof entry)) {
        const std::uint32_t nameLength = NumberAt(entry), length = NumberAt(entry + 4);
        const std::int64_t start = m_End + static_cast<std::int64_t>(EntrySize) + nameLength;
        if (start + length > size) break;  // the program died while writing it
        std::string name(nameLength, '\0');
        file.read(name.data(), nameLength);
        m_Files[name] = {start, length, NumberAt(entry + 8)};
        m_End = start + length;
    }
    file.close();
    std::error_code refused;  // then the next file is written over the rest
    if (m_End < size) std::filesystem::resize_file(m_FullPath, static_cast<std::uintmax_t>(m_End), refused);
}

FileSystem::FileSystem(std::string fullPath, int maxFileCount, int maxBlockCount)
    : m_FullPath(std::move(fullPath)), m_MaxFiles(maxFileCount), m_MaxBlocks(maxBlockCount), m_End(HeaderSize) {
    Files::WriteWhole(m_FullPath, Header());
}

std::string FileSystem::Header() const {
    return std::string(Magic) +
           Numbers({static_cast<std::uint32_t>(m_MaxFiles), static_cast<std::uint32_t>(m_MaxBlocks)});
}

std::vector<std::string> FileSystem::FileNames() const {
    std::vector<std::string> names;
    for (const auto& [name, place] : m_Files) names.push_back(name);
    return names;
}

std::optional<std::string> FileSystem::ReadFile(const std::string& name) {
    const auto found = m_Files.find(name);
    if (found == m_Files.end()) return std::nullopt;
    std::string bytes(found->second.length, '\0');
    std::ifstream file(m_FullPath, std::ios::binary);
    if (file.seekg(found->second.start) && file.read(bytes.data(), found->second.length) &&
        SumOf(name, bytes) == found->second.sum) {
        return bytes;
    }
    m_Files.erase(found);
    return std::nullopt;
}

bool FileSystem::HasRoomFor(const std::string& name, std::size_t length) const {
    int blocks = BlocksFor(length), files = 1;
    for (const auto& [other, place] : m_Files) {
        if (other == name) continue;
        blocks += BlocksFor(place.length);
        ++files;
    }
    return files <= m_MaxFiles && blocks <= m_MaxBlocks;
}

bool FileSystem::WriteFile(const std::string& name, std::string_view bytes) {
    if (!HasRoomFor(name, bytes.size())) return false;
    try {
        if (m_End > std::int64_t{2} * m_MaxBlocks * BlockSize) Tidy();
    } catch (const Error&) {
        return false;
    }
    std::fstream file(m_FullPath, std::ios::binary | std::ios::in | std::ios::out);
    const std::string entry = EntryOf(name, bytes);
    if (!file.seekp(m_End) || !file.write(entry.data(), static_cast<std::streamsize>(entry.size())).flush()) {
        return false;
    }
    m_End += static_cast<std::int64_t>(entry.size());
    const auto length = static_cast<std::uint32_t>(bytes.size());
    m_Files[name] = {m_End - length, length, SumOf(name, bytes)};
    return true;
}

/// Writes it anew, without what has been replaced.
void FileSystem::Tidy() {
    std::string whole = Header();
    for (const std::string& name : FileNames()) {
        if (const auto bytes = ReadFile(name)) whole += EntryOf(name, *bytes);
    }
    Files::WriteWhole(m_FullPath, whole);
    *this = FileSystem(m_FullPath);
}

FileSystem& FileSystemComponent::CreateFileSystem(const std::string& fullPath, int maxFileCount, int maxBlockCount) {
    return *m_Open.emplace_back(std::make_unique<FileSystem>(fullPath, maxFileCount, maxBlockCount));
}

FileSystem& FileSystemComponent::LoadFileSystem(const std::string& fullPath) {
    return *m_Open.emplace_back(std::make_unique<FileSystem>(fullPath));
}

void FileSystemComponent::DestroyFileSystem(FileSystem& fileSystem, bool deletePhysicalFile) {
    const std::string path = fileSystem.FullPath();
    std::erase_if(m_Open, [&fileSystem](const auto& each) { return each.get() == &fileSystem; });
    if (deletePhysicalFile) Files::Delete(path);
}

}  // namespace engine

#pragma once

#include <cstdint>
#include <string>

#include "engine/assets/VersionedFiles.h"
#include "engine/data/Record.h"

namespace boot {

/// The file of one of the game's modules, as "AssembliesVersion.dat" lists it.
struct AssemblyInfo : engine::VersionedFile {
    RECORD(AssemblyInfo);
    /// With the module extension.
    FIELD_OF_BASE("", Name);
    FIELD(std::string, PathRoot);  ///< folder below that of the modules
    FIELD(std::string, GroupName);
    // CRC-32 and length of the module itself, then of the packed file
    FIELD(std::int32_t, HashCode);
    FIELD(std::int64_t, Length);
    FIELD(std::int32_t, CompressedHashCode);
    FIELD(std::int64_t, CompressedLength);
    FIELD_OF_BASE("", IsLoadReadOnly);

    std::string HashedPath() const override;
    std::string Hash() const override { return std::to_string(CompressedHashCode); }
    std::int64_t Bytes() const override { return CompressedLength; }
    std::string Group() const override { return GroupName; }
};

/// Where the data of one module lies in the merged file.
struct AssemblyFileData {
    RECORD(AssemblyFileData);
    FIELD(std::string, Name);
    FIELD(std::int64_t, StartPosition);
    FIELD(std::int64_t, EndPosition);  ///< its last byte

    /// Parts the two halves of the version list.
    static std::string GetSeparator() { return "\n---------------------\n"; }
    static std::string GetMergedFileName();
};

/// Whether two lists name the same modules in the same versions and order.
struct AssembliesComparer {
    static bool Equals(const engine::VersionedFiles::List& a, const engine::VersionedFiles::List& b);
};

}  // namespace boot

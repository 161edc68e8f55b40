#pragma once

#include <string>

namespace engine {

/// Keeps a folder for one program at a time, as long as it lives. However the program ends, the folder is free then.
class FolderLock {
public:
    /// Waits a moment for a program that is just ending.
    explicit FolderLock(const std::string& folder);
    ~FolderLock();
    FolderLock(const FolderLock&) = delete;

    /// Another program has it. Where nothing can be locked (a read-only folder, some network drives), nobody knows of
    /// any.
    bool IsTaken() const { return m_IsTaken; }

private:
    int m_File = -1;
    bool m_IsTaken = false;
};

}  // namespace engine

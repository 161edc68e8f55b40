/*
 * Holds an flock on a file "InUse" in the folder through one open descriptor, which the system
 * closes however the process ends. The constructor tries for about two seconds, 20 times with 100
 * ms after each.
 */
#include "engine/files/FolderLock.h"

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include <cerrno>
#include <chrono>
#include <thread>

namespace engine {

namespace {

constexpr int Tries = 20;
constexpr std::chrono::milliseconds Pause(100);

}  // namespace

FolderLock::FolderLock(const std::string& folder) {
    const std::string path = folder + "/InUse";
    m_File = open(path.c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0644);
    if (m_File < 0) m_File = open(path.c_str(), O_RDONLY | O_CLOEXEC);
    if (m_File < 0) return;
    for (int tries = 0; tries < Tries; ++tries) {
        // Only EWOULDBLOCK tells of another holder; other errors count as free.
        m_IsTaken = flock(m_File, LOCK_EX | LOCK_NB) != 0 && errno == EWOULDBLOCK;
        if (!m_IsTaken) return;
        std::this_thread::sleep_for(Pause);
    }
}

FolderLock::~FolderLock() {
    if (m_File >= 0) close(m_File);
}

}  // namespace engine

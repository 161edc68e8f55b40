#pragma once

#include <map>
#include <set>
#include <string>

#include "engine/scene/Component.h"

namespace runtime {

/// What the disk refuses to take: it is full, say, or the folder is read-only. `LocalDataSaveUtil` finds it here until
/// it is written, which is tried every few seconds, and once more when the program ends. The player is told once; again
/// only after it had worked.
class UnsavedValues : public engine::FrameworkComponent {
public:
    /// As the store writes it.
    struct Stored {
        std::string typeName, bytes;
    };

    void Keep(const std::string& dataName, Stored value);
    /// Null when there is none of that name.
    const Stored* Find(const std::string& dataName) const;

    /// The file of that name can't be read, so nobody knows what would be lost with it: nothing takes its place.
    void Protect(const std::string& dataName) { m_Protected.insert(dataName); }
    bool IsProtected(const std::string& dataName) const { return m_Protected.contains(dataName); }

    // They are written, or deleted.
    void Forget(const std::string& dataName);
    void ForgetAll();

    void Step() override;
    void Destroyed() override { TryAgain(); }

private:
    void TryAgain();
    void Tell();

    std::map<std::string, Stored> m_Values;
    std::set<std::string> m_Protected;
    double m_NextTry = 0;
    bool m_IsTold = false;
};

}  // namespace runtime

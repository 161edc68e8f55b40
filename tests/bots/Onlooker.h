#pragma once

#include <memory>
#include <string>
#include <vector>

#include "bots/Accounts.h"
#include "engine/core/Handle.h"
#include "support/Reader.h"

namespace tests {

/// Looks over the shoulder of whoever plays, for as long as it lives: what he can press is what he sees, what he pays
/// for he gets, and what he reads is printed well. What isn't true is an error in the log, once each.
class Onlooker : public engine::Tracked {
public:
    Onlooker();

    /// Nobody has touched anything for some seconds.
    void LookAtRest();

private:
    void Look();
    void LookAtScreen();
    void Tell(const std::string& what);

    std::string m_Screen;  ///< all forms that are open
    int m_Stands = 0;      ///< for so many frames
    Accounts m_Accounts;
    Reader m_Reader;
    std::vector<std::string> m_Told;
    std::shared_ptr<void> m_Looking;
};

}  // namespace tests

// The start of every test program.
#include <gmock/gmock.h>
#include <stdlib.h>

#include <deque>
#include <filesystem>
#include <iostream>
#include <string>
#include <utility>
#include <vector>

#include "engine/core/Log.h"

namespace {

/// The log of a test is only shown if the test fails. With BRIMTAL_LOG=1 in the environment it comes at once, for tests
/// that crash.
class LogOfFailures : public testing::EmptyTestEventListener {
    static constexpr std::size_t MostLines = 200;

    void OnTestStart(const testing::TestInfo&) override {
        m_Lines.clear();
        m_Listening = engine::Log::Listen([this](engine::LogChannel, const std::string& text) {
            m_Lines.push_back(text);
            if (m_Lines.size() > MostLines) m_Lines.pop_front();
        });
    }
    void OnTestEnd(const testing::TestInfo& test) override {
        m_Listening = nullptr;
        if (!test.result()->Failed() || getenv("BRIMTAL_LOG")) return;
        for (const std::string& line : m_Lines) std::cout << line << '\n';
    }

    std::deque<std::string> m_Lines;
    std::shared_ptr<void> m_Listening;
};

/// Each test begins without files, whether it runs alone or after others. Folders stay: the program knows its own.
class NoFiles : public testing::EmptyTestEventListener {
public:
    explicit NoFiles(std::string folder) : m_Folder(std::move(folder)) {}

private:
    void OnTestEnd(const testing::TestInfo&) override {
        std::vector<std::filesystem::path> files;
        for (const auto& entry : std::filesystem::recursive_directory_iterator(m_Folder)) {
            if (entry.is_symlink() || !entry.is_directory()) files.push_back(entry);
        }
        for (const auto& file : files) std::filesystem::remove(file);
    }

    const std::string m_Folder;
};

}  // namespace

int main(int count, char** words) {
    testing::InitGoogleMock(&count, words);
    engine::Log::SetTerminal(getenv("BRIMTAL_LOG") != nullptr);
    testing::UnitTest::GetInstance()->listeners().Append(new LogOfFailures);
    // Programs run side by side: so each gets its own folder for temporary files.
    std::string folder = (std::filesystem::temp_directory_path() / "brimtal-tests-XXXXXX").string();
    if (!mkdtemp(folder.data())) return 1;
    setenv("TMPDIR", folder.c_str(), 1);
    setenv("TEST_TMPDIR", folder.c_str(), 1);
    setenv("XDG_DATA_HOME", folder.c_str(), 1);  // never the player's own saves
    testing::UnitTest::GetInstance()->listeners().Append(new NoFiles(folder));
    const int result = RUN_ALL_TESTS();
    std::error_code ignored;
    std::filesystem::remove_all(folder, ignored);
    return result;
}

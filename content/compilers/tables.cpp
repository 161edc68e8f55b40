// Makes the game's tables of their sources, and shows what is in them. `content/tables/README.md` tells how.
#include <fmt/format.h>

#include <cstdio>

#include "config/source/TableCheck.h"
#include "config/source/TablePrinter.h"
#include "engine/core/Error.h"

using namespace config;

namespace {

// The length of the list decides the exit code: 0 when it is empty, 1 after one finding or more.
int Report(const Findings& findings) {
    for (const Finding& finding : findings) fmt::print(stderr, "{}\n", finding.Line());
    return findings.empty() ? 0 : 1;
}

int Run(const std::vector<std::string>& words) {
    if (words.size() == 2 && words[0] == "--columns") {
        fmt::print("{}", DescribeColumns(words[1]));
        return 0;
    }
    if (words.size() == 2 && words[0] == "--check") {
        auto compiler = TableCompiler::OfFolder(words[1]);
        return Report(CheckTables(compiler));
    }
    if (words.size() == 4 && words[0] == "--print") {
        auto compiler = TableCompiler::OfFolder(words[1]);
        fmt::print("{}", DescribeRow(*compiler.Load(), words[2], compiler.KeyOf(words[2], words[3])));
        return 0;
    }
    // A first word with a dash is no folder, so a mistyped option ends at the usage text and code
    // 2 instead of being read as SOURCES.
    if (words.size() == 2 && !words[0].starts_with('-')) {
        const auto compiler = TableCompiler::OfFolder(words[0]);
        // Problems are asked for before anything is written: one finding is enough to leave with
        // 1, and `WriteFiles` is not reached.
        if (Report(compiler.Problems())) return 1;
        compiler.WriteFiles(words[1]);
        return 0;
    }
    fmt::print(stderr,
               "content_tables SOURCES OUTPUT           make the table files\n"
               "content_tables --check SOURCES          report all that is wrong\n"
               "content_tables --print SOURCES TABLE ROW  show a row, or \"text\" and its id\n"
               "content_tables --columns TABLE          list a table's columns\n");
    return 2;
}

}  // namespace

// The first argument is the program's own name and is skipped. An `Error` thrown anywhere in `Run`
// becomes one line on stderr and code 1, the same code that findings give.
int main(int count, char** arguments) {
    try {
        return Run({arguments + 1, arguments + count});
    } catch (const engine::Error& error) {
        fmt::print(stderr, "{}\n", error.what());
        return 1;
    }
}

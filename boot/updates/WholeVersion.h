#pragma once

#include "engine/core/Flow.h"

namespace boot {

/// What was downloaded last and is whole: tables, assets and modules of one version, since they name each other.
///
/// "WholeVersion.json" holds its version lists. A newer one takes its place in one write, when all of its files are
/// there, and no file is ever replaced by another version of it. So an update that is cancelled or fails changes
/// nothing, and a start without a connection finds the last whole version as it was.
class WholeVersion {
public:
    /// Puts it in force. When there is none for this program, or one of its files is missing or damaged, that is what
    /// came with the program.
    static engine::Task<> Use();
    /// The version in force is whole: keeps it, and deletes the files that it doesn't need.
    static void Keep();
};

}  // namespace boot

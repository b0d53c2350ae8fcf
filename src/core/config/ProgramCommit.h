#pragma once

#include <string>

namespace core {

/// The commit that the running program was built from, e.g. "b7242f97". Empty in tests and tools, which don't set it.
inline std::string& ProgramCommit() {
    static std::string commit;
    return commit;
}

} // namespace core

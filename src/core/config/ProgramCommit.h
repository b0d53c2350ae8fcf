#pragma once

#include <string>

namespace core {

/// The commit that the running program was built from, e.g. "b7242f97". Only the game itself sets it; in all other
/// programs, it is empty.
inline std::string& ProgramCommit() {
    static std::string commit;
    return commit;
}

} // namespace core

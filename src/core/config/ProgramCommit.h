#pragma once

#include <string>

namespace core {

/// The commit from which the running program was built, as "b7242f97". Empty for tests and tools, which set none.
inline std::string& ProgramCommit() {
    static std::string commit;
    return commit;
}

} // namespace core

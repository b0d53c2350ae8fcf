#include <cstdlib>
#include <filesystem>

namespace {

/// Gives the tests of each build a folder of their own for temporary files, so that several checkouts can run them at
/// the same time. The priority makes this run before static objects that ask for the folder.
[[gnu::constructor(101)]] void UseOwnTempFolder() {
    const auto folder = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "tmp";
    std::filesystem::create_directories(folder);
    setenv("TMPDIR", folder.c_str(), 1);
}

} // namespace

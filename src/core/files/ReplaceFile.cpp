/*
 * Writes the text to a temporary file beside the target and renames it over the target only once
 * complete, so an earlier failure leaves the old file intact.
 */
#include "core/files/ReplaceFile.h"

#include <fcntl.h>
#include <unistd.h>

#include <cerrno>
#include <fstream>
#include <system_error>

namespace core {

[[noreturn]] static void FailWith(const char* what) {
    throw std::system_error(errno, std::generic_category(), what);
}

void ReplaceFile(const std::filesystem::path& name, std::string_view text, unsigned rights) {
    if (std::filesystem::is_other(name)) {
        if (!(std::ofstream(name, std::ios::binary) << text << std::flush)) {
            FailWith("cannot write the file");
        }
        return;
    }
    // Otherwise the rename would replace a link itself, not the file it points to.
    const auto file = std::filesystem::weakly_canonical(std::filesystem::absolute(name)); // resolves symbolic links
    std::filesystem::create_directories(file.parent_path());
    const std::string temporary = file.string() + ".new";
    const int handle = open(temporary.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, rights);
    if (handle < 0) {
        FailWith("cannot create a temporary file");
    }
    bool isWritten = true;
    while (isWritten && !text.empty()) {
        const ssize_t count = write(handle, text.data(), text.size());
        // A write may take only 3 of 10 bytes; the loop then continues with the other 7. An
        // interrupted call is repeated.
        isWritten = count > 0 || (count < 0 && errno == EINTR);
        text.remove_prefix(count > 0 ? static_cast<size_t>(count) : 0);
    }
    // Without this, a power cut after the rename could leave incomplete text under the final name.
    isWritten = isWritten && fsync(handle) == 0;
    // Kept because close may overwrite errno.
    const int error = errno;
    close(handle);
    if (!isWritten || rename(temporary.c_str(), file.c_str()) != 0) {
        const int reason = isWritten ? errno : error;
        unlink(temporary.c_str());
        errno = reason;
        FailWith("cannot write the file");
    }
    const int folder = open(file.parent_path().c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
    if (folder >= 0) { // saves the new file name too, in case of a power cut
        fsync(folder);
        close(folder);
    }
}

} // namespace core

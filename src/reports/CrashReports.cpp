#include "reports/CrashReports.h"

#include <execinfo.h>
#include <fcntl.h>
#include <unistd.h>

#include <array>
#include <csignal>
#include <cstring>
#include <fstream>

namespace reports {

namespace {

std::array<char, 4096> crashFile;
std::array<char, 64 * 1024> crashStack; // separate, because the crash may be a stack overflow

void Write(int file, const char* text) {
    [[maybe_unused]] const ssize_t count = write(file, text, std::strlen(text));
}

const char* NameOf(int signal) {
    switch (signal) {
    case SIGSEGV:
        return "Segmentation fault\n";
    case SIGABRT:
        return "Aborted\n";
    case SIGFPE:
        return "Arithmetic error\n";
    case SIGBUS:
        return "Bus error\n";
    default:
        return "Illegal instruction\n";
    }
}

/// Writes the signal and the call stack to the crash file. Only calls functions that are safe in a signal handler. The
/// signal is then raised again, and ends the program as usual.
void OnCrash(int signal) {
    const int file = open(crashFile.data(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, 0600);
    if (file >= 0) {
        Write(file, NameOf(signal));
        std::array<void*, 64> calls;
        backtrace_symbols_fd(calls.data(), backtrace(calls.data(), calls.size()), file);
        close(file);
    }
    raise(signal);
}

} // namespace

void KeepCrashReport(const std::filesystem::path& file) {
    const std::string path = file.string();
    if (path.size() >= crashFile.size()) {
        return;
    }
    std::ranges::copy(path, crashFile.begin());
    crashFile[path.size()] = 0;

    void* call = nullptr;
    backtrace(&call, 1); // the first call loads a library, which isn't possible during a crash
    stack_t stack{};
    stack.ss_sp = crashStack.data();
    stack.ss_size = crashStack.size();
    sigaltstack(&stack, nullptr);
    struct sigaction action {};
    action.sa_handler = &OnCrash;
    action.sa_flags = static_cast<int>(SA_RESETHAND | SA_ONSTACK);
    for (const int signal : {SIGSEGV, SIGABRT, SIGFPE, SIGBUS, SIGILL}) {
        sigaction(signal, &action, nullptr);
    }
}

std::optional<CrashReport> TakeCrashReport(const std::filesystem::path& file) {
    std::ifstream stream(file, std::ios::binary);
    if (!stream) {
        return {};
    }
    std::error_code error;
    const auto changed = std::filesystem::last_write_time(file, error);
    CrashReport report{.time = std::chrono::time_point_cast<std::chrono::system_clock::duration>(
                           std::chrono::file_clock::to_sys(changed)),
                       .text = {std::istreambuf_iterator<char>(stream), std::istreambuf_iterator<char>()}};
    std::filesystem::remove(file, error);
    return report;
}

} // namespace reports

/*
 * Derives the kind of each log line from its text, then passes both to the logger's own output and
 * to an optional watcher shared by all loggers.
 */
#include "core/logging/EngineLogger.h"

#include <cstdio>
#include <mutex>

namespace core {

static EEngineLogEntry EntryOf(std::string_view line) {
    const auto has = [&](std::string_view mark) { return line.find(mark) != line.npos; };
    // Checked first because Logger::LogException logs at the Error level, so its lines contain
    // "[Error]" too.
    return has("EXCEPTION")   ? EEngineLogEntry::Exception
           : has("[Warning]") ? EEngineLogEntry::Warning
           : has("[Error]")   ? EEngineLogEntry::Error
                              : EEngineLogEntry::Plain;
}

static std::mutex watcherMutex;
static EngineLogger::Write watcher;

void EngineLogger::Log(std::string_view line) {
    const EEngineLogEntry entry = EntryOf(line);
    _write(entry, line);
    // Held during the call, so that WatchEngineLog waits for a running watcher to finish; a
    // watcher that logs would lock this mutex twice.
    const std::lock_guard lock(watcherMutex);
    if (watcher) {
        watcher(entry, line);
    }
}

void WatchEngineLog(EngineLogger::Write newWatcher) {
    const std::lock_guard lock(watcherMutex);
    watcher = std::move(newWatcher);
}

void WriteToTerminal(EEngineLogEntry entry, std::string_view line) {
    // A single call per line keeps the lines of several threads apart.
    std::FILE* file = entry == EEngineLogEntry::Plain ? stdout : stderr;
    // The precision is needed because a string_view needn't end in a null character.
    std::fprintf(file, "%.*s\n", static_cast<int>(line.size()), line.data());
    std::fflush(file); // so that the last lines before a crash aren't lost
}

void LoggerInit::Init(EngineLogger::Write write) {
    Logger::SetLevel(LogLevel::Trace);
    Logger::SetLogger(std::make_shared<EngineLogger>(std::move(write)));
}

} // namespace core

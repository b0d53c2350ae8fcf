#pragma once

#include "core/logging/Logger.h"

#include <functional>

namespace core {

/// The kinds of entries in the engine's log.
enum class EEngineLogEntry { Plain, Warning, Error, Exception };

/// The logger of the running game. Detects the kind of each entry from its text.
class EngineLogger final : public ILogger {
public:
    /// Called on the thread that logs.
    using Write = std::function<void(EEngineLogEntry entry, std::string_view line)>;

    explicit EngineLogger(Write write) : _write(std::move(write)) {}

    void Log(std::string_view line) override;

private:
    Write _write;
};

/// Sets a function that also receives every line logged through an EngineLogger, on any thread, one line at a time.
/// Replaces the previous function, which is never called again once this returns; null only removes it. The function
/// must not log.
void WatchEngineLog(EngineLogger::Write watcher);

/// Writes plain lines to standard output, and warnings and errors to standard error.
void WriteToTerminal(EEngineLogEntry entry, std::string_view line);

} // namespace core

namespace core::LoggerInit {

/// Starts logging at every level. Until this or Logger::SetLogger is called, nothing is logged.
void Init(EngineLogger::Write write = WriteToTerminal);

} // namespace core::LoggerInit

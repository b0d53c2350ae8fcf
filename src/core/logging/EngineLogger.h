#pragma once

#include "core/logging/Logger.h"

#include <functional>

namespace core {

/// How the engine's log marks an entry.
enum class EEngineLogEntry { Plain, Warning, Error, Exception };

/// The sink of the running game: finds out from a line's text what kind of entry it is.
class EngineLogger final : public ILogger {
public:
    /// Called from any thread that logs.
    using Write = std::function<void(EEngineLogEntry entry, std::string_view line)>;

    explicit EngineLogger(Write write) : _write(std::move(write)) {}

    void Log(std::string_view line) override;

private:
    Write _write;
};

/// Lets a watcher hear, too, of every line that an EngineLogger gets, from any thread, one at a time. Null ends that:
/// afterwards the last watcher is not called any more. It must not log.
void WatchEngineLog(EngineLogger::Write watcher);

/// Writes plain lines to the standard output, all others to the standard error.
void WriteToTerminal(EEngineLogEntry entry, std::string_view line);

} // namespace core

namespace core::LoggerInit {

/// Logs everything from now on. Until then nothing is.
void Init(EngineLogger::Write write = WriteToTerminal);

} // namespace core::LoggerInit

#pragma once

#include "core/text/Format.h"

#include <exception>
#include <memory>
#include <string>
#include <string_view>

namespace core {

enum class LogLevel { Trace, Debug, Info, Warning, Error };
BOOST_DESCRIBE_ENUM(LogLevel, Trace, Debug, Info, Warning, Error)

/// The destination of finished log lines. Called on the thread that logs.
class ILogger {
public:
    virtual ~ILogger() = default;
    virtual void Log(std::string_view line) = 0;
};

/// The game's logger: drops messages below the current level, adds time and level, and passes them on. Thread-safe.
class Logger {
public:
    static void SetLogger(std::shared_ptr<ILogger> logger);
    static void SetLevel(LogLevel level);
    static bool IsEnabled(LogLevel level);

    static void Log(std::string_view message, LogLevel level);
    static void LogException(const std::exception& error);

    /// Patterns work as in core::Format and are only filled in if the level is enabled. An invalid pattern is logged
    /// unchanged.
    template <class... Args>
    static void Log(std::string_view pattern, const Args&... arguments) {
        LogFormatted(LogLevel::Debug, pattern, arguments...);
    }
    template <class... Args>
    static void LogWarning(std::string_view pattern, const Args&... arguments) {
        LogFormatted(LogLevel::Warning, pattern, arguments...);
    }
    template <class... Args>
    static void LogError(std::string_view pattern, const Args&... arguments) {
        LogFormatted(LogLevel::Error, pattern, arguments...);
    }

private:
    template <class... Args>
    static void LogFormatted(LogLevel level, std::string_view pattern, const Args&... arguments) {
        if (IsEnabled(level)) {
            LogItems(level, pattern, {detail::ToFormatArgument(arguments)...});
        }
    }
    static void LogItems(LogLevel level, std::string_view pattern,
                         std::initializer_list<detail::FormatArgument> arguments);
};

} // namespace core

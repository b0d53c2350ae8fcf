#include "core/logging/Logger.h"

#include "core/Errors.h"

#include <fmt/chrono.h>

#include <atomic>
#include <chrono>
#include <mutex>

namespace core {

static std::atomic<LogLevel> currentLevel = LogLevel::Info;
static std::mutex sinkMutex;
static std::shared_ptr<ILogger> sink;

/// Formats a time as "03:03:2024-02:05:09-12": day, month, year, 12-hour clock, and the fraction of the second with up
/// to five digits, without trailing zeros.
static std::string TimeText(std::chrono::system_clock::time_point now) {
    const auto seconds = std::chrono::floor<std::chrono::seconds>(now);
    const auto fraction = std::chrono::duration_cast<std::chrono::microseconds>(now - seconds).count() / 10;
    std::string digits = fmt::format("{:05}", fraction);
    digits.erase(digits.find_last_not_of('0') + 1);
    return fmt::format("{:%d:%m:%Y-%I:%M:%S}-{}", fmt::gmtime(std::chrono::system_clock::to_time_t(seconds)), digits);
}

void Logger::SetLogger(std::shared_ptr<ILogger> logger) {
    const std::lock_guard lock(sinkMutex);
    sink.swap(logger); // the old logger is destroyed outside the lock, because it may log
}

void Logger::SetLevel(LogLevel level) {
    currentLevel = level;
}

bool Logger::IsEnabled(LogLevel level) {
    return currentLevel.load(std::memory_order_relaxed) <= level;
}

void Logger::Log(std::string_view message, LogLevel level) {
    if (!IsEnabled(level)) {
        return;
    }
    std::shared_ptr<ILogger> target;
    {
        const std::lock_guard lock(sinkMutex);
        target = sink;
    }
    if (target) {
        // The empty name between the colon and the level is the message's source, which the game doesn't use.
        target->Log(Format("{0}: {1} [{2}] {3}", TimeText(std::chrono::system_clock::now()), "", level, message));
    }
}

void Logger::LogItems(LogLevel level, std::string_view pattern,
                      std::initializer_list<detail::FormatArgument> arguments) {
    std::string message(pattern);
    if (arguments.size() > 0) {
        try {
            message = detail::FormatItems(pattern, arguments);
        } catch (const ArgumentError&) { // a faulty log message must not stop the game
        }
    }
    Log(message, level);
}

void Logger::LogException(const std::exception& error) {
    std::string trace;
    if (const auto* own = dynamic_cast<const Error*>(&error)) {
        trace = Format("{0} ({1}:{2})", own->Where().function, own->Where().file, own->Where().line);
    }
    Log(Format("EXCEPTION: {0} at:/n  {1}", error.what(), trace), LogLevel::Error);
}

} // namespace core

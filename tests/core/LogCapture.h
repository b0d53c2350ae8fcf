/*
 * Replaces the global logger with one that stores lines under a mutex, so logging from several
 * threads is possible. Destruction sets no logger instead of restoring the previous one, so
 * captures must not be nested.
 */
#pragma once

#include "core/logging/Logger.h"

#include <memory>
#include <mutex>
#include <string>
#include <utility>
#include <vector>

/// Captures log lines during its lifetime.
class LogCapture {
public:
    LogCapture() { core::Logger::SetLogger(_lines); }
    ~LogCapture() { core::Logger::SetLogger(nullptr); }
    LogCapture(const LogCapture&) = delete;

    /// Returns the lines since the last call, without their timestamps.
    std::vector<std::string> Take() {
        const std::lock_guard lock(_lines->mutex);
        return std::exchange(_lines->texts, {});
    }

private:
    struct Lines : core::ILogger {
        void Log(std::string_view line) override {
            const std::lock_guard lock(mutex);
            // The text is kept from its first bracket on, which a line must contain: without one,
            // substr throws std::out_of_range.
            texts.emplace_back(line.substr(line.find('[')));
        }
        std::mutex mutex;
        std::vector<std::string> texts;
    };
    std::shared_ptr<Lines> _lines = std::make_shared<Lines>();
};

#pragma once

#include "core/logging/Logger.h"

#include <chrono>
#include <mutex>

namespace server {

/// Limits how much a misbehaving client can make a server log: passes on the first lines of each second, and the number
/// of lines it dropped.
class ThrottledLogger final : public core::ILogger {
public:
    explicit ThrottledLogger(std::shared_ptr<core::ILogger> log) : _log(std::move(log)) {}

    void Log(std::string_view line) override {
        constexpr size_t MaxLines = 50;
        const std::lock_guard lock(_mutex);
        const auto now = std::chrono::steady_clock::now();
        if (now >= _next) {
            _next = now + std::chrono::seconds(1);
            if (const size_t count = std::exchange(_count, 0); count > MaxLines) {
                _log->Log(core::Format("[Warning] ... and {0} more lines", count - MaxLines));
            }
        }
        if (++_count <= MaxLines) {
            _log->Log(line);
        }
    }

private:
    std::shared_ptr<core::ILogger> _log;
    std::mutex _mutex;
    std::chrono::steady_clock::time_point _next;
    size_t _count = 0; // lines in the current second
};

} // namespace server

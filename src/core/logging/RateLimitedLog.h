#pragma once

#include "core/logging/Logger.h"
#include "core/runtime/Scheduler.h"

namespace core {

/// A log for messages that clients could trigger thousands of times. Writes one message per second at most, followed by
/// the number of messages it left out.
class RateLimitedLog final {
public:
    RateLimitedLog(Scheduler& scheduler, LogLevel level) : _scheduler(scheduler), _level(level) {}

    void Log(std::string_view line) {
        if (_isWaiting) {
            ++_omitted;
            return;
        }
        Logger::Log(line, _level);
        _isWaiting = true;
        _scheduler.After(_waiting, 1, [this] {
            _isWaiting = false;
            if (const int omitted = std::exchange(_omitted, 0); omitted > 0) {
                Log(Format("... and {0} more like this", omitted));
            }
        });
    }

private:
    Scheduler& _scheduler;
    LogLevel _level;
    bool _isWaiting = false;
    int _omitted = 0;
    Lifetime _waiting;
};

} // namespace core

/*
 * Collects one event at a time and logs it as a single line when flushed. Creating an event while
 * another is open throws, and so does flushing when none is.
 */
#include "storage/Analytics.h"

#include "core/Errors.h"
#include "core/logging/Logger.h"

namespace storage {

IAnalytics& LogAnalytics::Create(const std::string& eventName) {
    if (!_eventName.empty()) {
        throw core::InvalidOperationError("[AnalyticsController] Flush \"" + _eventName +
                                          "\" event before create new \"" + eventName + "\"!");
    }
    _eventName = eventName;
    return *this;
}

IAnalytics& LogAnalytics::SetParameter(const std::string& name, const std::string& value) {
    _parameters += " " + name + "=" + value;
    return *this;
}

void LogAnalytics::Flush(bool) {
    if (_eventName.empty()) {
        throw core::InvalidOperationError("Create event before flush it.");
    }
    // Emptying both fields lets the next event be created. The parameter type=timeout gives "Event
    // connection_issues: type=timeout".
    core::Logger::Log("Event {0}:{1}", std::exchange(_eventName, {}), std::exchange(_parameters, {}));
}

} // namespace storage

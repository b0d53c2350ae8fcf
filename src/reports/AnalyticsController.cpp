/*
 * Builds one event at a time and hands it to the provider. Create opens the event by keeping its
 * name, the parameter methods add to it, and Flush sends it and clears both name and parameters.
 * Stored values live apart from the event: they survive Flush and stay until RetrieveParameter is
 * told to remove them.
 */
#include "reports/AnalyticsController.h"

#include "core/Errors.h"
#include "core/logging/Logger.h"

namespace reports {

// The name doubles as the open flag, so it mustn't be empty: Flush would treat such an event as
// not created. `caller` is only a prefix for the error message.
void AnalyticsController::Open(const std::string& eventName, const char* caller) {
    if (!_eventName.empty()) {
        throw core::InvalidOperationError(
            core::Format("{0}Flush \"{1}\" event before create new \"{2}\"!", caller, _eventName, eventName));
    }
    _eventName = eventName;
}

IAnalytics& AnalyticsController::Create(const std::string& eventName) {
    Open(eventName, "[AnalyticsController] ");
    return *this;
}

IAnalytics& AnalyticsController::Create(const std::string& eventName, const AnalyticsParameters& parameters) {
    Open(eventName, "");
    for (const auto& [name, value] : parameters) {
        _parameters.Set(name, value);
    }
    return *this;
}

IAnalytics& AnalyticsController::StoreValue(const std::string& storageKey, const std::string& value) {
    _storage.Set(storageKey, value);
    return *this;
}

IAnalytics& AnalyticsController::StoreValue(const std::string& storageKey, int32_t value) {
    return StoreValue(storageKey, core::ToText(value));
}

IAnalytics& AnalyticsController::StoreValue(const std::string& storageKey, float value, int precision) {
    // The format is put together at run time: a precision of 2 gives "{0:F2}", which stores
    // 3.14159 as "3.14".
    return StoreValue(storageKey, core::Format("{0:F" + std::to_string(precision) + "}", value));
}

IAnalytics& AnalyticsController::StoreAndRetrieveValue(const std::string& storageKey, const std::string& value,
                                                       const std::string& asParameter) {
    StoreValue(storageKey, value);
    return SetParameter(asParameter, value);
}

IAnalytics& AnalyticsController::RetrieveParameter(const std::string& storageKey, const std::string& asParameter,
                                                   bool andRemove) {
    if (const std::string* value = _storage.Find(storageKey)) {
        SetParameter(asParameter, *value);
        // Removed only after SetParameter, because `value` points into the entry that goes away.
        if (andRemove) {
            _storage.Remove(storageKey);
        }
    } else {
        // Doesn't throw, so the chain of calls goes on and the event is sent without this
        // parameter.
        core::Logger::LogError("Parameter {0} not stored!", storageKey);
    }
    return *this;
}

std::string AnalyticsController::GetValue(const std::string& storageKey) const {
    if (const std::string* value = _storage.Find(storageKey)) {
        return *value;
    }
    // The caller gets an empty string, so only the log distinguishes a missing value from an empty
    // one.
    core::Logger::LogError("Value was not set for parameter: {0}", storageKey);
    return {};
}

IAnalytics& AnalyticsController::SetParameter(const std::string& name, const AnalyticsValue& value) {
    _parameters.Set(name, value);
    return *this;
}

IAnalytics& AnalyticsController::AddTimestamp() {
    return SetParameter("timestamp", RealSeconds());
}

void AnalyticsController::Flush(bool sendDefaultParams) {
    if (_eventName.empty()) {
        throw core::InvalidOperationError("Create event before flush it.");
    }
    // Closes the event even if sending it fails, so that the next one can be created.
    const struct Close {
        ~Close() {
            controller._eventName.clear();
            controller._parameters.Clear();
        }
        AnalyticsController& controller;
    } close{*this};
    // The event is still open here, so the filler can set parameters on this controller, but
    // calling Create would throw.
    if (sendDefaultParams && _defaults) {
        _defaults->AddParameters(*this);
    }
    // The provider receives references to members that are cleared right after this call, so it
    // has to copy whatever it needs later.
    _provider.SendEvent(_eventName, _parameters);
}

void DebugAnalyticsController::Flush(bool sendDefaultParams) {
    // Copied before the base class runs, because that adds the shared parameters and then clears
    // the event. The copy is therefore kept even if sending fails. With no event open nothing is
    // recorded, and the base class throws.
    if (!_eventName.empty()) {
        _sent.push_back({RealSeconds(), _eventName, _parameters});
    }
    AnalyticsController::Flush(sendDefaultParams);
}

std::string PlatformName() {
#if defined(__ANDROID__)
    return "Android";
#elif defined(__APPLE__)
    return "iOS";
#else
    return "Linux";
#endif
}

// Creates and flushes in one go, so it throws if the caller still has an event open on the same
// controller.
void SendUiScreenEvent(IAnalytics& analytics, const std::string& screen) {
    analytics.Create("ui_screen").SetParameter("screen", screen).Flush(true);
}

void SendUiButtonEvent(IAnalytics& analytics, const std::string& screen, const std::string& button) {
    analytics.Create("ui_button").SetParameter("screen", screen).SetParameter("button", button).Flush(true);
}

} // namespace reports

#pragma once

#include "core/collections/Dictionary.h"
#include "core/text/Format.h"

#include <string>
#include <variant>

namespace reports {

/// Text that is already JSON, for parameters with several values.
struct JsonText {
    std::string text;
    bool operator==(const JsonText&) const = default;
};

/// The value of an event's parameter: a string, a number, a flag or JSON text. Enumerators are stored by name.
struct AnalyticsValue {
    std::variant<std::string, int64_t, float, double, bool, JsonText> data;

    AnalyticsValue() = default;
    template <class T>
    AnalyticsValue(const T& value) {
        if constexpr (std::same_as<T, bool> || std::same_as<T, float> || std::same_as<T, double> ||
                      std::same_as<T, JsonText>) {
            data = value;
        } else if constexpr (std::integral<T>) {
            data = static_cast<int64_t>(value);
        } else {
            data = core::ToText(value);
        }
    }
    bool operator==(const AnalyticsValue&) const = default;
};

using AnalyticsParameters = core::Dictionary<std::string, AnalyticsValue>;

/// Reports events in the game, one at a time:
///     analytics.Create("connection_issues").SetParameter("type", "timeout").Flush(false);
/// Also stores values that later events can include.
class IAnalytics {
public:
    virtual ~IAnalytics() = default;
    /// Starts an event. Throws if the previous one is still open.
    virtual IAnalytics& Create(const std::string& eventName) = 0;
    virtual IAnalytics& Create(const std::string& eventName, const AnalyticsParameters& parameters) = 0;

    virtual IAnalytics& StoreValue(const std::string& storageKey, const std::string& value) = 0;
    virtual IAnalytics& StoreValue(const std::string& storageKey, int32_t value) = 0;
    /// Stores a number with `precision` decimal places.
    virtual IAnalytics& StoreValue(const std::string& storageKey, float value, int precision) = 0;
    virtual IAnalytics& StoreAndRetrieveValue(const std::string& storageKey, const std::string& value,
                                              const std::string& asParameter) = 0;
    /// Adds a stored value to the event. Logs an error if there is no such value.
    virtual IAnalytics& RetrieveParameter(const std::string& storageKey, const std::string& asParameter,
                                          bool andRemove) = 0;
    virtual std::string GetValue(const std::string& storageKey) const = 0;

    virtual IAnalytics& SetParameter(const std::string& name, const AnalyticsValue& value) = 0;
    /// Adds "timestamp", in seconds since the program's start.
    virtual IAnalytics& AddTimestamp() = 0;
    /// Sends the event and closes it. `sendDefaultParams` adds the parameters that all events share.
    virtual void Flush(bool sendDefaultParams) = 0;
};

/// The receiver of events. It logs its own errors, so that they don't interrupt the game.
class IAnalyticsProvider {
public:
    virtual ~IAnalyticsProvider() = default;
    virtual void SendEvent(const std::string& eventName, const AnalyticsParameters& parameters) = 0;
};

/// Adds the parameters that all events share.
class IDefaultAnalyticsFiller {
public:
    virtual ~IDefaultAnalyticsFiller() = default;
    virtual IAnalytics& AddParameters(IAnalytics& analytics) = 0;
};

/// Returns the platform that the game was built for, like "Android" or "iOS".
std::string PlatformName();

/// Reports that the player has opened a screen or pressed a button on it.
void SendUiScreenEvent(IAnalytics& analytics, const std::string& screen);
void SendUiButtonEvent(IAnalytics& analytics, const std::string& screen, const std::string& button);

} // namespace reports

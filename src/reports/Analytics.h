#pragma once

#include "core/collections/Dictionary.h"
#include "core/text/Format.h"

#include <string>
#include <variant>

namespace reports {

/// A text that is JSON already: a record that tells itself.
struct JsonText {
    std::string text;
    bool operator==(const JsonText&) const = default;
};

/// What an event tells under one name: a text, a number or a flag. An enum goes by its member's name.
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

/// Reports how the game fares, an event at a time:
///     analytics.Create("connection_issues").SetParameter("type", "timeout").Flush(false);
/// Beside the open event it keeps texts that later events tell again.
class IAnalytics {
public:
    virtual ~IAnalytics() = default;
    /// An error while the event before is open.
    virtual IAnalytics& Create(const std::string& eventName) = 0;
    virtual IAnalytics& Create(const std::string& eventName, const AnalyticsParameters& parameters) = 0;

    virtual IAnalytics& StoreValue(const std::string& storageKey, const std::string& value) = 0;
    virtual IAnalytics& StoreValue(const std::string& storageKey, int32_t value) = 0;
    /// Stores a number with so many decimals.
    virtual IAnalytics& StoreValue(const std::string& storageKey, float value, int precision) = 0;
    virtual IAnalytics& StoreAndRetrieveValue(const std::string& storageKey, const std::string& value,
                                              const std::string& asParameter) = 0;
    /// The event tells what was stored. What was never stored is logged.
    virtual IAnalytics& RetrieveParameter(const std::string& storageKey, const std::string& asParameter,
                                          bool andRemove) = 0;
    virtual std::string GetValue(const std::string& storageKey) const = 0;

    virtual IAnalytics& SetParameter(const std::string& name, const AnalyticsValue& value) = 0;
    /// Adds "timestamp", in seconds since the program's start.
    virtual IAnalytics& AddTimestamp() = 0;
    /// Sends the event, if wanted with what every event tells, and closes it.
    virtual void Flush(bool sendDefaultParams) = 0;
};

/// The place where events go. Keeps nobody from playing: what goes wrong there is logged there.
class IAnalyticsProvider {
public:
    virtual ~IAnalyticsProvider() = default;
    virtual void SendEvent(const std::string& eventName, const AnalyticsParameters& parameters) = 0;
};

/// Adds what every event tells.
class IDefaultAnalyticsFiller {
public:
    virtual ~IDefaultAnalyticsFiller() = default;
    virtual IAnalytics& AddParameters(IAnalytics& analytics) = 0;
};

/// "Android", "iOS", or what else the game was built for.
std::string PlatformName();

/// The player sees a screen, or has pressed a button of it.
void SendUiScreenEvent(IAnalytics& analytics, const std::string& screen);
void SendUiButtonEvent(IAnalytics& analytics, const std::string& screen, const std::string& button);

} // namespace reports

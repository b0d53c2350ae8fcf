/*
 * Holds the state behind IAnalytics: the event being built, and stored text that outlasts it. The
 * debug controller reaches this state through the protected members and overrides only Flush, so
 * events are built the same way in both. Provider, filler and clock aren't owned and must outlive
 * the controller.
 */
#pragma once

#include "core/container/Implements.h"
#include "core/time/HostClock.h"
#include "reports/Analytics.h"

#include <vector>

namespace reports {

class AnalyticsController : public core::Implements<IAnalytics> {
public:
    AnalyticsController(IAnalyticsProvider& provider, IDefaultAnalyticsFiller* defaults, const core::HostClock& clock)
        : _provider(provider), _defaults(defaults), _clock(clock) {}

    IAnalytics& Create(const std::string& eventName) override;
    IAnalytics& Create(const std::string& eventName, const AnalyticsParameters& parameters) override;
    IAnalytics& StoreValue(const std::string& storageKey, const std::string& value) override;
    IAnalytics& StoreValue(const std::string& storageKey, int32_t value) override;
    IAnalytics& StoreValue(const std::string& storageKey, float value, int precision) override;
    IAnalytics& StoreAndRetrieveValue(const std::string& storageKey, const std::string& value,
                                      const std::string& asParameter) override;
    IAnalytics& RetrieveParameter(const std::string& storageKey, const std::string& asParameter,
                                  bool andRemove) override;
    std::string GetValue(const std::string& storageKey) const override;
    IAnalytics& SetParameter(const std::string& name, const AnalyticsValue& value) override;
    IAnalytics& AddTimestamp() override;
    void Flush(bool sendDefaultParams) override;

protected:
    // A float loses resolution as the time grows: after 65536 seconds, about 18 hours, it advances
    // in steps of 1/128 second.
    float RealSeconds() const { return static_cast<float>(_clock.RealSeconds()); }

    std::string _eventName; // empty when no event is open
    AnalyticsParameters _parameters;
    // Numbers are converted to text when stored, so RetrieveParameter adds them to an event as
    // strings.
    core::Dictionary<std::string, std::string> _storage;

private:
    void Open(const std::string& eventName, const char* caller);

    IAnalyticsProvider& _provider;
    // May be null; Flush(true) then sends the event without shared parameters.
    IDefaultAnalyticsFiller* _defaults;
    const core::HostClock& _clock;
};

/// A controller that also keeps all sent events, for testers.
class DebugAnalyticsController final : public core::Extends<AnalyticsController> {
public:
    struct SentEvent {
        float Timestamp = 0; // seconds since the program's start
        std::string Name;
        AnalyticsParameters Parameters; // without those that every event has
    };

    using Extends::Extends;

    void Flush(bool sendDefaultParams) override;

    // Refers to the live list, so a later Flush can invalidate iterators and references to its
    // elements.
    const std::vector<SentEvent>& Sent() const { return _sent; }
    const core::Dictionary<std::string, std::string>& Storage() const { return _storage; }

private:
    // In the order of the Flush calls. Nothing here trims it, so it grows with each event.
    std::vector<SentEvent> _sent;
};

} // namespace reports

#pragma once

#include "core/container/Implements.h"

#include <string>

namespace storage {

/// Reports how the game fares, an event at a time:
///     analytics.Create("connection_issues").SetParameter("type", "timeout").Flush(false);
class IAnalytics {
public:
    virtual ~IAnalytics() = default;
    /// The event before must be flushed.
    virtual IAnalytics& Create(const std::string& eventName) = 0;
    virtual IAnalytics& SetParameter(const std::string& name, const std::string& value) = 0;
    /// Sends it, if wanted with what every event tells.
    virtual void Flush(bool sendDefaultParams) = 0;
};

/// There is no service to send to: events only stand in the log.
class LogAnalytics final : public core::Implements<IAnalytics> {
public:
    IAnalytics& Create(const std::string& eventName) override;
    IAnalytics& SetParameter(const std::string& name, const std::string& value) override;
    void Flush(bool sendDefaultParams) override;

private:
    std::string _eventName; // empty when no event is open
    std::string _parameters;
};

} // namespace storage

#pragma once

#include "core/math/WeightedTimedMovingAverage.h"
#include "core/time/TimestampProvider.h"
#include "net/session/GameNetworkService.h"
#include "players/registry/LocalPlayer.h"

#include <map>

// Connection statistics of an online match, for testers.

namespace net {

class IRoundtripTimeProvider {
public:
    virtual ~IRoundtripTimeProvider() = default;
    /// Returns the milliseconds between an input of the local player and the arrival of the state that answers it.
    virtual int32_t GetRoundtripTime() const = 0;
    /// Returns the milliseconds between an input of the local player and the moment when its result becomes visible.
    virtual int32_t GetFullLag() const = 0;
    virtual void OnWorldStateReceived(const WorldState& state) = 0;
    virtual void OnWorldStateApply(const WorldState& state) = 0;
};

class RoundtripTimeProvider final : public core::Implements<IRoundtripTimeProvider> {
public:
    RoundtripTimeProvider(const core::ITimeStampProvider& clock, const players::ILocalPlayerProvider& localPlayer)
        : _clock(clock), _localPlayer(localPlayer), _roundTrip(clock), _fullLag(clock) {}

    int32_t GetRoundtripTime() const override { return static_cast<int32_t>(_roundTrip.Value()); }
    int32_t GetFullLag() const override { return static_cast<int32_t>(_fullLag.Value()); }
    void OnWorldStateReceived(const WorldState& state) override { Sample(state, _roundTrip, _received); }
    void OnWorldStateApply(const WorldState& state) override { Sample(state, _fullLag, _applied); }

private:
    /// Updates the average with the time since the input that the state answers. Only the first state that answers an
    /// input counts. Inputs of dead players aren't answered.
    void Sample(const WorldState& state, core::WeightedTimedMovingAverage& average, int32_t& answered) const;

    const core::ITimeStampProvider& _clock;
    const players::ILocalPlayerProvider& _localPlayer;
    core::WeightedTimedMovingAverage _roundTrip;
    core::WeightedTimedMovingAverage _fullLag;
    int32_t _received = 0; // time stamp of the last input that was answered
    int32_t _applied = 0;
};

class INetworkStatistics {
public:
    virtual ~INetworkStatistics() = default;
    /// Returns how many messages of each type were received while this was enabled, the most frequent last.
    virtual std::string GetView() const = 0;
    virtual bool IsEnabled() const = 0;
    virtual void Enable() = 0;
    virtual void Disable() = 0;
};

class NetworkStatistics final : public core::Implements<INetworkStatistics, core::IDisposable> {
public:
    explicit NetworkStatistics(IGameNetworkService& server) : _server(server) {}

    std::string GetView() const override;
    bool IsEnabled() const override { return _isEnabled; }
    void Enable() override;
    void Disable() override;
    void Dispose() override { Disable(); }

private:
    IGameNetworkService& _server;
    bool _isEnabled = false;
    std::map<std::string, int32_t> _counts; // by message name
    core::Lifetime _counting;
};

} // namespace net

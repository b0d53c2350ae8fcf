#pragma once

#include "core/mediation/Updatables.h"
#include "core/time/TimestampProvider.h"

namespace match {

class IGameTimeProvider {
public:
    virtual ~IGameTimeProvider() = default;
    /// Seconds.
    virtual float GameTime() const = 0;
};

/// The clock by which a match dates its events. It follows the host's frames, stands still in pauses, and reads 0 until
/// the match's first update.
class GameTimeProvider final : public core::Implements<IGameTimeProvider, core::ITimeProvider, core::IUpdatable> {
public:
    explicit GameTimeProvider(const core::HostClock& clock) : _clock(clock) {}

    float GameTime() const override { return static_cast<float>(Realtime()); }
    double Realtime() const override { return _hasStarted ? _clock.GameSeconds() : 0; }
    void Update(float) override { _hasStarted = _hasStarted || _clock.GameSeconds() > 0; }

private:
    const core::HostClock& _clock;
    bool _hasStarted = false;
};

} // namespace match

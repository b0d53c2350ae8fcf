#pragma once

#include "core/time/TimestampProvider.h"

namespace match {

class IGameTimeProvider {
public:
    virtual ~IGameTimeProvider() = default;
    /// Seconds.
    virtual float GameTime() const = 0;
};

/// The one clock of a match, which begins with it: the same match reads the same times, whenever it is played. It
/// follows the host's frames and stands still in pauses.
class GameTimeProvider final : public core::Extends<core::TimestampProvider, IGameTimeProvider> {
public:
    explicit GameTimeProvider(const core::HostClock& clock) : Extends(clock) {}

    float GameTime() const override { return Time(); }
};

} // namespace match

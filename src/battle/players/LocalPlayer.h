#pragma once

#include "core/signals/SignalBus.h"
#include "match/LocalTeam.h"
#include "players/signals/PlayerSignals.h"

// Who plays on this device, for all that shows a match.

namespace battle {

using match::ILocalPlayerTeamProvider;
using players::ILocalPlayerProvider;

/// Hears once in a match that the local player is there.
class ILocalPlayerAddedListener {
public:
    virtual ~ILocalPlayerAddedListener() = default;
    virtual void OnLocalPlayerAdded(const players::PlayerAddedSignal& signal) = 0;
};

/// What only matters to the person at this device.
class IClientPlayerBus : public core::Implements<core::ISignalBus> {};
class IClientPlayerBusSubscriber : public core::Implements<core::ISignalBusSubscriber> {};

enum class EHealthLevel { Normal, Low, Critical, ZeroDeath };
BOOST_DESCRIBE_ENUM(EHealthLevel, Normal, Low, Critical, ZeroDeath)

struct LocalPlayerHealthLevelChangedSignal {
    using Subscriber = IClientPlayerBusSubscriber;

    EHealthLevel NewHealthLevel = EHealthLevel::Normal;
};

class IPlayerHealthLevelChangedListener {
public:
    virtual ~IPlayerHealthLevelChangedListener() = default;
    virtual void OnPlayerHealthLevelChange(const LocalPlayerHealthLevelChangedSignal& signal) = 0;
};

} // namespace battle

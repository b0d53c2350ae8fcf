#pragma once

#include "core/signals/SignalBus.h"
#include "match/LocalTeam.h"
#include "players/signals/PlayerSignals.h"

// The player on this device, as seen by the code that displays a match.

namespace battle {

using match::ILocalPlayerTeamProvider;
using players::ILocalPlayerProvider;

/// Called once per match, when the local player has joined.
class ILocalPlayerAddedListener {
public:
    virtual ~ILocalPlayerAddedListener() = default;
    virtual void OnLocalPlayerAdded(const players::PlayerAddedSignal& signal) = 0;
};

/// Signals that only concern the local player.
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

#pragma once

#include "core/signals/SignalBus.h"
#include "match/modes/Scores.h"
#include "players/signals/PlayerSignals.h"

// Who plays on this device, for all that shows a match.

namespace battle {

/// Both ids are null until the local player has joined, and again once the match has ended.
class ILocalPlayerProvider {
public:
    virtual ~ILocalPlayerProvider() = default;
    virtual core::PlayerId Id() const = 0;
    virtual core::EntityId EntityId() const = 0;
    virtual bool IsLocal(core::PlayerId id) const = 0;
    virtual bool IsLocal(core::EntityId id) const = 0;
};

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

/// The sides as the local player sees them; None until it has joined.
class ILocalPlayerTeamProvider {
public:
    virtual ~ILocalPlayerTeamProvider() = default;
    virtual core::EPlayerTeam GetTeam() const = 0;
    virtual core::EPlayerTeam GetEnemyTeam() const = 0;
    /// For the local player, once that team has won; None when nobody has.
    virtual match::ERoundResult GetRoundResult(core::EPlayerTeam winnerTeam) const = 0;
};

} // namespace battle

#pragma once

#include "core/signals/SignalBus.h"
#include "players/signals/PlayerSignals.h"

namespace players {

class IPlayerBus : public core::Implements<core::ISignalBus> {};
class IPlayerBusSubscriber : public core::Implements<core::ISignalBusSubscriber> {};

/// The signal bus for players, their weapons, abilities and loot.
class PlayerSignalBus : public core::Extends<core::BaseSignalBus<IPlayerBus, IPlayerBusSubscriber>> {
public:
    PlayerSignalBus();
};

} // namespace players

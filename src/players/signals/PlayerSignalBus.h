#pragma once

#include "core/signals/SignalBus.h"
#include "players/signals/PlayerSignals.h"

namespace players {

class IPlayerBus : public core::Implements<core::ISignalBus> {};
class IPlayerBusSubscriber : public core::Implements<core::ISignalBusSubscriber> {};

/// Everything that happens to the players of a match and to what they carry.
class PlayerSignalBus : public core::Extends<core::BaseSignalBus<IPlayerBus, IPlayerBusSubscriber>> {
public:
    PlayerSignalBus();
};

} // namespace players

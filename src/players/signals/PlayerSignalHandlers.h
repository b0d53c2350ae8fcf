#pragma once

#include "core/signals/SignalHandler.h"
#include "players/signals/PlayerListeners.h"

// Each handler passes its signal to all bound listeners, in binding order.

namespace players {

using PlayerAddedSignalHandler = core::SignalHandler<PlayerAddedSignal, &IPlayerAddedListener::OnPlayerAdded>;
using PlayerRemovedSignalHandler = core::SignalHandler<PlayerRemovedSignal, &IPlayerRemovedListener::OnPlayerRemoved>;
using PlayerEnableSignalHandler = core::SignalHandler<PlayerEnableSignal, &IPlayerEnableListener::OnPlayerEnable>;
using PlayerDisableSignalHandler = core::SignalHandler<PlayerDisableSignal, &IPlayerDisableListener::OnPlayerDisable>;
using SkinChangedSignalHandler = core::SignalHandler<SkinChangedSignal, &ISkinChangedListener::OnSkinChanged>;
using PlayerArmorDestroyedSignalHandler =
    core::SignalHandler<PlayerArmorDestroyedSignal, &IPlayerArmorDestroyedListener::OnPlayersArmorDestroyed>;
using PlayerDamageSignalHandler = core::SignalHandler<PlayerDamageSignal, &IPlayerDamageListener::OnDamageApplied>;
using PlayerDeadSignalHandler = core::SignalHandler<PlayerDeadSignal, &IPlayerDeadListener::OnPlayerDead>;
using PlayerRespawnSignalHandler = core::SignalHandler<PlayerRespawnSignal, &IPlayerRespawnListener::OnPlayerRespawn>;

} // namespace players

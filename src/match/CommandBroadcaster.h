/*
 * Wraps each event in a command with the current time, a running number and the player concerned,
 * and hands it to the remote sender within the same call. Nothing is queued, so commands leave in
 * the order in which the signals arrive.
 */
#pragma once

#include "core/time/TimestampProvider.h"
#include "inventory/Loot.h"
#include "match/Commands.h"
#include "match/RemoteEventsSender.h"
#include "players/signals/PlayerListeners.h"
#include "weapons/WeaponSignals.h"

namespace match {

/// Sends attacks, damage and loot pick-ups to clients and recordings as soon as they happen.
class CommandBroadcaster final : public core::Implements<weapons::IWeaponAttackListener, players::IPlayerDamageListener,
                                                         inventory::IItemLootPickUpSignalListener> {
public:
    CommandBroadcaster(const core::ITimeStampProvider& clock, IRemoteEventsSender* remote)
        : _clock(clock), _remote(remote) {}

    void OnWeaponAttack(const weapons::WeaponAttackSignal& signal) override;
    void OnDamageApplied(const players::PlayerDamageSignal& signal) override;
    void OnItemLootPickUp(const inventory::ItemLootPickUpSignal& signal) override;

private:
    template <class TData>
    void Broadcast(core::EntityId player, const TData& data) {
        if (_remote) {
            // The count rises before use, so the first Uid is 1. Without a sender it stands still.
            _remote->OnAddCommand({_clock.TimeStamp(), ++_count, player, data});
        }
    }

    const core::ITimeStampProvider& _clock;
    // Null if there is nobody to send to.
    IRemoteEventsSender* _remote;
    int32_t _count = 0; // commands sent so far
};

} // namespace match

/*
 * Declares the lookup into bots' memories together with the reactions to players being disabled,
 * dying or being removed. The memory is passed into each query, so the class keeps no knowledge of
 * its own, only references to the entities, settings and clock. Disabling and death lead to
 * ForgetEverywhere, which keeps the records, whereas removal erases them.
 */
#pragma once

#include "bots/AiSettings.h"
#include "bots/senses/SensoryMemory.h"
#include "core/entities/EntitiesContext.h"
#include "core/time/TimestampProvider.h"
#include "players/signals/PlayerListeners.h"

namespace bots {

/// Looks up what bots remember, and makes all bots forget players who die or leave the map.
class SensoryMemoryController final
    : public core::Implements<ISensoryMemoryController, players::IPlayerDisableListener, players::IPlayerDeadListener,
                              players::IPlayerRemovedListener> {
public:
    // Stores references only, so all three arguments must outlive the controller.
    SensoryMemoryController(core::EntitiesContext& entities, const AiSettings& settings,
                            const core::ITimeProvider& clock)
        : _entities(entities), _settings(settings), _clock(clock) {}

    bool IsOpponentUnobstructed(const SensoryMemory& memory, core::EntityId opponent) const override;
    bool IsOpponentVisible(const SensoryMemory& memory, core::EntityId opponent) const override;
    std::optional<core::Vector3> TryGetLastRecordedPositionOfOpponent(const SensoryMemory& memory,
                                                                      core::EntityId opponent) const override;
    float GetSqrDistanceToOpponent(const SensoryMemory& memory, core::EntityId opponent) const override;
    float GetTimeOpponentHasBeenVisible(const SensoryMemory& memory, core::EntityId opponent) const override;
    float GetTimeSinceLastSensed(const SensoryMemory& memory, core::EntityId opponent) const override;
    float GetTimeSinceLastDamaged(const SensoryMemory& memory, core::EntityId opponent) const override;
    float GetTimeOpponentHasBeenOutOfView(const SensoryMemory& memory, core::EntityId opponent) const override;
    // The default for sqrDistance belongs to the interface. Calls through this class must pass a
    // distance, while calls through ISensoryMemoryController may omit it.
    void FillListOfRecentlySensedOpponents(const SensoryMemory& memory, std::vector<core::EntityId>& result,
                                           float sqrDistance) const override;
    bool IsAimingTimeAfterSenseExpired(const SensoryMemory& memory, float aimingSenseReaction,
                                       float aimingSenseReactionDistancePenalty) const override;
    void ForgetPlayer(SensoryMemory& memory, core::EntityId player) const override;

    void OnPlayerDisable(const players::PlayerDisableSignal& signal) override { ForgetEverywhere(signal.Player); }
    void OnPlayerDead(const players::PlayerDeadSignal& signal) override { ForgetEverywhere(signal.Player); }
    /// Removes players who have left the match from all memories.
    void OnPlayerRemoved(const players::PlayerRemovedSignal& signal) override;

private:
    // Applies ForgetPlayer to the memory of every bot and clears the target of those who were
    // after this player.
    void ForgetEverywhere(const players::Player& player);
    // Gives the time as a float to match the times in MemoryRecord. Those must come from the same
    // clock, or the differences mean nothing.
    float Now() const { return static_cast<float>(_clock.Realtime()); }

    core::EntitiesContext& _entities;
    const AiSettings& _settings;
    const core::ITimeProvider& _clock;
};

} // namespace bots

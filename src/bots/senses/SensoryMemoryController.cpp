/*
 * Answers questions about players from a bot's memory and wipes players from it. The queries look
 * a player up by id and change nothing. Records hold points in time, and durations come from
 * subtracting these from the present clock reading, so a record needs no update just because time
 * passes. ForgetPlayer edits a single memory, while OnPlayerRemoved and ForgetEverywhere go
 * through the memories of all bots and also clear targets.
 */
#include "bots/senses/SensoryMemoryController.h"

#include <cmath>

namespace bots {

namespace {

/// Returns the record of a player, or an empty record if the player was never noticed.
const MemoryRecord& RecordOf(const SensoryMemory& memory, core::EntityId player) {
    // One shared constant serves all unknown players, so the defaults of MemoryRecord decide the
    // answers for them: not visible, not unobstructed and infinitely far away.
    static const MemoryRecord Unknown;
    const MemoryRecord* record = memory.SensedPlayers.Find(player);
    return record ? *record : Unknown;
}

} // namespace

bool SensoryMemoryController::IsOpponentUnobstructed(const SensoryMemory& memory, core::EntityId opponent) const {
    return RecordOf(memory, opponent).IsUnobstructed;
}

bool SensoryMemoryController::IsOpponentVisible(const SensoryMemory& memory, core::EntityId opponent) const {
    return RecordOf(memory, opponent).IsVisible;
}

std::optional<core::Vector3>
SensoryMemoryController::TryGetLastRecordedPositionOfOpponent(const SensoryMemory& memory,
                                                              core::EntityId opponent) const {
    // Avoids RecordOf, whose empty record would pass off a default position as a remembered one. A
    // forgotten player still has a position here, since ForgetPlayer keeps the record.
    const MemoryRecord* record = memory.SensedPlayers.Find(opponent);
    return record ? std::optional(record->LastSensedPosition) : std::nullopt;
}

float SensoryMemoryController::GetSqrDistanceToOpponent(const SensoryMemory& memory, core::EntityId opponent) const {
    return RecordOf(memory, opponent).SqrDistance;
}

float SensoryMemoryController::GetTimeOpponentHasBeenVisible(const SensoryMemory& memory,
                                                             core::EntityId opponent) const {
    const MemoryRecord& record = RecordOf(memory, opponent);
    // TimeBecameVisible starts at minus infinity, so without the check a player who was never seen
    // would yield an infinite time.
    return record.IsVisible ? Now() - record.TimeBecameVisible : 0;
}

float SensoryMemoryController::GetTimeSinceLastSensed(const SensoryMemory& memory, core::EntityId opponent) const {
    const MemoryRecord& record = RecordOf(memory, opponent);
    return record.IsVisible ? Now() - record.TimeLastSensed : 0;
}

float SensoryMemoryController::GetTimeSinceLastDamaged(const SensoryMemory& memory, core::EntityId opponent) const {
    const MemoryRecord* record = memory.SensedPlayers.Find(opponent);
    return record ? Now() - record->TimeLastDamaged : 0;
}

float SensoryMemoryController::GetTimeOpponentHasBeenOutOfView(const SensoryMemory& memory,
                                                               core::EntityId opponent) const {
    const MemoryRecord* record = memory.SensedPlayers.Find(opponent);
    return record ? Now() - record->TimeLastVisible : std::numeric_limits<float>::max();
}

void SensoryMemoryController::FillListOfRecentlySensedOpponents(const SensoryMemory& memory,
                                                                std::vector<core::EntityId>& result,
                                                                float sqrDistance) const {
    const float now = Now();
    for (const auto& [player, record] : memory.SensedPlayers) {
        // With a span of 5 s, a player sensed at 12 s is listed up to 17 s. A forgotten player's
        // age is infinite, which exceeds any finite span. Results are appended; what the list
        // already holds stays.
        if (now - record.TimeLastSensed <= _settings.SensorsMemorySpan && record.SqrDistance <= sqrDistance) {
            result.push_back(player);
        }
    }
}

bool SensoryMemoryController::IsAimingTimeAfterSenseExpired(const SensoryMemory& memory, float aimingSenseReaction,
                                                            float aimingSenseReactionDistancePenalty) const {
    const core::EntityId target = memory.CurrentEnemyTarget;
    // At a squared distance of 100, a penalty of 0.02 and a reaction of 0.3, the target must be
    // visible for more than 10 * 0.02 + 0.3 = 0.5 s. Without a target the time is 0 and the
    // distance infinite, so the answer is false.
    return GetTimeOpponentHasBeenVisible(memory, target) >
           std::sqrt(GetSqrDistanceToOpponent(memory, target)) * aimingSenseReactionDistancePenalty +
               aimingSenseReaction;
}

void SensoryMemoryController::ForgetPlayer(SensoryMemory& memory, core::EntityId player) const {
    if (MemoryRecord* record = memory.SensedPlayers.Find(player)) {
        record->TimeLastSensed = MemoryRecord::Never;
    }
}

void SensoryMemoryController::OnPlayerRemoved(const players::PlayerRemovedSignal& signal) {
    const core::EntityId player = signal.Player.EntityId;
    for (SensoryMemory& memory : _entities.Values<SensoryMemory>()) {
        // Erases the whole record, unlike ForgetEverywhere, which leaves the last position and the
        // visibility in place.
        memory.SensedPlayers.Remove(player);
        if (memory.CurrentEnemyTarget == player) {
            memory.CurrentEnemyTarget = {};
        }
    }
}

void SensoryMemoryController::ForgetEverywhere(const players::Player& player) {
    for (SensoryMemory& memory : _entities.Values<SensoryMemory>()) {
        ForgetPlayer(memory, player.EntityId);
        if (memory.CurrentEnemyTarget == player.EntityId) {
            memory.CurrentEnemyTarget = {};
        }
    }
}

} // namespace bots

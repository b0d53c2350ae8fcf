/*
 * Writes what a bot sees, hears and suffers into its sensory memory, and picks a target from
 * there. Vision, hearing and hits each update one player's record through Sense, which keeps the
 * time of noticing apart from the time of the last contact. The target sensor reads the memory
 * back, so it has to run after vision to use what was seen in the same turn. All three senses pass
 * over players who have the invisibility aura or a sight range of 0.
 */
#include "bots/senses/Sensors.h"

#include "bots/aiming/Viewpoint.h"
#include "players/auras/CharacterAuras.h"

namespace bots {

using players::InvisibleForBotsAura;

/// Updates the record of a player whom the bot has just noticed at `position`.
static void Sense(MemoryRecord& record, float now, const core::Vector3& position) {
    constexpr float MaxPause = 1.5f; // seconds without the player after which the bot needs time to react again
    // Must come before TimeLastSensed changes, or the pause would always be 0. For a player sensed
    // at 10, 11 and 13 seconds, the pauses are 1 and 2 seconds, so only the last contact sets a
    // new TimeNoticed, 13.
    if (now - record.TimeLastSensed > MaxPause) {
        record.TimeNoticed = now;
    }
    record.TimeLastSensed = now;
    record.LastSensedPosition = position;
}

void EnemyTargetAiSensor::Refresh(AiComponent& owner) {
    SensoryMemory& memory = *owner.SensoryMemory;
    memory.CurrentEnemyTarget = {};
    // The list is reused for every bot, so it still holds the players that the previous one
    // remembered.
    _sensed.clear();
    _memories.FillListOfRecentlySensedOpponents(memory, _sensed);

    const players::Character& self = players::GetCharacter(_entities, owner.EntityId);
    float best = 0;
    for (const core::EntityId id : _sensed) {
        const auto* other = _entities.TryGet<players::Character>(id);
        if (!other || id == owner.EntityId || IsFriend(self, *other) || !IsAlive(*other)) {
            continue;
        }
        const float distance =
            owner.Transform->Position().distance(_entities.Get<physics::PhysTransform>(id)->Position());
        // With priorities of 100 and 50, for example, a player at 20 metres scores 5 and one at 8
        // metres scores 6.25, so the nearer one wins. A priority of 0 or less never beats the
        // initial 0, so such a player isn't targeted.
        const float score = static_cast<float>(_priorities.ComputePriority(id)) / distance;
        if (score > best) {
            best = score;
            memory.CurrentEnemyTarget = id;
        }
    }
}

static float GetSightRange(const IKillPacing* pace, const AiComponent& bot, core::EntityId player) {
    // Without pacing the range is infinite, so it neither shortens the bot's own distances nor
    // equals 0.
    return pace ? pace->GetSightRange(bot.EntityId, player) : std::numeric_limits<float>::infinity();
}

void VisionAiSensor::Refresh(AiComponent& owner) {
    SensoryMemory& memory = *owner.SensoryMemory;
    for (auto [id, character] : _entities.All<players::Character>()) {
        if (id == owner.EntityId) {
            continue;
        }
        if (_auras.HasUniqueAura<InvisibleForBotsAura>(id) || GetSightRange(_pace, owner, id) == 0) {
            _memories.ForgetPlayer(memory, id);
        } else {
            Look(owner, id, memory.SensedPlayers.GetOrAdd(id));
        }
    }
}

void VisionAiSensor::Look(const AiComponent& owner, core::EntityId player, MemoryRecord& record) const {
    const core::Vector3& feet = _entities.Get<physics::PhysTransform>(player)->Position();
    const core::Vector3 point = AimPointOver(feet, _settings);
    record.IsUnobstructed = _line.IsUnobstructed(AimingMuzzleOf(*owner.Transform, _settings), point);
    if (!record.IsUnobstructed && !owner.CurrentProperties.VisionThroughObstructions) {
        // Makes the next sighting count as a new one, which sets TimeBecameVisible again.
        record.IsVisible = false;
        return;
    }
    record.SqrDistance = owner.Transform->Position().distance2(feet);
    // The exchange keeps the old flag for the comparison below. SqrDistance has to be up to date
    // by now, since IsNoticed works with it.
    const bool wasVisible = std::exchange(record.IsVisible, IsNoticed(owner, player, point, record.SqrDistance));
    if (!record.IsVisible) {
        return;
    }
    const auto now = static_cast<float>(_clock.Realtime());
    Sense(record, now, feet);
    record.TimeLastVisible = now;
    if (!wasVisible) {
        record.TimeBecameVisible = now;
    }
}

bool VisionAiSensor::IsNoticed(const AiComponent& owner, core::EntityId player, const core::Vector3& point,
                               float sqrDistance) const {
    constexpr float AlwaysSensed = 2; // metres
    const AiProperties& senses = owner.CurrentProperties;
    const float farthest = GetSightRange(_pace, owner, player);
    const auto isWithin = [&](float distance) {
        // The pacing limit caps every distance, even the closest: with a limit of 1.5 metres,
        // AlwaysSensed shrinks from 2 to 1.5, and the player is noticed only below 2.25 square
        // metres.
        const float sight = std::min(distance, farthest);
        return sqrDistance < sight * sight;
    };
    return isWithin(AlwaysSensed) || (isWithin(senses.VisionAroundDistance) && _bodies.IsMoving(player)) ||
           (isWithin(senses.VisionFovDistance) && ViewOf(owner).IsInCone(point));
}

void HearingAiSensor::RefreshWithSoundSource(AiComponent& owner, core::EntityId noiseMaker) {
    SensoryMemory& memory = *owner.SensoryMemory;
    const auto* source = _entities.TryGet<physics::PhysTransform>(noiseMaker);
    if (!source || noiseMaker == owner.EntityId) {
        return;
    }
    if (_auras.HasUniqueAura<InvisibleForBotsAura>(noiseMaker) || GetSightRange(_pace, owner, noiseMaker) == 0) {
        _memories.ForgetPlayer(memory, noiseMaker);
        return;
    }
    const core::Vector3 point = source->Position() + players::BodyConst::CenterOffset;
    const core::Vector3 offset = point - owner.Transform->Position();
    const core::Vector3 ear = AimingMuzzleOf(*owner.Transform, _settings);
    const float range = owner.CurrentProperties.HearingDistance;
    MemoryRecord& record = memory.SensedPlayers.GetOrAdd(noiseMaker);
    // Distance is tested first, so no ray is cast for noises out of range. For those and for
    // blocked ones the flag becomes false, and the times and position of earlier contacts stay.
    record.IsUnobstructed = offset.length2() < range * range && _line.IsUnobstructed(ear, ear + offset);
    if (record.IsUnobstructed) {
        Sense(record, static_cast<float>(_clock.Realtime()), point);
        record.SqrDistance = offset.length2();
    }
}

void HitAiSensor::OnDamageApplied(const players::PlayerDamageSignal& signal) {
    const core::EntityId dealer = signal.Damage.Dealer;
    const auto* bot = _entities.TryGet<AiComponent>(signal.TargetId);
    const auto* source = _entities.TryGet<physics::PhysTransform>(dealer);
    const bool isExplosion = signal.Damage.DamageType == inventory::EDamageType::Explosive;
    // The signal may concern a target that isn't a bot, or a dealer without a transform, so both
    // are looked up and checked before use.
    if (!bot || !bot->IsEnabled || !source || dealer == signal.TargetId || isExplosion ||
        _auras.HasUniqueAura<InvisibleForBotsAura>(dealer) || GetSightRange(_pace, *bot, dealer) == 0) {
        return;
    }
    // Neither distance nor line of sight is tested, so a hit can create the record of a player
    // whom the bot has never seen. The visibility flags aren't touched.
    MemoryRecord& record = bot->SensoryMemory->SensedPlayers.GetOrAdd(dealer);
    const auto now = static_cast<float>(_clock.Realtime());
    Sense(record, now, source->Position());
    record.TimeLastDamaged = now;
    record.SqrDistance = bot->Transform->Position().distance2(source->Position());
}

} // namespace bots

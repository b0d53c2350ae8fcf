#pragma once

#include "bots/AiComponent.h"
#include "bots/difficulty/KillPacing.h"
#include "bots/senses/PlayerPriority.h"
#include "bots/senses/SensoryMemory.h"
#include "core/time/TimestampProvider.h"
#include "players/auras/IAuraApplicator.h"
#include "players/bodies/Body.h"
#include "players/movement/PlayerRigidbody.h"
#include "players/signals/PlayerListeners.h"
#include "weapons/Vision.h"

namespace bots {

/// Updates one part of a bot's knowledge. Sensors run in the order in which they were bound.
class IAiSensor {
public:
    virtual ~IAiSensor() = default;
    virtual void Refresh(AiComponent& owner) = 0;
};

class IAiSoundSensor {
public:
    virtual ~IAiSoundSensor() = default;
    virtual void RefreshWithSoundSource(AiComponent& owner, core::EntityId noiseMaker) = 0;
};

/// Chooses the target among enemies that were sensed recently. Prefers those nearby, and people over bots.
class EnemyTargetAiSensor final : public core::Implements<IAiSensor> {
public:
    EnemyTargetAiSensor(core::EntitiesContext& entities, const ISensoryMemoryController& memories,
                        const IPlayerPriority& priorities)
        : _entities(entities), _memories(memories), _priorities(priorities) {}

    void Refresh(AiComponent& owner) override;

private:
    core::EntitiesContext& _entities;
    const ISensoryMemoryController& _memories;
    const IPlayerPriority& _priorities;
    std::vector<core::EntityId> _sensed; // kept to avoid allocations
};

/// Notices players who are very close, move nearby or are in view. Needs a clear line of sight, unless the bot's
/// properties let it see through obstructions.
class VisionAiSensor final : public core::Implements<IAiSensor> {
public:
    VisionAiSensor(core::EntitiesContext& entities, const ISensoryMemoryController& memories,
                   const weapons::IVisionLineRayCast& line, const players::IAuraApplicator& auras,
                   const players::IPlayerRigidbodyController& bodies, const players::BodySettings& settings,
                   const core::ITimeProvider& clock, const IKillPacing* pace)
        : _entities(entities),
          _memories(memories),
          _line(line),
          _auras(auras),
          _bodies(bodies),
          _settings(settings),
          _clock(clock),
          _pace(pace) {}

    void Refresh(AiComponent& owner) override;

private:
    void Look(const AiComponent& owner, core::EntityId player, MemoryRecord& record) const;
    bool IsNoticed(const AiComponent& owner, core::EntityId player, const core::Vector3& point,
                   float sqrDistance) const;

    core::EntitiesContext& _entities;
    const ISensoryMemoryController& _memories;
    const weapons::IVisionLineRayCast& _line;
    const players::IAuraApplicator& _auras;
    const players::IPlayerRigidbodyController& _bodies;
    const players::BodySettings& _settings;
    const core::ITimeProvider& _clock;
    const IKillPacing* _pace; // null in modes with respawns and in replicated matches
};

/// Hears shots and melee attacks within the bot's hearing distance, unless something solid is in between.
class HearingAiSensor final : public core::Implements<IAiSoundSensor> {
public:
    HearingAiSensor(core::EntitiesContext& entities, const ISensoryMemoryController& memories,
                    const weapons::IVisionLineRayCast& line, const players::IAuraApplicator& auras,
                    const players::BodySettings& settings, const core::ITimeProvider& clock, const IKillPacing* pace)
        : _entities(entities),
          _memories(memories),
          _line(line),
          _auras(auras),
          _settings(settings),
          _clock(clock),
          _pace(pace) {}

    void RefreshWithSoundSource(AiComponent& owner, core::EntityId noiseMaker) override;

private:
    core::EntitiesContext& _entities;
    const ISensoryMemoryController& _memories;
    const weapons::IVisionLineRayCast& _line;
    const players::IAuraApplicator& _auras;
    const players::BodySettings& _settings;
    const core::ITimeProvider& _clock;
    const IKillPacing* _pace; // null in modes with respawns and in replicated matches
};

/// Makes bots notice whoever shoots or strikes them, from any side and distance. Explosions don't give away who caused
/// them.
class HitAiSensor final : public core::Implements<players::IPlayerDamageListener> {
public:
    HitAiSensor(core::EntitiesContext& entities, const players::IAuraApplicator& auras,
                const core::ITimeProvider& clock, const IKillPacing* pace)
        : _entities(entities), _auras(auras), _clock(clock), _pace(pace) {}

    void OnDamageApplied(const players::PlayerDamageSignal& signal) override;

private:
    core::EntitiesContext& _entities;
    const players::IAuraApplicator& _auras;
    const core::ITimeProvider& _clock;
    const IKillPacing* _pace; // null in modes with respawns and in replicated matches
};

} // namespace bots

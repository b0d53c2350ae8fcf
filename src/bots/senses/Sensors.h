#pragma once

#include "bots/AiComponent.h"
#include "bots/difficulty/KillPacing.h"
#include "bots/senses/PlayerPriority.h"
#include "bots/senses/SensoryMemory.h"
#include "core/time/TimestampProvider.h"
#include "players/auras/IAuraApplicator.h"
#include "players/bodies/Body.h"
#include "players/movement/PlayerRigidbody.h"
#include "weapons/Vision.h"

namespace bots {

/// Brings one thing that a bot knows up to date. Each looks when it is asked, in binding order.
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

/// Picks the enemy to fight among those sensed lately: the nearer the better, and people before bots.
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
    std::vector<core::EntityId> _sensed; // kept for its memory
};

/// Notices whoever is very near, moves near by or stands in view, unless something is in between.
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
    const IKillPacing* _pace; // null where fights begin at once
};

/// Hears shots and blows, unless something is in between.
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
    const IKillPacing* _pace; // null where fights begin at once
};

} // namespace bots

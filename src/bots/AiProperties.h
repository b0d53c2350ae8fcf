#pragma once

#include "core/config/JsonRange.h"
#include "core/ids/TextId.h"

#include <cstdint>
#include <string>

namespace bots {

using BotArsenalId = core::TextId<struct BotArsenalIdTag>;

/// All properties of a bot, in seconds, metres and degrees. Each Rnd field is the largest random addition to its base
/// value.
struct AiProperties {
    static constexpr std::string_view Unused[] = {"ChanceToEquipSkin"};
    static constexpr core::JsonRange Ranges[] = {
        {"VisionFovAngle", 1, 360},
        {"VisionFovDistance", 1},
        {"MovementSpeedMultiplier", 0.1, 10}, // to make bots stand still, set Movement to false instead
        {"RotationToTargetSpeed", 1}};

    // Senses
    float VisionFovAngle = 90;
    float VisionFovDistance = 20;
    float VisionAroundDistance = 7; // players who move within this distance are noticed from any side
    float LootVisionDistance = 7;
    float HearingDistance = 15;
    bool VisionThroughObstructions = false;

    // Movement and rotation
    bool Movement = true;
    bool MoveWhenShooting = true;
    float MovementSpeedMultiplier = 1;
    float MovementSpeedMultiplierRnd = 0.2f;
    float RotationToTargetSpeed = 160;
    float RotationToTargetDelay = 0.5f;

    // Attack
    float AttackDelay = 2;
    float AttackDelayRnd = 1;
    float MeleeAttackDelay = 0.7f;
    float MeleeAttackDelayRnd = 0.3f;
    float AimingSenseReaction = 0.3f;
    float AimingSenseReactionDistancePenalty = 0.05f; // additional reaction time, in seconds per metre of distance
    float AimingFov = 10;
    float AimingErrorAngle = 0;
    float AimingReaction = 1;
    float AimingSpeed = 5;
    bool StrafeAbility = true;
    float StrafeSpeedMultiplier = 0.5f;
    float StrafeSpeedMultiplierRnd = 0.2f;
    float StrafeStepDistanceMax = 2;
    float StrafeStepDistanceMin = 1;
    float StrafePause = 0.5f;
    float StrafePauseRnd = 1.5f;
    float StrafeJumpProbability = 0.3f;
    float AttackAreaMin = 3; // metres; the game's behaviour trees use the weapon's attack area instead
    float AttackAreaMax = 8;
    float AttackAreaSpeedMultiplier = 0.75f;

    // The character
    float ResistanceMultiplier = 1;
    float DamageMultiplier = 1;
    float DamageToBotsMultiplier = 1;

    // Equipment
    std::string PreferredWeaponsList;
    float ChanceToUseConsumable = 0.5f;
    int32_t ConsumablesPerBattle = 10;
    BotArsenalId ArsenalId;
    bool CanSprint = true;
};
BOOST_DESCRIBE_STRUCT(AiProperties, (),
                      (VisionFovAngle, VisionFovDistance, VisionAroundDistance, LootVisionDistance, HearingDistance,
                       VisionThroughObstructions, Movement, MoveWhenShooting, MovementSpeedMultiplier,
                       MovementSpeedMultiplierRnd, RotationToTargetSpeed, RotationToTargetDelay, AttackDelay,
                       AttackDelayRnd, MeleeAttackDelay, MeleeAttackDelayRnd, AimingSenseReaction,
                       AimingSenseReactionDistancePenalty, AimingFov, AimingErrorAngle, AimingReaction, AimingSpeed,
                       StrafeAbility, StrafeSpeedMultiplier, StrafeSpeedMultiplierRnd, StrafeStepDistanceMax,
                       StrafeStepDistanceMin, StrafePause, StrafePauseRnd, StrafeJumpProbability, AttackAreaMin,
                       AttackAreaMax, AttackAreaSpeedMultiplier, ResistanceMultiplier, DamageMultiplier,
                       DamageToBotsMultiplier, PreferredWeaponsList, ChanceToUseConsumable, ConsumablesPerBattle,
                       ArsenalId, CanSprint))

} // namespace bots

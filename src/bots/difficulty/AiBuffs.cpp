/*
 * Recalculates a bot's current properties from its base properties and a set of buffs, then
 * publishes the result to its behaviour tree and character. Buffs come either from a caller, as
 * one buff and a repeat count, or from the bot's own list, which the observer polls every frame.
 * Both paths write the same CurrentProperties, so the latest call wins.
 */
#include "bots/difficulty/AiBuffs.h"

#include "trees/Blackboard.h"

namespace bots {

static void ApplyOnce(AiProperties& properties, const AiBuffData& buff, EAiBuffType type) {
    const float sign = type == EAiBuffType::Buff ? 1 : -1;
    // The sign is reversed here, so that a buff makes the aim more accurate. With an offset of
    // 0.2, an error of 10 degrees becomes 8 for a buff and 12 for a debuff; a second buff gives
    // 6.4.
    properties.AimingErrorAngle *= 1 - sign * buff.AimingErrorOffset;
    properties.AimingSenseReaction *= 1 + sign * buff.AimingSenseReaction;
    properties.AimingSenseReactionDistancePenalty *= 1 + sign * buff.AimingSenseReactionDistancePenalty;
    properties.MovementSpeedMultiplier *= 1 + sign * buff.MovementSpeed;
    properties.StrafeSpeedMultiplier *= 1 + sign * buff.StrafeSpeed;
    properties.RotationToTargetSpeed *= 1 + sign * buff.RotationSpeed;
    properties.RotationToTargetDelay *= 1 + sign * buff.RotationDelay;
    // Added rather than multiplied, so repeated steps don't compound: three steps of 0.1 raise 1
    // to 1.3.
    properties.DamageMultiplier += sign * buff.Damage;
    properties.ResistanceMultiplier -= sign * (buff.Resistance + buff.DamageTaken);
    properties.DamageToBotsMultiplier = 1;
}

void AiBuffsApplicator::Apply(AiComponent& bot, const AiBuffData& buff, EAiBuffType type, int32_t applyCount) {
    // Starting from the base values keeps earlier buffs from piling up. A count of 0 therefore
    // restores the bot's base properties.
    bot.CurrentProperties = bot.BaseProperties;
    for (int32_t i = 0; i < applyCount; ++i) {
        ApplyOnce(bot.CurrentProperties, buff, type);
    }
    PublishProperties(bot);
}

void AiBuffsApplicator::Apply(AiComponent& bot) {
    bot.CurrentProperties = bot.BaseProperties;
    for (const std::shared_ptr<AiBuffData>& buff : bot.Buffs.List) {
        ApplyOnce(bot.CurrentProperties, *buff, EAiBuffType::Buff);
    }
    PublishProperties(bot);
}

void AiBuffsApplicator::PublishProperties(const AiComponent& bot) const {
    const AiProperties& properties = bot.CurrentProperties;
    trees::Blackboard& variables = *bot.Blackboard;
    // The variables are found by name, so these strings must match the names used in the trees.
    variables.Set("AimingSenseReaction", properties.AimingSenseReaction);
    variables.Set("AimingSenseReactionDistancePenalty", properties.AimingSenseReactionDistancePenalty);
    variables.Set("MovementSpeedMultiplier", properties.MovementSpeedMultiplier);
    variables.Set("StrafeSpeedMultiplier", properties.StrafeSpeedMultiplier);
    variables.Set("RotationToTargetSpeed", properties.RotationToTargetSpeed);
    variables.Set("DamageMultiplier", properties.DamageMultiplier);
    variables.Set("ResistanceMultiplier", properties.ResistanceMultiplier);
    players::GetCharacter(_entities, bot.EntityId).IsModelReset = true;
}

void AiBuffsObserver::Update(float) {
    for (AiComponent& bot : _entities.Values<AiComponent>()) {
        if (bot.Buffs.ApplyChanges()) {
            _buffs.Apply(bot);
        }
    }
}

} // namespace bots

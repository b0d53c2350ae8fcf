#pragma once

#include "bots/AiComponent.h"
#include "core/container/Implements.h"
#include "core/mediation/Updatables.h"
#include "core/tables/Database.h"

// Modifiers that make bots play better or worse during a match.

namespace bots {

/// The changes that one difficulty step makes to a bot; EAiBuffType::Debuff reverses their signs. Damage is added to
/// the bot's damage multiplier. Resistance and DamageTaken are both subtracted from its resistance multiplier. All
/// others are fractions of the bot's current values.
struct AiBuffData {
    static constexpr std::string_view Unused[] = {"StrafePauseBefore", "BotsDamage"};

    std::string Id; // name of the game mode
    float AimingErrorOffset = 0;
    float AimingSenseReaction = 0;
    float AimingSenseReactionDistancePenalty = 0;
    float MovementSpeed = 0;
    float StrafeSpeed = 0;
    float RotationSpeed = 0;
    float RotationDelay = 0;
    float Damage = 0;
    float Resistance = 0;
    float DamageTaken = 0;

    const std::string& RowId() const { return Id; }
};
BOOST_DESCRIBE_STRUCT(AiBuffData, (),
                      (Id, AimingErrorOffset, AimingSenseReaction, AimingSenseReactionDistancePenalty, MovementSpeed,
                       StrafeSpeed, RotationSpeed, RotationDelay, Damage, Resistance, DamageTaken))

enum class EAiBuffType { None, Buff, Debuff };
BOOST_DESCRIBE_ENUM(EAiBuffType, None, Buff, Debuff)

class IAiBuffsApplicator {
public:
    virtual ~IAiBuffsApplicator() = default;
    /// Applies the buff `applyCount` times. Replaces all buffs that were applied before.
    virtual void Apply(AiComponent& bot, const AiBuffData& buff, EAiBuffType type, int32_t applyCount) = 0;
    /// Applies the buffs in the bot's own list. Replaces all buffs that were applied before.
    virtual void Apply(AiComponent& bot) = 0;
};

class AiBuffsApplicator final : public core::Implements<IAiBuffsApplicator> {
public:
    explicit AiBuffsApplicator(core::EntitiesContext& entities) : _entities(entities) {}

    void Apply(AiComponent& bot, const AiBuffData& buff, EAiBuffType type, int32_t applyCount) override;
    void Apply(AiComponent& bot) override;

private:
    /// Updates the variables of the bot's tree, and its character model. The tree's variables for the aiming error and
    /// the rotation delay keep their old values.
    void PublishProperties(const AiComponent& bot) const;

    core::EntitiesContext& _entities;
};

/// Applies a bot's own list of buffs whenever that list changes.
class AiBuffsObserver final : public core::Implements<core::IUpdatable> {
public:
    AiBuffsObserver(core::EntitiesContext& entities, IAiBuffsApplicator& buffs) : _entities(entities), _buffs(buffs) {}

    void Update(float deltaTime) override;

private:
    core::EntitiesContext& _entities;
    IAiBuffsApplicator& _buffs;
};

} // namespace bots

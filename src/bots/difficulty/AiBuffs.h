#pragma once

#include "bots/AiComponent.h"
#include "core/container/Implements.h"
#include "core/mediation/Updatables.h"
#include "core/tables/Database.h"

// What makes bots play better or worse in the middle of a match.

namespace bots {

/// What one step changes: fractions of what the bot's kind has, but for damage, where the value itself is added.
struct AiBuffData {
    static constexpr std::string_view Unused[] = {"StrafePauseBefore", "BotsDamage"};

    std::string Id; // the mode's name
    float AimingErrorOffset = 0;
    float AimingSenseReaction = 0;
    float AimingSenseReactionDistancePenalty = 0;
    float MovementSpeed = 0;
    float StrafeSpeed = 0;
    float RotationSpeed = 0;
    float RotationDelay = 0;
    float Damage = 0;
    float Resistance = 0; // is lost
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
    /// Applies the buff, so many times over, in place of all that was applied before.
    virtual void Apply(AiComponent& bot, const AiBuffData& buff, EAiBuffType type, int32_t applyCount) = 0;
    /// Applies what is on the bot's own list, in place of all that was applied before.
    virtual void Apply(AiComponent& bot) = 0;
};

class AiBuffsApplicator final : public core::Implements<IAiBuffsApplicator> {
public:
    explicit AiBuffsApplicator(core::EntitiesContext& entities) : _entities(entities) {}

    void Apply(AiComponent& bot, const AiBuffData& buff, EAiBuffType type, int32_t applyCount) override;
    void Apply(AiComponent& bot) override;

private:
    /// Lets the bot's tree and its character know. How far it errs and how late it turns stay as they were for its
    /// tree.
    void Spread(const AiComponent& bot) const;

    core::EntitiesContext& _entities;
};

/// Applies the buffs on the bots' own lists when these have changed.
class AiBuffsObserver final : public core::Implements<core::IUpdatable> {
public:
    AiBuffsObserver(core::EntitiesContext& entities, IAiBuffsApplicator& buffs) : _entities(entities), _buffs(buffs) {}

    void Update(float deltaTime) override;

private:
    core::EntitiesContext& _entities;
    IAiBuffsApplicator& _buffs;
};

} // namespace bots

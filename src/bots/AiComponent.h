#pragma once

#include "bots/AiModels.h"
#include "core/runtime/Lifetime.h"
#include "players/character/Character.h"

#include <memory>
#include <unordered_set>

namespace physics {
class PhysTransform;
}
namespace trees {
class Blackboard;
class Tree;
} // namespace trees

namespace bots {

struct AiAiming;
struct AiBuffData;
struct AiSteering;
struct BodyRotation;
struct LootMemory;
struct SensoryMemory;

enum class EBotRole { Default, Invader, Defender, Sniper };
BOOST_DESCRIBE_ENUM(EBotRole, Default, Invader, Defender, Sniper)

/// The active abilities that trees can distinguish.
enum class EAbilityTypeEnum { None, Hunt, Discharge, Shield, Grenade };
BOOST_DESCRIBE_ENUM(EAbilityTypeEnum, None, Hunt, Discharge, Shield, Grenade)

/// Component: marks a player that AI controls, usually a bot. Also refers to the player's other components, once they
/// exist.
struct AiComponent {
    AiId ModelId;
    core::EntityId EntityId;
    bool IsEnabled = false;         // the AI is running or about to start
    core::Lifetime PendingStart;    // scheduled start of the tree
    AiProperties BaseProperties;    // from the AI model
    AiProperties CurrentProperties; // including buffs; determines how the bot behaves
    players::ModificationList<AiBuffData> Buffs;
    bool IsDifficultyAdjusted = false; // whether the difficulty has been adjusted to the score
    bool NeedsWeaponChoice = false;    // has spawned, but not chosen a weapon yet
    core::EntityId InterestingTarget;  // a player whom the bot was sent to attack because no other bot does
    EBotRole Role = EBotRole::Default;
    std::unordered_set<game::ItemId> PreferredWeapons; // only for look-ups: the order of iteration is undefined
    bool IsQuickAttack = false;                        // uses melee attacks because it is out of ammunition

    std::shared_ptr<physics::PhysTransform> Transform;
    std::shared_ptr<bots::BodyRotation> BodyRotation;
    std::shared_ptr<AiAiming> Aiming;
    std::shared_ptr<AiSteering> Steering;
    std::shared_ptr<bots::LootMemory> LootMemory;
    std::shared_ptr<bots::SensoryMemory> SensoryMemory;

    std::shared_ptr<trees::Blackboard> Blackboard;
    std::shared_ptr<trees::Tree> BehaviourTree;
};

inline bool IsAlive(const core::EntitiesContext& entities, const AiComponent& bot) {
    return players::IsAlive(players::GetCharacter(entities, bot.EntityId));
}

} // namespace bots

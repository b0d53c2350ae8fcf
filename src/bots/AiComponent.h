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

/// The active abilities that trees tell apart.
enum class EAbilityTypeEnum { None, Hunt, Discharge, Shield, Grenade };
BOOST_DESCRIBE_ENUM(EAbilityTypeEnum, None, Hunt, Discharge, Shield, Grenade)

/// Component: the player is a bot. Its other components stand here too, once they are made.
struct AiComponent {
    AiId ModelId;
    core::EntityId EntityId;
    bool IsEnabled = false;         // it thinks, or is about to
    core::Lifetime PendingStart;    // of its tree
    AiProperties BaseProperties;    // as the model has them
    AiProperties CurrentProperties; // with buffs: what every rule reads
    players::ModificationList<AiBuffData> Buffs;
    bool IsFitted = false;            // to the score
    bool IsReborn = false;            // and has not looked at its weapons since
    core::EntityId InterestingTarget; // a player to be kept busy
    EBotRole Role = EBotRole::Default;
    std::unordered_set<game::ItemId> PreferredWeapons; // only looked up, never walked
    bool IsQuickAttack = false;                        // it has nothing left to shoot with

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

/*
 * Helps a tree choose where a bot goes and what it picks up. The search nodes ask a helper or the
 * bot's memory for one candidate and write its position, often with its id, to outputs that a tree
 * can feed to later nodes such as PickUpLoot. When nothing is found they return false and write
 * nothing. The nodes hold just inputs and outputs, so what is remembered between searches lies in
 * the helpers and in LootMemory.
 */
#include "bots/AiLootHelper.h"
#include "bots/WeaponsState.h"
#include "bots/roles/DominationHelper.h"
#include "bots/roles/SniperHelper.h"
#include "bots/senses/LootMemory.h"
#include "bots/tasks/BotNodes.h"
#include "match/modes/GunfightFlag.h"
#include "physics/PhysTransform.h"
#include "trees/NodeTable.h"

// Tree nodes for a bot's goals: loot, capture points, the flag and sniper positions.

namespace bots {

using trees::In;
using trees::Out;

namespace {

/// Writes the id and position of what was found. Returns whether anything was found.
template <class T>
bool SetOutputs(const std::optional<T>& found, const Out<core::Vector3>& position, const Out<core::EntityId>& id) {
    // T needs the members Position and Id. An empty result leaves both outputs as they were, so a
    // tree shouldn't rely on them after a failure.
    if (found) {
        position.Set(found->Position);
        id.Set(found->Id);
    }
    return found.has_value();
}

struct FindNearestLoot {
    In<inventory::EItemType> Type;
    Out<core::Vector3> Destination;
    Out<core::EntityId> Target;

    bool operator()(const AiComponent& bot, const IAiLootHelper& loot) const {
        return SetOutputs(loot.FindNearestLoot(bot.EntityId, Type), Destination, Target);
    }
};
BOOST_DESCRIBE_STRUCT(FindNearestLoot, (), (Type, Destination, Target))

struct FindNearestHealthDrop {
    Out<core::Vector3> Destination;
    Out<core::EntityId> Target;

    bool operator()(const AiComponent& bot, const IAiLootHelper& loot) const {
        return SetOutputs(loot.FindNearestHealthDrop(bot.EntityId), Destination, Target);
    }
};
BOOST_DESCRIBE_STRUCT(FindNearestHealthDrop, (), (Destination, Target))

/// Returns the visible loot of one kind that the bot has chosen. Fails if there is none, or if the bot has given up on
/// it.
struct GetVisibleLoot {
    In<ELootSearchType> SearchType;
    Out<core::Vector3> Destination;
    Out<core::EntityId> Target;

    bool operator()(const AiComponent& bot, const core::EntitiesContext& entities, const LootMemory& memory,
                    const IAiLootHelper& loot) const {
        // Memory gives just an id, so the position is read afresh from the entity's transform.
        // Loot that the bot has given up on and an id without a transform both end as an empty
        // result.
        const core::EntityId id = memory.Get(SearchType);
        const auto* transform =
            loot.HasGivenUp(bot.EntityId, id) ? nullptr : entities.TryGet<physics::PhysTransform>(id);
        return SetOutputs(transform ? std::optional(FoundLoot{id, transform->Position()}) : std::nullopt, Destination,
                          Target);
    }
};
BOOST_DESCRIBE_STRUCT(GetVisibleLoot, (), (SearchType, Destination, Target))

/// Returns how much the bot wants a weapon on the ground.
struct GetLootPriority {
    In<core::EntityId> target;
    Out<int32_t> priority;

    bool operator()(const AiComponent& bot, const IAiLootHelper& loot) const {
        const inventory::Item* item = target.Get().IsNull() ? nullptr : loot.GetLootItem(target);
        if (item) {
            // The same function rates the bot's own weapons in the attack tasks, so a tree can
            // compare the two numbers.
            priority.Set(bots::GetWeaponPriority(bot, *item));
        }
        return item;
    }
};
BOOST_DESCRIBE_STRUCT(GetLootPriority, (), (target, priority))

struct PickUpLoot {
    In<core::EntityId> Interactable;

    bool operator()(const AiComponent& bot, IAiLootHelper& loot) const {
        return loot.PickUp(bot.EntityId, Interactable);
    }
};
BOOST_DESCRIBE_STRUCT(PickUpLoot, (), (Interactable))

struct IsLootVisible {
    // Doesn't ask whether the bot has given up on the loot, so GetVisibleLoot can still fail after
    // this succeeds.
    bool operator()(const LootMemory& memory) const { return !memory.VisibleLoot.IsEmpty(); }
};

// Holds the outputs shared by the three searches below. It has no call operator, so it isn't a
// node by itself.
struct CapturePointTask {
    Out<core::Vector3> Position;
    Out<core::EntityId> Output;
};
BOOST_DESCRIBE_STRUCT(CapturePointTask, (), (Position, Output))

struct FindInvaderPriorityCapturePoint : CapturePointTask {
    bool operator()(const AiComponent& bot, AiDominationHelper& points) const {
        return SetOutputs(points.GetInvaderPriorityPoint(bot.EntityId), Position, Output);
    }
};
// The outputs are found through the described base, so the list of own members is empty.
BOOST_DESCRIBE_STRUCT(FindInvaderPriorityCapturePoint, (CapturePointTask), ())

struct FindDefenderPriorityCapturePoint : CapturePointTask {
    bool operator()(const AiComponent& bot, AiDominationHelper& points) const {
        return SetOutputs(points.GetDefenderPriorityPoint(bot.EntityId), Position, Output);
    }
};
BOOST_DESCRIBE_STRUCT(FindDefenderPriorityCapturePoint, (CapturePointTask), ())

struct FindNearestCapturePoint : CapturePointTask {
    bool operator()(const AiComponent& bot, const AiDominationHelper& points) const {
        return SetOutputs(points.GetNearestCapturePoint(bot.EntityId), Position, Output);
    }
};
BOOST_DESCRIBE_STRUCT(FindNearestCapturePoint, (CapturePointTask), ())

// The flag's controller is null in all modes except gunfight.
struct IsFlagInGame {
    bool operator()(const match::IGunfightFlagController* flag) const { return flag && flag->IsFlagCreated(); }
};

// Repeats the test of IsFlagInGame, so a call without a flag fails instead of using a null
// controller, but logs a warning each time. A tree can check IsFlagInGame first to keep the log
// quiet.
struct GetFlagPosition {
    Out<core::Vector3> Output;

    bool operator()(const match::IGunfightFlagController* flag) const {
        if (!flag || !flag->IsFlagCreated()) {
            core::Logger::LogWarning("The flag is not in the game !");
            return false;
        }
        Output.Set(flag->GetFlagPosition());
        return true;
    }
};
BOOST_DESCRIBE_STRUCT(GetFlagPosition, (), (Output))

struct FindSniperPointOfInterest {
    Out<core::Vector3> Position;
    Out<core::Vector3> LookTarget; // a direction, not a position

    bool operator()(const AiComponent& bot, ISniperAiHelper& perches) const {
        const auto* perch = perches.GetPrioritySniperPoint(bot.EntityId, bot.Transform->Position());
        if (perch) {
            Position.Set(perch->Position());
            // To get a point to look at, add this to the position: a perch at (10, 2, 5) with the
            // direction (0, 0, 1) looks towards (10, 2, 6).
            LookTarget.Set(perch->Forward());
        }
        return perch;
    }
};
BOOST_DESCRIBE_STRUCT(FindSniperPointOfInterest, (), (Position, LookTarget))

struct CheckRole {
    In<EBotRole> Role; // trees pass the blackboard variable "$Role"
    In<EBotRole> Value;

    // Neither value is read from the bot here, so the result depends on what the tree passes in.
    bool operator()() const { return Role == Value; }
};
BOOST_DESCRIBE_STRUCT(CheckRole, (), (Role, Value))

} // namespace

void AddObjectiveTasks(trees::NodeTable& nodes) {
    nodes.Add<FindNearestLoot, FindNearestHealthDrop, GetVisibleLoot, GetLootPriority, PickUpLoot, IsLootVisible>();
    nodes.Add<FindInvaderPriorityCapturePoint, FindDefenderPriorityCapturePoint, FindNearestCapturePoint, IsFlagInGame,
              GetFlagPosition, FindSniperPointOfInterest, CheckRole>();
}

} // namespace bots

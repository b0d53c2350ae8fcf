/*
 * Lets behaviour trees use, stop and query a bot's active ability and its consumable. The nodes
 * change nothing on the ability or consumable themselves: they set commands on the input handler,
 * and the effect shows in the component's state later. AbilityAction is the one node that keeps
 * running over several frames; the others are function objects that answer at once, with true for
 * success. The ability nodes share the helpers at the top, so that they agree on what ready and
 * active mean.
 */
#include "bots/AiComponentHelper.h"
#include "bots/AiSettings.h"
#include "bots/tasks/BotNodes.h"
#include "inventory/ActiveAbilities.h"
#include "inventory/ItemsConst.h"
#include "physics/PhysTransform.h"
#include "players/input/PlayerInput.h"
#include "trees/NodeTable.h"
#include "weapons/Consumables.h"
#include "weapons/Grenades.h"

// Tree nodes for a bot's active ability and its consumable.

namespace bots {

using inventory::ActiveAbility;
using inventory::EAbilityState;
using players::EInputCommand;
using trees::EStatus;
using trees::In;
using trees::Out;

namespace {

/// Returns the bot's ability. Logs a warning and returns null if there is none.
const ActiveAbility* FindSelected(const core::EntitiesContext& entities, const AiComponent& bot) {
    const auto* ability = entities.TryGet<ActiveAbility>(bot.EntityId);
    if (!ability) {
        core::Logger::LogWarning("Ability was not selected !");
    }
    return ability;
}

// A bot without an ability is in no state at all. Unlike FindSelected, this logs nothing, so
// conditions can ask it repeatedly.
bool IsInState(const core::EntitiesContext& entities, const AiComponent& bot, EAbilityState state) {
    const auto* ability = entities.TryGet<ActiveAbility>(bot.EntityId);
    return ability && ability->State == state;
}

bool IsReady(const core::EntitiesContext& entities, const AiComponent& bot, const AiSettings& settings) {
    return settings.AbilitiesForBotsEnabled && IsInState(entities, bot, EAbilityState::Ready);
}

/// Uses the ability, and runs for as long as it is active.
class AbilityAction final : public core::Extends<trees::AAction> {
public:
    AbilityAction(const core::EntitiesContext& entities, const AiComponent& bot, const AiSettings& settings,
                  players::IPlayerInputHandler& input)
        : _entities(entities), _bot(bot), _settings(settings), _input(input) {}

private:
    EStatus Start() override {
        // IsReady alone would also fail without an ability, but silently; FindSelected is called
        // first for its warning.
        if (!FindSelected(_entities, _bot) || !IsReady(_entities, _bot, _settings)) {
            return EStatus::Failure;
        }
        _input.SetInputCommand(_bot.EntityId, EInputCommand::UseActiveAbility);
        return EStatus::Running;
    }
    EStatus Update(float) override {
        // Without this check, the first update would still find the ability inactive and take it
        // for finished. Later on, Success only means that the ability isn't active, so it is also
        // the result if the command had no effect.
        const bool isReceived = Elapsed() > 0; // the command takes effect later in the frame
        return isReceived && !IsActive() ? EStatus::Success : EStatus::Running;
    }
    void Stop() override {
        // An ability that has already ended gets no command. One that is still active when the
        // node stops would otherwise go on without it.
        if (IsActive()) {
            _input.SetInputCommand(_bot.EntityId, EInputCommand::ActiveAbilityDeactivate);
        }
    }

    bool IsActive() const { return IsInState(_entities, _bot, EAbilityState::Active); }

    const core::EntitiesContext& _entities;
    const AiComponent& _bot;
    const AiSettings& _settings;
    players::IPlayerInputHandler& _input;
};

// Starts the ability and succeeds at once, whereas AbilityAction waits for its end. If abilities
// are disabled for bots, IsReady is false too, so this fails with the same warning as for an
// ability that isn't ready.
struct ActivateAbility {
    bool operator()(const core::EntitiesContext& entities, const AiComponent& bot, const AiSettings& settings,
                    players::IPlayerInputHandler& input) const {
        const ActiveAbility* ability = FindSelected(entities, bot);
        if (!ability) {
            return false;
        }
        if (!IsReady(entities, bot, settings)) {
            core::Logger::LogWarning("Ability '{0}' is not ready for activation !", ability->Id);
            return false;
        }
        input.SetInputCommand(bot.EntityId, EInputCommand::UseActiveAbility);
        return true;
    }
};

struct DeactivateAbility {
    bool operator()(const core::EntitiesContext& entities, const AiComponent& bot,
                    players::IPlayerInputHandler& input) const {
        const ActiveAbility* ability = FindSelected(entities, bot);
        if (!ability) {
            return false;
        }
        // This check has to come before the command: interruptible abilities are ended with
        // UseActiveAbility, which is also the command that starts a ready one.
        if (ability->State != EAbilityState::Active) {
            core::Logger::LogWarning("Ability '{0}' is not active !", ability->Id);
            return false;
        }
        // Interruptible abilities end when they are used again.
        input.SetInputCommand(bot.EntityId, ability->IsInterruptable() ? EInputCommand::UseActiveAbility
                                                                       : EInputCommand::ActiveAbilityDeactivate);
        return true;
    }
};

/// Presses the ability's button, whether or not the ability is ready. Fails if abilities are disabled for bots.
struct UseAbility {
    bool operator()(const AiComponent& bot, const AiSettings& settings, players::IPlayerInputHandler& input) const {
        if (settings.AbilitiesForBotsEnabled) {
            input.SetInputCommand(bot.EntityId, players::EInputCommand::UseActiveAbility);
        }
        return settings.AbilitiesForBotsEnabled;
    }
};

// Gives the type in two forms, as text and as an enum value. It succeeds even if the type is None,
// so trees have to look at an output to find out.
struct GetAbilityType {
    Out<std::string> Output;
    Out<EAbilityTypeEnum> OutputEnum;

    bool operator()(const AiComponent& bot, const IAiComponentHelper& bots) const {
        const EAbilityTypeEnum type = bots.GetAbilityType(bot.EntityId);
        Output.Set(type == EAbilityTypeEnum::None ? "" : core::Format("{0}", type));
        OutputEnum.Set(type);
        return true;
    }
};
// Boost.Describe knows only the members listed here, so a new In or Out field must be added to the
// list to be visible through it.
BOOST_DESCRIBE_STRUCT(GetAbilityType, (), (Output, OutputEnum))

struct CheckAbilityType {
    In<std::string> AbilityId;

    // Compares the text of the ability's Id, not the type that GetAbilityType returns. The match
    // must be exact, and a bot without an ability simply gets false.
    bool operator()(const core::EntitiesContext& entities, const AiComponent& bot) const {
        const auto* ability = entities.TryGet<ActiveAbility>(bot.EntityId);
        return ability && ability->Id.ToText() == AbilityId.Get();
    }
};
BOOST_DESCRIBE_STRUCT(CheckAbilityType, (), (AbilityId))

struct IsAbilityActive {
    // Doesn't depend on the settings, so a running ability counts even while abilities are
    // disabled for bots.
    bool operator()(const core::EntitiesContext& entities, const AiComponent& bot) const {
        return IsInState(entities, bot, EAbilityState::Active);
    }
};

// Also false while abilities are disabled for bots, whatever the state of the ability.
struct IsAbilityReadyToActivate {
    bool operator()(const core::EntitiesContext& entities, const AiComponent& bot, const AiSettings& settings) const {
        return IsReady(entities, bot, settings);
    }
};

/// Presses the consumable's button, which can also cancel a use in progress.
struct UseConsumable {
    bool operator()(const AiComponent& bot, players::IPlayerInputHandler& input) const {
        // Succeeds whether or not there is anything to use; CanUseConsumable is the node that
        // checks this.
        input.SetInputCommand(bot.EntityId, EInputCommand::UseConsumable);
        return true;
    }
};

/// Returns the type of consumable as a number: 1 for a grenade, 2 for a battery, 0 for anything else or none.
struct GetConsumableIndex {
    Out<int32_t> Index;

    // Succeeds even for index 0, so trees must compare the index rather than rely on the result.
    bool operator()(const AiComponent& bot, const IAiComponentHelper& bots) const {
        const game::ItemId item = bots.GetConsumable(bot.EntityId);
        Index.Set(item == inventory::ItemsConst::Grenade ? 1 : item == inventory::ItemsConst::Battery ? 2 : 0);
        return true;
    }
};
BOOST_DESCRIBE_STRUCT(GetConsumableIndex, (), (Index))

/// Whether the bot can use its consumable, and using it would have an effect.
struct CanUseConsumable {
    bool operator()(const core::EntitiesContext& entities, const AiComponent& bot,
                    const players::Character& character) const {
        const auto* consumable = entities.TryGet<weapons::Consumable>(bot.EntityId);
        // The order matters: the pointer is checked before it is used, and usefulness is judged
        // only for a consumable that can be used now.
        return consumable && consumable->CanUse() && weapons::IsUseful(*consumable, character);
    }
};

/// Whether the bot is near its own grenade. Trees check this, so that bots don't run into the blast.
struct IsOwnGrenadeNear {
    In<float> Radius;

    bool operator()(core::EntitiesContext& entities, const AiComponent& bot) const {
        const core::Vector3 own = entities.Get<physics::PhysTransform>(bot.EntityId)->Position();
        for (const auto& [id, grenade] : entities.All<weapons::Grenade>()) {
            const auto* transform = entities.TryGet<physics::PhysTransform>(id);
            // Grenades without a transform have no position and are skipped. The limit itself is
            // outside: with a radius of 5, a grenade at 4.9 counts and one at exactly 5 doesn't.
            if (grenade.OwnerId == bot.EntityId && transform && transform->Position().distance(own) < Radius) {
                return true;
            }
        }
        return false;
    }
};
BOOST_DESCRIBE_STRUCT(IsOwnGrenadeNear, (), (Radius))

} // namespace

// The node types are local to this source file, so this function is how they get into a table. A
// new node has to be added to one of these lists.
void AddAbilityTasks(trees::NodeTable& nodes) {
    nodes.Add<AbilityAction, ActivateAbility, DeactivateAbility, UseAbility, GetAbilityType, CheckAbilityType,
              IsAbilityActive, IsAbilityReadyToActivate>();
    nodes.Add<UseConsumable, GetConsumableIndex, CanUseConsumable, IsOwnGrenadeNear>();
}

} // namespace bots

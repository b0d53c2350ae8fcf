/*
 * Lets a tree attack, switch weapons and reload, and ask questions about a bot's weapons.
 * Attacking and switching take time: they send one command to the input handler, then watch the
 * arms until these have left the matching state. The other nodes finish in a single call and
 * return true for success; those with outputs write them only then. Nodes don't remember a weapon
 * between calls, so an answer holds for the moment of the call.
 */
#include "bots/WeaponsState.h"
#include "bots/tasks/BotNodes.h"
#include "inventory/Inventory.h"
#include "inventory/ItemTables.h"
#include "players/input/PlayerInput.h"
#include "trees/NodeTable.h"
#include "weapons/Arms.h"

// Tree nodes for using weapons, and for checking them.

namespace bots {

using players::EInputCommand;
using trees::EStatus;
using trees::In;
using trees::Out;
using weapons::EWeaponRequest;

namespace {

/// Sends one command to the arms, and runs until they have finished it.
class AHandsAction : public core::Extends<trees::AAction> {
protected:
    AHandsAction(const AiComponent& bot, players::IPlayerInputHandler& input, const weapons::IPlayerArmsHelper& arms)
        : _bot(bot), _input(input), _arms(arms) {}

    // Asked once per run, in Start, so a later change of an input has no effect on a command
    // already sent.
    virtual EInputCommand Command() const = 0;
    // Must be true for as long as the arms carry out the command, because the first false after
    // the start ends the action.
    virtual bool IsBusy(const weapons::IPlayerArmsHelper& arms, core::EntityId bot) const = 0;

private:
    EStatus Start() final {
        _input.SetInputCommand(_bot.EntityId, Command());
        return EStatus::Running;
    }
    EStatus Update(float) final {
        // Without this test the first update could find the arms still idle and report success
        // before the command has had any effect. At 0 seconds the action keeps running whatever
        // IsBusy says; at 0.02 seconds IsBusy decides. If idle arms don't act on the command, the
        // action succeeds as well.
        const bool isReceived = Elapsed() > 0; // the arms receive the command later in the frame
        return isReceived && !IsBusy(_arms, _bot.EntityId) ? EStatus::Success : EStatus::Running;
    }

    const AiComponent& _bot;
    players::IPlayerInputHandler& _input;
    const weapons::IPlayerArmsHelper& _arms;
};

class Attack final : public core::Extends<AHandsAction> {
public:
    Attack(const AiComponent& bot, players::IPlayerInputHandler& input, const weapons::IPlayerArmsHelper& arms)
        : Extends(bot, input, arms) {}

    In<bool> quickAttack;

private:
    EInputCommand Command() const override { return quickAttack ? EInputCommand::QuickAttack : EInputCommand::Attack; }
    bool IsBusy(const weapons::IPlayerArmsHelper& arms, core::EntityId bot) const override {
        return arms.IsAttackState(bot);
    }
};
// Describes the input so that it can be found by name. An input or output missing from such a list
// can't be found this way.
BOOST_DESCRIBE_STRUCT(Attack, (), (quickAttack))

class SelectNextWeapon final : public core::Extends<AHandsAction> {
public:
    SelectNextWeapon(const AiComponent& bot, players::IPlayerInputHandler& input,
                     const weapons::IPlayerArmsHelper& arms)
        : Extends(bot, input, arms) {}

private:
    EInputCommand Command() const override { return EInputCommand::ChangeWeapon; }
    bool IsBusy(const weapons::IPlayerArmsHelper& arms, core::EntityId bot) const override {
        return arms.IsWeaponSelectionState(bot);
    }
};

// Succeeds as soon as the command is sent, unlike the two actions above. A tree that has to wait
// for the end of the reload can check IsWeaponReloadingState.
struct Reload {
    bool operator()(const AiComponent& bot, players::IPlayerInputHandler& input) const {
        input.SetInputCommand(bot.EntityId, EInputCommand::Reload);
        return true;
    }
};

/// Returns the minimum and maximum distance at which the weapon in hand is useful, in metres.
struct GetAttackArea {
    Out<float> AttackAreaMin;
    Out<float> AttackAreaMax;
    In<bool> QuickAttack;

    bool operator()(const weapons::Weapon& hands) const {
        const inventory::WeaponInstance* weapon = hands.WeaponInstance.get();
        if (weapon) {
            AttackAreaMin.Set(QuickAttack ? weapon->QuickAttackAreaMin : weapon->AttackAreaMin);
            AttackAreaMax.Set(QuickAttack ? weapon->QuickAttackAreaMax : weapon->AttackAreaMax);
        }
        return weapon;
    }
};
BOOST_DESCRIBE_STRUCT(GetAttackArea, (), (AttackAreaMin, AttackAreaMax, QuickAttack))

/// Base class of tasks about one of the bot's two weapons.
struct WeaponTask {
    In<bool> otherWeapon;

protected:
    /// Returns the weapon that the task is about, or null.
    std::shared_ptr<inventory::WeaponInstance> Find(const AiComponent& bot,
                                                    const weapons::IPlayerWeaponHelper& weapons) const {
        const EWeaponRequest request = otherWeapon ? EWeaponRequest::Other : EWeaponRequest::Current;
        return weapons.GetWeapon(bot.EntityId, request, false);
    }
};
BOOST_DESCRIBE_STRUCT(WeaponTask, (), (otherWeapon))

struct GetWeaponPriority : WeaponTask {
    Out<int32_t> priority;

    bool operator()(const AiComponent& bot, const weapons::IPlayerWeaponHelper& weapons,
                    const inventory::IItemsDatabase& items) const {
        const auto weapon = Find(bot, weapons);
        // Either lookup can come back empty: there may be no weapon, or no item for its id. Both
        // cases fail without writing a priority.
        const inventory::Item* item = weapon ? items.Get(weapon->ItemId) : nullptr;
        if (item) {
            // The qualifier is needed: inside this struct the plain name means the struct itself,
            // not the function.
            priority.Set(bots::GetWeaponPriority(bot, *item));
        }
        return item;
    }
};
BOOST_DESCRIBE_STRUCT(GetWeaponPriority, (WeaponTask), (priority))

struct IsLowAmmoInMagazine : WeaponTask {
    In<float> lowLimit; // percent of a full magazine

    // Multiplying both sides avoids a division. With a limit of 30 and a magazine of 40, 11 rounds
    // give 1100 < 1200 and count as low, while 12 give 1200 < 1200 and don't. No weapon, a melee
    // weapon and a weapon without a magazine are never low.
    bool operator()(const AiComponent& bot, const weapons::IPlayerWeaponHelper& weapons) const {
        const auto weapon = Find(bot, weapons);
        return weapon && weapon->Type != inventory::EWeaponType::Melee && weapon->MagazineMax > 0 &&
               static_cast<float>(weapon->MagazineAmount) * 100 < lowLimit * static_cast<float>(weapon->MagazineMax);
    }
};
BOOST_DESCRIBE_STRUCT(IsLowAmmoInMagazine, (WeaponTask), (lowLimit))

struct HasWeaponAndAmmo {
    In<bool> otherWeapon;

    bool operator()(const AiComponent& bot, const IAiWeaponHelper& weapons) const {
        const WeaponsState state = weapons.GetWeaponsState(bot.EntityId);
        return (otherWeapon ? state.Other : state.Current).HasWeaponWithAmmo();
    }
};
BOOST_DESCRIBE_STRUCT(HasWeaponAndAmmo, (), (otherWeapon))

struct HasAnyWeaponAndAmmo {
    bool operator()(const AiComponent& bot, const IAiWeaponHelper& weapons) const {
        const WeaponsState state = weapons.GetWeaponsState(bot.EntityId);
        return state.Current.HasWeaponWithAmmo() || state.Other.HasWeaponWithAmmo();
    }
};

struct HasAmmoInInventory {
    bool operator()(const AiComponent& bot, const weapons::IPlayerWeaponHelper& weapons) const {
        // Asks about the current weapon alone, so the result says nothing about the other one.
        return weapons.GetTotalAmmoInInventory(bot.EntityId, EWeaponRequest::Current, false) > 0;
    }
};

struct HasAmmoInMagazine {
    bool operator()(const weapons::Weapon& hands) const {
        return inventory::HasAmmoInMagazine(hands.WeaponInstance.get());
    }
};

struct HasAnyWeaponInInventory {
    bool operator()(const inventory::PlayerInventory& inventory) const { return inventory.HasAnyWeapon(); }
};

struct HasWeapon {
    bool operator()(const weapons::Weapon& hands) const { return hands.WeaponInstance != nullptr; }
};

struct IsMeleeWeapon {
    bool operator()(const AiComponent& bot, const weapons::IPlayerWeaponHelper& weapons) const {
        return weapons.IsMeleeWeaponEquipped(bot.EntityId);
    }
};

struct IsQuickAttack {
    // Attack doesn't read this flag; it has its own quickAttack input, so the tree must pass the
    // choice on.
    bool operator()(const AiComponent& bot) const { return bot.IsQuickAttack; }
};

struct IsSingleWeaponFireMode {
    bool operator()(const weapons::Weapon& hands) const {
        return hands.WeaponInstance && hands.WeaponInstance->IsSingleFireMode;
    }
};

struct IsWeaponReloadingState {
    bool operator()(const AiComponent& bot, const weapons::IPlayerArmsHelper& arms) const {
        return arms.IsReloadingState(bot.EntityId);
    }
};

struct IsWeaponSelectionState {
    bool operator()(const AiComponent& bot, const weapons::IPlayerArmsHelper& arms) const {
        return arms.IsWeaponSelectionState(bot.EntityId);
    }
};

} // namespace

void AddAttackTasks(trees::NodeTable& nodes) {
    // The word struct picks the node type, since the bots namespace also has a function named
    // GetWeaponPriority. The node types are local to this file, so a new one has to be added here
    // before trees can use it.
    nodes.Add<Attack, SelectNextWeapon, Reload, GetAttackArea, struct GetWeaponPriority>();
    nodes.Add<IsLowAmmoInMagazine, HasWeaponAndAmmo, HasAnyWeaponAndAmmo, HasAmmoInInventory, HasAmmoInMagazine,
              HasAnyWeaponInInventory, HasWeapon, IsMeleeWeapon, IsQuickAttack, IsSingleWeaponFireMode,
              IsWeaponReloadingState, IsWeaponSelectionState>();
}

} // namespace bots

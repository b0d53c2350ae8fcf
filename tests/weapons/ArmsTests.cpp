/*
 * Checks the state machine that controls a player's hands, and the rules for rounds and reloads.
 * The first test drives the machine directly, one update for each row of a table. Most others go
 * the way a player does: they press commands or fire signals, let frames run, and read the state,
 * the weapon in hand and the signals sent. Switching passes through sheathing and unsheathing, so
 * what counts is often which commands are kept on the way and which are dropped. Gunmen start with
 * Spearhead from slot 1 in their hands and Fx200 in slot 0.
 */
#include "core/random/Random.h"
#include "core/time/TimestampProvider.h"
#include "inventory/ActiveAbilities.h"
#include "inventory/SharedData.h"
#include "players/movement/CharacterContext.h"
#include "weapons/Consumables.h"
#include "weapons/Gunman.h"
#include "weapons/WeaponSignals.h"

namespace weapons {

using namespace inventory::ItemsConst;
using inventory::ItemId;
using inventory::WeaponInstance;
using players::EInputCommand;

TEST(Arms, ChooseTheNextStateFromTheCommandAndTheAmmunition) {
    using S = EArmsState;
    using C = EArmsCommand;
    // Rounds in the magazine, in reserve, and in the magazine of the other weapon.
    struct Rounds {
        int32_t magazine, storage, other;
    };
    // Some allows both shooting and reloading. Reloadable has an empty magazine but a reserve.
    // With Dry only the other weapon has rounds, and with None neither has.
    constexpr Rounds Full{30, 60, 12}, Some{10, 60, 12}, Reloadable{0, 60, 12}, Dry{0, 0, 12}, None{0, 0, 0};
    struct Row {
        S state;
        float pause; // seconds left in this state, if it is timed
        C command;
        Rounds rounds;
        S next;
    };
    // Without rounds, an attack tries the next best thing: reload, then the other weapon, then
    // OutOfAmmo. A quick attack needs no rounds. After a shot the pause blocks the next attack but
    // neither a reload nor putting the weapon away. Rounds found while in OutOfAmmo lead only to
    // Armed, even with an empty magazine; the reload starts from there in a later update.
    const Row rows[] = {
        {S::Armed, 9, C::None, Full, S::Armed},
        {S::Armed, 9, C::None, Reloadable, S::Reloading},
        {S::Armed, 9, C::None, Dry, S::Armed},
        {S::Armed, 9, C::Reload, Some, S::Reloading},
        {S::Armed, 9, C::Reload, Full, S::Armed},
        {S::Armed, 9, C::Attack, Some, S::Attack},
        {S::Armed, 9, C::Attack, Reloadable, S::Reloading},
        {S::Armed, 9, C::Attack, Dry, S::Sheathing}, // switches to the other weapon
        {S::Armed, 9, C::Attack, None, S::OutOfAmmo},
        {S::Armed, 9, C::QuickAttack, None, S::Attack},
        {S::Armed, 9, C::Aim, Full, S::Armed},
        {S::Armed, 9, C::Sheath, Full, S::Sheathing},
        {S::Armed, 9, C::Ability, Full, S::Sheathing},
        {S::Armed, 9, C::UseConsumable, Full, S::Sheathing},

        {S::Attack, 1, C::None, Some, S::Attack}, // the pause after the shot
        {S::Attack, 1, C::Sheath, Some, S::Sheathing},
        {S::Attack, 1, C::Reload, Some, S::Reloading},
        {S::Attack, 0, C::Attack, Some, S::Attack},
        {S::Attack, 0, C::Attack, Reloadable, S::Armed},
        {S::Attack, 0, C::None, Some, S::Armed},
        {S::Attack, 0, C::None, Reloadable, S::Reloading},
        {S::Attack, 0, C::None, None, S::Armed},

        {S::OutOfAmmo, 0, C::None, None, S::OutOfAmmo},
        {S::OutOfAmmo, 0, C::Attack, None, S::OutOfAmmo},
        {S::OutOfAmmo, 0, C::Ability, None, S::Sheathing},
        {S::OutOfAmmo, 0, C::None, Some, S::Armed}, // rounds were added
        {S::OutOfAmmo, 0, C::None, Reloadable, S::Armed},
        {S::OutOfAmmo, 0, C::QuickAttack, None, S::Attack},
        {S::OutOfAmmo, 0, C::Sheath, None, S::Sheathing},

        {S::Unsheathing, 1, C::Attack, Full, S::Unsheathing},
        {S::Unsheathing, 0, C::Attack, Full, S::Armed},
        {S::Unsheathing, 1, C::Sheath, Full, S::Sheathing},
        {S::Unsheathing, 1, C::Ability, Full, S::Sheathing},
        {S::Sheathing, 1, C::Attack, Full, S::Sheathing},
        {S::Sheathing, 0, C::None, Full, S::EmptyHands},
        {S::EmptyHands, 0, C::Attack, Full, S::Unsheathing},
    };
    Gunman player;
    IArmsFsm& fsm = player.Container().Get<IArmsFsm>();
    ArmsContext& arms = player.Context();
    for (const Row& row : rows) {
        // All rows share one player. Full rounds and a switch to Armed remove what the row before
        // has left, so the rows don't depend on their order.
        SetRounds(player.Cell(1), 30, 60);
        fsm.Switch(arms, S::Armed);
        fsm.Switch(arms, row.state);
        // Rounds, pause and command are set after the switches, so that entering the state can't
        // change the values of the row.
        SetRounds(player.Cell(1), row.rounds.magazine, row.rounds.storage);
        SetRounds(player.Cell(0), row.rounds.other, 0);
        arms.Pause = row.pause;
        arms.Command = row.command;
        fsm.Update(arms, Gunman::Step);
        EXPECT_EQ(arms.CurrentState, row.next) << core::Format("{0}, {1} with {2}+{3} rounds", row.state, row.command,
                                                               row.rounds.magazine, row.rounds.storage);
        // An update uses up the command unless it needs free hands. Such a command has to survive
        // until the weapon is put away, or the ability or consumable would be forgotten on the
        // way.
        EXPECT_TRUE(arms.Command == C::None || NeedsFreeHands(arms.Command)) << core::EnumName(arms.Command);
        // A command that was kept must not reach the next row.
        arms.Command = C::None;
    }
}

TEST(Arms, TakeTimeToSwitchWeapons) {
    constexpr float Tolerance = 5 * Gunman::Step; // a frame for each state in between
    Gunman player;
    player.Press(EInputCommand::ChangeWeapon);
    player.Press(EInputCommand::Attack); // ignored while switching weapons
    player.Press(EInputCommand::Aim);
    // A switch takes Holster seconds to put the old weapon away and the same time again to draw
    // the new one. The new weapon is already the one in hand when drawing starts.
    EXPECT_NEAR(player.SecondsUntil(EArmsState::Unsheathing), Gunman::Holster, Tolerance);
    EXPECT_EQ(player.InHand(), Fx200.ToText());
    EXPECT_EQ(player.Held().WeaponSlotIndex, 0);
    player.Press(EInputCommand::QuickAttack); // ignored while switching weapons
    EXPECT_NEAR(player.SecondsUntil(EArmsState::Armed), Gunman::Holster, Tolerance);

    const double now = player.Container().Get<core::ITimeProvider>().Realtime();
    // The damage needs the present time as its timestamp, because only recent damage makes
    // switching faster. Half a second later it still counts.
    player.Container().Get<players::IDamageController>().AddDamage(
        Gunman::Id, {.Dealer = Gunman::TargetId, .Timestamp = now, .Amount = 1});
    player.Wait(0.5f);
    player.Press(EInputCommand::ChangeWeapon);
    EXPECT_NEAR(player.SecondsUntil(EArmsState::Unsheathing), Gunman::Holster / 2, Tolerance)
        << "switching is faster under fire";
    // Long enough to finish the switch and for the damage to be too old to count.
    player.Wait(2);
    player.Press(EInputCommand::ChangeWeapon);
    EXPECT_NEAR(player.SecondsUntil(EArmsState::Unsheathing), Gunman::Holster, Tolerance)
        << "switching takes the normal time again";
}

TEST(Arms, DrawTheWeaponThatWasChosenLast) {
    using enum EInputCommand;
    // Two changes lead back to the first weapon, so an odd number ends with Fx200 and an even one
    // with Spearhead. The last row has one change, followed by commands that must have no effect.
    const struct {
        std::vector<EInputCommand> commands; // pressed one after the other
        ItemId weapon;
        EArmsState state = EArmsState::Armed;
    } rows[] = {{{ChangeWeapon}, Fx200},
                {{ChangeWeapon, ChangeWeapon}, Spearhead},
                {{ChangeWeapon, ChangeWeapon, ChangeWeapon}, Fx200},
                // All but the first are ignored while switching weapons.
                {{ChangeWeapon, QuickAttack, Reload, Aim}, Fx200}};
    // Tries the commands both without a delay between them and while the switch is already
    // running.
    for (const float moment : {0.0f, 0.1f}) {
        for (const auto& row : rows) {
            Gunman player;
            int attacks = 0;
            core::Lifetime lifetime;
            player.Container().Get<players::IPlayerBusSubscriber>().Subscribe<WeaponAttackSignal>(lifetime,
                                                                                                  [&] { ++attacks; });
            // The magazine isn't full, so a reload would be possible and has to be ignored on
            // purpose.
            SetRounds(player.Cell(1), 5, 60);
            for (const EInputCommand command : row.commands) {
                player.Press(command);
                player.Wait(moment, Gunman::Step);
            }
            player.Wait(2, Gunman::Step);
            EXPECT_EQ(player.InHand(), row.weapon.ToText())
                << row.commands.size() << " commands with a delay of " << moment;
            EXPECT_EQ(player.Context().CurrentState, row.state);
            EXPECT_EQ(attacks, 0) << "a dropped melee attack must not happen later";
        }
    }
}

TEST(Arms, RaiseTheFistsAfterThrowingAwayAllWeapons) {
    Gunman player;
    player.DropWeapon(1);
    // Only runs frames until the weapon is being thrown; the time doesn't matter here.
    player.SecondsUntil(EArmsState::Throwing);
    EXPECT_EQ(player.InHand(), "nothing");
    // While the hands are empty, the next weapon is already known, both by id and as the very
    // object in the inventory. A copy would miss later changes to its rounds.
    EXPECT_EQ(player.Held().NextWeaponId, player.Cell(0).TargetInstanceId);
    EXPECT_EQ(player.Held().NextWeaponInstance.get(), &player.Cell(0)) << "other devices need its rounds";
    player.Wait(2);
    EXPECT_EQ(player.InHand(), Fx200.ToText());
    EXPECT_EQ(player.Held().NextWeaponInstance, player.Held().WeaponInstance);
    player.DropWeapon(0);
    player.Wait(2);
    EXPECT_EQ(player.InHand(), "nothing");
    EXPECT_EQ(player.Context().CurrentState, EArmsState::Fists);

    // Commands that need a weapon must not leave the Fists state, nor leave anything behind that
    // happens later.
    for (const auto command : {EInputCommand::Reload, EInputCommand::QuickAttack, EInputCommand::Aim,
                               EInputCommand::Attack, EInputCommand::ChangeWeapon}) {
        player.Press(command);
        player.Wait(0.25f);
        EXPECT_EQ(player.Context().CurrentState, EArmsState::Fists) << core::EnumName(command);
    }
    EXPECT_FALSE(player.Held().WasAiming);
    // Set directly on the context to show that Fists isn't a dead end: Sheath still leads out of
    // it.
    player.Context().Command = EArmsCommand::Sheath;
    player.Frame(Gunman::Step);
    EXPECT_EQ(player.Context().CurrentState, EArmsState::Sheathing);

    // Fist is an item in the inventory, unlike the Fists state, which means that there is no
    // weapon. With the item in hand, an attack works as with other weapons.
    player.Give(Fist);
    player.Wait(2);
    EXPECT_EQ(player.InHand(), Fist.ToText());
    player.Press(EInputCommand::Attack);
    player.Frame(Gunman::Step);
    EXPECT_EQ(player.Context().CurrentState, EArmsState::Attack);
}

TEST(Arms, StartEachLifeWithoutAimingOrReloading) {
    Gunman player;
    // The value sets the wanted state and doesn't toggle it, so repeating 1 or 0 changes nothing.
    for (const int32_t isWanted : {1, 1, 0, 0, 1}) {
        player.Press(EInputCommand::Aim, isWanted);
        player.Frame(Gunman::Step);
        EXPECT_EQ(player.Held().WasAiming, isWanted != 0);
    }
    player.Controller().SetHealth(Gunman::Id, 0);
    player.Wait(1);
    EXPECT_FALSE(player.Held().WasAiming);
    // Pressed while dead. It must not be remembered and start a reload in the next life.
    player.Press(EInputCommand::Reload);
    player.Wait(1);

    player.Enable(Gunman::Id); // without weapons, because the loadout is empty
    player.Wait(2);
    EXPECT_EQ(player.Context().CurrentState, EArmsState::Fists);
    EXPECT_EQ(player.InHand(), "nothing");
}

TEST(Arms, StopAimingDuringAReload) {
    Gunman player;
    std::string received;
    core::Lifetime lifetime;
    auto& bus = player.Container().Get<players::IPlayerBusSubscriber>();
    bus.Subscribe<WeaponAimingSignal>(lifetime,
                                      [&](const auto& signal) { received += signal.IsAiming ? "up " : "down "; });
    bus.Subscribe<WeaponReloadingSignal>(lifetime, [&] { received += "reloading "; });
    bus.Subscribe<WeaponReloadedSignal>(lifetime, [&] { received += "reloaded "; });
    // The single round is fired by the attack below, and the empty magazine then starts the reload
    // by itself.
    SetRounds(player.Cell(1), 1, 10);
    player.Press(EInputCommand::Aim);
    player.Frame(Gunman::Step);
    player.Press(EInputCommand::Attack);
    player.Wait(4);
    // The sights go down before the reload is announced and up again before its end is. The player
    // never released the command, so aiming resumes without another press.
    EXPECT_EQ(received, "up down reloading up reloaded ");
    // The reserve of 10 is less than a full magazine, so all of it is moved.
    EXPECT_EQ(player.Cell(1).MagazineAmount, 10);
    EXPECT_EQ(player.Cell(1).MagazineStorage, 0);
}

TEST(Arms, DrawTheWeaponAgainAfterUsingAnAbilityOrAConsumable) {
    Gunman player;
    // The ability's entry gets 0.75 seconds, the time that the hands stay in the Ability state
    // below. It is found by the id, so the active ability has to use the same one.
    player.Container().Get<inventory::SharedData>().AbilityItemProvider.Items.push_back(
        {{.AbilityId = inventory::AbilityId("Hunt"), .Level = 1}, 0.75f});
    player.Entities().Get<Consumable>(Gunman::Id)->ConsumableId = Battery;
    auto ability = std::make_shared<inventory::ActiveAbility>();
    ability->Id = inventory::AbilityId("Hunt");
    player.Entities().Add(Gunman::Id, ability);
    int draws = 0;
    core::Lifetime lifetime;
    // Counts only the signals in which the old and the new weapon are the same, which means that a
    // weapon was drawn again.
    player.Container().Get<players::IPlayerBusSubscriber>().Subscribe<WeaponChangedSignal>(
        lifetime, [&](const WeaponChangedSignal& signal) { draws += signal.Weapon == signal.PreviousWeapon; });

    player.Bus().Fire(
        inventory::AbilityStateChangedSignal{.OwnerId = Gunman::Id, .State = inventory::EAbilityState::PreActive});
    EXPECT_LT(player.SecondsUntil(EArmsState::Ability), 1);
    EXPECT_NEAR(player.SecondsUntil(EArmsState::EmptyHands), 0.75f, 2 * Gunman::Step);
    EXPECT_LT(player.SecondsUntil(EArmsState::Armed), 1);

    player.Bus().Fire(
        ConsumableStateChangedSignal{.OwnerId = Gunman::Id, .ConsumableState = EConsumableState::PreAction});
    EXPECT_LT(player.SecondsUntil(EArmsState::UseConsumable), 1);
    // Still the one draw from after the ability. Putting the weapon away for the consumable must
    // not count as another.
    EXPECT_EQ(draws, 1);
    // The hands are busy, so the choice can't be carried out yet. It has to be stored and must
    // show up as a selection in progress at once.
    player.Press(EInputCommand::ChangeWeapon);
    player.Frame(Gunman::Step);
    EXPECT_TRUE(player.Arms().IsWeaponSelectionState(Gunman::Id)) << "otherwise bots would keep switching weapons";
    EXPECT_LT(player.SecondsUntil(EArmsState::Armed), 5);
    EXPECT_EQ(player.InHand(), Fx200.ToText()) << "the weapon chosen in the meantime is drawn";
}

TEST(Arms, AcceptOnlyWeaponChangesWhileUsingAConsumable) {
    using enum EInputCommand;
    const struct {
        EInputCommand command;
        ItemId weapon;
    } rows[] = {{ChangeWeapon, Fx200}, {QuickAttack, Spearhead}, {Reload, Spearhead}};
    for (const auto& row : rows) {
        // Covers a command that comes while the weapon is still being put away and one during the
        // use itself.
        for (const EArmsState moment : {EArmsState::Sheathing, EArmsState::UseConsumable}) {
            Gunman player;
            // Leaves room in the magazine, so that a wrongly stored reload could really start.
            SetRounds(player.Cell(1), 5, 60);
            player.Entities().Get<Consumable>(Gunman::Id)->ConsumableId = Battery;
            player.Bus().Fire(
                ConsumableStateChangedSignal{.OwnerId = Gunman::Id, .ConsumableState = EConsumableState::PreAction});
            player.SecondsUntil(moment);
            player.Press(row.command);
            EXPECT_LT(player.SecondsUntil(EArmsState::UseConsumable), 1) << "the consumable is used regardless";
            EXPECT_LT(player.SecondsUntil(EArmsState::Armed), 5);
            // Two more frames give a stored attack or reload the chance to start, which would
            // change the state from Armed.
            player.Wait(2 * Gunman::Step, Gunman::Step);
            EXPECT_EQ(player.Context().CurrentState, EArmsState::Armed) << core::EnumName(row.command);
            EXPECT_EQ(player.InHand(), row.weapon.ToText());
        }
    }
}

TEST(Arms, HoldOnlyWeaponsFromTheInventoryAfterRandomCommands) {
    using enum EInputCommand;
    constexpr EInputCommand Commands[] = {Attack, Aim, Reload, QuickAttack, ChangeWeapon};
    Gunman player;
    // The ability signal below needs an active ability on the player, even one without an id.
    player.Entities().Add(Gunman::Id, std::make_shared<inventory::ActiveAbility>());
    // The fixed seed makes a failure repeatable.
    core::Random random(7);
    for (int round = 0; round < 100; ++round) {
        for (int i = 0; i < 10; ++i) {
            // Choices from 0 to 4 reach the default branch and index the five commands, so a new
            // command also needs the numbers of the cases to move. Waiting has three numbers, so
            // that some switches get further before the next disturbance.
            switch (const int choice = random.Next(0, 12)) {
            case 5:
            case 6:
                player.DropWeapon(choice - 5);
                break;
            case 7:
                player.Give(Katana);
                break;
            case 8:
                player.Bus().Fire(inventory::AbilityStateChangedSignal{.OwnerId = Gunman::Id,
                                                                       .State = inventory::EAbilityState::PreActive});
                break;
            case 9:
            case 10:
            case 11:
                player.Wait(0.25f, Gunman::Step);
                break;
            default:
                player.Press(Commands[choice]);
            }
        }
        // Lets throws, switches and abilities finish, because the rules below hold only for hands
        // at rest.
        player.Wait(4);
        const auto& inventory = *player.Entities().Get<inventory::PlayerInventory>(Gunman::Id);
        const auto& weapon = player.Held().WeaponInstance;
        // A weapon is held exactly if the inventory has one, it is one of those in the inventory,
        // and Fists is the state exactly if nothing is held. The test stops at the first broken
        // round, as later rounds would start from a broken state.
        ASSERT_EQ(weapon != nullptr, inventory.HasAnyWeapon()) << "round " << round;
        ASSERT_TRUE(!weapon || inventory.HasWeapon(weapon->TargetInstanceId)) << "round " << round;
        ASSERT_EQ(player.Context().CurrentState == EArmsState::Fists, !weapon) << "round " << round;
    }
}

TEST(Arms, StopIfThePlayerIsRemovedDuringAnAttack) {
    Gunman player;
    core::Lifetime lifetime;
    // Removes the player while their attack is still being handled. The code that sent the signal
    // must not go on with their context afterwards, so no bullet may appear.
    player.Container().Get<players::IPlayerBusSubscriber>().Subscribe<WeaponStartAttackSignal>(
        lifetime, [&] { player.Container().Get<players::IPlayersManager>().Remove(Gunman::Id); });
    player.Press(EInputCommand::Attack);
    player.Frame(Gunman::Step);
    EXPECT_FALSE(player.Entities().Has<ArmsContext>(Gunman::Id));
    EXPECT_EQ(player.Entities().Count<Bullet>(), 0u);
}

TEST(Ammunition, StaysWithinItsLimitsWhenAddedOrReloaded) {
    Gunman player;
    auto& helper = player.Container().Get<IPlayerWeaponHelper>();
    WeaponInstance& rifle = player.Cell(1);
    SetRounds(rifle, 5, 190);
    // Returns the rounds that were really added, not those asked for. The limit is 200, so 190
    // takes 10 more, and the next call adds nothing. Taking away 500 stops at zero and returns
    // -200.
    EXPECT_EQ(helper.TryAddAmmoInStorage(Gunman::Id, EWeaponRequest::Current, 30, false), 10);
    EXPECT_EQ(helper.TryAddAmmoInStorage(Gunman::Id, EWeaponRequest::Current, 30, false), 0);
    EXPECT_EQ(helper.TryAddAmmoInStorage(Gunman::Id, EWeaponRequest::Current, -500, false), -200);
    // There is room in the magazine, but the reserve is now empty.
    EXPECT_FALSE(helper.CanReload(rifle));

    SetRounds(rifle, rifle.MagazineMax, 10);
    EXPECT_FALSE(helper.CanReloadInHand(player.Held()));
    // The magazine still looks full, but an attack that hasn't been reported yet counts as a round
    // that is gone, so a reload is allowed.
    player.Held().UnreportedAttacks = 1;
    EXPECT_TRUE(helper.CanReloadInHand(player.Held()));
    player.Held().UnreportedAttacks = 0;

    SetRounds(rifle, 5, 10);
    // Moves at most what the reserve holds: 5 + 10 = 15, even though a full magazine was asked
    // for.
    helper.Reload(rifle, rifle.MagazineMax);
    EXPECT_EQ(rifle.MagazineAmount, 15);
    EXPECT_EQ(rifle.MagazineStorage, 0);

    const auto weapons = helper.TryGetWeapons(Gunman::Id, false);
    ASSERT_TRUE(weapons);
    // Current is the weapon in hand, whatever its slot. Both pointers lead to the inventory's own
    // objects, so changes through them are real.
    EXPECT_EQ(weapons->Current.get(), &player.Cell(1));
    EXPECT_EQ(weapons->Other.get(), &player.Cell(0));
    player.DropWeapon(0);
    const auto left = helper.TryGetWeapons(Gunman::Id, false);
    ASSERT_TRUE(left) << "the remaining weapon is found if the first slot is empty";
    EXPECT_EQ(left->Current.get(), &player.Cell(1));
    EXPECT_FALSE(left->Other);

    const auto& converter = player.Container().Get<IUniversalAmmunitionConverter>();
    // An unknown weapon leaves the amount as it is, so callers needn't check the id first. For a
    // known one the result can be larger than the amount given.
    EXPECT_EQ(converter.ConvertAmmoForWeapon(ItemId("Weapon.Unknown"), 7), 7);
    EXPECT_EQ(converter.ConvertAmmoForWeapon(Fist, 7), 10);
}

} // namespace weapons

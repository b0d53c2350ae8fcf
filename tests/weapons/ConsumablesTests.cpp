/*
 * Presses the consumable key as a player would and checks when the item takes effect, when it is
 * counted as used and what blocks another use. `User` shortens the database timings before the
 * item is selected, so the waits in the tests are chosen to fall just before or after those times.
 * Using an item has a lead time, a moment when the quantity drops, and then a cooldown; death can
 * interrupt any of them.
 */
#include "weapons/Consumables.h"

#include "players/movement/PlayerRigidbody.h"
#include "weapons/Grenades.h"
#include "weapons/Gunman.h"

namespace weapons {

namespace Items = inventory::ItemsConst;
using players::EInputCommand;

namespace {

/// A player who has brought a consumable, with no other player nearby.
struct User : Gunman {
    // The state time is the sum of the two action times: 0.3 + 0.5 = 0.8 seconds for a grenade and
    // 0.5 + 1.5 = 2 for the rest. The waits in the tests depend on these numbers, so change them
    // together.
    User(const inventory::ItemId& item, int32_t count) : Gunman({.Armour = 50}) {
        for (inventory::ConsumableItem& row : Container().Get<inventory::InventoryDatabase>().Consumables) {
            const bool isGrenade = row.ParentId == Items::Grenade;
            row.UsesInLife = isGrenade ? 2 : 1;
            row.Cooldown = isGrenade ? 10 : 20;
            row.FsmStateTime = isGrenade ? 0.8f : 2;
            row.PreActionTime = isGrenade ? 0.3f : 0.5f;
            row.PostActionTime = isGrenade ? 0.5f : 1.5f;
        }
        Put(TargetId, {0, 0, -100});
        Container().Get<players::IPlayersInfoDatabase>().Add(
            Id, {.Id = Id, .LoadoutInfo = {.ConsumableId = item, .ConsumableCount = count}});
        // The rows and the loadout must be in place before `Select`, and the old component is
        // dropped first so that `Carried()` doesn't read stale data.
        Entities().Remove<Consumable>(Id);
        Container().Get<IConsumableLoadoutApplicator>().Select(*Entities().Get<players::Player>(Id));
        Frame(Step);
    }

    void Use() { Press(EInputCommand::UseConsumable); }
    void Die() {
        Controller().SetHealth(Id, 0);
        Frame(Step);
    }
    Consumable& Carried() { return *Entities().Get<Consumable>(Id); }
    // True only while the grenade exists, so it turns false again after the explosion.
    bool HasThrown() { return Entities().TryGetSingleValue<Grenade>() != nullptr; }
};

} // namespace

TEST(Consumables, AreLimitedPerLifeAndPerMatch) {
    User player(Items::Grenade, 3);
    player.Use();
    player.Wait(0.25f, User::Step);
    EXPECT_FALSE(player.HasThrown());
    // Now 0.375 seconds have passed, which is more than the lead of 0.3. The quantity drops later,
    // once the 0.8 seconds of the whole action are over.
    player.Wait(0.125f, User::Step);
    EXPECT_TRUE(player.HasThrown());
    EXPECT_EQ(player.Carried().Quantity, 3);
    player.Wait(0.5f, User::Step);
    EXPECT_EQ(player.Carried().Quantity, 2);
    player.Wait(9, User::Step);
    EXPECT_FALSE(player.HasThrown());
    // About 9.9 seconds after the first use, so the press is refused. Waiting 0.5 seconds is
    // enough to see a throw, which would come after 0.3.
    player.Use();
    player.Wait(0.5f, User::Step);
    EXPECT_FALSE(player.HasThrown()) << "the cooldown takes ten seconds";

    player.Wait(1, User::Step);
    player.Use();
    player.Wait(12, User::Step);
    EXPECT_EQ(player.Carried().Quantity, 1);
    player.Use();
    player.Wait(0.5f, User::Step);
    EXPECT_FALSE(player.HasThrown()) << "only two can be used per life";

    player.Die();
    player.Enable(User::Id);
    player.Wait(3, User::Step);
    player.Use();
    // Longer than the action and cooldown together (10.8 seconds), so `CanUse()` is false because
    // all three grenades are gone.
    player.Wait(12, User::Step);
    EXPECT_EQ(player.Carried().UsedCount, 3);
    EXPECT_FALSE(player.Carried().CanUse());
}

TEST(Consumables, BatteriesFillTheArmourUnlessCancelled) {
    User player(Items::Battery, 2);
    const float& armour = player.Dealer().Armor;
    player.Use();
    player.Wait(0.5f, User::Step);
    EXPECT_TRUE(player.Carried().CanUse()) << "a battery isn't used if the armour is full";

    player.Controller().SetArmor(User::Id, 10);
    player.Use();
    EXPECT_LT(player.SecondsUntil(EArmsState::UseConsumable), 1);
    player.Wait(0.25f, User::Step);
    // The second press comes within the lead of 0.5 seconds and cancels the use.
    player.Use();
    EXPECT_NEAR(player.SecondsUntil(EArmsState::EmptyHands), 0.2f, 2 * User::Step);
    player.Wait(3, User::Step);
    EXPECT_EQ(armour, 10);
    EXPECT_EQ(player.Carried().Quantity, 2);

    // Works although a battery has one use per life and a cooldown of 20 seconds, because the
    // cancelled attempt counted towards neither.
    player.Use();
    // The armour is filled at the end of the two seconds, not after the lead: it is still 10 after
    // 1.75 seconds and 50 after 2.125.
    player.Wait(1.75f, User::Step);
    EXPECT_EQ(armour, 10);
    player.Wait(0.375f, User::Step);
    EXPECT_EQ(armour, 50);
    EXPECT_EQ(player.Carried().Quantity, 1);
    player.Use();
    player.Frame(User::Step);
    EXPECT_EQ(player.Carried().UseState, EConsumableState::Cooldown);
}

TEST(Consumables, AreNotUsedUpIfThePlayerDiesTooSoon) {
    struct Row {
        inventory::ItemId item;
        float seconds; // between pressing the key and death
        int32_t left;  // how many of the three items are left
    };
    // A grenade counts as used once it has been thrown, even if death at 0.5 seconds comes before
    // the regular deduction at 0.8. A battery is kept until its two seconds are over. A missing or
    // unknown item gives a quantity of zero whatever count was brought.
    for (const Row& row : {Row{Items::Grenade, 0.125f, 3}, Row{Items::Grenade, 0.5f, 2}, Row{Items::Grenade, 2, 2},
                           Row{Items::Battery, 1, 3}, Row{Items::Battery, 3, 2}, Row{{}, 0.5f, 0},
                           Row{inventory::ItemId("Consumable.Unknown"), 0.5f, 0}}) {
        User player(row.item, 3);
        // With full armour the battery would be refused and its rows would prove nothing.
        player.Controller().SetArmor(User::Id, 0);
        player.Use();
        player.Wait(row.seconds, User::Step);
        player.Die();
        EXPECT_EQ(player.Carried().Quantity, row.left) << row.item.ToText() << " after " << row.seconds;
        EXPECT_EQ(player.Carried().UseState, EConsumableState::Ready);
        player.Use();
        player.Wait(1, User::Step);
        EXPECT_EQ(player.Carried().UseState, EConsumableState::Ready) << "dead players can't use consumables";
    }
}

} // namespace weapons

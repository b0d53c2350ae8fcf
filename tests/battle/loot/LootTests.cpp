/*
 * Checks loot on the ground, from its models and light beams to the offer to take a weapon, and
 * the power by which weapons are compared. A shared fixture puts the local player at a fixed spot,
 * and after each drop the match plays for a tenth of a second, so that the views have reacted
 * before a test reads them. Distance from that spot matters throughout: weapons about a metre away
 * are offered, and the nearest one wins.
 */
#include "battle/ReadMatch.h"

#include "battle/hud/panels/LootPopUp.h"
#include "battle/loot/LootHighlights.h"
#include "battle/loot/LootViews.h"
#include "core/ids/IdGenerator.h"
#include "inventory/Inventory.h"
#include "inventory/ItemsConst.h"
#include "match/states/GameplayStates.h"
#include "physics/PhysTransform.h"
#include "shell/resources/Pools.h"
#include "weapons/Weapons.h"

#include <gtest/gtest.h>

namespace battle {

namespace {

// Passed wherever a power or damage is computed, so that the expected numbers are those of weapons
// without attachments.
const std::vector<inventory::AttachmentId> Unfitted;

struct LootMatch : ReadMatch {
    LootMatch() {
        // The seed is set before the first second of play, so that random choices from here on
        // repeat in each run.
        core::SeedProcess(1);
        Play(1);
        Place(self, {22, 0, -35});
        Play(0.1);
    }

    // Returns the new id, so that a test can look the loot up or destroy it later. Each call also
    // moves the match on by 0.1 seconds.
    core::EntityId Drop(const inventory::ItemId& item, const core::Vector3& position) {
        const core::EntityId loot = Get<core::IIdGenerator>().GetEntityId();
        Get<inventory::IItemLootSpawner>().Spawn(loot, item, position, {}, false);
        Play(0.1);
        return loot;
    }
    // Counts the views whether or not they shine; IsOn tells that.
    size_t Beams() { return host.Tree().Find("LootHighlights")->FindAllInChildren<HighlightEffectView>().size(); }
    // The panel must exist below the canvas even while nothing is offered; whether there is an
    // offer is read from its take control. Null therefore means that no loot can be taken right
    // now.
    const LootPopUpPanelView* PopUp() {
        const auto* view = host.Tree().Find("Canvas")->FindInChildren<LootPopUpPanelView>();
        return view->take.IsRunning() ? view : nullptr;
    }
};

} // namespace

TEST(Loot, UsesPreloadedModels) {
    using namespace inventory::ItemsConst;
    LootMatch shown;
    std::vector<std::string> made;
    core::Lifetime lifetime;
    // The subscription starts after the fixture has played the match for a second, so models made
    // while loading don't count. A single name recorded during the drops means that a model wasn't
    // ready in the pool.
    shown.Get<shell::ITemplatesPool>().OnTemplateInstantiate.Subscribe(
        lifetime, [&](const std::string& name) { made.push_back(name); });
    for (const inventory::ItemId& item : {Strip, Spearhead, HealthDrop}) {
        shown.Drop(item, {22, 0, -20});
    }
    EXPECT_EQ(made, std::vector<std::string>());
}

TEST(LootHighlights, AppearOnlyOnNearbyWeapons) {
    using namespace inventory::ItemsConst;
    LootMatch shown;
    // The scene may hold loot of its own, so the checks below compare with these counts and not
    // with zero.
    const size_t before = shown.Beams();
    auto& parent = shown.Get<core::SceneObjectParentStorage>().GetParent(LootViews::ItemLootsParentName);
    const size_t models = parent.Children().size();
    const core::EntityId weapon = shown.Drop(Strip, {22, 0, -20});
    // This drop is nearer than the weapon, 12 metres against 15. It adds a model but no beam, so
    // it is the kind of item that decides.
    shown.Drop(HealthDrop, {22, 0, -23});
    EXPECT_EQ(shown.Beams(), before + 1);
    EXPECT_EQ(parent.Children().size(), models + 2);

    const auto* beam = shown.host.Tree().Find("LootHighlights")->FindAllInChildren<HighlightEffectView>().back();
    EXPECT_TRUE(beam->IsOn());
    // The distance to the weapon grows from 15 to about 45 metres. The beam's view stays and is
    // switched off; it goes away once the loot is destroyed.
    shown.Place(shown.self, {-20, 0, -35});
    shown.Play(0.05);
    EXPECT_FALSE(beam->IsOn());

    shown.Get<inventory::IItemLootSpawner>().Destroy(weapon);
    shown.Play(0.1);
    EXPECT_EQ(shown.Beams(), before);
}

TEST(Loot, IsComparedWithTheHeldWeapon) {
    using namespace inventory::ItemsConst;
    LootMatch shown;
    EXPECT_FALSE(shown.PopUp());
    const auto& power = shown.Get<weapons::IWeaponPowerCalculator>();
    const core::EntityId knife = shown.Drop(CombatKnife, {22, 0, -33.8f});
    ASSERT_TRUE(shown.PopUp());
    EXPECT_EQ(shown.PopUp()->lootName.Get(), "Combat Knife");
    // At 1.1 metres, this weapon is nearer than the knife at 1.2 metres and takes over the offer.
    shown.Drop(HeavyRain, {22, 0, -33.9f});
    EXPECT_EQ(shown.PopUp()->lootName.Get(), "Heavy Rain");
    const std::string withKey = shown.PopUp()->hint.Get();
    shown.host.Input().SetPointer(platform::PointerChange::Kind::Down, {0, {640, 100}});
    shown.Play(0.1);
    EXPECT_NE(shown.PopUp()->hint.Get(), withKey) << "touch input has no key to show";
    EXPECT_EQ(shown.PopUp()->weaponPower.number.text.Get(), std::to_string(power.GetPower(HeavyRain, 0, Unfitted)));
    const inventory::ItemId own = shown.Of<weapons::Weapon>(shown.self).WeaponId;
    EXPECT_EQ(shown.PopUp()->weaponPower.arrowBetter.Object().IsActive(),
              power.GetPower(HeavyRain, 0, Unfitted) > power.GetPower(own, 0, Unfitted));
    EXPECT_EQ(shown.PopUp()->weaponDamage.number.text.Get(), std::to_string(power.GetDamage(HeavyRain, 0, Unfitted)));
    EXPECT_EQ(shown.PopUp()->hint.Get(), "Pick up") << "weapons of different types aren't called stronger or weaker";
    const core::EntityId better = shown.Get<core::IIdGenerator>().GetEntityId();
    // This is the player's own weapon again with three upgrades, so the types match and the hint
    // may call it stronger. At 0.1 metres it is the nearest loot.
    shown.Get<inventory::IItemLootSpawner>().SpawnWeaponLoot(better, own, {22, 0, -34.9f}, {.UpgradeLevel = 3}, {},
                                                             false);
    shown.Play(0.1);
    EXPECT_EQ(shown.PopUp()->hint.Get(), "Stronger than yours");
    // Otherwise it would remain the nearest loot and stay on offer in the steps below.
    shown.Get<inventory::IItemLootSpawner>().Destroy(better);

    // Drop both weapons, so that the weapon on the ground is compared with bare hands.
    for (int weapons = 0; weapons < 2; ++weapons) {
        shown.Get<inventory::IWeaponHandling>().DropWeapon(shown.self);
        // Two seconds let one drop finish before the next begins.
        shown.Play(2);
    }
    ASSERT_FALSE(shown.Of<weapons::Weapon>(shown.self).WeaponInstance);
    EXPECT_TRUE(shown.PopUp()->weaponPower.arrowBetter.Object().IsActive());

    shown.Get<PlayerControls>().Aim();
    shown.Play(0.1);
    EXPECT_FALSE(shown.PopUp()) << "aiming hides the offer";
    // The ids are collected first, because destroying loot inside the loop would change the
    // collection that it walks through.
    std::vector<core::EntityId> others;
    for (const auto [id, loot] : shown.Get<core::EntitiesContext>().All<inventory::ItemLoot>()) {
        if (id != knife) {
            others.push_back(id);
        }
    }
    for (const core::EntityId id : others) {
        shown.Get<inventory::IItemLootSpawner>().Destroy(id);
    }
    shown.Play(0.1);
    // Aim isn't called again before this check; what has changed is the nearest weapon, which is
    // now the knife.
    ASSERT_TRUE(shown.PopUp()) << "another weapon is the closest now";
    int32_t wishes = 0;
    core::Lifetime counting;
    shown.Get<PlayerControls>().LootPickUp.Subscribe(counting, [&](core::EntityId) { ++wishes; });
    // No time passes between the two clicks, so the second one comes before the match could have
    // removed the loot.
    shown.PopUp()->take.OnClick();
    shown.PopUp()->take.OnClick();
    EXPECT_EQ(wishes, 1) << "a double click counts once";

    shown.Get<match::IGameplayFsm>().Switch(match::EGameplayState::GameOver);
    // At 1.1 metres, this weapon would be offered if the match were still running.
    shown.Drop(Strip, {22, 0, -33.9f});
    EXPECT_FALSE(shown.PopUp()) << "nothing can be picked up after the match";
}

TEST(Loot, IsPickedUpOnceBusyHandsAreFree) {
    using namespace inventory::ItemsConst;
    // Runs all four combinations: reloading or changing weapons, and staying or walking away.
    for (const auto busy : {&PlayerControls::Reload, &PlayerControls::ChangeWeapon}) {
        for (const bool walksAway : {false, true}) {
            LootMatch shown;
            auto& controls = shown.Get<PlayerControls>();
            const auto gun = shown.Of<weapons::Weapon>(shown.self).WeaponInstance;
            // A magazine that is nearly empty gives the reload something to do.
            gun->MagazineAmount = 1;
            const core::EntityId loot = shown.Drop(Strip, {22, 0, -34});
            (controls.*busy)();
            shown.Play(0.1);
            shown.Get<UiControls>().TakeOfferedWeapon();
            shown.Play(0.1);
            // The wish to take the loot is 0.1 seconds old and the hands are still busy, so the
            // loot has to wait on the ground.
            EXPECT_TRUE(shown.Get<core::EntitiesContext>().Has<inventory::ItemLoot>(loot));
            if (walksAway) {
                // Walking from 1 to 4 metres away must cancel the wish. The player then returns,
                // so that the distance can't be what keeps the loot on the ground in the end.
                shown.Place(shown.self, {22, 0, -38});
                shown.Play(0.1);
                shown.Place(shown.self, {22, 0, -35});
            }
            shown.Play(4);
            // After four seconds the hands are free: the loot is gone if the player has stayed,
            // and still there if the wish was cancelled.
            EXPECT_EQ(shown.Get<core::EntitiesContext>().Has<inventory::ItemLoot>(loot), walksAway);
        }
    }
}

TEST(Loot, IsKeptIfThePlayerPressesTheKeyTwice) {
    using namespace inventory::ItemsConst;
    for (const double pause : {0.05, 0.15, 0.25}) {
        LootMatch shown;
        shown.Drop(Strip, {22, 0, -34});
        // The first press swaps the weapons and leaves the old one within reach, so a second press
        // could swap them straight back. The pauses put that second press at different moments of
        // the swap.
        for (int presses = 0; presses < 2; ++presses) {
            shown.Get<UiControls>().TakeOfferedWeapon();
            shown.Play(pause);
        }
        shown.Play(2);
        // Looks the weapon up at each call, because the held instance changes with each swap.
        const auto held = [&] { return shown.Of<weapons::Weapon>(shown.self).WeaponInstance->ItemId; };
        EXPECT_EQ(held(), Strip) << "pressed again after " << pause << " s";
        shown.Get<UiControls>().TakeOfferedWeapon();
        shown.Play(2);
        EXPECT_EQ(held(), Spearhead) << "players can still change their mind";
    }
}

TEST(WeaponPower, IsLowestForCommonWeaponsOfTheSameType) {
    constexpr int32_t DroppedLevel = 1; // of common weapons that bots drop
    LootMatch shown;
    const auto& power = shown.Get<weapons::IWeaponPowerCalculator>();
    const std::vector<inventory::WeaponItem>& weapons = shown.Get<inventory::InventoryDatabase>().Weapons;
    for (const inventory::WeaponItem& common : weapons) {
        for (const inventory::WeaponItem& rarer : weapons) {
            // Rarities are compared by their order. A common weapon with one upgrade must still be
            // weaker than a rarer one of its type without upgrades.
            if (common.Rarity == inventory::ERarity::Common && rarer.Rarity > common.Rarity &&
                rarer.Type == common.Type) {
                EXPECT_GT(power.GetPower(rarer.ParentId, 0, Unfitted),
                          power.GetPower(common.ParentId, DroppedLevel, Unfitted))
                    << rarer.ParentId.ToText();
            }
        }
    }
}

TEST(WeaponPower, DependsOnDamageAndUpgrades) {
    using namespace inventory::ItemsConst;
    LootMatch shown;
    const auto& power = shown.Get<weapons::IWeaponPowerCalculator>();
    const auto* rifle = shown.Get<inventory::IWeaponItemsDatabase>().TryGet(Spearhead);
    // Dividing by 60 turns shots per minute into shots per second. With a damage of 20, a rate of
    // 600 and one bullet per shot, the power would be 20 * 600 * 1 / 60 * 3.5 = 700. The tolerance
    // of 1 leaves room for rounding.
    EXPECT_NEAR(power.GetPower(Spearhead, 0, Unfitted),
                rifle->Damage * rifle->FireRate * rifle->BulletsInSpread / 60 * 3.5f, 1);
    EXPECT_GT(power.GetPower(Spearhead, 3, Unfitted), power.GetPower(Spearhead, 0, Unfitted));
    EXPECT_EQ(power.GetPower(inventory::ItemId("Weapon.None"), 0, Unfitted), 0);
}

} // namespace battle

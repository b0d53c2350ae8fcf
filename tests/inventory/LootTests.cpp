/*
 * Plays short matches with one player and checks which loot lies on the ground, who may take it
 * and what a death leaves behind. Loot is an entity with an ItemLoot component, so a pickup or a
 * removal shows as the component being gone. Most steps only take effect once time is played,
 * which is why the helpers that act on the match also advance it. Key drops are checked directly
 * on their calculator, without a match.
 */
#include "core/LogCapture.h"
#include "core/ids/IdGenerator.h"
#include "core/math/LayerMaskApi.h"
#include "inventory/Inventory.h"
#include "inventory/ItemsConst.h"
#include "inventory/loot/DeathLoot.h"
#include "players/MovementMatch.h"
#include "players/damage/DamageServices.h"
#include "weapons/Arms.h"
#include "weapons/Consumables.h"

#include <gmock/gmock.h>

namespace inventory {

using namespace ItemsConst;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

/// A player without weapons, on open ground on the Arena map. Tests can place loot there.
struct Finder : players::MovementMatch {
    Finder() { Place(Start, 0); }

    static constexpr float Ahead = 2; // metres from the player to the loot
    inline static const core::Vector3 Start{-20, 0, -33};

    // The loot has no owner. The dropped flag matters for its lifetime: loot that is merely placed
    // stays, while dropped weapons are removed after a while.
    core::EntityId Lay(const ItemId& item, const core::Vector3& position = Start + core::Vector3(0, 0, Ahead),
                       bool dropped = false) {
        const core::EntityId loot = Get<core::IIdGenerator>().GetEntityId();
        Get<IItemLootSpawner>().Spawn(loot, item, position, {}, dropped);
        return loot;
    }
    bool Lies(core::EntityId loot) { return Entities().Has<ItemLoot>(loot); }
    /// Returns the items on the ground, in the order they were placed, as long as none has been picked up.
    std::vector<std::string> OnGround() {
        std::vector<std::string> items;
        for (const ItemLoot& loot : Entities().Values<ItemLoot>()) {
            items.push_back(loot.ItemId.ToText());
        }
        return items;
    }
    // Starts from the same spot each time, so repeated calls cover the same stretch. The assertion
    // proves that the player really passed the loot, so that loot still lying there was refused
    // and not just missed. On failure it leaves only this helper, and the test goes on.
    void WalkAhead() {
        Place(Start, 0);
        Play(0.8f, {0, 1});
        ASSERT_GT(Position().z(), Start.z() + Ahead);
    }
    // Requests the loot by its id instead of walking over it. This also works for players whose
    // slots are full, who then swap their weapon.
    void Take(core::EntityId loot) {
        Input().SetInputCommand(id, players::EInputCommand::LootPickUp, loot.Value);
        Play(frame);
    }
    void Give(const ItemId& item) {
        Get<IInventoryGiveController>().TryGive(id, item, 1);
        Play(2); // until the new item is in hand
    }

    // The bot stands ten metres to the side, away from the loot laid ahead of the player.
    core::EntityId Join(int32_t number) {
        const core::EntityId other = Get<players::IPlayersSpawner>().Spawn(
            {.Id = number, .Type = players::EPlayerType::Bot, .Team = game::EPlayerTeam::Bravo, .Skin = "Player"},
            Start + core::Vector3(10, 0, 0), {});
        Play(0.1f);
        return other;
    }
    // The killer may be empty or have left the match; only its id goes into the damage. The
    // assertion makes sure that the death has happened before a test looks at the loot.
    void Kill(core::EntityId victim, core::EntityId killer, EDamageType type) {
        Get<players::IDamageController>().AddDamage(victim, {.Dealer = killer, .DamageType = type, .Amount = 1000});
        Play(0.05f);
        ASSERT_TRUE(IsDead(players::GetCharacter(Entities(), victim)));
    }

    // Returns the live weapon, so tests can change its state through the reference. It needs a
    // weapon in hand: after a pickup, play some time first.
    WeaponInstance& InHand() { return *Entities().Get<weapons::Weapon>(id)->WeaponInstance; }
    core::EntitiesContext& Entities() { return Get<core::EntitiesContext>(); }
};

} // namespace

TEST(Loot, IsPickedUpByWalkingOverIt) {
    Finder finder;
    const core::EntityId rifle = finder.Lay(Spearhead);
    finder.WalkAhead();
    EXPECT_FALSE(finder.Lies(rifle)) << "players without a weapon pick one up";
    // The loot disappears at once, but the weapon takes a while to come into the player's hands.
    finder.Play(2);
    EXPECT_EQ(finder.InHand().ItemId, Spearhead);
    EXPECT_EQ(finder.InHand().MagazineAmount, 15) << "half a magazine of 30";
    EXPECT_EQ(finder.InHand().MagazineStorage, 60);
    EXPECT_EQ(finder.InHand().MagazineMax, 30);

    const core::EntityId health = finder.Lay(HealthDrop);
    finder.Lay(Strip);
    finder.Lay(BronzeKeyItemId);
    finder.Lay(UniversalAmmunition);
    finder.WalkAhead();
    EXPECT_THAT(finder.OnGround(), testing::UnorderedElementsAre("Consumable.HealthDrop", "Weapon.Strip"))
        << "players don't pick up health when healthy, or weapons when armed";
    // The health drop from before is still there, so only the lower health can make the next walk
    // pick it up.
    finder.Get<players::ICharacterController>().SetHealth(finder.id, 50);
    finder.WalkAhead();
    EXPECT_FALSE(finder.Lies(health));

    const core::EntityId underfoot = finder.Lay(HealthDrop, Finder::Start);
    // Health must be full before the player is put on the loot, or they would count as wounded and
    // could take it straight away.
    finder.Get<players::ICharacterController>().SetHealth(finder.id, 100);
    finder.Place(Finder::Start, 0);
    EXPECT_TRUE(finder.Lies(underfoot));
    finder.Get<players::ICharacterController>().SetHealth(finder.id, 50);
    // The player doesn't move here, so becoming wounded while standing on the loot has to be
    // enough.
    finder.Play(0.1f);
    EXPECT_FALSE(finder.Lies(underfoot)) << "a wounded player picks up the health they stand on";
}

TEST(Loot, IsPickedUpByItsOwnerOnlyAfterTheyStepAway) {
    Finder finder;
    finder.Give(Spearhead);
    finder.Get<IInventoryWeaponHelper>().RemoveWeaponFromCell(finder.id, 0);
    // The player is unarmed now and would pick up any other weapon, but their own stays at their
    // feet for three seconds.
    finder.Play(3);
    EXPECT_THAT(finder.OnGround(), ElementsAre("Weapon.Spearhead"));
    // Moves the player off the weapon, then lets them walk back over it.
    finder.Place(Finder::Start - core::Vector3(0, 0, 3), 0);
    finder.Play(1, {0, 1});
    EXPECT_THAT(finder.OnGround(), IsEmpty());
}

TEST(Loot, CanOnlyBeTakenByLivingPlayersNearby) {
    Finder finder;
    finder.Give(Spearhead);
    // Four metres is within reach and six is not, so the limit lies somewhere between.
    const core::EntityId near = finder.Lay(Strip, Finder::Start + core::Vector3(0, 0, 4));
    const core::EntityId far = finder.Lay(Strip, Finder::Start + core::Vector3(6, 0, 0));
    finder.Take(far);
    EXPECT_TRUE(finder.Lies(far));

    // Sets the status directly instead of killing the player, so no death loot is dropped and the
    // same player can be revived. The request that failed then succeeds, which leaves the status
    // as the only reason for the refusal.
    auto& status = finder.Context().Character->Status;
    status = players::ECharacterStatus::Dead;
    finder.Take(near);
    EXPECT_TRUE(finder.Lies(near));
    status = players::ECharacterStatus::Alive;
    finder.Take(near);
    EXPECT_FALSE(finder.Lies(near));

    LogCapture log;
    // The loot is already gone, so a late request must end in one logged error and nothing else.
    finder.Take(near);
    EXPECT_THAT(log.Take(), ElementsAre("[Error] CanPickUp loot == null lootId " + near.ToText()));
    finder.Get<IItemLootSpawner>().Destroy(finder.id);
    EXPECT_TRUE(finder.Entities().Has<players::Character>(finder.id)) << "players can't be destroyed as loot";
}

TEST(Loot, IsPickedUpOnlyOnceIfRequestedTwiceInAFrame) {
    Finder finder;
    const core::EntityId loot = finder.Lay(Strip, Finder::Start + core::Vector3(0, 0, 4));
    LogCapture log;
    // Queues a first request without playing a frame; Take adds the second and plays it. If both
    // were handled, the second would find no loot and log an error, so the empty log matters as
    // much as the pickup.
    finder.Input().SetInputCommand(finder.id, players::EInputCommand::LootPickUp, loot.Value);
    finder.Take(loot);
    EXPECT_FALSE(finder.Lies(loot));
    EXPECT_THAT(log.Take(), IsEmpty());
}

TEST(Loot, KeepsTheStateOfWeapons) {
    Finder finder;
    // Two weapons fill both slots, so that taking a third forces the one in hand to be dropped.
    finder.Give(Fx200);
    finder.Give(Spearhead);
    // Seven rounds and one attachment differ from what freshly laid loot gives, 15 rounds in the
    // magazine, so the checks below can tell kept state from new state.
    finder.InHand().MagazineAmount = 7;
    finder.InHand().Attachments = {AttachmentId("Spearhead.Muzzle.Brake")};
    const core::EntityId strip = finder.Lay(Strip);
    finder.Take(strip);
    EXPECT_THAT(finder.OnGround(), ElementsAre("Weapon.Spearhead"))
        << "the rifle is dropped because both slots are full";
    finder.Play(2);
    EXPECT_EQ(finder.InHand().ItemId, Strip);

    // The rifle is the only loot on the ground at this point, so the first WeaponLoot entity must
    // be it.
    const core::EntityId rifle = (*finder.Entities().All<WeaponLoot>().begin()).key;
    finder.Entities().Get<weapons::Consumable>(finder.id)->ConsumableId = Battery;
    // Using a consumable keeps the hands busy, so the rifle can't be equipped at once. Its state
    // has to survive until then.
    finder.Entities().Get<weapons::ArmsContext>(finder.id)->Request(weapons::EArmsCommand::UseConsumable);
    finder.Take(rifle);
    finder.Play(5);
    EXPECT_EQ(finder.InHand().MagazineAmount, 7) << "the state is kept even if the new owner was busy";
    EXPECT_EQ(finder.InHand().Attachments.size(), 1u);

    const core::EntityId blade = finder.Get<core::IIdGenerator>().GetEntityId();
    // Passes a magazine of 9 that a melee weapon can't have. The upgrade level must be kept while
    // the magazine size is replaced with 0.
    finder.Get<IItemLootSpawner>().SpawnWeaponLoot(
        blade, Katana, Finder::Start, {.UpgradeLevel = 3, .MagazineMax = 9, .CurrentMagazine = 9}, {}, true);
    finder.Take(blade);
    finder.Play(2);
    EXPECT_EQ(finder.InHand().UpgradeLevel, 3);
    EXPECT_EQ(finder.InHand().MagazineMax, 0) << "melee weapons have no magazine";
}

TEST(Loot, IsPlacedOnTheGroundAwayFromWalls) {
    Finder finder;
    // Far away from the player's start, so that only the boxes built below affect the placement.
    const core::Vector3 yard{500, 0, 0};
    // Adds one static box. The size is the full extent: a box one metre high with its center at
    // -0.5 has its top at 0.
    const auto build = [&](const core::Vector3& center, const core::Vector3& size) {
        const physics::PhysTransformID part{1};
        physics::PhysSceneInfo scene;
        scene.Transforms = {{.Name = "Wall",
                             .InsideId = part,
                             .Position = yard + center,
                             .Layer = core::LayerMaskApi::NameToLayer("ServerColliders"),
                             .IsStatic = true}};
        scene.Colliders = {{.TransformId = part, .Shape = physics::PhysColliderBoxInfo{{}, size}}};
        finder.Get<physics::IPhysCreator>().CreateScene(scene, {});
    };
    // Returns the place relative to the yard. No time is played, so the spawner must find the
    // final position itself instead of letting the loot fall.
    const auto placeOf = [&](const core::Vector3& position) {
        return finder.Entities().Get<physics::PhysTransform>(finder.Lay(HealthDrop, yard + position))->Position() -
               yard;
    };
    build({0, -0.5f, 0}, {20, 1, 20});
    // The near face of the wall is at 5.5 - 0.5 = 5. Loot requested at 4.6 is only 0.4 metres away
    // from it and is moved back to 4.
    build({5.5f, 1, 0}, {1, 2, 20});
    EXPECT_TRUE(physics::IsNear(placeOf({0, 3, 0}), {0, 0.15f, 0}, 1e-3f));
    EXPECT_TRUE(physics::IsNear(placeOf({4.6f, 0, 0}), {4, 0.15f, 0}, 1e-3f)) << "a metre from the wall";
    EXPECT_TRUE(physics::IsNear(placeOf({0, 40, 0}), {0, 0.15f, 0}, 1e-3f)) << "even if it is dropped from high up";

    const core::EntityId lost = finder.Get<core::IIdGenerator>().GetEntityId();
    // There is no ground at this position, so the owner's id decides the place.
    finder.Get<IItemLootSpawner>().Spawn(lost, HealthDrop, {900, 0, 0}, finder.id, true);
    EXPECT_TRUE(physics::IsNear(finder.Entities().Get<physics::PhysTransform>(lost)->Position(),
                                Finder::Start + core::Vector3(0, 0.15f, 0), 0.05f))
        << "without ground, it is placed where its owner last stood";

    std::vector<std::pair<core::EntityId, ItemId>> loot;
    for (int i = 0; i < 4; ++i) {
        loot.emplace_back(finder.Get<core::IIdGenerator>().GetEntityId(), HealthDrop);
    }
    finder.Get<IItemLootSpawner>().SpawnInCircle(loot, yard, {}, true);
    // Four items are 360 / 4 = 90 degrees apart on a circle of 1.25 metres, starting at +z and
    // turning towards +x. The whole circle is more than a metre from the wall, which therefore
    // doesn't shift it.
    const core::Vector3 circle[] = {{0, 0.15f, 1.25f}, {1.25f, 0.15f, 0}, {0, 0.15f, -1.25f}, {-1.25f, 0.15f, 0}};
    for (size_t i = 0; i < loot.size(); ++i) {
        const auto& transform = *finder.Entities().Get<physics::PhysTransform>(loot[i].first);
        EXPECT_TRUE(physics::IsNear(transform.Position() - yard, circle[i], 1e-3f)) << i;
    }
}

TEST(Loot, DroppedWeaponsDisappearAfterAWhileOrIfThereAreTooMany) {
    Finder finder;
    // Five metres aside, so that the unarmed player doesn't pick the weapons up.
    const core::Vector3 position = Finder::Start + core::Vector3(5, 0, 0);
    const core::EntityId placed = finder.Lay(Strip, position);
    const core::EntityId first = finder.Lay(Strip, position, true);
    finder.Play(1);
    const core::EntityId second = finder.Lay(Strip, position, true);
    // The limit isn't applied while spawning, but when the match next advances.
    EXPECT_TRUE(finder.Lies(first));
    finder.Play(0.1f);
    EXPECT_FALSE(finder.Lies(first)) << "a match with a single player keeps only one dropped weapon";
    // The second weapon is 0.1 + 19.5 = 19.6 seconds old after this and 20.1 after the next step,
    // so its lifetime ends in between. The placed one lasts the full 21.1 seconds.
    finder.Play(19.5f);
    EXPECT_TRUE(finder.Lies(second));
    finder.Play(0.5f);
    EXPECT_FALSE(finder.Lies(second));
    EXPECT_TRUE(finder.Lies(placed));
}

TEST(DeathLoot, DependsOnTheCauseOfDeath) {
    const struct {
        const char* what;
        EDamageType type;
        float multiplier; // the killer's drop multiplier
        // The amounts are random, so each row gives inclusive limits. A multiplier of 2 doubles
        // both ends: 2 to 5 health drops become 4 to 10, and 1 to 3 rounds become 2 to 6.
        int healthFrom, healthTo, roundsFrom, roundsTo;
    } rows[] = {{"killed by a bullet", EDamageType::Ballistic, 1, 0, 0, 0, 0},
                {"melee kill", EDamageType::Contact, 1, 2, 5, 1, 3},
                {"melee kill with double drops", EDamageType::Contact, 2, 4, 10, 2, 6},
                {"melee kill without drops", EDamageType::Contact, 0, 0, 0, 0, 0}};
    for (const auto& row : rows) {
        SCOPED_TRACE(row.what);
        // Each row plays its own match, so loot from the row before isn't counted.
        Finder victim;
        victim.Give(Spearhead);
        victim.InHand().MagazineAmount = 0;
        const core::EntityId killer = victim.Join(2);
        players::GetCharacter(victim.Entities(), killer).CurrentModel.DropMultiplier = row.multiplier;
        victim.Kill(victim.id, killer, row.type);
        const auto items = victim.OnGround();
        const auto health = std::ranges::count(items, "Consumable.HealthDrop");
        const auto rounds = std::ranges::count(items, "Ammunition.Universal");
        EXPECT_TRUE(row.healthFrom <= health && health <= row.healthTo) << health;
        EXPECT_TRUE(row.roundsFrom <= rounds && rounds <= row.roundsTo) << rounds;
        // The weapon is dropped in every row, even with a multiplier of 0, and is placed after the
        // other items. The list is therefore never empty here.
        EXPECT_EQ(items.back(), "Weapon.Spearhead");
        const WeaponLoot& weapon = *victim.Entities().Values<WeaponLoot>().begin();
        EXPECT_EQ(weapon.CurrentMagazine, 15) << "half a magazine, regardless of how many rounds were left in it";
        EXPECT_EQ(weapon.CurrentStorage, 60);
    }
}

// With a multiplier of 1.05, 5% more loot must drop on average, although only whole items can be dropped.
TEST(DeathLoot, GrowsInProportionToTheKillersMultiplier) {
    constexpr int32_t Kills = 200;
    const auto dropped = [](float multiplier) {
        Finder victim;
        const core::EntityId killer = victim.Join(2);
        players::GetCharacter(victim.Entities(), killer).CurrentModel.DropMultiplier = multiplier;
        // This variable doesn't hide the namespace of the same name, because only namespaces and
        // types are considered before "::".
        const auto& players = victim.Get<players::IPlayersDatabase>();
        // Firing the signal by hand reports the same death many times, so one match yields enough
        // loot for an average.
        const players::PlayerDeadSignal death{
            *players.Get(victim.id), *players.Get(killer), {.Dealer = killer, .DamageType = EDamageType::Contact}};
        for (int32_t seed = 0; seed < Kills; ++seed) {
            // Every multiplier runs through the same seeds, 0 to 199, so the totals differ because
            // of the multiplier and not by luck.
            victim.Get<core::INonSyncRandomProvider>().SetSeed(seed);
            victim.Get<players::IPlayerBus>().Fire(death);
        }
        return static_cast<float>(std::ranges::count(victim.OnGround(), "Consumable.HealthDrop"));
    };
    const float usual = dropped(1);
    for (const float multiplier : {1.05f, 1.1f, 1.4f, 1.5f}) {
        // At 1.05 the accepted ratios are 1.025 to 1.075. Rounding down each time would turn 3 *
        // 1.05 = 3.15 into 3, give a ratio of 1 and fail.
        EXPECT_NEAR(dropped(multiplier) / usual, multiplier, 0.025f);
    }
}

TEST(DeathLoot, IsEmptyWithoutAKillerAndNeverIncludesFists) {
    Finder fallen;
    fallen.Give(Spearhead);
    // Without a killer even the weapon isn't dropped, although the damage type would otherwise
    // give melee loot.
    fallen.Kill(fallen.id, {}, EDamageType::Contact);
    EXPECT_THAT(fallen.OnGround(), IsEmpty());

    Finder fighter;
    fighter.Give(Fist);
    fighter.Kill(fighter.id, fighter.Join(2), EDamageType::Ballistic);
    EXPECT_THAT(fighter.OnGround(), testing::Not(testing::Contains("Weapon.Fist")));
}

TEST(DeathLoot, IsDroppedEvenIfTheKillerHasLeft) {
    Finder victim;
    victim.Give(Spearhead);
    const core::EntityId killer = victim.Join(2);
    // The killer is removed before the damage is dealt, so its character, which held the drop
    // multiplier, can't be relied on. The id alone must still count as a killer.
    victim.Get<players::IPlayersManager>().Remove(killer);
    victim.Kill(victim.id, killer, EDamageType::Contact);
    EXPECT_THAT(victim.OnGround(), testing::Contains("Consumable.HealthDrop"));
}

TEST(DeathLoot, IncludesAtMostOneKeyPerPlayerAndMatch) {
    using enum ELootBoxKeyConditionType;
    // A chance of 1 is certain and -1 never succeeds. In Deathmatch that leaves silver for ranged
    // kills and gold for melee kills; a bronze key would mean that a row for another mode or for a
    // win was used.
    const LootBoxKeysChancesDatabase chances({{{game::EGameMode::Gunfight, RangedKill, ECurrencyType::BronzeKey, 1},
                                               {game::EGameMode::Deathmatch, Win, ECurrencyType::BronzeKey, 1},
                                               {game::EGameMode::Deathmatch, RangedKill, ECurrencyType::GoldKey, -1},
                                               {game::EGameMode::Deathmatch, RangedKill, ECurrencyType::SilverKey, 1},
                                               {game::EGameMode::Deathmatch, MeleeKill, ECurrencyType::GoldKey, 1}}});
    players::MatchInfo match{.GameMode = game::EGameMode::Deathmatch};
    const core::RandomProvider random;
    KeyDropCalculator keys(chances, match, random);
    EXPECT_EQ(keys.GetKeyDropFromPlayer(1, EKillType::Ranged), SilverKeyItemId);
    // The chance for this kill is 1, so only the key already dropped from player 1 can prevent
    // another. Player 2 is counted separately.
    EXPECT_TRUE(keys.GetKeyDropFromPlayer(1, EKillType::Melee).IsNull());
    EXPECT_EQ(keys.GetKeyDropFromPlayer(2, EKillType::Melee), GoldKeyItemId);

    match.GameMode = game::EGameMode::Domination;
    // A new calculator hasn't given out any keys yet, so nothing drops here because the mode has
    // no row.
    EXPECT_TRUE(KeyDropCalculator(chances, match, random).GetKeyDropFromPlayer(1, EKillType::Ranged).IsNull());
    const LootBoxKeysChancesDatabase wrong({{{game::EGameMode::Domination, MeleeKill, ECurrencyType::Links, 1}}});
    // The constructor itself rejects a currency without a key item, before any kill is reported.
    EXPECT_THROW(KeyDropCalculator(wrong, match, random), core::ArgumentOutOfRangeError);
}

} // namespace inventory

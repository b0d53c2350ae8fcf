/*
 * Drops items around a bot in a running match and checks which ones it remembers, which ones the
 * loot helper finds or hands over, and which ones it walks to. Each test places loot through
 * Finder, then either lets game time pass with Play or asks the helper directly. The loot memory
 * fills only while time passes, so an expectation about it depends on the Play calls before it.
 */
#include "bots/AiLootHelper.h"
#include "bots/BotMatch.h"
#include "bots/senses/LootMemory.h"
#include "core/ids/IdGenerator.h"
#include "inventory/Inventory.h"
#include "inventory/ItemsConst.h"
#include "players/auras/CharacterAuras.h"
#include "players/auras/IAuraApplicator.h"

namespace bots {

using namespace inventory::ItemsConst;

namespace {

/// A match in which the bot has its senses, so that it notices loot. The bot looks along the z axis.
struct Finder : BotMatch {
    Finder() : BotMatch({}, true) {}

    // The offset is added to the bot's position at the moment of the call, along the world's axes,
    // so the same offset means another place once the bot has moved.
    core::EntityId Drop(const game::ItemId& item, const core::Vector3& offset, core::EntityId owner = {}) {
        const core::EntityId id = Get<core::IIdGenerator>().GetEntityId();
        Get<inventory::IItemLootSpawner>().Spawn(id, item, Of<physics::PhysTransform>(bot).Position() + offset, owner,
                                                 false);
        return id;
    }
    const LootMemory& Memory() { return *Ai().LootMemory; }
};

} // namespace

TEST(BotLoot, BotsSeeLootInViewAndForgetRemovedLoot) {
    Finder match;
    const core::EntityId best = match.Drop(Liberator, {1, 0, 4});
    const core::EntityId nearest = match.Drop(Strip, {0, 0, 3});
    const core::EntityId own = match.Drop(Liberator, {0, 0, 1}, match.bot);
    match.Drop(Strip, {0, 0, -2}); // behind the bot
    match.Drop(Strip, {0, 0, 8});  // far away, and behind a wall
    const core::EntityId health = match.Drop(HealthDrop, {-1, 0, 4});
    // The first look at the surroundings falls between 1.8 and 2.2 seconds of play, so the memory
    // is still empty here and filled after the next Play.
    match.Play(1.8f);
    EXPECT_TRUE(match.Memory().VisibleLoot.IsEmpty());
    match.Play(0.4f);
    // Six items were dropped; the one behind the bot and the far one are missing.
    EXPECT_EQ(match.Memory().VisibleLoot.Count(), 4u);
    EXPECT_TRUE(match.Memory().VisibleLoot.Has(own));
    // The bot's own Liberator lies only 1 m away, yet it is neither the priority nor the nearest
    // weapon: own drops are seen but not chosen.
    EXPECT_EQ(match.Memory().PriorityWeapon, best);
    EXPECT_EQ(match.Memory().NearestWeapon, nearest);
    EXPECT_EQ(match.Memory().Health, health);

    match.Ai().PreferredWeapons = {Strip};
    match.Play(0.1f);
    EXPECT_EQ(match.Memory().PriorityWeapon, nearest);
    match.Get<inventory::IItemLootSpawner>().Destroy(nearest);
    // No frame is played after Destroy, so the memory must not name removed loot even for the rest
    // of the same frame.
    EXPECT_TRUE(match.Memory().PriorityWeapon.IsNull());
    EXPECT_TRUE(match.Memory().NearestWeapon.IsNull());
}

TEST(BotLoot, BotsFindDistantLootAndPickUpNearbyLoot) {
    Finder match;
    auto& helper = match.Get<IAiLootHelper>();
    // Asks anew at each call, so the answer follows the drops and the bot's moves.
    const auto next = [&] { return helper.FindNearestLoot(match.bot, inventory::EItemType::Weapon); };
    EXPECT_FALSE(next());
    match.Drop(Katana, {1, 0, 0}, match.bot);
    match.Drop(Katana, {16, 0, 0});
    const core::EntityId near = match.Drop(Katana, {4, 0, 0});
    match.Drop(Katana, {3, 0, 0}); // nearer, but the search ends at the first loot within five metres
    ASSERT_TRUE(next());
    EXPECT_EQ(next()->Id, near);
    // From 4 m away the bot can't reach the loot yet.
    EXPECT_FALSE(helper.PickUp(match.bot, near));

    match.Get<players::IPlayersSpawner>().PlacePlayerToPosition(match.bot, next()->Position, {});
    EXPECT_TRUE(helper.PickUp(match.bot, near));
    match.Play(0.1f);
    EXPECT_FALSE(helper.PickUp(match.bot, near)) << "the loot is gone";

    // The bot now stands where the Katana lay, and the 9 m count from there. Unlike weapons,
    // health is found even if it is the bot's own.
    const core::EntityId health = match.Drop(HealthDrop, {9, 0, 0}, match.bot);
    EXPECT_EQ(helper.FindNearestHealthDrop(match.bot)->Id, health) << "even if the bot dropped it";
}

TEST(BotLoot, BotsFetchOnlyWorthwhileLoot) {
    struct Case {
        const char* what;
        game::ItemId item;
        float metres;
        float health; // share of the bot's full health
        bool isFetched;
    };
    for (const Case& one : {Case{"a better weapon", Liberator, 8, 1, true},
                            {"a worse weapon", A45, 8, 1, false},
                            {"too far", Liberator, 20, 1, false},
                            {"badly hurt", HealthDrop, 8, 0.4f, true},
                            {"slightly hurt", HealthDrop, 8, 0.9f, false}}) {
        Finder match;
        match.Get<players::IAuraApplicator>().Apply<players::InvisibleForBotsAura>(match.enemy);
        match.Get<inventory::IInventoryGiveController>().TryGive(match.bot, Spearhead, 1);
        // Makes Liberator the better weapon and A45 the worse one, compared with the Spearhead in
        // the bot's hands.
        match.Ai().PreferredWeapons = {Liberator};
        match.Play(2); // until the bot has drawn its weapon
        auto& character = match.Of<players::Character>(match.bot);
        character.Health = one.health * character.CurrentModel.HealthMaximum;
        const core::EntityId loot = match.Drop(one.item, {-one.metres, 0, 0});
        // The wait is fixed at 9 seconds because both limits are equal, so it outlasts the 4
        // seconds played below.
        match.Follow(R"({"SubTree": "Legs", "Do": [{"WaitRandom": {"waitTimeMin": 9, "waitTimeMax": 9}}]})");
        match.Play(4);
        EXPECT_EQ(!match.Get<core::EntitiesContext>().Has<inventory::ItemLoot>(loot), one.isFetched) << one.what;
    }
}

} // namespace bots

/*
 * Tests how ids are made and how components are stored under them. An id combines a player with a
 * running number, a context keeps components of different types per id, and a database holds one
 * type and mirrors additions and removals into the context it was built on. The log is captured
 * where a failed lookup should report an error instead of throwing.
 */
#include "core/LogCapture.h"
#include "core/entities/EntityIdDatabase.h"
#include "core/ids/IdGenerator.h"

#include <gmock/gmock.h>

namespace sample {

struct Health {
    int points = 0;
};
struct Name {};

// Counts disposals in a variable of the test, which must therefore outlive the body.
struct Body : core::IDisposable {
    explicit Body(int& disposed) : disposed(disposed) {}
    void Dispose() override { ++disposed; }
    int& disposed;
};

} // namespace sample

namespace {

using namespace sample;
using core::EntityId;

using testing::ElementsAre;
using testing::EndsWith;
using testing::IsEmpty;

TEST(Ids, IncludeTheIdOfTheOwningPlayer) {
    core::IdGenerator ids;
    EXPECT_EQ(ids.GetEntityId().ToText(), "@1");
    const EntityId body = ids.GetEntityId(3);
    // The player is stored above the lower 24 bits, and the running number is shared by all
    // players: this is the second id, so it ends in 2 although it is the first for player 3.
    EXPECT_EQ(body, EntityId(3 << 24 | 2));
    EXPECT_EQ(GetPlayerId(body), core::PlayerId(3));
    EXPECT_EQ(GetPlayerId(EntityId::Null).ToText(), "GlobalObject");
}

TEST(Ids, GeneratorThrowsWhenIdsRunOut) {
    core::IdGenerator ids;
    for (int i = 1; i <= 126; ++i) {
        EXPECT_EQ(ids.GetNextPlayerId(), core::PlayerId(i));
    }
    EXPECT_THROW(ids.GetNextPlayerId(), core::ArgumentOutOfRangeError);
    EntityId last;
    // Starting at 1 uses up the numbers 1 to 16777215, which is 0xFFFFFF. One more would spill
    // into the bits of the player, so the next call has to throw.
    for (int i = 1; i < core::IdGenerator::MaxObjects; ++i) {
        last = ids.GetEntityId(126);
    }
    EXPECT_EQ(last.Value, 126 << 24 | 0xFFFFFF);
    try {
        ids.GetEntityId();
        FAIL();
    } catch (const core::ArgumentOutOfRangeError& error) {
        EXPECT_STREQ(error.what(), "Registering object :16777216 when max is 16777216");
    }
}

TEST(Entities, ExistWhileTheyHaveComponents) {
    core::EntitiesContext context;
    context.Add(1, std::make_shared<Health>(Health{10}));
    context.Add(1, std::make_shared<Name>());
    context.Add(2, std::make_shared<Health>(Health{20}));
    EXPECT_THROW(context.Add(1, std::make_shared<Health>()), core::DuplicateKeyError);
    EXPECT_EQ(context.GetValues(1).size(), 2u);

    int sum = 0;
    for (auto [id, health] : context.All<Health>()) {
        // Ids weight the points, so a component paired with the wrong id changes the sum: 1 * 10 +
        // 2 * 20 = 50.
        sum += id.Value * health.points;
        health.points = 1;
    }
    EXPECT_EQ(sum, 50);
    EXPECT_EQ(context.Get<Health>(2)->points, 1);
    EXPECT_EQ(context.TryGetSingle<Health>().first, EntityId(1));

    context.Remove<Health>(1);
    // Removing a component that is already gone is allowed and does nothing.
    context.Remove<Health>(1);
    EXPECT_TRUE(context.HasAny(1));
    context.Remove<Name>(1);
    EXPECT_FALSE(context.HasAny(1));
    context.RemoveAll(2);
    EXPECT_FALSE(context.HasAny(2));
    EXPECT_EQ(context.Count<Health>(), 0u);
    EXPECT_EQ(context.TryGetSingleValue<Health>(), nullptr);
}

TEST(Entities, RemovingComponentsWhileIteratingOverThemThrows) {
    core::EntitiesContext context;
    const auto walk = [&](auto change) {
        // Adding throws on duplicates, so no Health may be left under these ids when a walk
        // starts. That is why the context is cleared after the first walk, which leaves entity 2
        // behind.
        context.Add(1, std::make_shared<Health>());
        context.Add(2, std::make_shared<Health>());
        for ([[maybe_unused]] Health& health : context.Values<Health>()) {
            change();
        }
    };
    EXPECT_THROW(walk([&] { context.RemoveAll(1); }), core::InvalidOperationError);
    context.Clear();
    EXPECT_THROW(walk([&] { context.Clear(); }), core::InvalidOperationError);
    // Neither entity has a Name, so this removal changes nothing and the iteration may go on.
    EXPECT_NO_THROW(walk([&] { context.Remove<Name>(1); }));
}

TEST(Entities, OnlyTheFirstMissingComponentIsLoggedAndUsingOneThrows) {
    LogCapture log;
    const core::EntitiesContext context;
    EXPECT_EQ(context.TryGet<Health>(17), nullptr);
    EXPECT_THAT(log.Take(), IsEmpty());
    EXPECT_FALSE(context.Get<Health>(17));
    EXPECT_FALSE(context.Get<Name>(18));
    // The missing Name of 18 adds no second line, and TryGet above logged nothing at all.
    EXPECT_THAT(log.Take(), ElementsAre("[Error] Value 'Health' not found in context! Id: @17"));
    try {
        context.Get<Health>(17)->points = 1;
        FAIL();
    } catch (const core::KeyNotFoundError& error) {
        EXPECT_STREQ(error.what(), "The entity @17 has no Health.");
        // The error names the file that used the missing component, not the one that implements
        // the lookup.
        EXPECT_THAT(error.Where().file, EndsWith("EntitiesTests.cpp"));
    }
}

TEST(Entities, DatabasesMirrorTheirChangesIntoTheContext) {
    LogCapture log;
    core::EntitiesContext context;
    core::AEntityIdDatabase<Body> bodies(context);
    int disposed = 0;
    bodies.Add(1, std::make_shared<Body>(disposed));
    // Comparing addresses shows that both hold the same object, not equal copies.
    EXPECT_EQ(&*context.Get<Body>(1), &*bodies.Get(1));
    bodies.Remove(1);
    EXPECT_EQ(disposed, 1);
    EXPECT_FALSE(context.HasAny(1));
    EXPECT_THROW(bodies.Remove(1), core::KeyNotFoundError);

    context.Add(2, std::make_shared<Body>(disposed));
    EXPECT_THROW(bodies.Add(2, std::make_shared<Body>(disposed)), core::DuplicateKeyError);
    // The context already had a Body for this id, so the failed Add must not leave the database
    // with an entry of its own. Has stays silent about that, while the two calls of Get below log
    // one line each.
    EXPECT_FALSE(bodies.Has(2));
    EXPECT_FALSE(bodies.Get(2));
    EXPECT_FALSE(bodies.Get(EntityId::Null));
    EXPECT_THAT(log.Take(), ElementsAre("[Error] Item not found in DB sample.BodyDatabase! Id: @2",
                                        "[Error] Null entity id was passed in DB sample.BodyDatabase!"));
}

} // namespace

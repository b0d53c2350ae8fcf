/*
 * Moves bodies into and out of triggers and colliders and compares the resulting events as text.
 * Handlers registered by Listen append to one shared string, which Step clears before it simulates
 * and delivers contacts, so each returned text covers a single step. Moves, removals and new
 * subscriptions made between two calls therefore show up in the result of the next one.
 */
#include "physics/TestWorld.h"
#include "physics/contacts/PhysEventsProvider.h"

namespace physics {

/// A capture point at the origin, and a player's body that tests can move into it and out again.
class Contacts : public testing::Test {
protected:
    static constexpr CallbackType AllTypes[] = {CallbackType::Enter, CallbackType::Stay, CallbackType::Exit};

    /// Logs the events of a transform: "point+player " for Enter, "=" for Stay, "-" for Exit. Collisions look like
    /// "hit+door ".
    void Listen(PhysTransform& transform, core::Lifetime& lifetime) {
        for (const CallbackType type : AllTypes) {
            // Used as an index, so Enter, Stay and Exit must keep the values 0, 1 and 2.
            const char sign = "+=-"[static_cast<int>(type)];
            transform.EventsProvider().SubscribeTrigger(
                lifetime,
                [this, sign](APhysCollisionObject& own, APhysCollisionObject& other) {
                    events += own.Transform()->Name + sign + other.Transform()->Name + " ";
                },
                type);
            transform.EventsProvider().SubscribeCollision(
                lifetime,
                [this, sign](const PhysCollision& collision) {
                    // The parentheses matter: "hit" + sign would add a char to a pointer instead
                    // of joining text.
                    events += "hit" + (sign + collision.Transform->Name) + " ";
                },
                type);
        }
    }

    std::string Step() {
        events.clear();
        // At most one substep is allowed, and contacts are applied after it, so the text reflects
        // the positions set just before the call.
        test.world->StepSimulation(TestWorld::Step, 1, TestWorld::Step);
        test.world->Callbacks().ApplyCollisions();
        return events;
    }
    void PlayerGoes(float x) { player->SetPosition({x, 0, 0}); }

    std::shared_ptr<PhysTransform> AddPlayer() {
        const auto added = test.Add({.position = {9, 0, 0}, .layer = 1, .name = "player", .mass = 1});
        // Without gravity the player stays exactly where PlayerGoes puts it, and contacts end only
        // when a test wants them to.
        added->Rigidbody()->SetOverrideGravity(true);
        added->Rigidbody()->SetGravity({});
        return added;
    }

    std::string events;
    // Must be declared before point and player, whose initializers already add objects to it.
    TestWorld test;
    std::shared_ptr<PhysTransform> point = test.Add({.name = "point", .isTrigger = true});
    std::shared_ptr<PhysTransform> player = AddPlayer();
    // Declared last and thus destroyed first, while the string and the world used by the handlers
    // still exist.
    core::Lifetime lifetime;
};

TEST_F(Contacts, BothSidesReceiveEnterStayAndExit) {
    Listen(*point, lifetime);
    Listen(*player, lifetime);
    EXPECT_EQ(Step(), "");
    PlayerGoes(0.2f);
    // Each side gets its own event and is named first in it.
    EXPECT_EQ(Step(), "point+player player+point ");
    EXPECT_EQ(Step(), "point=player player=point ");
    PlayerGoes(9);
    EXPECT_EQ(Step(), "point-player player-point ");
    EXPECT_EQ(Step(), "");
}

TEST_F(Contacts, ABodyLeavesAtOnceEvenIfManyOthersStayElsewhere) {
    constexpr int Others = 40;
    test.Add(
        {.position = {0, 50, 0}, .name = "hall", .shape = PhysColliderBoxInfo{{}, {200, 5, 5}}, .isTrigger = true});
    // The others stand at x = 0 to 78, two units apart, so they don't touch each other but all
    // stay inside the hall, which reaches from -100 to 100. Their lasting contacts must not delay
    // the player's exit.
    for (int i = 0; i < Others; ++i) {
        test.Add({.position = {2.0f * static_cast<float>(i), 50, 0}, .layer = 1, .name = "other", .mass = 1});
    }
    Listen(*player, lifetime);
    PlayerGoes(0);
    EXPECT_EQ(Step(), "player+point ");
    PlayerGoes(9);
    EXPECT_EQ(Step(), "player-point ");
}

TEST_F(Contacts, BodiesRaiseNoCollisionEventsWithStaticCollidersOrOtherBodies) {
    Listen(*player, lifetime);
    test.Add({.position = {20, 0, 0}, .name = "level", .isStatic = true});
    test.Add({.position = {30, 0, 0}, .name = "door"});
    test.Add({.position = {40, 0, 0}, .layer = 1, .name = "crate", .mass = 1});
    // Centres 0.9 apart make the one-unit shapes overlap by 0.1. Each later move leaves one object
    // and touches the next, so the last step shows the door's exit but nothing for the crate.
    PlayerGoes(20.9f);
    EXPECT_EQ(Step(), "");
    PlayerGoes(30.9f);
    EXPECT_EQ(Step(), "hit+door ");
    PlayerGoes(40.9f);
    EXPECT_EQ(Step(), "hit-door ");
}

TEST_F(Contacts, LateSubscribersOnlyReceiveCurrentContacts) {
    PlayerGoes(0);
    Step();
    PlayerGoes(9);
    Step();
    Listen(*point, lifetime);
    // The contact began and ended before anyone listened, so no belated exit may arrive.
    EXPECT_EQ(Step(), "");
    PlayerGoes(0);
    EXPECT_EQ(Step(), "point+player ");
    lifetime.End();
    EXPECT_EQ(Step(), "");
    core::Lifetime next;
    Listen(*point, next);
    // The bodies have overlapped all along, but a new subscriber starts with Enter, not Stay.
    EXPECT_EQ(Step(), "point+player ");
}

TEST_F(Contacts, RemovedObjectsRaiseExit) {
    Listen(*point, lifetime);
    PlayerGoes(0);
    Step();
    player->Dispose();
    player = nullptr;
    // The name can still be read in the handler although the test has given up its pointer. The
    // exit comes just once.
    EXPECT_EQ(Step(), "point-player ");
    EXPECT_EQ(Step(), "");

    player = AddPlayer();
    PlayerGoes(0);
    Step();
    // Deactivating counts as leaving and reactivating as a new contact, even though the player
    // never moves.
    player->SetActive(false);
    EXPECT_EQ(Step(), "point-player ");
    player->SetActive(true);
    EXPECT_EQ(Step(), "point+player ");
    point->Dispose();
    // The listener itself is gone, so it gets no exit for the player still standing there.
    EXPECT_EQ(Step(), "");
}

TEST_F(Contacts, CallbacksCanDestroyBothSides) {
    point->EventsProvider().SubscribeTrigger(
        lifetime,
        [&] {
            point->Dispose();
            player->Dispose();
            point = player = nullptr;
        },
        CallbackType::Enter);
    // Shares the origin with the point, so its contact with the player arises in the same step in
    // which the point's handler destroys both. It must still get its Enter then, and the Exit one
    // step later.
    const auto witness = test.Add({.name = "witness", .isTrigger = true});
    Listen(*witness, lifetime);
    PlayerGoes(0);
    EXPECT_EQ(Step(), "witness+player ");
    EXPECT_EQ(Step(), "witness-player ");
}

/// A grenade disappears when it explodes, just before it would hit the wall.
TEST_F(Contacts, PredictedContactsOfRemovedBodiesAreDropped) {
    Listen(*player, lifetime);
    const auto wall = test.Add({.position = {50, 0, 0}, .name = "wall", .isStatic = true});
    const auto grenade = test.Add({.position = {48, 0, 0}, .layer = 1, .name = "grenade", .mass = 1});
    // With a threshold this small, practically any movement is swept for collisions, which makes
    // Bullet store a predicted contact before the bodies touch.
    grenade->Rigidbody()->NativeRigidbody().setCcdMotionThreshold(1e-6f);
    grenade->Rigidbody()->NativeRigidbody().setCcdSweptSphereRadius(0.05f);
    grenade->Rigidbody()->SetLinearVelocity({100, 0, 0});
    Step();
    const btDispatcher& dispatcher = *test.world->NativeWorld().getDispatcher();
    // Without a manifold, the loop below would pass without checking anything.
    ASSERT_GT(dispatcher.getNumManifolds(), 0) << "Bullet should predict the collision";
    grenade->Dispose();
    for (int i = 0; i < dispatcher.getNumManifolds(); ++i) {
        // Bullet's accessor isn't const, so it can't be called through the const reference above.
        const btPersistentManifold& contact = *test.world->NativeWorld().getDispatcher()->getManifoldByIndexInternal(i);
        // The manifold may outlive the grenade until the next step, but it must no longer point to
        // either body.
        EXPECT_FALSE(contact.getBody0() || contact.getBody1());
    }
    test.world->Callbacks().ApplyCollisions(); // this must be safe before Bullet's next step
}

} // namespace physics

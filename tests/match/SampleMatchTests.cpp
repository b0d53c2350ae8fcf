/*
 * Lets whole matches run by themselves and watches the players from a callback that is called
 * during play. The tests check that the bots get along all their ways, that the dead return
 * properly, that chance depends on the seed alone and that the hit boxes follow the view. What
 * must be compared with the start, such as a player's side of the map, is recorded before play
 * begins.
 */
#include "match/MatchHost.h"

#include "core/math/LayerMaskApi.h"
#include "physics/PhysCollisionObject.h"
#include "physics/queries/IPhysAPI.h"
#include "players/movement/CharacterContext.h"
#include "players/registry/PlayerServices.h"

#include <set>

namespace match {

using players::ECharacterState;

TEST(SampleMatch, EveryWayRoundTheArenaCanBeWalked) {
    struct Way {
        const char* what;
        std::vector<core::Vector3> places; // in their order, as seen from the own base in the south
        ECharacterState state;             // that it leads through
    };
    // Ten players share five ways: player i takes way i % 5, so 0 and 5 walk the same one.
    const Way ways[] = {
        {"over the bridge and through the pit",
         {{-16, 3, -6}, {-6, 3, 0}, {6.2f, -1, -3}, {6.2f, 0, -9}},
         ECharacterState::Falling},
        {"over the pool in two leaps", {{6, 0, -20.9f}, {12, 0, -20.9f}}, ECharacterState::Jumping},
        {"into the pool and out again", {{3.7f, -1, -20}, {2.5f, 0, -13.7f}}, ECharacterState::Water},
        {"onto the perch by jetpack", {{-22, 5, -13.5f}, {-22.5f, 3, -5}}, ECharacterState::JetpackFlying},
        {"along the gallery at a run", {{16, 3, -9}, {16, 3, 9}, {16, 0, 21}}, ECharacterState::Sprint},
    };
    struct Walk {
        size_t places = 0;
        std::set<ECharacterState> states;
        core::Vector3 lastPlace;
        int framesThere = 0;
        int longestStay = 0;
    };
    std::vector<Walk> walks(10);
    MatchHost host({.HasFights = false});
    std::vector<float> sides;
    for (size_t i = 0; i < walks.size(); ++i) {
        // Taken at the start, since players cross the middle later. A player from the north gets
        // -1, which turns its positions half round the centre.
        sides.push_back(host.Of<physics::PhysTransform>(i).Position().z() > 0 ? -1.0f : 1.0f);
    }
    host.Play(60, [&] {
        for (size_t i = 0; i < walks.size(); ++i) {
            const auto& context = host.Of<players::CharacterContext>(i);
            const std::vector<core::Vector3>& places = ways[i % std::size(ways)].places;
            // Lets both teams share one list of places. A northern player at (-6.2, -1, 3) counts
            // as being at (6.2, -1, -3).
            const core::Vector3 position = context.Transform->Position() * core::Vector3(sides[i], 1, sides[i]);
            Walk& walk = walks[i];
            walk.states.insert(context.CurrentState);
            // Counts the frames spent within 1 of the place where the player last settled. That
            // place moves only when the count restarts; if it followed every frame, a walking
            // player would seem to stand still, as its steps are short.
            walk.framesThere = position.distance(walk.lastPlace) < 1 ? walk.framesThere + 1 : 0;
            walk.lastPlace = walk.framesThere == 0 ? position : walk.lastPlace;
            walk.longestStay = std::max(walk.longestStay, walk.framesThere);
            // Adds 1 when the next place is reached, so places count only in their order. The size
            // is checked first, because after the last place there is no next one to read.
            walk.places += walk.places < places.size() && position.distance(places[walk.places]) < 2;
        }
    });
    for (size_t i = 0; i < walks.size(); ++i) {
        const Way& way = ways[i % std::size(ways)];
        SCOPED_TRACE(core::Format("player {0}, {1}", i, way.what));
        EXPECT_EQ(walks[i].places, way.places.size());
        EXPECT_TRUE(walks[i].states.contains(way.state));
        EXPECT_LT(walks[i].longestStay, 180) << "frames that it was stuck";
    }
}

TEST(SampleMatch, WhoDiesComesBackToItsBaseAfterTheWait) {
    struct Death {
        double time;
        core::EntityId player;
    };
    // Holds those who are dead at the moment: a death adds an entry and the respawn removes it.
    std::vector<Death> deaths;
    int returns = 0;
    MatchHost host({});
    core::Lifetime lifetime;
    auto& bus = host.match.Container().Get<players::IPlayerBusSubscriber>();
    // The lambda is called on the spot, so this is a list of the sides at the start and not a
    // function.
    const auto bases = [&] {
        std::vector<bool> isNorth;
        for (size_t i = 0; i < 10; ++i) {
            isNorth.push_back(host.Of<physics::PhysTransform>(i).Position().z() > 0);
        }
        return isNorth;
    }();
    EXPECT_NE(bases.front(), bases.back()) << "the teams start from opposite sides";

    bus.Subscribe<players::PlayerDeadSignal>(lifetime, [&](const players::PlayerDeadSignal& signal) {
        EXPECT_EQ(signal.Killer.Type, players::EPlayerType::Bot);
        const bool isOwnRocket = signal.Killer.EntityId == signal.Player.EntityId;
        // Ids 1 to 5 are one team and the higher ones the other. Killer 3 and victim 8 fall on
        // different sides of the limit, while 3 and 4 don't and would fail. Only a player's own
        // rocket is exempt.
        EXPECT_TRUE(isOwnRocket || (signal.Killer.Id.Value <= 5) != (signal.Player.Id.Value <= 5));
        deaths.push_back({host.clock.GameSeconds(), signal.Player.EntityId});
    });
    bus.Subscribe<players::PlayerRespawnSignal>(lifetime, [&](const players::PlayerRespawnSignal& signal) {
        ++returns;
        const auto death = std::ranges::find(deaths, signal.PlayerId, &Death::player);
        // Leaves only this handler, before the missing entry would be read and erased.
        ASSERT_NE(death, deaths.end());
        EXPECT_NEAR(host.clock.GameSeconds() - death->time, 5, 0.02);
        deaths.erase(death);

        // Ids start at 1, the host's numbers at 0.
        const auto index = static_cast<size_t>(core::GetPlayerId(signal.PlayerId).Value - 1);
        const core::Vector3 position = host.Of<physics::PhysTransform>(index).Position();
        EXPECT_GT(bases[index] ? position.z() : -position.z(), 28) << "at the own base";
        EXPECT_GE(host.Of<players::Character>(index).Health, 100);
        for (const auto& box : {host.Of<players::Body>(index).HeadHitCollider, //
                                host.Of<players::Body>(index).BodyHitCollider}) {
            EXPECT_TRUE(box->CollisionObject()->IsInWorld());
            EXPECT_LT(box->Position().distance(position), 2) << "nothing to hit is left where it fell";
        }
    });
    host.Play(40, [&] {
        // While a player is dead, its head box must be out of the physics world, so that no shot
        // can meet it.
        for (const Death& death : deaths) {
            const auto index = static_cast<size_t>(core::GetPlayerId(death.player).Value - 1);
            EXPECT_FALSE(host.Of<players::Body>(index).HeadHitCollider->CollisionObject()->IsInWorld());
        }
    });
    // Without deaths and returns the checks in the handlers would never run.
    EXPECT_GT(returns, 5);
}

TEST(SampleMatch, IsTheSameForTheSameSeed) {
    const auto play = [](int32_t seed) {
        MatchHost host({}, seed);
        // Collects the coordinates of all ten players over the whole run, so even a brief
        // difference between two runs shows.
        std::vector<float> places;
        host.Play(10, [&] {
            for (size_t i = 0; i < 10; ++i) {
                const core::Vector3& position = host.Of<physics::PhysTransform>(i).Position();
                places.insert(places.end(), {position.x(), position.y(), position.z()});
            }
        });
        return places;
    };
    EXPECT_TRUE(play(7) == play(7));
    // Makes sure that the seed has an effect; otherwise the check above would prove little.
    EXPECT_FALSE(play(7) == play(8));
}

TEST(HitBoxes, StandWithThePlayerAndBowWithItsLook) {
    // Fights are off, so nobody kills or disturbs the player while it is being examined.
    MatchHost host({.HasLocalPlayer = true, .HasFights = false});
    auto& spawner = host.match.Container().Get<players::IPlayersSpawner>();
    const core::EntityId id = host.match.Players().front();
    host.Play(0.1f);
    spawner.PlacePlayerToPosition(id, {-20, 0, -33}, core::Quaternion(0, 0, 0, 1));

    struct Look {
        const char* what;
        float up;
        core::Vector3 point; // from the player's feet, seen from the side
        std::optional<players::EBodyLimb> limb;
    };
    for (const Look& look : {Look{"the face of who looks ahead", 0, {0, 1.7f, 0}, players::EBodyLimb::Head},
                             Look{"the chest", 0, {0, 1, 0}, players::EBodyLimb::Body},
                             Look{"beside the shoulder", 0, {0, 1.2f, 0.5f}, std::nullopt},
                             Look{"the brow of who looks down", -70, {0, 1.6f, 0.35f}, players::EBodyLimb::Head},
                             Look{"the same place when it looks up", 70, {0, 1.6f, 0.35f}, std::nullopt}}) {
        host.Of<players::Body>(0).Look = {0, look.up};
        // The boxes take up the new look only while the match runs, so the ray must wait for this.
        host.Play(0.05f);
        physics::RaycastHitResult hit;
        // Measured from the feet at this moment, so it remains right if the player has moved a
        // little since it was placed.
        const core::Vector3 target = host.Of<physics::PhysTransform>(0).Position() + look.point;
        const bool isHit = host.match.Container().Get<physics::IPhysAPI>().Raycast(
            target - core::Vector3(2, 0, 0), {1, 0, 0}, hit, 4, core::LayerMaskApi::GetMask({"Body Hitboxes"}));
        ASSERT_EQ(isHit, look.limb.has_value()) << look.what;
        if (isHit) {
            EXPECT_EQ(hit.collider->GetId(), id) << look.what;
            EXPECT_EQ(hit.collider->GetComponent<physics::BodyLimbBehaviourPlain>()->Limb, *look.limb) << look.what;
        }
    }
}

} // namespace match

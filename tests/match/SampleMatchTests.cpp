#include "match/MatchHost.h"

#include "core/math/LayerMaskApi.h"
#include "physics/PhysRigidbodyObject.h"
#include "physics/queries/IPhysAPI.h"
#include "players/movement/CharacterContext.h"

#include <set>

namespace match {

using players::ECharacterState;

TEST(SampleMatch, EveryWayRoundTheArenaCanBeWalked) {
    struct Way {
        const char* what;
        float highest, lowest; // metres, at least
        ECharacterState state; // that it leads through
        bool isDry;
    };
    constexpr Way ways[] = {
        {"over the bridge and through the pit", 2.9f, -1.1f, ECharacterState::Falling, true},
        {"over the pool in two leaps", 0.7f, 0.2f, ECharacterState::Jumping, true},
        {"into the pool and out again", 1.9f, -1.2f, ECharacterState::Falling, false},
        {"onto the perch by jetpack", 6, 0.2f, ECharacterState::JetpackFlying, true},
        {"along the gallery at a run", 2.9f, 0.2f, ECharacterState::Sprint, true},
    };
    struct Walk {
        float highest = -100;
        float lowest = 100;
        std::set<ECharacterState> states;
        int rescues = 0;
        float y = 0;
    };
    std::vector<Walk> walks(10);
    core::SeedProcess(1); // in some matches players push each other off their ways
    MatchHost host({.HasHits = false});
    host.Play(25, [&] {
        for (size_t i = 0; i < walks.size(); ++i) {
            const auto& context = host.Of<players::CharacterContext>(i);
            const core::Vector3& position = context.Transform->Position();
            Walk& walk = walks[i];
            walk.highest = std::max(walk.highest, position.y());
            walk.lowest = std::min(walk.lowest, position.y());
            walk.states.insert(context.CurrentState);
            walk.rescues += context.CurrentState == ECharacterState::Water;
        }
    });
    for (size_t i = 0; i < walks.size(); ++i) {
        const Way& way = ways[i % std::size(ways)];
        SCOPED_TRACE(core::Format("player {0}, {1}", i, way.what));
        EXPECT_GE(walks[i].highest, way.highest);
        EXPECT_LE(walks[i].lowest, way.lowest);
        EXPECT_TRUE(walks[i].states.contains(way.state));
        EXPECT_EQ(walks[i].rescues == 0, way.isDry);
    }
}

TEST(SampleMatch, WhoDiesComesBackToItsBaseAfterTheWait) {
    struct Death {
        double time;
        core::EntityId player;
    };
    std::vector<Death> deaths;
    int returns = 0;
    MatchHost host({});
    core::Lifetime lifetime;
    auto& bus = host.match.Container().Get<players::IPlayerBusSubscriber>();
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
        EXPECT_NE(core::GetPlayerId(signal.Killer.EntityId).Value <= 5, signal.Player.Id.Value <= 5);
        deaths.push_back({host.clock.GameSeconds(), signal.Player.EntityId});
    });
    bus.Subscribe<players::PlayerRespawnSignal>(lifetime, [&](const players::PlayerRespawnSignal& signal) {
        ++returns;
        const auto death = std::ranges::find(deaths, signal.PlayerId, &Death::player);
        ASSERT_NE(death, deaths.end());
        EXPECT_NEAR(host.clock.GameSeconds() - death->time, 5, 0.02);
        deaths.erase(death);

        const auto index = static_cast<size_t>(core::GetPlayerId(signal.PlayerId).Value - 1);
        const core::Vector3 position = host.Of<physics::PhysTransform>(index).Position();
        EXPECT_GT(bases[index] ? position.z() : -position.z(), 28) << "at the own base";
        EXPECT_EQ(host.Of<players::Character>(index).Health, 100);
        for (const auto& box : {host.Of<players::Body>(index).HeadHitCollider, //
                                host.Of<players::Body>(index).BodyHitCollider}) {
            EXPECT_TRUE(box->CollisionObject()->IsInWorld());
            EXPECT_LT(box->Position().distance(position), 2) << "nothing to hit is left where it fell";
        }
    });
    host.Play(40, [&] {
        for (const Death& death : deaths) {
            const auto index = static_cast<size_t>(core::GetPlayerId(death.player).Value - 1);
            EXPECT_FALSE(host.Of<players::Body>(index).HeadHitCollider->CollisionObject()->IsInWorld());
        }
    });
    EXPECT_GT(returns, 5);
}

TEST(SampleMatch, IsTheSameForTheSameSeed) {
    const auto play = [](int32_t seed) {
        core::SeedProcess(seed);
        MatchHost host({});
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
    EXPECT_FALSE(play(7) == play(8));
}

TEST(HitBoxes, StandWithThePlayerAndBowWithItsLook) {
    MatchHost host({.HasLocalPlayer = true, .HasHits = false});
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
        host.Play(0.05f);
        physics::RaycastHitResult hit;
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

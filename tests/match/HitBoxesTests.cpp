/*
 * Puts the local player on a known spot, turns its view and casts a ray from the side to see which
 * limb it meets there, if one at all. A row sets the look, lets the match run briefly so that the
 * hit boxes can follow, and casts only then. The rows share one match, so the look has to be set
 * anew in every row.
 */
#include "match/MatchHost.h"

#include "core/math/LayerMaskApi.h"
#include "physics/queries/IPhysAPI.h"
#include "players/registry/PlayerServices.h"

namespace match {

TEST(HitBoxes, FollowThePlayersPositionAndViewDirection) {
    MatchHost host({.HasLocalPlayer = true});
    auto& spawner = host.Get<players::IPlayersSpawner>();
    const core::EntityId id = host.Players().front();
    host.Play(0.1f);
    spawner.PlacePlayerToPosition(id, {-20, 0, -33}, core::Quaternion(0, 0, 0, 1));

    struct Look {
        const char* what;
        float up;
        core::Vector3 point; // point at which a ray from the side is aimed, relative to the player's feet
        std::optional<players::EBodyLimb> limb;
    };
    for (const Look& look : {Look{"the face when looking ahead", 0, {0, 1.7f, 0}, players::EBodyLimb::Head},
                             Look{"the chest", 0, {0, 1, 0}, players::EBodyLimb::Body},
                             Look{"next to the shoulder", 0, {0, 1.2f, 0.5f}, std::nullopt},
                             Look{"the forehead when looking down", -70, {0, 1.6f, 0.35f}, players::EBodyLimb::Head},
                             Look{"the same place when looking up", 70, {0, 1.6f, 0.35f}, std::nullopt}}) {
        // Negative values look down: at -70 the head bows towards +z and fills the point 0.35
        // ahead of the feet, at 70 it leaves that point free.
        host.Of<players::Body>(0).Look = {0, look.up};
        host.Play(0.05f);
        physics::RaycastHitResult hit;
        const core::Vector3 target = host.Of<physics::PhysTransform>(0).Position() + look.point;
        // The ray starts 2 before the target and is 4 long, so it ends 2 behind it.
        const bool isHit = host.Get<physics::IPhysAPI>().Raycast(target - core::Vector3(2, 0, 0), {1, 0, 0}, hit, 4,
                                                                 core::LayerMaskApi::GetMask({"Body Hitboxes"}));
        // Has to stop the test on a mismatch, because a hit reads the limb below, which is empty
        // in rows that expect a miss.
        ASSERT_EQ(isHit, look.limb.has_value()) << look.what;
        if (isHit) {
            EXPECT_EQ(hit.collider->GetId(), id) << look.what;
            EXPECT_EQ(hit.collider->GetComponent<physics::BodyLimbBehaviourPlain>()->Limb, *look.limb) << look.what;
        }
    }
}

} // namespace match

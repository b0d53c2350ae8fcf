/*
 * Checks that a player whose position is set from outside stays there, yet is still grounded
 * according to its stored distance and still triggers objective areas.
 */
#include "match/modes/Dominance.h"
#include "physics/IPhysCreator.h"
#include "physics/PhysRigidbodyObject.h"
#include "players/Duel.h"
#include "players/movement/PlayerRigidbody.h"

namespace players {

TEST(ReplicatedPlayer, StaysWhereItIsPutAndTriggersObjectives) {
    Duel duel({}, true);
    auto& transform = *duel.Entities().Get<physics::PhysTransform>(Duel::TargetId);
    auto& body = *duel.Entities().Get<PlayerRigidbody>(Duel::TargetId);
    const core::Vector3 received(5, 30, 0);
    transform.SetPosition(received);
    body.GroundDistance = 20;
    duel.Wait(1);
    EXPECT_EQ(transform.Position(), received) << "gravity doesn't move it";
    EXPECT_FALSE(body.IsGrounded);
    // The player is still at a height of 30, so the stored GroundDistance decides: 20 means
    // airborne, and 0.9 means grounded after one frame.
    body.GroundDistance = 0.9f;
    duel.Frame();
    EXPECT_TRUE(body.IsGrounded);

    const core::EntityId own = duel.Container().Get<core::IIdGenerator>().GetEntityId();
    EXPECT_GT(own.Value, core::IdGenerator::MaxObjects / 2) << "the lower half of the ids is reserved for the server";
    const auto flag = duel.Container().Get<physics::IPhysCreator>().CreatePhysObject("Flag", own).front();
    flag->SetPosition({50, 0, 0});
    std::vector<core::EntityId> entered;
    core::Lifetime watching;
    match::WatchArea(*flag, watching, physics::CallbackType::Enter, [&](core::EntityId id) { entered.push_back(id); });
    duel.Wait(0.5f);
    EXPECT_TRUE(entered.empty());
    // The flag moves onto the player, not the reverse, so the area must also notice a player who
    // stands still.
    flag->SetPosition(received);
    duel.Wait(0.5f);
    EXPECT_EQ(entered, std::vector<core::EntityId>{Duel::TargetId});
}

} // namespace players

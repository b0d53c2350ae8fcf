#include "players/movement/InferredMovement.h"

#include "inventory/ItemsConst.h"
#include "physics/PhysRigidbodyObject.h"
#include "players/movement/GroundTester.h"

namespace players {

using enum ECharacterState;
using inventory::ItemsConst::JetpackAbility;
using inventory::ItemsConst::SprintAbility;

static ECharacterState InferState(const CharacterContext& context) {
    constexpr float JumpFraction = 0.7f;  // fraction of a jump's initial speed; on ramps, players rise more slowly
    constexpr float JumpClearance = 0.2f; // metres; on stairs, players rise as fast, but stay closer to the ground
    const ECharacterState now = context.CurrentState;
    const bool isFlying = context.ReplicatedState == JetpackFlying;
    if (isFlying || now == JetpackFlying) {
        return isFlying ? JetpackFlying : Falling;
    }
    if (now != OnGround && now != Sprint) {
        return now; // unchanged until the player has landed
    }
    const PlayerRigidbody& body = *context.PlayerRigidbody;
    const float jump = context.Character->CurrentModel.JumpForce / body.RigidBody->Mass();
    const bool isJumping =
        body.Velocity.y() > jump * JumpFraction && body.GroundTester->Clearance(body.GroundDistance) > JumpClearance;
    return isJumping ? Jumping : context.ReplicatedState == Sprint ? Sprint : OnGround;
}

void InferredMovement::Update(float) {
    for (auto&& [id, context] : _contexts.All()) {
        if (!context.IsActive() || context.CurrentState == None || _network.IsSimulationEnabled(id)) {
            continue;
        }
        const ECharacterState now = context.CurrentState;
        const ECharacterState inferred = InferState(context);
        if (inferred != now) {
            _fsm.Switch(context, inferred);
            if (inferred == JetpackFlying || now == JetpackFlying) {
                // Selects the jetpack ability while a player is flying, so that it uses up their stamina.
                _abilities.SelectAbility(id, inferred == JetpackFlying ? JetpackAbility : SprintAbility);
            }
        }
        if (inferred == JetpackFlying) {
            // Only the server ends flights. Here, the stamina may be used up a little earlier.
            context.Command = ECharacterCommand::None;
        }
    }
}

} // namespace players

#include "battle/players/animation/CharacterContextAnimationHandler.h"

#include "core/math/QuaternionUtility.h"
#include "physics/PhysTransform.h"

namespace battle {

using players::EAnimationState;
using players::ECharacterState;

void CharacterContextAnimationHandler::Update(float) {
    for (auto&& [id, context] : _contexts.All()) {
        if (context.Animators) {
            Show(context);
        }
    }
}

void CharacterContextAnimationHandler::Show(const players::CharacterContext& context) {
    constexpr float WalkingSpeed2 = 0.1f;
    players::AnimatorViewsCollection& animators = *context.Animators;
    _animator.SetLookPoint(animators, context.Body->LookAt);
    const core::Vector3 velocity =
        core::QuaternionUtility::Rotate(context.Transform->Rotation().inverse(), context.PlayerRigidbody->Velocity);
    const float speed2 = velocity.length2();
    const ECharacterState state = context.CurrentState;
    if (state == ECharacterState::Sprint) {
        _animator.SetPlayerState(animators, EAnimationState::Run);
    } else if (state == ECharacterState::JetpackFlying) {
        _animator.SetPlayerState(animators, EAnimationState::IsAirdrop);
    } else if (state == ECharacterState::OnGround || state == ECharacterState::Water) { // in the air nobody walks
        _animator.SetPlayerState(animators, speed2 > WalkingSpeed2 ? EAnimationState::Walk : EAnimationState::Idle);
    }
    _animator.SetMoveDirection(animators, speed2 > 0 ? core::Vector3(velocity.normalized()) : core::Vector3());
}

void CharacterContextAnimationHandler::OnDamageApplied(const players::PlayerDamageSignal& signal) {
    const players::CharacterContext* context = _contexts.TryGet(signal.TargetId);
    if (context && context->Animators) {
        _animator.SetTrigger(*context->Animators, "Hit");
    }
}

} // namespace battle

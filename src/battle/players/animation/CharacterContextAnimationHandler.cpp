#include "battle/players/animation/CharacterContextAnimationHandler.h"

#include "core/math/QuaternionUtility.h"
#include "physics/PhysTransform.h"
#include "players/AnimatorViews.h"

#include <cmath>

namespace battle {

using players::EAnimationState;
using players::ECharacterState;

void CharacterContextAnimationHandler::Update(float deltaTime) {
    for (auto&& [id, context] : _contexts.All()) {
        if (context.Animators) {
            Show(context);
            _animator.SetHealingState(*context.Animators, IsHealing(id, *context.Character, deltaTime));
        }
    }
}

/// Whether a player is being healed. Judges by the health alone, because replicated matches don't say why it rises. The
/// slow regeneration that everyone has doesn't count.
bool CharacterContextAnimationHandler::IsHealing(core::EntityId player, const players::Character& character,
                                                 float deltaTime) {
    constexpr float MinSpeed = 3; // health points gained per second; every player slowly regenerates at less than this
    Recovery& recovery = _recoveries.GetOrAdd(player);
    const float before = std::exchange(recovery.health, character.Health);
    const float gained = before > 0 ? std::max(character.Health - before, 0.0f) : 0; // respawning isn't healing
    recovery.speed += gained - recovery.speed * std::min(deltaTime, 1.0f);
    return recovery.speed > MinSpeed && IsAlive(character);
}

void CharacterContextAnimationHandler::Show(const players::CharacterContext& context) {
    constexpr float WalkingSpeed2 = 0.1f;
    players::AnimatorViewsCollection& animators = *context.Animators;
    _animator.SetLookPoint(animators, DisplayedLookPoint(context));
    const core::Vector3 velocity =
        core::QuaternionUtility::Rotate(context.Transform->Rotation().inverse(), context.PlayerRigidbody->Velocity);
    const float speed2 = velocity.length2();
    const ECharacterState state = context.CurrentState;
    if (state == ECharacterState::Sprint) {
        _animator.SetPlayerState(animators, EAnimationState::Run);
    } else if (state == ECharacterState::JetpackFlying || state == ECharacterState::Gliding) {
        _animator.SetPlayerState(animators, EAnimationState::IsAirdrop);
    } else if (state == ECharacterState::OnGround || state == ECharacterState::Water) {
        // States that aren't listed here, such as falling, keep the previous animation.
        _animator.SetPlayerState(animators, speed2 > WalkingSpeed2 ? EAnimationState::Walk : EAnimationState::Idle);
    }
    if (animators.Body) {
        // Only gliding players lie flat; jetpack users stay upright.
        animators.Body->SetAnimationState(players::EAnimationType::IsGliding, state == ECharacterState::Gliding);
    }
    _animator.SetMoveDirection(animators, speed2 > 0 ? core::Vector3(velocity.normalized()) : core::Vector3());
}

core::Vector3 CharacterContextAnimationHandler::DisplayedLookPoint(const players::CharacterContext& context) const {
    constexpr float Aside = 0.045f; // how far the point sways to each side, as a fraction of its distance
    constexpr float Up = 0.02f;
    const core::Vector3& point = context.Body->LookAt;
    if (context.Player->Type != players::EPlayerType::Bot) {
        return point;
    }
    const core::Vector3 offset = point - context.Transform->Position() - players::BodyConst::HeadOffset;
    // Combines two unrelated frequencies, with a different phase for each bot, so that the movement looks irregular.
    const auto sway = [&](double slow, double slower) {
        const double time = _clock.GameSeconds() + 7.3 * core::GetPlayerId(context.Player->EntityId).Value;
        return static_cast<float>(std::sin(time * slow) + std::sin(time * slower)) / 2;
    };
    const core::Vector3 right(offset.z(), 0, -offset.x());
    return point + right * (Aside * sway(0.9, 0.53)) + core::Vector3(0, offset.length() * Up * sway(0.71, 0.37), 0);
}

void CharacterContextAnimationHandler::OnDamageApplied(const players::PlayerDamageSignal& signal) {
    const players::CharacterContext* context = _contexts.TryGet(signal.TargetId);
    if (context && context->Animators) {
        _animator.SetTrigger(*context->Animators, "Hit");
    }
}

} // namespace battle

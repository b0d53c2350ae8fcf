/*
 * Hands a player's actions on to the animated views of that player. Most methods make the same
 * call on each view of the collection through one shared helper. Movement direction and look point
 * go to the body alone, and a change of state combines both ways: flags for the body, then a
 * matching state for the hands. Nothing is remembered between calls, because the caller passes in
 * the views each time.
 */
#include "battle/players/animation/AnimatorController.h"

#include "core/Errors.h"

namespace battle {

using players::EAnimationState;
using players::EAnimationType;
using players::EHandsAnimationState;
using players::IAnimatorView;

// The parameter types are deduced from the method alone, as type_identity_t keeps the arguments
// out of deduction. Otherwise SetTrigger wouldn't compile: the method would give `const
// std::string&` and the argument `std::string`. The arguments are passed on as they are, not
// moved, because each further view needs them too.
template <class... Parameters>
static void All(players::AnimatorViewsCollection& views, void (IAnimatorView::*method)(Parameters...),
                std::type_identity_t<Parameters>... arguments) {
    views.ForEach([&](IAnimatorView& view) { (view.*method)(arguments...); });
}

// A state changes just the flags it lists, and all others keep their value. Walk and Run list
// none, so they only affect the hands.
void AnimatorController::SetPlayerState(Views& views, EAnimationState state) {
    struct Flag {
        EAnimationType type;
        bool isOn;
    };
    const auto set = [&](std::initializer_list<Flag> flags, EHandsAnimationState hands) {
        // Without a body, the hands don't change their state either.
        if (!views.Body) {
            return;
        }
        for (const auto& [type, isOn] : flags) {
            views.Body->SetAnimationState(type, isOn);
        }
        All(views, &IAnimatorView::SetState, hands);
    };
    using enum EAnimationType;
    switch (state) {
    case EAnimationState::Idle:
        return set({{IsAirdrop, false}, {IsFalling, false}}, EHandsAnimationState::Idle);
    case EAnimationState::Dead:
        return set({{IsAirdrop, false}, {IsFalling, false}, {Die, true}}, EHandsAnimationState::Hidden);
    case EAnimationState::Jump:
        return set({{Jump, true}}, EHandsAnimationState::Jump);
    case EAnimationState::Walk:
        return set({}, EHandsAnimationState::Walk);
    case EAnimationState::Run:
        return set({}, EHandsAnimationState::Run);
    // An airdrop and a fall exclude each other, so each turns the other's flag off. Going from an
    // airdrop to a fall and then to Idle sets the pair to on and off, off and on, and finally both
    // off.
    case EAnimationState::IsAirdrop:
        return set({{IsFalling, false}, {IsAirdrop, true}}, EHandsAnimationState::Hidden);
    case EAnimationState::IsFalling:
        return set({{IsAirdrop, false}, {IsFalling, true}}, EHandsAnimationState::Jump);
    }
    // Each case above returns, so only a value without a case gets here.
    throw core::ArgumentOutOfRangeError("Unknown player state.", "state");
}

void AnimatorController::SetMoveDirection(Views& views, const core::Vector3& direction) {
    if (views.Body) {
        views.Body->SetMoveDirection(direction);
    }
}

void AnimatorController::SetLookPoint(Views& views, const core::Vector3& point) {
    if (views.Body) {
        views.Body->SetLookPoint(point);
    }
}

// Unlike a change of state, this doesn't check for a body first, but runs over whatever views the
// collection holds.
void AnimatorController::SetEnabled(Views& views, bool isActive) {
    All(views, &IAnimatorView::SetEnabled, isActive);
}

void AnimatorController::SetLayer(Views& views, int layer) {
    All(views, &IAnimatorView::SetLayer, layer);
}

void AnimatorController::PlayDraw(Views& views, int layer) {
    All(views, &IAnimatorView::PlayDraw, layer);
}

void AnimatorController::SetSheath(Views& views, float speed) {
    All(views, &IAnimatorView::SetSheath, speed);
}

// For a method without parameters, the helper's pack is empty and each view is called without
// arguments.
void AnimatorController::SetUnsheath(Views& views) {
    All(views, &IAnimatorView::SetUnsheath);
}

void AnimatorController::Shoot(Views& views) {
    All(views, &IAnimatorView::Shoot);
}

void AnimatorController::StartReload(Views& views, float speed) {
    All(views, &IAnimatorView::StartReload, speed);
}

void AnimatorController::StopReload(Views& views, float speed) {
    All(views, &IAnimatorView::StopReload, speed);
}

void AnimatorController::StartInspect(Views& views) {
    All(views, &IAnimatorView::StartInspect);
}

void AnimatorController::StopInspect(Views& views) {
    All(views, &IAnimatorView::StopInspect);
}

void AnimatorController::SetAimingState(Views& views, bool isAiming) {
    All(views, &IAnimatorView::SetAimingState, isAiming);
}

void AnimatorController::StartQuickAttack(Views& views) {
    All(views, &IAnimatorView::StartQuickAttack);
}

void AnimatorController::StartMeleeAttack(Views& views, int type) {
    All(views, &IAnimatorView::StartMeleeAttack, type);
}

// The helper takes the name by reference, as the view's method does, so no copy is made on the way
// to the views.
void AnimatorController::SetTrigger(Views& views, const std::string& trigger) {
    All(views, &IAnimatorView::SetTrigger, trigger);
}

void AnimatorController::SetAbilityState(Views& views, const std::string& abilityId) {
    All(views, &IAnimatorView::SetAbilityState, abilityId);
}

void AnimatorController::SetBatteryCycle(Views& views, bool isInCycle) {
    All(views, &IAnimatorView::SetBatteryCycle, isInCycle);
}

void AnimatorController::SetShieldReloadingState(Views& views, bool isReloading, float speed) {
    All(views, &IAnimatorView::SetShieldReloadingState, isReloading, speed);
}

void AnimatorController::SetHealingState(Views& views, bool isHealing) {
    All(views, &IAnimatorView::SetHealingState, isHealing);
}

// Separate from the Dead state of SetPlayerState, which sets the Die flag and hides the hands.
// This call sends neither of these.
void AnimatorController::SetDead(Views& views, bool isDead) {
    All(views, &IAnimatorView::SetDead, isDead);
}

} // namespace battle

#pragma once

#include "core/math/Vectors.h"

#include <boost/describe.hpp>

#include <memory>
#include <string>

// The interface through which the match animates its players.

namespace players {

enum class EAnimationState { Idle, Dead, Jump, Walk, Run, IsAirdrop, IsFalling };
BOOST_DESCRIBE_ENUM(EAnimationState, Idle, Dead, Jump, Walk, Run, IsAirdrop, IsFalling)

/// Component: the animated views of one player (AnimatorViews.h). Empty on hosts that display nothing.
struct AnimatorViewsCollection;

/// Animates the views of players. Hosts that display nothing have no animator. Speeds are playback rates.
class IAnimatorController {
public:
    virtual ~IAnimatorController() = default;
    virtual void SetPlayerState(AnimatorViewsCollection& animators, EAnimationState state) = 0;
    virtual void SetMoveDirection(AnimatorViewsCollection& animators, const core::Vector3& direction) = 0;
    virtual void SetLookPoint(AnimatorViewsCollection& animators, const core::Vector3& point) = 0;

    virtual void SetEnabled(AnimatorViewsCollection& animators, bool isActive) = 0;
    /// Selects the animation layer. Each kind of weapon has its own; 0 is bare hands.
    virtual void SetLayer(AnimatorViewsCollection& animators, int layer) = 0;
    virtual void PlayDraw(AnimatorViewsCollection& animators, int layer) = 0;
    virtual void SetSheath(AnimatorViewsCollection& animators, float speed) = 0;
    virtual void SetUnsheath(AnimatorViewsCollection& animators) = 0;
    virtual void Shoot(AnimatorViewsCollection& animators) = 0;
    virtual void OutOfAmmo(AnimatorViewsCollection& animators) = 0;
    virtual void StartReload(AnimatorViewsCollection& animators, float speed) = 0;
    virtual void StopReload(AnimatorViewsCollection& animators, float speed) = 0;
    virtual void StartInspect(AnimatorViewsCollection& animators) = 0;
    virtual void StopInspect(AnimatorViewsCollection& animators) = 0;
    virtual void SetAimingState(AnimatorViewsCollection& animators, bool isAiming) = 0;
    virtual void StartQuickAttack(AnimatorViewsCollection& animators) = 0;
    virtual void StartMeleeAttack(AnimatorViewsCollection& animators, int type) = 0;
    virtual void SetTrigger(AnimatorViewsCollection& animators, const std::string& trigger) = 0;
    virtual void SetAbilityState(AnimatorViewsCollection& animators, const std::string& abilityId) = 0;
    /// Starts or stops the animation for refilling armour, which takes one second at a speed of 1.
    virtual void SetShieldReloadingState(AnimatorViewsCollection& animators, bool isReloading, float speed) = 0;
    /// Starts or stops the animation for drawing charge from a battery.
    virtual void SetBatteryCycle(AnimatorViewsCollection& animators, bool isInCycle) = 0;
    virtual void SetHealingState(AnimatorViewsCollection& animators, bool isHealing) = 0;
    /// Plays or resets the death animation, which replaces the ragdoll if ragdolls are disabled.
    virtual void SetDead(AnimatorViewsCollection& animators, bool isDead) = 0;
};

/// Calls an animator method, e.g. Animate(animator, context, &IAnimatorController::SetLayer, 0). Does nothing without
/// an animator or views.
template <class TContext, class... Parameters>
void Animate(IAnimatorController* animator, const TContext& context,
             void (IAnimatorController::*method)(AnimatorViewsCollection&, Parameters...),
             std::type_identity_t<Parameters>... arguments) {
    if (animator && context.Animators) {
        (animator->*method)(*context.Animators, arguments...);
    }
}

} // namespace players

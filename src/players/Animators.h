#pragma once

#include "core/math/Vectors.h"

#include <boost/describe.hpp>

#include <memory>
#include <string>

// How the match moves those who show its players.

namespace players {

enum class EAnimationState { Idle, Dead, Jump, Walk, Run, IsAirdrop, IsFalling };
BOOST_DESCRIBE_ENUM(EAnimationState, Idle, Dead, Jump, Walk, Run, IsAirdrop, IsFalling)

/// Component: the animators that show one player (AnimatorViews.h). It is empty where nothing is shown.
struct AnimatorViewsCollection;

/// Absent where nothing is shown. Speeds are factors of the animation's own.
class IAnimatorController {
public:
    virtual ~IAnimatorController() = default;
    virtual void SetPlayerState(AnimatorViewsCollection& animators, EAnimationState state) = 0;
    virtual void SetMoveDirection(AnimatorViewsCollection& animators, const core::Vector3& direction) = 0;
    virtual void SetLookPoint(AnimatorViewsCollection& animators, const core::Vector3& point) = 0;

    virtual void SetEnabled(AnimatorViewsCollection& animators, bool isActive) = 0;
    /// Each kind of weapon has its layer; 0 is that of bare hands.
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
    /// Shows that the armour is being filled, `speed` times as fast as in a second.
    virtual void SetShieldReloadingState(AnimatorViewsCollection& animators, bool isReloading, float speed) = 0;
    /// Shows that the battery gives its charge.
    virtual void SetBatteryCycle(AnimatorViewsCollection& animators, bool isInCycle) = 0;
    virtual void SetHealingState(AnimatorViewsCollection& animators, bool isHealing) = 0;
    /// Shows a death in place of a fall as a ragdoll.
    virtual void SetDead(AnimatorViewsCollection& animators, bool isDead) = 0;
};

/// Animate(animator, context, &IAnimatorController::SetLayer, 0): nothing where nothing is shown.
template <class TContext, class... Parameters>
void Animate(IAnimatorController* animator, const TContext& context,
             void (IAnimatorController::*method)(AnimatorViewsCollection&, Parameters...),
             std::type_identity_t<Parameters>... arguments) {
    if (animator && context.Animators) {
        (animator->*method)(*context.Animators, arguments...);
    }
}

} // namespace players

#pragma once

#include "players/Animators.h"

#include <memory>

namespace players {

/// Animation flags of a body; the names must match those in the animation data.
enum class EAnimationType { Idle, Die, Jump, ArmedRifle, IsAirdrop, IsFalling, FistAttack, RifleAim, IsGliding };
BOOST_DESCRIBE_ENUM(EAnimationType, Idle, Die, Jump, ArmedRifle, IsAirdrop, IsFalling, FistAttack, RifleAim, IsGliding)

enum class EHandsAnimationState { Hidden, Idle, Jump, Run, Walk };
BOOST_DESCRIBE_ENUM(EHandsAnimationState, Hidden, Idle, Jump, Run, Walk)

/// A view that shows a player, such as the third-person body or the first-person arms. It ignores actions that it has
/// no animation for.
class IAnimatorView {
public:
    virtual ~IAnimatorView() = default;
    virtual bool IsEnabled() const = 0;
    /// Shows or hides the view. Animations continue while it is hidden.
    virtual void SetEnabled(bool isEnabled) = 0;

    virtual void SetState(EHandsAnimationState) {}
    virtual void SetLayer(int) {}
    virtual void PlayDraw(int) {}
    virtual void SetSheath(float) {}
    virtual void SetUnsheath() {}
    virtual void Shoot() {}
    virtual void StartReload(float) {}
    virtual void StopReload(float) {}
    virtual void StartInspect() {}
    virtual void StopInspect() {}
    virtual void SetAimingState(bool) {}
    virtual void StartQuickAttack() {}
    virtual void StartMeleeAttack(int) {}
    virtual void SetTrigger(const std::string&) {}
    virtual void SetAbilityState(const std::string&) {}
    virtual void SetBatteryCycle(bool) {}
    virtual void SetShieldReloadingState(bool, float) {}
    virtual void SetHealingState(bool) {}
    virtual void SetDead(bool) {}
};

class IBodyAnimatorView : public IAnimatorView {
public:
    virtual void SetAnimationState(EAnimationType type, bool isOn) = 0;
    virtual void SetLookPoint(const core::Vector3& point) = 0;
    /// The direction is in the body's own space, with a length of 1 or 0. The gliding state also passes its tilt here,
    /// with x and z from -1 to 1.
    virtual void SetMoveDirection(const core::Vector3& direction) = 0;
};

struct AnimatorViewsCollection {
    std::shared_ptr<IBodyAnimatorView> Body;
    std::shared_ptr<IAnimatorView> Hands; // first-person arms, only for the local player
    std::shared_ptr<IAnimatorView> Weapon;
    std::shared_ptr<IAnimatorView> Item;

    /// Calls `call` with each view that exists, in the order above.
    template <class F>
    void ForEach(const F& call) const {
        for (IAnimatorView* view : {static_cast<IAnimatorView*>(Body.get()), Hands.get(), Weapon.get(), Item.get()}) {
            if (view) {
                call(*view);
            }
        }
    }
};

} // namespace players

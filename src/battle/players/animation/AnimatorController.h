/*
 * Declares the controller through which a player's actions reach that player's animated views. It
 * has no fields, so one instance can serve any number of players, each with their own collection
 * of views. Calls are forwarded at once, in the order in which they are made.
 */
#pragma once

#include "core/container/Implements.h"
#include "players/AnimatorViews.h"

namespace battle {

/// Applies a player's actions to all animated views of that player.
class AnimatorController final : public core::Implements<players::IAnimatorController> {
    using Views = players::AnimatorViewsCollection;

public:
    // Does nothing if the collection has no body, but throws for an unknown state in either case.
    void SetPlayerState(Views& views, players::EAnimationState state) override;
    // Like the look point, this concerns the body only and is dropped if there is none.
    void SetMoveDirection(Views& views, const core::Vector3& direction) override;
    void SetLookPoint(Views& views, const core::Vector3& point) override;

    void SetEnabled(Views& views, bool isActive) override;
    void SetLayer(Views& views, int layer) override;
    void PlayDraw(Views& views, int layer) override;
    void SetSheath(Views& views, float speed) override;
    void SetUnsheath(Views& views) override;
    void Shoot(Views& views) override;
    // The views receive the same call as for a real shot and can't tell the two apart.
    void OutOfAmmo(Views& views) override { Shoot(views); }
    void StartReload(Views& views, float speed) override;
    void StopReload(Views& views, float speed) override;
    void StartInspect(Views& views) override;
    void StopInspect(Views& views) override;
    void SetAimingState(Views& views, bool isAiming) override;
    void StartQuickAttack(Views& views) override;
    void StartMeleeAttack(Views& views, int type) override;
    void SetTrigger(Views& views, const std::string& trigger) override;
    void SetAbilityState(Views& views, const std::string& abilityId) override;
    void SetBatteryCycle(Views& views, bool isInCycle) override;
    void SetShieldReloadingState(Views& views, bool isReloading, float speed) override;
    void SetHealingState(Views& views, bool isHealing) override;
    void SetDead(Views& views, bool isDead) override;
};

} // namespace battle

/*
 * Keeps what the last ray and quick attack signals said, so that others can ask at any time who is
 * in the sights of the followed player and whether a blow would land. Rays of other players are
 * ignored.
 */
#pragma once

#include "core/container/Implements.h"
#include "sandbox/Viewpoint.h"
#include "weapons/Aiming.h"
#include "weapons/WeaponSignals.h"

namespace sandbox {

/// At whom one aims, and whether a blow would hit.
class AimedAt final : public core::Implements<weapons::IDamageableRaycastListener, weapons::IQuickAttackListener> {
public:
    explicit AimedAt(const Viewpoint& viewpoint) : _viewpoint(viewpoint) {}

    void OnDamageableUnderRay(core::EntityId playerId, core::EntityId damageableId, float) override {
        if (playerId == _viewpoint.player) {
            _target = damageableId;
        }
    }
    void OnDamageableExitRay(core::EntityId playerId, core::EntityId) override {
        if (playerId == _viewpoint.player) {
            // Clears the target whichever entity was left, so when the ray passes from one to
            // another, the exit has to come before the new entry.
            _target = {};
        }
    }

    void OnQuickAttackStateChanged(const weapons::QuickAttackSignal& signal) override { _canStrike = signal.CanHit; }

    /// Null when it is nobody.
    core::EntityId Target() const { return _target; }
    bool CanStrike() const { return _canStrike; }

private:
    const Viewpoint& _viewpoint;
    core::EntityId _target;
    bool _canStrike = false;
};

} // namespace sandbox

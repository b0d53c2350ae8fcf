#pragma once

#include "battle/players/BodyView.h"
#include "battle/weapons/WeaponViews.h"
#include "core/mediation/Updatables.h"
#include "platform/effects/Effects.h"
#include "platform/host/Host.h"
#include "players/character/Character.h"
#include "sandbox/Viewpoint.h"
#include "weapons/WeaponSignals.h"

// What bodies need of parts of the game that don't exist yet.

namespace sandbox {

/// Flashes at muzzles, and a bubble around who can't be hurt.
class Glows final : public core::Implements<core::IUpdatable, weapons::IWeaponAttackListener> {
public:
    Glows(core::EntitiesContext& entities, const battle::IWeaponViewProvider& weapons, platform::Effects& effects,
          const Viewpoint& viewpoint)
        : _entities(entities), _weapons(weapons), _effects(effects), _viewpoint(viewpoint) {}

    void Update(float deltaTime) override;
    void OnWeaponAttack(const weapons::WeaponAttackSignal& signal) override;

private:
    core::EntitiesContext& _entities;
    const battle::IWeaponViewProvider& _weapons;
    platform::Effects& _effects;
    const Viewpoint& _viewpoint;
};

} // namespace sandbox

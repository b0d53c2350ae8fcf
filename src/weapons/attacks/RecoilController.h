#pragma once

#include "core/entities/EntitiesContext.h"
#include "core/mediation/Updatables.h"
#include "core/random/RandomProvider.h"
#include "weapons/Recoil.h"
#include "weapons/WeaponSignals.h"

namespace weapons {

/// Kicks the view up with every shot that is fired while aiming down the sights, harder during a series of shots, and
/// lets it settle back afterwards.
class RecoilController final : public core::Implements<core::IUpdatable, IWeaponAttackListener> {
public:
    RecoilController(core::EntitiesContext& entities, core::IRandomProvider& random, const RecoilSettings& settings)
        : _entities(entities), _random(random), _settings(settings) {}

    void OnWeaponAttack(const WeaponAttackSignal& signal) override;
    void Update(float deltaTime) override;

private:
    core::EntitiesContext& _entities;
    core::IRandomProvider& _random;
    const RecoilSettings& _settings;
};

} // namespace weapons

#pragma once

#include "battle/effects/FxController.h"
#include "platform/host/Host.h"
#include "shell/resources/InfoTables.h"
#include "weapons/Explosions.h"

namespace battle {

/// Shows explosions, scaled to their radius, and the marks that they leave on the ground.
class ExplosionEffectHandler final : public core::Implements<weapons::IExplosionListener> {
public:
    ExplosionEffectHandler(const shell::IExplosivesInfoDatabase& infos, IFxController& fx, platform::Host& host);

    void OnExplosion(const weapons::ExplosionSignal& signal) override;

private:
    const shell::IExplosivesInfoDatabase& _infos;
    IFxController& _fx;
    const platform::Colliders& _colliders;
    const uint32_t _ground;
};

} // namespace battle

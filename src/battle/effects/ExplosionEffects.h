#pragma once

#include "battle/effects/FxController.h"
#include "battle/players/LocalPlayer.h"
#include "core/entities/EntitiesContext.h"
#include "platform/host/Host.h"
#include "players/movement/MovementViews.h"
#include "shell/resources/InfoTables.h"
#include "weapons/Explosions.h"

namespace battle {

/// Shows each explosion as large as it is, and what it leaves on the ground.
class ExplosionEffectHandler final : public core::Implements<weapons::IExplosionListener> {
public:
    ExplosionEffectHandler(const shell::IExplosivesInfoDatabase& infos, IFxController& fx, platform::Host& host);

    void OnExplosion(const weapons::ExplosionSignal& signal) override;

private:
    const shell::IExplosivesInfoDatabase& _infos;
    IFxController& _fx;
    const platform::Colliders& _shown;
    const uint32_t _ground;
};

/// Shakes the local player's view, the more the nearer it stands.
class ExplosionShakeCameraHandler final : public core::Implements<weapons::IExplosionListener> {
public:
    ExplosionShakeCameraHandler(const shell::IExplosivesInfoDatabase& infos, players::IShakeCameraController& shakes,
                                const core::EntitiesContext& entities, const ILocalPlayerProvider& localPlayer)
        : _infos(infos), _shakes(shakes), _entities(entities), _localPlayer(localPlayer) {}

    void OnExplosion(const weapons::ExplosionSignal& signal) override;

private:
    const shell::IExplosivesInfoDatabase& _infos;
    players::IShakeCameraController& _shakes;
    const core::EntitiesContext& _entities;
    const ILocalPlayerProvider& _localPlayer;
};

} // namespace battle

#pragma once

#include "battle/players/LocalPlayer.h"
#include "core/entities/EntitiesContext.h"
#include "core/mediation/Updatables.h"
#include "players/movement/MovementViews.h"
#include "shell/resources/InfoTables.h"
#include "weapons/Bullets.h"
#include "weapons/Explosions.h"
#include "weapons/WeaponSignals.h"
#include "weapons/Weapons.h"

// What shakes the local player's view, besides its landings.

namespace battle {

/// Shots, and blows that strike, shake the view of who deals them.
class PlayerShootCameraShake final
    : public core::Implements<weapons::IWeaponAttackListener, weapons::IBulletContactHandler> {
public:
    PlayerShootCameraShake(players::IShakeCameraController& shakes, const weapons::IWeaponDatabase& weapons,
                           const ILocalPlayerProvider& localPlayer)
        : _shakes(shakes), _weapons(weapons), _localPlayer(localPlayer) {}

    void OnWeaponAttack(const weapons::WeaponAttackSignal& signal) override;
    void OnProcessContacts(const std::vector<weapons::BulletContactData>& contacts) override;

private:
    void Shake();

    players::IShakeCameraController& _shakes;
    const weapons::IWeaponDatabase& _weapons;
    const ILocalPlayerProvider& _localPlayer;
};

/// So does each step of a sprint, to the left and to the right.
class SprintCameraShake final : public core::Implements<core::IUpdatable> {
public:
    SprintCameraShake(players::IShakeCameraController& shakes, core::EntitiesContext& entities,
                      const ILocalPlayerProvider& localPlayer)
        : _shakes(shakes), _entities(entities), _localPlayer(localPlayer) {}

    void Update(float deltaTime) override;

private:
    players::IShakeCameraController& _shakes;
    core::EntitiesContext& _entities;
    const ILocalPlayerProvider& _localPlayer;
    game::SoundId _nextStep; // as it was in the last frame
    bool _isLeft = false;
};

/// And each explosion, the more the nearer.
class ExplosionShakeCameraHandler final : public core::Implements<weapons::IExplosionListener> {
public:
    ExplosionShakeCameraHandler(const shell::IExplosivesInfoDatabase& explosives,
                                players::IShakeCameraController& shakes, core::EntitiesContext& entities,
                                const ILocalPlayerProvider& localPlayer)
        : _explosives(explosives), _shakes(shakes), _entities(entities), _localPlayer(localPlayer) {}

    void OnExplosion(const weapons::ExplosionSignal& signal) override;

private:
    const shell::IExplosivesInfoDatabase& _explosives;
    players::IShakeCameraController& _shakes;
    core::EntitiesContext& _entities;
    const ILocalPlayerProvider& _localPlayer;
};

} // namespace battle

#pragma once

#include "battle/players/LocalPlayer.h"
#include "core/entities/EntitiesContext.h"
#include "core/mediation/Updatables.h"
#include "players/movement/CharacterContext.h"
#include "players/movement/MovementViews.h"
#include "shell/resources/InfoTables.h"
#include "shell/settings/Settings.h"
#include "weapons/Bullets.h"
#include "weapons/Explosions.h"
#include "weapons/WeaponSignals.h"
#include "weapons/Weapons.h"

// Shakes the local player's view for shots, steps and explosions. Landings are handled elsewhere.

namespace battle {

/// Shakes the local player's view for shots, and for melee attacks that hit.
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

/// Moves the first-person view with each step, and shakes the view of any camera at each step of a sprint, if enabled
/// in the settings. The aim isn't affected.
class StepCameraShake final : public core::Implements<core::IUpdatable> {
public:
    StepCameraShake(players::IShakeCameraController& shakes, core::EntitiesContext& entities,
                    const ILocalPlayerProvider& localPlayer, shell::IGameSettingsProvider& settings)
        : _shakes(shakes), _entities(entities), _localPlayer(localPlayer), _settings(settings) {}

    void Update(float deltaTime) override;

private:
    /// Returns the strength of the motion at the current speed.
    float StepStrength(const players::CharacterContext& context) const;
    void Step(const players::CharacterContext& context);

    players::IShakeCameraController& _shakes;
    core::EntitiesContext& _entities;
    const ILocalPlayerProvider& _localPlayer;
    shell::IGameSettingsProvider& _settings;
    // The sound of the player's next step, as of the previous frame. If it has changed, the player has taken a step.
    game::SoundId _nextStep;
    bool _isLeft = false;
    float _share = 0;
};

/// Shakes the view at each explosion. Closer explosions shake it more.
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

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

/// The own eyes rise with each step, from one foot to the other, and each step of a sprint shakes them, if the player
/// likes it. One aims where one did.
class StepCameraShake final : public core::Implements<core::IUpdatable> {
public:
    StepCameraShake(players::IShakeCameraController& shakes, core::EntitiesContext& entities,
                    const ILocalPlayerProvider& localPlayer, shell::IGameSettingsProvider& settings)
        : _shakes(shakes), _entities(entities), _localPlayer(localPlayer), _settings(settings) {}

    void Update(float deltaTime) override;

private:
    /// How much of the shake is seen at the present pace.
    float ShareNow(const players::CharacterContext& context) const;
    void Step(const players::CharacterContext& context);

    players::IShakeCameraController& _shakes;
    core::EntitiesContext& _entities;
    const ILocalPlayerProvider& _localPlayer;
    shell::IGameSettingsProvider& _settings;
    game::SoundId _nextStep; // as it was in the last frame
    bool _isLeft = false;
    float _share = 0;
};

/// Each explosion shakes the view, the more the nearer.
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

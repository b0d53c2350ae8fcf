#pragma once

#include "battle/map/Surfaces.h"
#include "battle/players/LocalPlayer.h"
#include "battle/players/PlayerPositions.h"
#include "battle/sounds/BattleSounds.h"
#include "core/collections/Dictionary.h"
#include "core/entities/EntitiesContext.h"
#include "core/mediation/Updatables.h"
#include "inventory/ActiveAbilities.h"
#include "players/character/Character.h"
#include "players/registry/PlayerServices.h"
#include "players/signals/PlayerListeners.h"
#include "weapons/Arms.h"
#include "weapons/Bullets.h"
#include "weapons/Explosions.h"
#include "weapons/WeaponSignals.h"
#include "weapons/Weapons.h"

namespace battle {

/// Plays the sounds of shots and melee attacks. Melee weapons except fists sound again when they hit something, and the
/// local player's shots have an additional crack.
class WeaponShotSoundPlayer final
    : public core::Implements<weapons::IWeaponAttackListener, weapons::IBulletContactHandler> {
public:
    WeaponShotSoundPlayer(IGamePlaySoundController& sounds, shell::ISoundController& directSounds,
                          const BattleSounds& settings, const IPlayerPositionHelper& positions,
                          const ILocalPlayerProvider& localPlayer, const core::EntitiesContext& entities)
        : _sounds(sounds),
          _directSounds(directSounds),
          _settings(settings),
          _positions(positions),
          _localPlayer(localPlayer),
          _entities(entities) {}

    void OnWeaponAttack(const weapons::WeaponAttackSignal& signal) override;
    void OnProcessContacts(const std::vector<weapons::BulletContactData>& contacts) override;

private:
    void Play(core::EntityId player, const game::ItemId& weapon, bool isMelee);

    IGamePlaySoundController& _sounds;
    shell::ISoundController& _directSounds;
    const BattleSounds& _settings;
    const IPlayerPositionHelper& _positions;
    const ILocalPlayerProvider& _localPlayer;
    const core::EntitiesContext& _entities;
};

/// Plays reload sounds. The local player's own sound stops when the reload ends or is cancelled, and when the player
/// dies.
class WeaponReloadingSoundPlayer final
    : public core::Implements<weapons::IWeaponReloadingListener, weapons::IWeaponReloadedListener,
                              players::IPlayerDeadListener> {
public:
    WeaponReloadingSoundPlayer(IGamePlaySoundController& sounds, const BattleSounds& settings,
                               const IPlayerPositionHelper& positions, const ILocalPlayerProvider& localPlayer,
                               platform::AudioMixer& mixer)
        : _sounds(sounds), _settings(settings), _positions(positions), _localPlayer(localPlayer), _mixer(mixer) {}

    void OnWeaponReloading(const weapons::WeaponReloadingSignal& signal) override;
    void OnWeaponReloaded(const weapons::WeaponReloadedSignal& signal) override { StopOwn(signal.PlayerId); }
    void OnPlayerDead(const players::PlayerDeadSignal& signal) override { StopOwn(signal.Player.EntityId); }

private:
    void StopOwn(core::EntityId player);

    IGamePlaySoundController& _sounds;
    const BattleSounds& _settings;
    const IPlayerPositionHelper& _positions;
    const ILocalPlayerProvider& _localPlayer;
    platform::AudioMixer& _mixer;
    platform::Voice _ownReload;
};

/// Plays the sounds of bullets that hit the map near the camera, but only once per frame for each kind of surface.
class BulletContactSoundPlayer final : public core::Implements<weapons::IBulletContactHandler> {
public:
    BulletContactSoundPlayer(IGamePlaySoundController& sounds, const MapSurfaces& surfaces,
                             const platform::AudioMixer& mixer)
        : _sounds(sounds), _surfaces(surfaces), _mixer(mixer) {}

    void OnProcessContacts(const std::vector<weapons::BulletContactData>& contacts) override;

private:
    ECoreAudioClipKind KindOf(const weapons::BulletContactData& contact) const;

    IGamePlaySoundController& _sounds;
    const MapSurfaces& _surfaces;
    const platform::AudioMixer& _mixer;
    std::vector<ECoreAudioClipKind> _played; // kinds already played in this frame
};

/// Confirms hits that hurt enemies to the local player, with different sounds for head, armour and body. Also plays a
/// sound for everyone when armour breaks.
class BodyContactSoundPlayer final
    : public core::Implements<weapons::IBulletContactHandler, players::IPlayerArmorDestroyedListener> {
public:
    BodyContactSoundPlayer(IGamePlaySoundController& sounds, shell::ISoundController& directSounds,
                           const BattleSounds& settings, const IPlayerPositionHelper& positions,
                           const ILocalPlayerProvider& localPlayer, const core::EntitiesContext& entities,
                           const players::IPlayersInfoDatabase& infos)
        : _sounds(sounds),
          _directSounds(directSounds),
          _settings(settings),
          _positions(positions),
          _localPlayer(localPlayer),
          _entities(entities),
          _infos(infos) {}

    void OnProcessContacts(const std::vector<weapons::BulletContactData>& contacts) override;
    void OnPlayersArmorDestroyed(const players::PlayerArmorDestroyedSignal& signal) override;

private:
    bool IsOwnHit(const weapons::BulletContactData& contact) const;

    IGamePlaySoundController& _sounds;
    shell::ISoundController& _directSounds;
    const BattleSounds& _settings;
    const IPlayerPositionHelper& _positions;
    const ILocalPlayerProvider& _localPlayer;
    const core::EntitiesContext& _entities;
    const players::IPlayersInfoDatabase& _infos;
};

/// Plays the sounds of other players' bullets that pass close to the local player's head.
class FlyingBulletSoundPlayer final : public core::Implements<core::IUpdatable, weapons::IBulletContactHandler> {
public:
    FlyingBulletSoundPlayer(IGamePlaySoundController& sounds, const IPlayerPositionHelper& positions,
                            const ILocalPlayerProvider& localPlayer, const weapons::IBulletDatabase& bullets)
        : _sounds(sounds), _positions(positions), _localPlayer(localPlayer), _bullets(bullets) {}

    void Update(float deltaTime) override;
    /// Also plays the sound for bullets that pass the player's head on the last part of their path, just before the
    /// impact.
    void OnProcessContacts(const std::vector<weapons::BulletContactData>& contacts) override;

private:
    using Positions = core::Dictionary<core::EntityId, core::Vector3>;

    bool IsAudible(const weapons::Bullet& bullet) const;
    /// Plays the sound if the bullet has passed the player's head since the last frame, on its way to `position`.
    void Pass(core::EntityId id, const weapons::Bullet& bullet, const core::Vector3& position);

    IGamePlaySoundController& _sounds;
    const IPlayerPositionHelper& _positions;
    const ILocalPlayerProvider& _localPlayer;
    const weapons::IBulletDatabase& _bullets;
    Positions _bulletPositions;    // positions of bullets in this frame
    Positions _previousPositions;  // positions of bullets in the previous frame
    core::EntityId _playedShooter; // shooter already heard in this frame; all pellets of a shot make one sound
};

/// Plays a sound when a player draws another weapon.
class WeaponDrawSoundPlayer final : public core::Implements<weapons::IWeaponChangedListener> {
public:
    WeaponDrawSoundPlayer(IGamePlaySoundController& sounds, const IPlayerPositionHelper& positions)
        : _sounds(sounds), _positions(positions) {}

    void OnWeaponChanged(const weapons::WeaponChangedSignal& signal) override;

private:
    IGamePlaySoundController& _sounds;
    const IPlayerPositionHelper& _positions;
};

/// Plays a click when a magazine becomes empty, and when a player pulls the trigger of an empty weapon.
class EmptyMagazineSoundPlayer final : public core::Implements<core::IUpdatable> {
public:
    EmptyMagazineSoundPlayer(IGamePlaySoundController& sounds, const IPlayerPositionHelper& positions,
                             core::EntitiesContext& entities)
        : _sounds(sounds), _positions(positions), _entities(entities) {}

    void Update(float deltaTime) override;

private:
    struct Hands {
        const inventory::WeaponInstance* weapon = nullptr; // only for comparison; may have been destroyed
        bool isEmpty = false;
        bool isOutOfAmmo = false;
        bool isTriggerHeld = false;
    };

    IGamePlaySoundController& _sounds;
    const IPlayerPositionHelper& _positions;
    core::EntitiesContext& _entities;
    core::Dictionary<core::EntityId, Hands> _hands; // in the previous frame
};

/// Plays the sounds of explosions. The discharge ability has a sound of its own, and also a warning sound before it
/// explodes, while there is still time to run.
class ExplosionSoundPlayer final
    : public core::Implements<weapons::IExplosionListener, inventory::IAbilityStateChangedListener> {
public:
    ExplosionSoundPlayer(IGamePlaySoundController& sounds, const IPlayerPositionHelper& positions)
        : _sounds(sounds), _positions(positions) {}

    void OnExplosion(const weapons::ExplosionSignal& signal) override;
    void OnAbilityStateChanged(const inventory::AbilityStateChangedSignal& signal) override;

private:
    IGamePlaySoundController& _sounds;
    const IPlayerPositionHelper& _positions;
};

} // namespace battle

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

/// Shots and blows. A blade is heard again when it strikes, and one's own shots crack.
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

/// The local player's own ends with the reload, also when it was broken off, and with its life.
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
    platform::Voice _own;
};

/// What shots do to the map: once for each kind of surface in a frame, and only near the camera.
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
    std::vector<ECoreAudioClipKind> _heard; // in this frame
};

/// Tells the local player that its shots hit, and what, and everybody when an armour breaks.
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

/// Bullets of others that pass close to the local player's head.
class FlyingBulletSoundPlayer final : public core::Implements<core::IUpdatable, weapons::IBulletContactHandler> {
public:
    FlyingBulletSoundPlayer(IGamePlaySoundController& sounds, const IPlayerPositionHelper& positions,
                            const ILocalPlayerProvider& localPlayer, const weapons::IBulletDatabase& bullets)
        : _sounds(sounds), _positions(positions), _localPlayer(localPlayer), _bullets(bullets) {}

    void Update(float deltaTime) override;
    /// The last part of a bullet's way counts too.
    void OnProcessContacts(const std::vector<weapons::BulletContactData>& contacts) override;

private:
    using Places = core::Dictionary<core::EntityId, core::Vector3>;

    bool IsHeard(const weapons::Bullet& bullet) const;
    /// Plays the sound if the bullet has passed the head on its way to that place since the last frame.
    void Pass(core::EntityId id, const weapons::Bullet& bullet, const core::Vector3& place);

    IGamePlaySoundController& _sounds;
    const IPlayerPositionHelper& _positions;
    const ILocalPlayerProvider& _localPlayer;
    const weapons::IBulletDatabase& _bullets;
    Places _places;        // of this frame
    Places _earlierPlaces; // one frame ago
    core::EntityId _heard; // whose shot was heard in this frame: its pellets are heard as one
};

/// Plays the sound of whoever draws another weapon.
class WeaponDrawSoundPlayer final : public core::Implements<weapons::IWeaponChangedListener> {
public:
    WeaponDrawSoundPlayer(IGamePlaySoundController& sounds, const IPlayerPositionHelper& positions)
        : _sounds(sounds), _positions(positions) {}

    void OnWeaponChanged(const weapons::WeaponChangedSignal& signal) override;

private:
    IGamePlaySoundController& _sounds;
    const IPlayerPositionHelper& _positions;
};

/// The last round has left a magazine, or somebody pulls the trigger for nothing.
class EmptyMagazineSoundPlayer final : public core::Implements<core::IUpdatable> {
public:
    EmptyMagazineSoundPlayer(IGamePlaySoundController& sounds, const IPlayerPositionHelper& positions,
                             core::EntitiesContext& entities)
        : _sounds(sounds), _positions(positions), _entities(entities) {}

    void Update(float deltaTime) override;

private:
    struct Hands {
        const inventory::WeaponInstance* weapon = nullptr; // only to compare
        bool isEmpty = false;
        bool isPulled = false;
    };

    IGamePlaySoundController& _sounds;
    const IPlayerPositionHelper& _positions;
    core::EntitiesContext& _entities;
    core::Dictionary<core::EntityId, Hands> _hands; // one frame ago
};

/// Blasts. That of a discharge is another one, and is heard coming while one still can run.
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

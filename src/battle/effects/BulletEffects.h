#pragma once

#include "battle/effects/BulletEffectTables.h"
#include "battle/effects/EffectLimits.h"
#include "battle/effects/FxController.h"
#include "battle/map/Surfaces.h"
#include "battle/players/LocalPlayer.h"
#include "core/time/HostClock.h"
#include "physics/queries/IPhysAPI.h"
#include "platform/collision/Collider.h"
#include "platform/host/Host.h"
#include "players/bodies/Body.h"
#include "players/character/Character.h"
#include "players/registry/PlayerServices.h"
#include "players/signals/PlayerListeners.h"
#include "shell/settings/Settings.h"
#include "weapons/Bullets.h"
#include "weapons/WeaponsSettings.h"

// Impact effects of shots and melee attacks.

namespace battle {

/// Checks whether combat effects would be noticeable from the camera.
class BulletEffectHelper {
public:
    BulletEffectHelper(const IMainCameraProvider& camera, const weapons::WeaponsSettings& settings,
                       platform::Host& host)
        : _camera(camera), _settings(settings), _screen(host.Interface()) {}

    /// Whether a place is in front of the camera and close enough. The local player's own hits are shown from further
    /// away.
    bool CanShowAtThatDistance(const core::Vector3& position, bool isLocalShooter) const;
    bool WorldPositionInScreen(const core::Vector3& point) const;

private:
    const IMainCameraProvider& _camera;
    const weapons::WeaponsSettings& _settings;
    const platform::Interface& _screen;
};

/// A bullet contact. Contacts with players are stored, to be shown again if the player dies.
struct BulletImpact {
    inventory::EWeaponAmmunition AmmoType;
    std::optional<inventory::ESwingKind> Swing;
    bool IsOwn; // caused by the local player
    core::Vector3 RayOrigin;
    core::Vector3 Point;
    core::EntityId PlayerId;       // the player who was hit; null if the map was hit
    physics::PhysTransformID Limb; // the part of the body that was hit
};

/// Shows impact effects, depending on the ammunition and on what was hit.
class BulletEffectController final
    : public core::Implements<players::IPlayerEnableListener, players::IPlayerArmorDestroyedListener> {
public:
    BulletEffectController(const BulletEffectsSelector& selector, const ArmorEffectsDatabaseAssets& armors,
                           const IMainCameraProvider& camera, IFxController& fx, shell::IGameSettingsProvider& settings,
                           const core::EntitiesContext& entities, const players::IPlayersInfoDatabase& infos,
                           BulletEffectLimiter& limiter, platform::Host& host);

    void ShowImpactEffectForPlayer(const BulletImpact& impact, bool isDeathImpact);
    void ShowImpactAndDecalEffectsForSurfaces(const BulletImpact& impact, const std::string& surface);
    /// Shows blood on the wall behind a player who was hit.
    void ShowProjectedOnSurfacePenetration(const BulletImpact& impact);

    void OnPlayerEnable(const players::PlayerEnableSignal& signal) override;
    void OnPlayersArmorDestroyed(const players::PlayerArmorDestroyedSignal& signal) override;

private:
    /// Whether to skip an impact. Only a random share of a shotgun's pellets is shown.
    bool IsSkipped(const BulletImpact& impact);
    bool CanShowDecal(const BulletImpact& impact) const;
    const BulletEffectForPlayer& EffectsOn(const BulletImpact& impact) const;
    const ArmorEffects& ArmorEffectsOf(core::EntityId player) const;
    void ShowEffect(std::string_view effect, const BulletImpact& impact, const core::Vector3& point,
                    const core::Vector3& normal);

    const BulletEffectsSelector& _selector;
    const ArmorEffectsDatabaseAssets& _armors;
    const IMainCameraProvider& _camera;
    IFxController& _fx;
    shell::IGameSettingsProvider& _settings;
    const core::EntitiesContext& _entities;
    const players::IPlayersInfoDatabase& _infos;
    BulletEffectLimiter& _limiter;
    const platform::Colliders& _colliders;
    const int _walls;
    core::Dictionary<core::EntityId, inventory::ItemId> _wornArmors; // armour by player; updated at each respawn
    core::Random _random{1};                                         // only for visual effects
};

/// Shows the impacts of bullets. When a player dies, the latest impacts on that player are shown again as death
/// effects.
class BulletEffectContactHandler final
    : public core::Implements<weapons::IBulletContactHandler, players::IPlayerDeadListener> {
public:
    BulletEffectContactHandler(BulletEffectController& effects, const BulletEffectHelper& helper,
                               const ILocalPlayerProvider& localPlayer, shell::IGameSettingsProvider& settings,
                               const players::ICharacterDatabase& characters, const MapSurfaces& surfaces,
                               const core::HostClock& clock)
        : _effects(effects),
          _helper(helper),
          _localPlayer(localPlayer),
          _settings(settings),
          _characters(characters),
          _surfaces(surfaces),
          _clock(clock) {}

    void OnProcessContacts(const std::vector<weapons::BulletContactData>& contacts) override;
    void OnPlayerDead(const players::PlayerDeadSignal& signal) override;

private:
    /// The impacts on a player from the latest batch of contacts that hit the player.
    struct LastImpacts {
        std::vector<BulletImpact> Impacts;
        uint64_t Batch = 0;
        double Seconds = 0; // game time of the last hit
    };

    bool CanShow(const BulletImpact& impact, core::EntityId shooter) const;

    BulletEffectController& _effects;
    const BulletEffectHelper& _helper;
    const ILocalPlayerProvider& _localPlayer;
    shell::IGameSettingsProvider& _settings;
    const players::ICharacterDatabase& _characters;
    const MapSurfaces& _surfaces;
    const core::HostClock& _clock;
    core::Dictionary<core::EntityId, LastImpacts> _lastImpacts; // keyed by the player who was hit
    uint64_t _batch = 0;                                        // number of the current batch of contacts
};

} // namespace battle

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

// What shots and blows leave where they strike.

namespace battle {

/// What somebody at the camera would notice of a fight.
class BulletEffectHelper {
public:
    BulletEffectHelper(const IMainCameraProvider& camera, const weapons::WeaponsSettings& settings,
                       platform::Host& host)
        : _camera(camera), _settings(settings), _screen(host.Interface()) {}

    /// Whether a place is before the camera, and near enough: one's own deeds count from further away.
    bool CanShowAtThatDistance(const core::Vector3& position, bool isLocalShooter) const;
    bool WorldPositionInScreen(const core::Vector3& point) const;

private:
    const IMainCameraProvider& _camera;
    const weapons::WeaponsSettings& _settings;
    const platform::Interface& _screen;
};

/// A contact as it is remembered.
struct BulletImpact {
    inventory::EWeaponAmmunition AmmoType;
    std::optional<inventory::ESwingKind> Swing;
    bool IsOwn; // the local player's deed
    core::Vector3 RayOrigin;
    core::Vector3 Point;
    core::EntityId PlayerId;       // who was hit; null for the level
    physics::PhysTransformID Limb; // what was hit of it
};

/// Shows impacts, by what strikes and what is struck.
class BulletEffectController final
    : public core::Implements<players::IPlayerEnableListener, players::IPlayerArmorDestroyedListener> {
public:
    BulletEffectController(const BulletEffectsSelector& selector, const ArmorEffectsDatabaseAssets& armors,
                           const IMainCameraProvider& camera, IFxController& fx, shell::IGameSettingsProvider& settings,
                           const core::EntitiesContext& entities, const players::IPlayersInfoDatabase& infos,
                           BulletEffectLimiter& limiter, platform::Host& host);

    void ShowImpactEffectForPlayer(const BulletImpact& impact, bool isDeathImpact);
    void ShowImpactAndDecalEffectsForSurfaces(const BulletImpact& impact, const std::string& surface);
    /// Shows what flies out of the body and on to the wall behind it.
    void ShowProjectedOnSurfacePenetration(const BulletImpact& impact);

    void OnPlayerEnable(const players::PlayerEnableSignal& signal) override;
    void OnPlayersArmorDestroyed(const players::PlayerArmorDestroyedSignal& signal) override;

private:
    /// Whether an impact is skipped: not every pellet of a shot is shown.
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
    const platform::Colliders& _shown;
    const int _walls;
    core::Dictionary<core::EntityId, inventory::ItemId> _worn; // what everybody wears in this life
    core::Random _random{1};                                   // only for the eye
};

/// Shows what happens of contacts, and at a death the last of them once more.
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
    /// What struck a player in the last frame in which something did.
    struct LastImpacts {
        std::vector<BulletImpact> Impacts;
        uint64_t Batch = 0;
        double Seconds = 0; // of the game
    };

    bool CanShow(const BulletImpact& impact, core::EntityId shooter) const;

    BulletEffectController& _effects;
    const BulletEffectHelper& _helper;
    const ILocalPlayerProvider& _localPlayer;
    shell::IGameSettingsProvider& _settings;
    const players::ICharacterDatabase& _characters;
    const MapSurfaces& _surfaces;
    const core::HostClock& _clock;
    core::Dictionary<core::EntityId, LastImpacts> _lastImpacts; // by who was hit
    uint64_t _batch = 0;                                        // of contacts
};

} // namespace battle

#pragma once

#include "battle/cameras/CameraControllers.h"
#include "battle/hud/Phases.h"
#include "battle/input/Controls.h"
#include "battle/players/BodyView.h"
#include "battle/players/LocalPlayer.h"
#include "core/mediation/Updatables.h"
#include "inventory/ItemTables.h"
#include "players/movement/CharacterContext.h"
#include "players/signals/PlayerListeners.h"
#include "shell/settings/Settings.h"
#include "weapons/WeaponSignals.h"
#include "weapons/Weapons.h"

// What the local player does to the cameras.

namespace battle {

/// Puts the player's cameras on its body.
class CameraLinker final : public core::Implements<ILocalPlayerAddedListener, players::ISkinChangedListener> {
public:
    CameraLinker(const IBodyViewDatabase& views, const ILocalPlayerProvider& localPlayer, FpsCameraController& fps,
                 TpsCameraController& tps, AimCameraController& aim, SniperCameraController& sniper,
                 TacticalAimCameraController& tacticalAim, AirdropCameraController& airdrop)
        : _views(views), _localPlayer(localPlayer), _cameras{&fps, &tps, &aim, &sniper, &tacticalAim, &airdrop} {}

    void LinkTo(core::EntityId playerId);

    void OnLocalPlayerAdded(const players::PlayerAddedSignal& signal) override { LinkTo(signal.Player.EntityId); }
    void OnSkinChanged(const players::SkinChangedSignal& signal) override {
        if (_localPlayer.IsLocal(signal.PlayerId)) {
            LinkTo(signal.PlayerId);
        }
    }

private:
    const IBodyViewDatabase& _views;
    const ILocalPlayerProvider& _localPlayer;
    const std::array<ACameraController*, 6> _cameras;
};

/// Chooses the camera by how the player moves: gliders are seen from outside, and for a moment after they have landed.
class LocalPlayerCameraSwitcher final
    : public core::Implements<ILocalPlayerAddedListener, players::IPlayerDeadListener, players::IPlayerEnableListener,
                              core::IUpdatable, core::IDisposable> {
public:
    LocalPlayerCameraSwitcher(const players::ICharacterContextDatabase& contexts, ICameraSwitchController& cameras,
                              const ILocalPlayerProvider& localPlayer, shell::ICameraSettings& settings,
                              const match::IGameOverController& gameOver, UiControls& controls)
        : _contexts(contexts), _cameras(cameras), _localPlayer(localPlayer), _settings(settings), _gameOver(gameOver) {
        controls.SwitchCamera.Subscribe(_subscription, [this] { ChangeView(); });
    }

    void OnLocalPlayerAdded(const players::PlayerAddedSignal& signal) override {
        _characterContext = _contexts.GetShared(signal.Player.EntityId);
    }
    void OnPlayerDead(const players::PlayerDeadSignal& signal) override;
    void OnPlayerEnable(const players::PlayerEnableSignal& signal) override;
    void Update(float deltaTime) override;
    void Dispose() override {
        _subscription.End();
        _characterContext = nullptr;
    }

private:
    /// Changes the view from the own eyes to over the shoulder, and back.
    void ChangeView();
    bool IsCurrent(const CameraId& id) const { return _cameras.Current() && _cameras.Current()->Id() == id; }

    const players::ICharacterContextDatabase& _contexts;
    ICameraSwitchController& _cameras;
    const ILocalPlayerProvider& _localPlayer;
    shell::ICameraSettings& _settings;
    const match::IGameOverController& _gameOver;
    std::shared_ptr<players::CharacterContext> _characterContext; // null until the local player is there
    bool _hasJustCome = false;                                    // since the last frame
    bool _followTheCamera = false;
    float _pause = 0; // seconds until the glider's own view comes back
    core::Lifetime _subscription;
};

/// Lets the present camera look up and down with the player. To the sides it turns with the body, and around it when
/// somebody asks for that.
class LocalPlayerCameraRotationController final : public core::Implements<core::IUpdatable> {
public:
    LocalPlayerCameraRotationController(ICameraSwitchController& cameras, core::EntitiesContext& entities,
                                        const ILocalPlayerProvider& localPlayer,
                                        const players::CharacterInputSettings& settings)
        : _cameras(cameras), _entities(entities), _localPlayer(localPlayer), _settings(settings) {}

    /// Sets how far up one looks, instead of where the player looks: degrees, above zero one looks up.
    void SetPitch(std::optional<float> pitch) { _pitch = pitch; }
    /// Turns the view around the body from behind it, in so many seconds: degrees.
    void TurnAround(float yaw, float seconds) {
        _yaw = yaw;
        _turnSeconds = seconds;
    }
    /// Keeps the view as it is when the body turns under it by so many degrees.
    void StayBehind(float yaw) { _lookLerped.x -= yaw; }
    void Update(float deltaTime) override;

private:
    float PitchAfter(float deltaTime, bool isGliding, float look);

    ICameraSwitchController& _cameras;
    core::EntitiesContext& _entities;
    const ILocalPlayerProvider& _localPlayer;
    const players::CharacterInputSettings& _settings;
    std::optional<float> _pitch;
    bool _isEased = false; // the glider's look changes by itself, from the jump until after the landing
    float _yaw = 0;
    float _turnSeconds = 0;
    core::Vector2 _lookLerped; // degrees
};

/// Looks through the sights while the player aims. A scope has the screen for itself.
class WeaponAimingHandler final : public core::Implements<weapons::IWeaponAimingListener> {
public:
    WeaponAimingHandler(ICameraSwitchController& cameras, AimCameraController& aim,
                        TacticalAimCameraController& tacticalAim, const AimCameraConfig& scopes,
                        const inventory::IAttachmentItemDatabase& attachments, const weapons::IWeaponDatabase& weapons,
                        const ILocalPlayerProvider& localPlayer, IPanelsFsm* panels)
        : _cameras(cameras),
          _aim(aim),
          _tacticalAim(tacticalAim),
          _scopes(scopes),
          _attachments(attachments),
          _weapons(weapons),
          _localPlayer(localPlayer),
          _panels(panels) {}

    void OnWeaponAiming(const weapons::WeaponAimingSignal& signal) override;

private:
    void LookThroughSights(const inventory::WeaponInstance& weapon);
    /// The way from the eyes to behind the weapon's scope.
    core::Vector3 OffsetOf(const inventory::WeaponInstance& weapon) const;

    ICameraSwitchController& _cameras;
    AimCameraController& _aim;
    TacticalAimCameraController& _tacticalAim;
    const AimCameraConfig& _scopes;
    const inventory::IAttachmentItemDatabase& _attachments;
    const weapons::IWeaponDatabase& _weapons;
    const ILocalPlayerProvider& _localPlayer;
    IPanelsFsm* _panels; // null where nobody reads the screen
    bool _isInScope = false;
};

} // namespace battle

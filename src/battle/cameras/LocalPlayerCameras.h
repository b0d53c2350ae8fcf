#pragma once

#include "battle/cameras/CameraControllers.h"
#include "battle/hud/Phases.h"
#include "battle/input/Controls.h"
#include "battle/players/BodyView.h"
#include "battle/players/LocalPlayer.h"
#include "battle/sounds/BattleSounds.h"
#include "core/mediation/Updatables.h"
#include "game/modes/GameModeEvents.h"
#include "inventory/ItemTables.h"
#include "players/movement/CharacterContext.h"
#include "players/signals/PlayerListeners.h"
#include "shell/settings/Settings.h"
#include "weapons/WeaponSignals.h"
#include "weapons/Weapons.h"

// Controls the cameras for the local player.

namespace battle {

/// Attaches the player's cameras to the player's body.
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

/// Chooses the camera: first person after a spawn, unless the player changes the view, and third person after death.
/// Gliding is also shown in third person, until a moment after the landing.
class LocalPlayerCameraSwitcher final
    : public core::Implements<ILocalPlayerAddedListener, players::IPlayerDeadListener, players::IPlayerEnableListener,
                              core::IUpdatable, core::IDisposable> {
public:
    LocalPlayerCameraSwitcher(const players::ICharacterContextDatabase& contexts, ICameraSwitchController& cameras,
                              const ILocalPlayerProvider& localPlayer, shell::ICameraSettings& settings,
                              const match::IGameOverController& gameOver, const game::IGameplayTypeProvider& gameplay,
                              UiControls& controls)
        : _contexts(contexts),
          _cameras(cameras),
          _localPlayer(localPlayer),
          _settings(settings),
          _gameOver(gameOver),
          _gameplay(gameplay) {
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
    /// Switches between first and third person.
    void ChangeView();
    /// In a replay, switches to the view that the player had chosen.
    void FollowRecording(float deltaTime);
    bool IsCurrent(const CameraId& id) const { return _cameras.Current() && _cameras.Current()->Id() == id; }

    const players::ICharacterContextDatabase& _contexts;
    ICameraSwitchController& _cameras;
    const ILocalPlayerProvider& _localPlayer;
    shell::ICameraSettings& _settings;
    const match::IGameOverController& _gameOver;
    const game::IGameplayTypeProvider& _gameplay;
    std::shared_ptr<players::CharacterContext> _characterContext; // null until the local player has joined
    bool _hasJustSpawned = false; // whether the player has joined or respawned since the last frame
    bool _followTheCamera = false;
    float _pause = 0;             // seconds after landing until the default camera returns
    float _secondsApart = 0;      // for which a replay has been in another view than the recorded player
    bool _wasThirdPerson = false; // whether the recorded player was in third person in the previous frame
    core::Lifetime _subscription;
};

/// Rotates the active camera: up and down with the player's view direction, and around the body on request. The camera
/// is attached to the body, so it already turns sideways with it.
class LocalPlayerCameraRotationController final : public core::Implements<core::IUpdatable> {
public:
    LocalPlayerCameraRotationController(ICameraSwitchController& cameras, core::EntitiesContext& entities,
                                        const ILocalPlayerProvider& localPlayer,
                                        const players::CharacterInputSettings& settings)
        : _cameras(cameras), _entities(entities), _localPlayer(localPlayer), _settings(settings) {}

    /// Overrides the pitch of the view, in degrees; positive values look up. nullopt follows the player's view
    /// direction again.
    void SetPitch(std::optional<float> pitch) { _pitch = pitch; }
    /// Turns the view around the body over `seconds`. `yaw` is in degrees; 0 is behind the body.
    void TurnAround(float yaw, float seconds) {
        _yaw = yaw;
        _turnSeconds = seconds;
    }
    /// Keeps the view's direction when the displayed body turns by `yaw` degrees.
    void CompensateBodyTurn(float yaw) { _lookLerped.x -= yaw; }
    void Update(float deltaTime) override;

private:
    float UpdatedPitch(float deltaTime, bool isGliding, float look);

    ICameraSwitchController& _cameras;
    core::EntitiesContext& _entities;
    const ILocalPlayerProvider& _localPlayer;
    const players::CharacterInputSettings& _settings;
    std::optional<float> _pitch;
    bool _isSmoothed = false; // the view is smoothed while gliding, and until it has caught up after landing
    float _yaw = 0;
    float _turnSeconds = 0;
    core::Vector2 _lookLerped; // degrees
};

/// Sends the third-person camera's position to the match, so that shots go to the middle of the picture.
class ThirdPersonAim final : public core::Implements<core::IEarlyUpdatable> {
public:
    ThirdPersonAim(PlayerControls& controls, const ICameraSwitchController& cameras, const TpsCameraController& camera,
                   const shell::ICameraSettings& settings)
        : _controls(controls), _cameras(cameras), _camera(camera), _settings(settings) {}

    void EarlyUpdate(float deltaTime) override;

private:
    PlayerControls& _controls;
    const ICameraSwitchController& _cameras;
    const TpsCameraController& _camera;
    const shell::ICameraSettings& _settings;
    core::Vector2 _sent;
    float _secondsSinceSent = 0;
};

/// Switches to the camera for the weapon's sights while the player aims. A sniper scope also has its own HUD panels,
/// and makes its sound here, because the hands aren't raised for it.
class WeaponAimingHandler final : public core::Implements<weapons::IWeaponAimingListener> {
public:
    WeaponAimingHandler(ICameraSwitchController& cameras, AimCameraController& aim,
                        TacticalAimCameraController& tacticalAim, const AimCameraConfig& scopes,
                        const inventory::IAttachmentItemDatabase& attachments, const weapons::IWeaponDatabase& weapons,
                        const ILocalPlayerProvider& localPlayer, shell::ISoundController& sounds,
                        const BattleSounds& soundSettings, IPanelsFsm* panels)
        : _cameras(cameras),
          _aim(aim),
          _tacticalAim(tacticalAim),
          _scopes(scopes),
          _attachments(attachments),
          _weapons(weapons),
          _localPlayer(localPlayer),
          _sounds(sounds),
          _soundSettings(soundSettings),
          _panels(panels) {}

    void OnWeaponAiming(const weapons::WeaponAimingSignal& signal) override;

private:
    void LookThroughSights(const inventory::WeaponInstance& weapon);
    void RaiseScope(const inventory::WeaponInstance& weapon);
    /// Returns the offset from the eyes to the point behind the weapon's scope.
    core::Vector3 OffsetOf(const inventory::WeaponInstance& weapon) const;

    ICameraSwitchController& _cameras;
    AimCameraController& _aim;
    TacticalAimCameraController& _tacticalAim;
    const AimCameraConfig& _scopes;
    const inventory::IAttachmentItemDatabase& _attachments;
    const weapons::IWeaponDatabase& _weapons;
    const ILocalPlayerProvider& _localPlayer;
    shell::ISoundController& _sounds;
    const BattleSounds& _soundSettings;
    IPanelsFsm* _panels; // null without a HUD
    bool _isInScope = false;
};

} // namespace battle

#pragma once

#include "battle/abilities/CharacterVfx.h"
#include "battle/abilities/XRayEffect.h"
#include "battle/players/CameraVision.h"
#include "core/mediation/Lifecycle.h"
#include "core/runtime/Scheduler.h"
#include "inventory/ActiveAbilities.h"
#include "match/GameplaySignals.h"
#include "players/character/Character.h"
#include "shell/audio/Sounds.h"

// The hunt ability shows enemies through walls, and dims everything else.

namespace battle {

struct HuntAbilityEffectSettings {
    static constexpr const char* ConfigName = "HuntAbilityEffectSettings";
    static constexpr double MinValue = 0;

    platform::PostEffects PostProcessing{.vignette = 0.5f, .greyness = 0.35f, .tint = {0.86f, 0.86f, 1, 1}};
    float XRayAlpha = 0.9f;
    float ActivationDuration = 0.4f; // seconds, for each fade
};
BOOST_DESCRIBE_STRUCT(HuntAbilityEffectSettings, (), (PostProcessing, XRayAlpha, ActivationDuration))

class IHuntAbilityOutlineController {
public:
    virtual ~IHuntAbilityOutlineController() = default;
    virtual bool Active() const = 0;
    virtual void SetActive(bool isActive) = 0;
    /// Adds the effect to a weapon that has just become visible. Does nothing while the effect is off.
    virtual void SetupXRayForWeapon(core::EntityId playerId, const IWeaponView& weaponView) = 0;
    /// Removes the X-ray effect from a weapon that is about to disappear. Does nothing while the effect is off.
    virtual void ClearXRayForWeapon(const IWeaponView& weaponView) = 0;
};

class HuntAbilityOutlineController final
    : public core::Implements<IHuntAbilityOutlineController, IPlayerCameraVisibilityChangedListener,
                              players::IPlayerDeadListener, players::IPlayerRespawnListener> {
public:
    HuntAbilityOutlineController(core::EntitiesContext& entities, IXRayEffectController& xRay,
                                 const HuntAbilityEffectSettings& settings,
                                 const players::ICharacterController& characterController,
                                 const ILocalPlayerProvider& localPlayer, const IMainCameraProvider& camera,
                                 core::Scheduler& scheduler);

    bool Active() const override { return _active; }
    void SetActive(bool isActive) override;
    void SetupXRayForWeapon(core::EntityId playerId, const IWeaponView& weaponView) override;
    void ClearXRayForWeapon(const IWeaponView& weaponView) override;

    void OnPlayerCameraVisibilityChanged(const weapons::PlayerCameraVisibilityChangedSignal& signal) override;
    void OnPlayerDead(const players::PlayerDeadSignal& signal) override;
    void OnPlayerRespawn(const players::PlayerRespawnSignal& signal) override;

private:
    core::Routine Fade(float goal);
    void Show(float share);
    bool IsTarget(core::EntityId playerId) const;
    void Mark(core::EntityId playerId, const Renderers& renderers);
    const Renderers& RenderersOf(core::EntityId playerId);

    core::EntitiesContext& _entities;
    IXRayEffectController& _xRay;
    const HuntAbilityEffectSettings& _settings;
    const players::ICharacterController& _characterController;
    const ILocalPlayerProvider& _localPlayer;
    core::Scheduler& _scheduler;
    platform::Handle<platform::PostVolume> _postProcessingVolume;
    Renderers _renderers; // reused to save allocations
    bool _active = false;
    float _share = 0; // current strength of the effect, from 0 to 1
    core::Lifetime _fade;
};

class IHuntAbilitySoundPlayer {
public:
    virtual ~IHuntAbilitySoundPlayer() = default;
    virtual void PlayOnActivate() = 0;
    virtual void PlayOnDeactivate() = 0;
};

/// While the local player uses the hunt ability, turns down the sounds of the match and the music, and loops the
/// ability's own sound.
class HuntAbilitySoundPlayer final
    : public core::Implements<IHuntAbilitySoundPlayer, players::IPlayerDisableListener, match::IGameLeaveListener,
                              match::IGameOverListener, core::IDisposable> {
public:
    HuntAbilitySoundPlayer(shell::ISoundPlayerWithFade& soundPlayer, const shell::ISoundDatabase& sounds,
                           const ILocalPlayerProvider& localPlayer)
        : _soundPlayer(soundPlayer), _sounds(sounds), _localPlayer(localPlayer) {}

    void PlayOnActivate() override;
    void PlayOnDeactivate() override;
    void OnPlayerDisable(const players::PlayerDisableSignal& signal) override;
    void OnGameLeave(const match::GameLeaveSignal&) override { Stop(); }
    void OnGameOver(const match::GameOverSignal&) override { Stop(); }
    /// Matches that the player leaves after losing the connection end without a signal.
    void Dispose() override { Stop(); }

private:
    void Stop();

    shell::ISoundPlayerWithFade& _soundPlayer;
    const shell::ISoundDatabase& _sounds;
    const ILocalPlayerProvider& _localPlayer;
    bool _isActive = false;
};

/// Makes the eyes of other players glow while they use the hunt ability. When the local player uses it, turns on the
/// x-ray view and the ability's sounds instead.
class HuntAbilityVfx final : public core::Implements<inventory::IAbilityStateChangedListener> {
public:
    HuntAbilityVfx(ICharacterVfxService& service, const ILocalPlayerProvider& localPlayer,
                   IHuntAbilityOutlineController& outline, IHuntAbilitySoundPlayer& sounds);

    void OnAbilityStateChanged(const inventory::AbilityStateChangedSignal& signal) override;

private:
    CharacterVfxSwitch _eyes;
    const ILocalPlayerProvider& _localPlayer;
    IHuntAbilityOutlineController& _outline;
    IHuntAbilitySoundPlayer& _sounds;
};

} // namespace battle

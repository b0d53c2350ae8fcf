/*
 * Reacts to the hunt ability. HuntAbilityVfx receives the state signal, switches the eye effect
 * for the ability's owner and, if that is the local player, passes the change to the outline
 * controller and the sound player. The outline controller sorts players into x-ray targets and
 * blockers and fades the view through one value, `_share`, which drives both the camera's
 * post-processing and the x-ray opacity. While it is active, visibility, respawn and death signals
 * keep the marks current.
 */
#include "battle/abilities/HuntAbility.h"

#include "battle/abilities/VfxTemplates.h"
#include "core/runtime/Tween.h"
#include "players/auras/Buffs.h"

namespace battle {

// Adds the post-processing volume to the main camera's object with a weight of 0, which matches
// the initial `_share`, so nothing changes on screen until the first fade.
HuntAbilityOutlineController::HuntAbilityOutlineController(core::EntitiesContext& entities, IXRayEffectController& xRay,
                                                           const HuntAbilityEffectSettings& settings,
                                                           const players::ICharacterController& characterController,
                                                           const ILocalPlayerProvider& localPlayer,
                                                           const IMainCameraProvider& camera,
                                                           core::Scheduler& scheduler)
    : _entities(entities),
      _xRay(xRay),
      _settings(settings),
      _characterController(characterController),
      _localPlayer(localPlayer),
      _scheduler(scheduler),
      _postProcessingVolume(camera.Get().Object().Add<platform::PostVolume>(settings.PostProcessing, 0.0f)) {}

// Switching on marks all current players before the fade starts. Switching off clears `_active` at
// once, so later signals add no marks, but existing ones stay until Fade has finished.
void HuntAbilityOutlineController::SetActive(bool isActive) {
    if (std::exchange(_active, isActive) == isActive) {
        return;
    }
    if (isActive) {
        _xRay.SetEnabled(true);
        for (auto&& [player, _] : _entities.All<players::Player>()) {
            Mark(player, RenderersOf(player));
        }
    }
    _fade.End(); // the previous fade may still be running
    _scheduler.Start(_fade, Fade(isActive ? 1.0f : 0.0f));
}

core::Routine HuntAbilityOutlineController::Fade(float goal) {
    // Starting from the current strength avoids a jump when the ability is switched during a fade.
    // Switched off at 0.5, the effect goes from 0.5 to 0, still over the full ActivationDuration.
    // The value is copied because Show overwrites `_share` at each step.
    const float start = _share;
    co_await core::Tween(_settings.ActivationDuration, core::Ease::OutSine,
                         [&](float part) { Show(std::lerp(start, goal, part)); });
    // Clearing earlier would make the outlines vanish instead of fading. If the ability is
    // switched on again before this point, SetActive ends this routine, so the new marks aren't
    // wiped.
    if (goal == 0) {
        _xRay.ClearAll();
        _xRay.SetEnabled(false);
    }
}

// Applies one strength to both parts of the effect. With the default XRayAlpha of 0.9, a share of
// 0.5 gives an opacity of 0.45; the colour itself is kept. The volume's handle is tested because
// it may disappear with the camera.
void HuntAbilityOutlineController::Show(float share) {
    _share = share;
    if (_postProcessingVolume) {
        _postProcessingVolume->weight = share;
    }
    platform::Color color = _xRay.EffectColor();
    color.a = _settings.XRayAlpha * share;
    _xRay.SetEffectColor(color);
}

// Returns the shared `_renderers` buffer, which the next call overwrites, so use the result before
// calling again. It holds the body's renderers followed by the weapon's, and is empty for a player
// without a body view.
const Renderers& HuntAbilityOutlineController::RenderersOf(core::EntityId playerId) {
    _renderers.clear();
    if (const auto* view = _entities.TryGet<BodyView>(playerId)) {
        for (const auto& renderer : view->Renderers) {
            if (renderer) {
                _renderers.push_back(renderer.Get());
            }
        }
        const Renderers weapons = WeaponRenderersOf(*view);
        _renderers.insert(_renderers.end(), weapons.begin(), weapons.end());
    }
    return _renderers;
}

// Targets are living enemies without the InvisibleOutlineBuff. The local player, friends and the
// dead don't qualify, and without a local character nobody does. Mark turns everyone who fails
// this test into a blocker.
bool HuntAbilityOutlineController::IsTarget(core::EntityId playerId) const {
    const auto* self = _entities.TryGet<players::Character>(_localPlayer.EntityId());
    const auto* other = _entities.TryGet<players::Character>(playerId);
    return self && other && self != other && !IsFriend(*self, *other) && IsAlive(*other) &&
           !_characterController.HasBuff<players::InvisibleOutlineBuff>(playerId);
}

void HuntAbilityOutlineController::Mark(core::EntityId playerId, const Renderers& renderers) {
    if (IsTarget(playerId)) {
        _xRay.SetAsTarget(renderers);
    } else {
        _xRay.SetAsBlocker(renderers);
    }
}

void HuntAbilityOutlineController::SetupXRayForWeapon(core::EntityId playerId, const IWeaponView& weaponView) {
    if (_active) {
        Mark(playerId, weaponView.Renderers());
    }
}

void HuntAbilityOutlineController::ClearXRayForWeapon(const IWeaponView& weaponView) {
    if (_xRay.Enabled()) { // still true while the effect fades out
        _xRay.Clear(weaponView.Renderers());
    }
}

void HuntAbilityOutlineController::OnPlayerCameraVisibilityChanged(
    const weapons::PlayerCameraVisibilityChangedSignal& signal) {
    if (_active) {
        Mark(signal.PlayerId, RenderersOf(signal.PlayerId));
    }
}

void HuntAbilityOutlineController::OnPlayerRespawn(const players::PlayerRespawnSignal& signal) {
    if (_active) {
        // Otherwise, players who respawn out of sight would stay unmarked.
        Mark(signal.PlayerId, RenderersOf(signal.PlayerId));
    }
}

void HuntAbilityOutlineController::OnPlayerDead(const players::PlayerDeadSignal& signal) {
    if (_active) {
        // Clears the mark instead of calling Mark, which would turn the dead player into a
        // blocker.
        _xRay.Clear(RenderersOf(signal.Player.EntityId));
    }
}

void HuntAbilitySoundPlayer::PlayOnActivate() {
    static const game::SoundId Hunt("HuntAbility");
    constexpr float BackVolume = 0.2f;
    // Set even if the clip is missing, because the volumes are lowered either way and Stop must
    // restore them.
    _isActive = true;
    _soundPlayer.FadeSoundAndMusic(BackVolume, BackVolume, 0.5f);
    if (const shell::ClipWithDistance* clip = _sounds.TryGet(Hunt)) {
        _soundPlayer.PlayWithFade(clip->Clip, true, true, 1);
    }
}

void HuntAbilitySoundPlayer::PlayOnDeactivate() {
    static const game::SoundId Off("HuntAbilityOff");
    // Has to come before the closing sound, which uses the same player and could otherwise be
    // stopped along with the loop. The closing sound plays even if Stop has nothing left to do,
    // for example after the player was disabled.
    Stop();
    if (const shell::ClipWithDistance* clip = _sounds.TryGet(Off)) {
        _soundPlayer.PlayWithFade(clip->Clip, false, false, 1);
    }
}

void HuntAbilitySoundPlayer::OnPlayerDisable(const players::PlayerDisableSignal& signal) {
    if (_localPlayer.IsLocal(signal.Player.EntityId)) {
        Stop();
    }
}

// Several endings can follow one another, such as game over and then Dispose. The first one clears
// the flag and restores the volumes; the others do nothing.
void HuntAbilitySoundPlayer::Stop() {
    if (std::exchange(_isActive, false)) { // otherwise this would undo volume changes made by other code
        _soundPlayer.GetBackSoundAndMusic();
        _soundPlayer.StopWithFade(false, 0);
    }
}

HuntAbilityVfx::HuntAbilityVfx(ICharacterVfxService& service, const ILocalPlayerProvider& localPlayer,
                               IHuntAbilityOutlineController& outline, IHuntAbilitySoundPlayer& sounds)
    : _eyes(service, VfxLooks::HuntEyes()), _localPlayer(localPlayer), _outline(outline), _sounds(sounds) {}

void HuntAbilityVfx::OnAbilityStateChanged(const inventory::AbilityStateChangedSignal& signal) {
    static const inventory::AbilityId Hunt("Hunt");
    const bool isActive = signal.State == inventory::EAbilityState::Active;
    // The order matters. Set changes state, so it must run for hunt signals alone, yet for every
    // owner, and therefore stands between the other two tests. It returns false for a repeated
    // state, which keeps the sounds from restarting. Any state other than Active counts as off.
    if (signal.AbilityId != Hunt || !_eyes.Set(signal.OwnerId, isActive) || !_localPlayer.IsLocal(signal.OwnerId)) {
        return;
    }
    _outline.SetActive(isActive);
    if (isActive) {
        _sounds.PlayOnActivate();
    } else {
        _sounds.PlayOnDeactivate();
    }
}

} // namespace battle

#include "battle/sounds/PlayerSoundPlayers.h"

#include "core/collections/Collections.h"
#include "players/signals/PlayerSignalBus.h"

namespace battle {

void PlayerDeathSoundPlayer::OnPlayerDead(const players::PlayerDeadSignal& signal) {
    const core::EntityId dead = signal.Player.EntityId;
    const auto* profile = _entities.Get<players::Profile>(dead);
    if (const SkinSounds* skin = profile ? _settings.Skins.Find(profile->Skin) : nullptr) {
        _sounds.Play({.Sound = skin->DeathSound, .Position = _positions.GetHeadPosition(dead), .PlayerId = dead});
    }
    if (!_localPlayer.Id().IsNull() && _localPlayer.IsLocal(signal.Killer.Id)) {
        _directSounds.Play(game::SoundId("PlayerTargetDeath"));
    }
}

LowHealthSoundPlayer::LowHealthSoundPlayer(platform::Speakers& speakers, const shell::AudioSettings& audio,
                                           shell::AudioGroups& groups, core::Scheduler& scheduler,
                                           shell::ISoundController& sounds, shell::IMusicController& music,
                                           const BattleSounds& settings, const core::EntitiesContext& entities,
                                           const ILocalPlayerProvider& localPlayer, players::IPlayerBusSubscriber& bus)
    : _pool(speakers, audio.BreathPool, groups.Breath),
      _breath(_pool, scheduler),
      _sounds(sounds),
      _music(music),
      _battleSounds(settings),
      _entities(entities),
      _localPlayer(localPlayer) {
    bus.Subscribe<players::PlayerJetpackStateChangeSignal>(
        _subscription, [this](const players::PlayerJetpackStateChangeSignal& signal) { OnJetpack(signal); });
}

void LowHealthSoundPlayer::OnLocalPlayerAdded(const players::PlayerAddedSignal& signal) {
    _skin = core::GetValueOrDefault(_battleSounds.Skins, signal.Profile.Skin);
}

void LowHealthSoundPlayer::OnPlayerHealthLevelChange(const LocalPlayerHealthLevelChangedSignal& signal) {
    const LowHealthSoundSettings& settings = _battleSounds.LowHealth;
    if (_isGameOver) { // the music has gone, and who recovers must not bring it back
        return;
    }
    if (signal.NewHealthLevel == EHealthLevel::Critical) {
        _sounds.SetSoundVolumeMultiplier(settings.SoundFade);
        _music.Fade(settings.MusicFade, settings.MusicFadeDuration);
        _breath.Play(_skin.LowHealthSound, false, settings.BreathFadeDuration);
    } else {
        _sounds.SetSoundVolumeMultiplier(settings.NormalVolume);
        _music.FadeBack(settings.MusicBackwardDuration);
        _breath.Stop(settings.BreathBackwardDuration);
    }
}

void LowHealthSoundPlayer::OnJetpack(const players::PlayerJetpackStateChangeSignal& signal) {
    if (!signal.State && !_isGameOver && _localPlayer.IsLocal(signal.PlayerId)) {
        const players::Character& pilot = players::GetCharacter(_entities, signal.PlayerId);
        if (IsAlive(pilot) && pilot.Stamina < 1) {
            PlayLowStaminaSound();
        }
    }
}

void LowHealthSoundPlayer::PlayLowStaminaSound() {
    if (!_breath.IsPlaying()) {
        _breath.Play(_skin.LowStaminaSound, false, _battleSounds.LowHealth.BreathFadeDuration);
    }
}

/// The result is heard in full.
void LowHealthSoundPlayer::OnGameOver(const match::GameOverSignal&) {
    _isGameOver = true;
    _breath.Stop();
    _sounds.SetSoundVolumeMultiplier(_battleSounds.LowHealth.NormalVolume);
}

/// The volume outlives the match, and the next one begins in good health.
void LowHealthSoundPlayer::Dispose() {
    _subscription.End();
    _breath.Stop();
    _sounds.SetSoundVolumeMultiplier(_battleSounds.LowHealth.NormalVolume);
}

} // namespace battle

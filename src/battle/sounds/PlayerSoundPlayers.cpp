#include "battle/sounds/PlayerSoundPlayers.h"

#include "core/collections/Collections.h"
#include "players/signals/PlayerSignalBus.h"

namespace battle {

/// Returns a random cry for the player's skin, or null if it has none.
static const shell::AudioClipEntry* AnyOf(std::vector<shell::AudioClipEntry> SkinSounds::*cries, core::EntityId player,
                                          const BattleSounds& settings, const core::EntitiesContext& entities) {
    const auto profile = entities.Get<players::Profile>(player);
    const SkinSounds* skin = profile ? settings.Skins.Find(profile->Skin) : nullptr;
    return skin && !(skin->*cries).empty() ? &core::RandomElem(skin->*cries) : nullptr;
}

void PlayerDeathSoundPlayer::OnPlayerDead(const players::PlayerDeadSignal& signal) {
    const core::EntityId dead = signal.Player.EntityId;
    if (const shell::AudioClipEntry* cry = AnyOf(&SkinSounds::DeathSound, dead, _settings, _entities)) {
        _sounds.Play({.Sound = *cry, .Position = _positions.GetHeadPosition(dead), .PlayerId = dead});
    }
    if (!_localPlayer.Id().IsNull() && _localPlayer.IsLocal(signal.Killer.Id)) {
        _directSounds.Play(game::SoundId("PlayerTargetDeath"));
    }
}

void PlayerHurtSoundPlayer::OnDamageApplied(const players::PlayerDamageSignal& signal) {
    if (!_localPlayer.IsLocal(signal.TargetId) || std::exchange(_isPlayed[signal.IsArmorDamage], true)) {
        return;
    }
    _sounds.Play(game::SoundId(signal.IsArmorDamage ? "PlayerArmorHit" : "PlayerHit"));
    _isHurt |= !signal.IsArmorDamage;
}

void PlayerHurtSoundPlayer::Update(float deltaTime) {
    constexpr float SecondsBetweenCries = 0.6f;
    _isPlayed = {};
    _secondsToCry -= deltaTime;
    const auto* self = _entities.TryGet<players::Character>(_localPlayer.EntityId());
    if (!std::exchange(_isHurt, false) || _secondsToCry > 0 || !self || players::IsDead(*self)) {
        return; // death has its own cry
    }
    if (const shell::AudioClipEntry* cry =
            AnyOf(&SkinSounds::HurtSound, _localPlayer.EntityId(), _settings, _entities)) {
        _sounds.Play(*cry);
        _secondsToCry = SecondsBetweenCries;
    }
}

LowHealthSoundPlayer::LowHealthSoundPlayer(platform::AudioMixer& mixer, const shell::AudioSettings& audio,
                                           shell::AudioGroups& groups, core::Scheduler& scheduler,
                                           shell::IAudioDucking& ducking, const BattleSounds& settings,
                                           const core::EntitiesContext& entities,
                                           const ILocalPlayerProvider& localPlayer, players::IPlayerBusSubscriber& bus)
    : _pool(mixer, audio.BreathPool, groups.Breath),
      _breath(_pool, scheduler, true),
      _ducking(ducking),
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
    if (_isGameOver) {
        return;
    }
    if (signal.NewHealthLevel == EHealthLevel::Critical) {
        _ducking.Lower(shell::EDuckingCause::NearDeath, settings.SoundFade, settings.MusicFade,
                       settings.MusicFadeDuration);
        _breath.Play(_skin.LowHealthSound, false, settings.BreathFadeDuration);
    } else {
        _ducking.Lower(shell::EDuckingCause::NearDeath, settings.NormalVolume, settings.NormalVolume,
                       settings.MusicBackwardDuration);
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

void LowHealthSoundPlayer::Dispose() {
    _subscription.End();
    _breath.Stop();
    _ducking.Raise(shell::EDuckingCause::NearDeath, 0);
}

} // namespace battle

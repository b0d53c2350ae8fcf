/*
 * Plays match sounds with a volume that depends on walls and on who causes them, and keeps the
 * sounds of players moving. Play records each voice that has a player, and Update shifts it by the
 * player's movement since the previous frame. Sounds chosen by kind skip both the fading and the
 * following.
 */
#include "battle/sounds/GamePlaySoundController.h"

namespace battle {

platform::Voice GamePlaySoundController::Play(const GamePlaySoundInfo& soundInfo) {
    const bool isOtherPlayer = !soundInfo.PlayerId.IsNull() && !_localPlayer.IsLocal(soundInfo.PlayerId);
    const bool isClear =
        isOtherPlayer ? _visibility.IsUnobstructed(soundInfo.PlayerId) : _vision.IsUnobstructed(soundInfo.Position);
    // The factors aren't multiplied: a wall takes precedence. With the default settings, another
    // player's sound of volume 1 plays at 0.8 in the clear and at 0.5 behind a wall. The local
    // player's own sounds are faded only by walls.
    const float fade = !isClear        ? _settings.UnobstructedSoundFade
                       : isOtherPlayer ? _settings.NonLocalPlayerSoundFade
                                       : 1;
    const shell::SoundInfo info{.Position = soundInfo.Position,
                                .Volume = soundInfo.Volume * fade,
                                .DistanceMultiplier = soundInfo.DistanceMultiplier,
                                .MaxDistance = soundInfo.MaxDistance,
                                .IsBehindWall = !isClear};
    const platform::Voice voice =
        std::visit([&](const auto& sound) { return _sounds.Play(sound, info); }, soundInfo.Sound);
    if (!soundInfo.PlayerId.IsNull()) {
        _playerSounds.push_back({voice, soundInfo.PlayerId, _positions.GetPivotPosition(soundInfo.PlayerId)});
    }
    return voice;
}

platform::Voice GamePlaySoundController::Play(ECoreAudioClipKind clipKind, const core::Vector3& position) {
    const shell::AudioClipEntry* entry = _bindings.TryGet(clipKind);
    return entry ? _sounds.Play(*entry, {.Position = position}) : platform::Voice();
}

void GamePlaySoundController::Update(float) {
    constexpr float MaxStep = 3; // metres; players only move this far in one frame by respawning
    std::erase_if(_playerSounds, [this](PlayerSound& sound) {
        platform::SoundParameters* parameters = _mixer.Find(sound.voice);
        const core::Vector3 feet = _positions.GetPivotPosition(sound.player);
        // Only the movement is added, so a sound that began at chest height stays there instead of
        // dropping to the feet. The exchange also stores the new position for the next frame.
        const core::Vector3 step = feet - std::exchange(sound.feet, feet);
        // After a respawn the entry is dropped and the sound finishes where it was, instead of
        // jumping along with the player. A step of exactly 3 metres is still followed.
        if (!parameters || step.length() > MaxStep) {
            return true;
        }
        parameters->position = *parameters->position + step;
        return false;
    });
}

void SoundControllerProxy::Play(const game::SoundId& soundId, const core::Vector3& position, core::EntityId entityId) {
    // Without an entity there is nobody to follow, and the sound also skips the fading behind
    // walls.
    if (entityId.IsNull()) {
        _sounds.Play(soundId, {.Position = position});
    } else {
        _gamePlaySounds.Play({.Sound = soundId, .Position = position, .PlayerId = entityId});
    }
}

} // namespace battle

#include "battle/sounds/GamePlaySoundController.h"

namespace battle {

platform::Voice GamePlaySoundController::Play(const GamePlaySoundInfo& soundInfo) {
    const shell::SoundInfo info{.Position = soundInfo.Position,
                                .Volume = soundInfo.Volume * FadeOf(soundInfo),
                                .DistanceMultiplier = soundInfo.DistanceMultiplier,
                                .MaxDistance = soundInfo.MaxDistance};
    return std::visit([&](const auto& sound) { return _sounds.Play(sound, info); }, soundInfo.Sound);
}

float GamePlaySoundController::FadeOf(const GamePlaySoundInfo& soundInfo) const {
    if (soundInfo.PlayerId.IsNull() || _localPlayer.IsLocal(soundInfo.PlayerId)) {
        return _vision.IsUnobstructed(soundInfo.Position) ? 1 : _settings.UnobstructedSoundFade;
    }
    return _visibility.IsUnobstructed(soundInfo.PlayerId) ? _settings.NonLocalPlayerSoundFade
                                                          : _settings.UnobstructedSoundFade;
}

platform::Voice GamePlaySoundController::Play(ECoreAudioClipKind clipKind, const core::Vector3& position) {
    const shell::AudioClipEntry* entry = _bindings.TryGet(clipKind);
    return entry ? _sounds.Play(*entry, {.Position = position}) : platform::Voice();
}

void SoundControllerProxy::Play(const game::SoundId& soundId, const core::Vector3& position, core::EntityId entityId) {
    if (entityId.IsNull()) {
        _sounds.Play(soundId, {.Position = position});
    } else {
        _gamePlaySounds.Play({.Sound = soundId, .Position = position, .PlayerId = entityId});
    }
}

} // namespace battle

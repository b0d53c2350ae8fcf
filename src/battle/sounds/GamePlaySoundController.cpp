#include "battle/sounds/GamePlaySoundController.h"

namespace battle {

platform::Voice GamePlaySoundController::Play(const GamePlaySoundInfo& soundInfo) {
    const bool isOtherPlayer = !soundInfo.PlayerId.IsNull() && !_localPlayer.IsLocal(soundInfo.PlayerId);
    const bool isClear =
        isOtherPlayer ? _visibility.IsUnobstructed(soundInfo.PlayerId) : _vision.IsUnobstructed(soundInfo.Position);
    const float fade = !isClear        ? _settings.UnobstructedSoundFade
                       : isOtherPlayer ? _settings.NonLocalPlayerSoundFade
                                       : 1;
    const shell::SoundInfo info{.Position = soundInfo.Position,
                                .Volume = soundInfo.Volume * fade,
                                .DistanceMultiplier = soundInfo.DistanceMultiplier,
                                .MaxDistance = soundInfo.MaxDistance,
                                .IsBehindWall = !isClear};
    return std::visit([&](const auto& sound) { return _sounds.Play(sound, info); }, soundInfo.Sound);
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

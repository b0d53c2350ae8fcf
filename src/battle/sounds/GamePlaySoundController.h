#pragma once

#include "battle/players/LocalPlayer.h"
#include "battle/players/Visibility.h"
#include "battle/sounds/BattleSounds.h"
#include "match/SoundControllerProxy.h"
#include "shell/audio/SoundBindings.h"

namespace battle {

class GamePlaySoundController final : public core::Implements<IGamePlaySoundController> {
public:
    GamePlaySoundController(shell::ISoundController& sounds, const BattleSounds& settings,
                            const ILocalPlayerProvider& localPlayer, const ILocalPlayerCameraVisionController& vision,
                            const ILocalPlayerCameraVisibilityProvider& visibility)
        : _sounds(sounds),
          _settings(settings.GamePlay),
          _bindings(settings.CoreSounds),
          _localPlayer(localPlayer),
          _vision(vision),
          _visibility(visibility) {}

    platform::Voice Play(const GamePlaySoundInfo& soundInfo) override;
    platform::Voice Play(ECoreAudioClipKind clipKind, const core::Vector3& position) override;

private:
    shell::ISoundController& _sounds;
    const GamePlaySoundSettings& _settings;
    shell::SoundBindings<ECoreAudioClipKind> _bindings;
    const ILocalPlayerProvider& _localPlayer;
    const ILocalPlayerCameraVisionController& _vision;
    const ILocalPlayerCameraVisibilityProvider& _visibility;
};

/// Plays the sounds that the match logic requests.
class SoundControllerProxy final : public core::Implements<match::ISoundControllerProxy> {
public:
    SoundControllerProxy(shell::ISoundController& sounds, IGamePlaySoundController& gamePlaySounds)
        : _sounds(sounds), _gamePlaySounds(gamePlaySounds) {}

    void Play(const game::SoundId& soundId, const core::Vector3& position, core::EntityId entityId) override;

private:
    shell::ISoundController& _sounds;
    IGamePlaySoundController& _gamePlaySounds;
};

} // namespace battle

/*
 * Declares the controller for sounds in the match and the proxy through which the match logic
 * reaches it. The controller decides the volume once, when a sound starts, but updates the
 * position of players' sounds in each frame. For this it keeps a list of voices with their
 * players, which Play extends and Update shortens. The proxy sends sounds that belong to an entity
 * through the controller and the others straight to the sound controller beneath it.
 */
#pragma once

#include "battle/players/LocalPlayer.h"
#include "battle/players/PlayerPositions.h"
#include "battle/players/Visibility.h"
#include "battle/sounds/BattleSounds.h"
#include "core/mediation/Updatables.h"
#include "match/SoundControllerProxy.h"
#include "shell/audio/SoundBindings.h"

namespace battle {

/// Plays match sounds. Those of players move along with them, so that a reload doesn't stay behind a running player.
class GamePlaySoundController final : public core::Implements<IGamePlaySoundController, core::IUpdatable> {
public:
    GamePlaySoundController(shell::ISoundController& sounds, platform::AudioMixer& mixer, const BattleSounds& settings,
                            const IPlayerPositionHelper& positions, const ILocalPlayerProvider& localPlayer,
                            const ILocalPlayerCameraVisionController& vision,
                            const ILocalPlayerCameraVisibilityProvider& visibility)
        : _sounds(sounds),
          _mixer(mixer),
          _positions(positions),
          _settings(settings.GamePlay),
          _bindings(settings.CoreSounds),
          _localPlayer(localPlayer),
          _vision(vision),
          _visibility(visibility) {}

    platform::Voice Play(const GamePlaySoundInfo& soundInfo) override;
    platform::Voice Play(ECoreAudioClipKind clipKind, const core::Vector3& position) override;
    void Update(float deltaTime) override;

private:
    // Ties a playing voice to its player. The stored position serves only to measure the next
    // step, because the sound itself may be elsewhere on the body.
    struct PlayerSound {
        platform::Voice voice;
        core::EntityId player;
        core::Vector3 feet; // the player's position in the previous frame
    };

    shell::ISoundController& _sounds;
    platform::AudioMixer& _mixer;
    const IPlayerPositionHelper& _positions;
    // Refers to a part of the BattleSounds record given to the constructor, so that record has to
    // outlive the controller.
    const GamePlaySoundSettings& _settings;
    shell::SoundBindings<ECoreAudioClipKind> _bindings;
    const ILocalPlayerProvider& _localPlayer;
    const ILocalPlayerCameraVisionController& _vision;
    const ILocalPlayerCameraVisibilityProvider& _visibility;
    // Includes the local player's sounds. An entry leaves the list in the first Update that no
    // longer finds its voice in the mixer, or that sees the player jump too far.
    std::vector<PlayerSound> _playerSounds;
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

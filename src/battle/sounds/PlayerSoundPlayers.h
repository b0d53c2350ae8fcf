#pragma once

#include "battle/players/LocalPlayer.h"
#include "battle/players/PlayerPositions.h"
#include "battle/sounds/BattleSounds.h"
#include "core/mediation/Updatables.h"
#include "match/GameplaySignals.h"
#include "players/signals/PlayerListeners.h"
#include "shell/audio/AudioPool.h"

#include <array>
#include <utility>

namespace battle {

/// Plays the cry of a player who dies, and a confirmation if the local player has killed someone, even themselves.
class PlayerDeathSoundPlayer final : public core::Implements<players::IPlayerDeadListener> {
public:
    PlayerDeathSoundPlayer(IGamePlaySoundController& sounds, shell::ISoundController& directSounds,
                           const BattleSounds& settings, const IPlayerPositionHelper& positions,
                           const ILocalPlayerProvider& localPlayer, const core::EntitiesContext& entities)
        : _sounds(sounds),
          _directSounds(directSounds),
          _settings(settings),
          _positions(positions),
          _localPlayer(localPlayer),
          _entities(entities) {}

    void OnPlayerDead(const players::PlayerDeadSignal& signal) override;

private:
    IGamePlaySoundController& _sounds;
    shell::ISoundController& _directSounds;
    const BattleSounds& _settings;
    const IPlayerPositionHelper& _positions;
    const ILocalPlayerProvider& _localPlayer;
    const core::EntitiesContext& _entities;
};

/// Plays a sound when the local player is hit: one for armour, and another for health. All pellets of a shot cause a
/// single sound. Also plays cries of pain, but not for every hit of a burst.
class PlayerHurtSoundPlayer final : public core::Implements<players::IPlayerDamageListener, core::IUpdatable> {
public:
    PlayerHurtSoundPlayer(shell::ISoundController& sounds, const BattleSounds& settings,
                          const ILocalPlayerProvider& localPlayer, const core::EntitiesContext& entities)
        : _sounds(sounds), _settings(settings), _localPlayer(localPlayer), _entities(entities) {}

    void OnDamageApplied(const players::PlayerDamageSignal& signal) override;
    void Update(float deltaTime) override;

private:
    shell::ISoundController& _sounds;
    const BattleSounds& _settings;
    const ILocalPlayerProvider& _localPlayer;
    const core::EntitiesContext& _entities;
    float _secondsToCry = 0;
    bool _isHurt = false;            // wounded since the last update
    std::array<bool, 2> _isPlayed{}; // sounds played in this frame: for a wound, and for a hit on the armour
};

/// Plays a sound where a player respawns. Waits for the next frame, because the position of a replicated player and the
/// camera of the local player arrive after the signal.
class RespawnSoundPlayer final : public core::Implements<players::IPlayerRespawnListener, core::IDisposable> {
public:
    RespawnSoundPlayer(IGamePlaySoundController& sounds, const IPlayerPositionHelper& positions,
                       core::Scheduler& scheduler)
        : _sounds(sounds), _positions(positions), _scheduler(scheduler) {}

    void OnPlayerRespawn(const players::PlayerRespawnSignal& signal) override {
        _scheduler.NextFrame(_waiting, [this, player = signal.PlayerId] {
            _sounds.Play({.Sound = game::SoundId("PlayerReturn"),
                          .Position = _positions.GetCenterPosition(player),
                          .PlayerId = player});
        });
    }
    void Dispose() override { _waiting.End(); }

private:
    IGamePlaySoundController& _sounds;
    const IPlayerPositionHelper& _positions;
    core::Scheduler& _scheduler;
    core::Lifetime _waiting;
};

class ILowHealthSoundPlayer {
public:
    virtual ~ILowHealthSoundPlayer() = default;
    /// Plays heavy breathing, unless breathing can already be heard.
    virtual void PlayLowStaminaSound() = 0;
};

/// Plays the local player's breathing and quietens all other sounds when the player is close to death. Also plays
/// breathing after a jetpack flight that used up all stamina.
class LowHealthSoundPlayer final
    : public core::Implements<ILowHealthSoundPlayer, ILocalPlayerAddedListener, IPlayerHealthLevelChangedListener,
                              match::IGameOverListener, match::IGameLeaveListener, core::IDisposable> {
public:
    LowHealthSoundPlayer(platform::AudioMixer& mixer, const shell::AudioSettings& audio, shell::AudioGroups& groups,
                         core::Scheduler& scheduler, shell::IAudioDucking& ducking, const BattleSounds& settings,
                         const core::EntitiesContext& entities, const ILocalPlayerProvider& localPlayer,
                         players::IPlayerBusSubscriber& bus);

    void PlayLowStaminaSound() override;
    void OnLocalPlayerAdded(const players::PlayerAddedSignal& signal) override;
    void OnPlayerHealthLevelChange(const LocalPlayerHealthLevelChangedSignal& signal) override;
    void OnGameOver(const match::GameOverSignal&) override {
        _isGameOver = true;
        Dispose();
    }
    void OnGameLeave(const match::GameLeaveSignal&) override { _breath.Stop(); }
    /// Ends the effect, so that the results screen and the next match are heard at full volume.
    void Dispose() override;

private:
    void OnJetpack(const players::PlayerJetpackStateChangeSignal& signal);

    shell::AudioPool _pool;
    shell::FadingSound _breath;
    shell::IAudioDucking& _ducking;
    const BattleSounds& _battleSounds;
    const core::EntitiesContext& _entities;
    const ILocalPlayerProvider& _localPlayer;
    core::Lifetime _subscription;
    SkinSounds _skin;
    bool _isGameOver = false;
};

} // namespace battle

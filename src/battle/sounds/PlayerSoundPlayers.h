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

/// The cry of who dies, and the sign for the local player that it has killed somebody, be it itself.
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

/// Tells the local player that it was hit, and whether its armour took it: once for all pellets of a volley. It cries
/// at a wound, but not at each of a burst.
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
    bool _isHurt = false;            // since the last update
    std::array<bool, 2> _isPlayed{}; // in this frame: of a wound, and of a hit on the armour
};

/// Who comes back to life is heard there.
class RespawnSoundPlayer final : public core::Implements<players::IPlayerRespawnListener> {
public:
    RespawnSoundPlayer(IGamePlaySoundController& sounds, const IPlayerPositionHelper& positions)
        : _sounds(sounds), _positions(positions) {}

    void OnPlayerRespawn(const players::PlayerRespawnSignal& signal) override {
        _sounds.Play({.Sound = game::SoundId("PlayerReturn"),
                      .Position = _positions.GetCenterPosition(signal.PlayerId),
                      .PlayerId = signal.PlayerId});
    }

private:
    IGamePlaySoundController& _sounds;
    const IPlayerPositionHelper& _positions;
};

class ILowHealthSoundPlayer {
public:
    virtual ~ILowHealthSoundPlayer() = default;
    /// Plays the breath, unless it is heard already.
    virtual void PlayLowStaminaSound() = 0;
};

/// Near death the local player hears its own breath, and little else; after a flight to the last, too.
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
    /// The result is heard in full, and the next match begins in good health.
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

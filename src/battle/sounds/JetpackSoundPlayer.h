#pragma once

#include "battle/players/LocalPlayer.h"
#include "battle/players/PlayerPositions.h"
#include "core/collections/Dictionary.h"
#include "core/mediation/Lifecycle.h"
#include "core/mediation/Updatables.h"
#include "players/registry/PlayerServices.h"
#include "players/signals/PlayerSignalBus.h"
#include "shell/audio/Sounds.h"

namespace battle {

/// Plays the jetpack sounds of flying players, at their current positions.
class JetpackSoundPlayer final : public core::Implements<core::IUpdatable, players::IPlayerFiller, core::IDisposable> {
public:
    JetpackSoundPlayer(shell::ISoundController& sounds, platform::AudioMixer& mixer,
                       const IPlayerPositionHelper& positions, const ILocalPlayerProvider& localPlayer,
                       players::IPlayerBusSubscriber& bus);

    void Update(float deltaTime) override;
    void OnAdded(const players::PlayerAddedSignal&) override {}
    void OnRemoved(const players::PlayerRemovedSignal& signal) override { Stop(signal.Player.EntityId); }
    void Dispose() override;

private:
    void Stop(core::EntityId player);
    void OnStateChange(const players::PlayerJetpackStateChangeSignal& signal);

    shell::ISoundController& _sounds;
    platform::AudioMixer& _mixer;
    const IPlayerPositionHelper& _positions;
    const ILocalPlayerProvider& _localPlayer;
    core::Dictionary<core::EntityId, platform::Voice> _flying;
    core::Lifetime _subscription;
};

} // namespace battle

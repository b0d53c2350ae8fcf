#include "battle/sounds/JetpackSoundPlayer.h"

namespace battle {

JetpackSoundPlayer::JetpackSoundPlayer(shell::ISoundController& sounds, platform::AudioMixer& mixer,
                                       const IPlayerPositionHelper& positions, const ILocalPlayerProvider& localPlayer,
                                       players::IPlayerBusSubscriber& bus)
    : _sounds(sounds), _mixer(mixer), _positions(positions), _localPlayer(localPlayer) {
    bus.Subscribe<players::PlayerJetpackStateChangeSignal>(
        _subscription, [this](const players::PlayerJetpackStateChangeSignal& signal) { OnStateChange(signal); });
}

void JetpackSoundPlayer::OnStateChange(const players::PlayerJetpackStateChangeSignal& signal) {
    constexpr float Own = 0.5f; // volume of the local player's own jetpack, which mustn't drown out footsteps
    Stop(signal.PlayerId);
    if (signal.State) {
        _flying.Set(signal.PlayerId,
                    _sounds.Play(game::SoundId("Jetpack"), {.Position = _positions.GetCenterPosition(signal.PlayerId),
                                                            .Volume = _localPlayer.IsLocal(signal.PlayerId) ? Own : 1,
                                                            .Loop = true}));
    }
}

void JetpackSoundPlayer::Stop(core::EntityId player) {
    if (const auto voice = _flying.Take(player)) {
        _mixer.Stop(*voice);
    }
}

void JetpackSoundPlayer::Update(float) {
    for (const auto& [player, voice] : _flying) {
        if (platform::SoundParameters* parameters = _mixer.Find(voice)) {
            parameters->position = _positions.GetCenterPosition(player);
        }
    }
}

void JetpackSoundPlayer::Dispose() {
    _subscription.End();
    for (const auto& [player, voice] : _flying) {
        _mixer.Stop(voice);
    }
}

} // namespace battle

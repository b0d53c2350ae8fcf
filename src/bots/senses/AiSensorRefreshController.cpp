/*
 * Spreads the sensor work over frames by walking through a list of bots with one frame index.
 * Signals add and remove bots between updates, and a removal also corrects the index. Noises wait
 * in a second list for one full round, so that each turn in it can pass them on.
 */
#include "bots/senses/AiSensorRefreshController.h"

namespace bots {

void AiSensorRefreshController::OnPlayerEnable(const players::PlayerEnableSignal& signal) {
    if (_entities.Has<AiComponent>(signal.Player.EntityId)) {
        OnBotControlStarted(signal.Player.EntityId);
    }
}

void AiSensorRefreshController::OnBotControlStarted(core::EntityId bot) {
    // Being enabled and being put under bot control can both be reported for one bot. A duplicate
    // would get two turns per round, and a removal would erase only one of them.
    if (std::ranges::find(_bots, bot) == _bots.end()) {
        _bots.push_back(bot);
    }
}

void AiSensorRefreshController::OnBotControlEnded(core::EntityId bot) {
    const auto found = std::ranges::find(_bots, bot);
    if (found == _bots.end()) {
        return;
    }
    if (static_cast<size_t>(found - _bots.begin()) < _frameIndex) {
        --_frameIndex; // so that the same bot is still next
    }
    _bots.erase(found);
}

void AiSensorRefreshController::OnWeaponAttack(const weapons::WeaponAttackSignal& signal) {
    const auto known = std::ranges::find(_noises, signal.PlayerId, &Noise::Maker);
    Noise& noise = known == _noises.end() ? _noises.emplace_back() : *known;
    noise = {signal.PlayerId, RoundLength()};
}

size_t AiSensorRefreshController::RoundLength() const {
    constexpr size_t Shortest = 5; // frames
    // With 2 bots, indices 2 to 4 refresh nobody, so each bot has its turn every 5 frames.
    return std::max(_bots.size(), Shortest);
}

void AiSensorRefreshController::Update(float) {
    if (_bots.empty()) {
        return;
    }
    if (_frameIndex < _bots.size()) {
        auto* bot = _entities.TryGet<AiComponent>(_bots[_frameIndex]);
        if (bot && bot->IsEnabled) { // otherwise dead bots would take what they see now into their next life
            Refresh(*bot);
        }
    }
    _frameIndex = (_frameIndex + 1) % RoundLength();
    // Runs after the refresh, so a noise with 5 frames left reaches 5 turns, including the one in
    // its last frame.
    std::erase_if(_noises, [](Noise& noise) { return --noise.FramesLeft == 0; });
}

void AiSensorRefreshController::Refresh(AiComponent& bot) {
    for (IAiSensor& sensor : _sensors) {
        sensor.Refresh(bot);
    }
    for (const Noise& noise : _noises) {
        for (IAiSoundSensor& sensor : _soundSensors) {
            sensor.RefreshWithSoundSource(bot, noise.Maker); // the sensor ignores the bot's own noise
        }
    }
}

} // namespace bots

#include "bots/senses/AiSensorRefreshController.h"

namespace bots {

void AiSensorRefreshController::OnPlayerEnable(const players::PlayerEnableSignal& signal) {
    const core::EntityId id = signal.Player.EntityId;
    if (_entities.Has<AiComponent>(id) && std::ranges::find(_bots, id) == _bots.end()) {
        _bots.push_back(id);
    }
}

void AiSensorRefreshController::OnPlayerDisable(const players::PlayerDisableSignal& signal) {
    if (std::erase(_bots, signal.Player.EntityId) > 0) {
        _frameIndex = 0;
    }
}

void AiSensorRefreshController::Update(float) {
    constexpr size_t ShortestRound = 5; // frames
    if (_bots.empty()) {
        return;
    }
    if (_frameIndex < _bots.size()) {
        auto* bot = _entities.TryGet<AiComponent>(_bots[_frameIndex]);
        if (bot && bot->IsEnabled) { // the dead would take what they see into their next life
            Refresh(*bot);
        }
    }
    if (++_frameIndex >= std::max(_bots.size(), ShortestRound)) {
        _frameIndex = 0;
        _noiseMaker = {};
    }
}

void AiSensorRefreshController::Refresh(AiComponent& bot) {
    for (IAiSensor& sensor : _sensors) {
        sensor.Refresh(bot);
    }
    if (_noiseMaker.IsNull() || _noiseMaker == bot.EntityId) {
        return;
    }
    for (IAiSoundSensor& sensor : _soundSensors) {
        sensor.RefreshWithSoundSource(bot, _noiseMaker);
    }
}

} // namespace bots

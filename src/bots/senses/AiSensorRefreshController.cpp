#include "bots/senses/AiSensorRefreshController.h"

namespace bots {

void AiSensorRefreshController::OnWeaponAttack(const weapons::WeaponAttackSignal& signal) {
    const auto known = std::ranges::find(_noises, signal.PlayerId, &Noise::Maker);
    Noise& noise = known == _noises.end() ? _noises.emplace_back() : *known;
    noise = {signal.PlayerId, RoundLength()};
}

size_t AiSensorRefreshController::RoundLength() const {
    constexpr size_t Shortest = 5; // frames
    return std::max(_entities.Count<AiComponent>(), Shortest);
}

void AiSensorRefreshController::Update(float) {
    size_t turn = 0;
    for (AiComponent& bot : _entities.Values<AiComponent>()) {
        if (turn++ == _frameIndex && bot.IsEnabled) { // the dead would take what they see into their next life
            Refresh(bot);
        }
    }
    _frameIndex = (_frameIndex + 1) % RoundLength();
    std::erase_if(_noises, [](Noise& noise) { return --noise.FramesLeft == 0; });
}

void AiSensorRefreshController::Refresh(AiComponent& bot) {
    for (IAiSensor& sensor : _sensors) {
        sensor.Refresh(bot);
    }
    for (const Noise& noise : _noises) {
        for (IAiSoundSensor& sensor : _soundSensors) {
            sensor.RefreshWithSoundSource(bot, noise.Maker); // which doesn't heed its own noise
        }
    }
}

} // namespace bots

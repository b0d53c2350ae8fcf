/*
 * Compares the local player's health level with the previous one in each update, and fires a
 * signal when it differs.
 */
#include "battle/players/HealthLevels.h"

namespace battle {

void LocalPlayerHealthLevelNotificator::Update(float) {
    if (!_character) {
        return;
    }
    const EHealthLevel level = CurrentLevel();
    if (std::exchange(_lastLevel, level) != level) {
        _bus.Fire(LocalPlayerHealthLevelChangedSignal{level});
    }
}

EHealthLevel LocalPlayerHealthLevelNotificator::CurrentLevel() const {
    constexpr float Epsilon = 1e-4f;
    const float percent = _character->Health * 100 / _character->CurrentModel.HealthMaximum;
    // The limits themselves belong to the higher level: with the default settings, 15 % is Low and
    // 30 % is Normal.
    return percent < Epsilon                           ? EHealthLevel::ZeroDeath
           : percent < _settings.CriticalHealthPercent ? EHealthLevel::Critical
           : percent < _settings.LowHealthPercent      ? EHealthLevel::Low
                                                       : EHealthLevel::Normal;
}

} // namespace battle

#include "bots/difficulty/Pace.h"

#include "players/auras/CharacterAuras.h"
#include "players/character/Character.h"

namespace bots {

using core::EntityId;

float Pace::SightTo(EntityId bot, EntityId player) const {
    constexpr float Unlimited = std::numeric_limits<float>::infinity();
    if (!_isOn || IsPerson(bot)) {
        return Unlimited;
    }
    if (!_isAhead && !IsNewcomer(player)) {
        return Unlimited;
    }
    const auto* other = _entities.TryGet<players::Character>(player);
    if (other && players::GetHealthPercent(*other) < _settings.BadlyHurt * _strength) {
        return 0;
    }
    const EntityId* lastHit = _lastHits.Find(bot);
    return lastHit && *lastHit == player ? Unlimited : _settings.Sight / _strength;
}

void Pace::Update(float) {
    const float seconds = static_cast<float>(_clock.TimeStamp()) / 1000;
    int32_t dead = 0;
    bool hasNewcomer = false;
    for (auto [id, character] : _entities.All<players::Character>()) {
        dead += IsDead(character);
        hasNewcomer = hasNewcomer || IsNewcomer(id);
    }
    _strength = StrengthAt(seconds);
    _isOn = _strength > 0 && (hasNewcomer || !_settings.IsForNewcomers);
    _isAhead = _isOn && static_cast<float>(dead + 1) * _settings.SecondsForEach > seconds;
    const float damage = _isAhead || (_isOn && hasNewcomer) ? 1 - (1 - _settings.Damage) * _strength : 1;
    if (std::exchange(_damage, damage) != damage) {
        for (players::Character& character : _entities.Values<players::Character>()) {
            character.IsModelReset = true;
        }
    }
}

float Pace::StrengthAt(float seconds) const {
    constexpr float Fading = 0.4f; // of the time before
    constexpr float Steps = 10;    // each changes all players' models
    if (_settings.Seconds == 0) {
        return 0;
    }
    const float left = 1 - (seconds / _settings.Seconds - 1) / Fading;
    return std::clamp(std::ceil(left * Steps) / Steps, 0.0f, 1.0f);
}

bool Pace::IsPerson(EntityId player) const {
    const auto* known = _entities.TryGet<players::Player>(player);
    return known && known->Type != players::EPlayerType::Bot;
}

bool Pace::IsNewcomer(EntityId player) const {
    return _auras.HasAura<players::DeathInsuranceAura>(player);
}

} // namespace bots

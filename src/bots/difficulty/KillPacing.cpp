#include "bots/difficulty/KillPacing.h"

#include "players/character/Character.h"

namespace bots {

using core::EntityId;

float KillPacing::GetSightRange(EntityId bot, EntityId player) const {
    constexpr float Unlimited = std::numeric_limits<float>::infinity();
    const float strength = _strength * std::max(_ahead, IsPerson(player) ? _settings.ForPersons : 0);
    if (strength == 0 || IsPerson(bot)) {
        return Unlimited;
    }
    const auto* other = _entities.TryGet<players::Character>(player);
    if (other && players::GetHealthPercent(*other) < _settings.BadlyHurt * strength) {
        return 0;
    }
    const EntityId* lastHit = _lastHits.Find(bot);
    return lastHit && *lastHit == player ? Unlimited : _settings.Sight / strength;
}

void KillPacing::Update(float) {
    const float seconds = static_cast<float>(_clock.TimeStamp()) / 1000;
    _strength = StrengthAt(seconds);
    _ahead =
        _strength > 0 && _settings.SecondsForEach > 0 ? RoundUp((_nextAt - seconds) / _settings.SecondsForEach) : 0;
    const float damage = 1 - (1 - _settings.Damage) * _strength * std::max(_ahead, _settings.ForPersons);
    if (std::exchange(_damage, damage) != damage) {
        for (players::Character& character : _entities.Values<players::Character>()) {
            character.IsModelReset = true;
        }
    }
}

/// Rounds a share up to the next tenth, so that it changes less often: every change rebuilds the models of all
/// characters.
float KillPacing::RoundUp(float share) {
    constexpr float Steps = 10;
    return std::clamp(std::ceil(share * Steps) / Steps, 0.0f, 1.0f);
}

float KillPacing::StrengthAt(float seconds) const {
    constexpr float Fading = 0.4f; // duration of the fade, as a fraction of _settings.Seconds
    if (_settings.Seconds == 0) {
        return 0;
    }
    return RoundUp(1 - (seconds / _settings.Seconds - 1) / Fading);
}

bool KillPacing::IsPerson(EntityId player) const {
    const auto* known = _entities.TryGet<players::Player>(player);
    return known && known->Type != players::EPlayerType::Bot;
}

} // namespace bots

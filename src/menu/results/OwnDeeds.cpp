#include "menu/results/OwnDeeds.h"

#include "physics/PhysTransform.h"

#include <cmath>

namespace menu {

void OwnDeeds::OnDamageApplied(const players::PlayerDamageSignal& signal) {
    if (!_isOver && _localPlayer.IsLocal(signal.Damage.Dealer) && !_localPlayer.IsLocal(signal.TargetId)) {
        _deeds.Damage += static_cast<int32_t>(std::lround(signal.Damage.Amount));
    }
}

void OwnDeeds::OnPlayerDead(const players::PlayerDeadSignal& signal) {
    if (_isOver) {
        return;
    }
    if (_localPlayer.IsLocal(signal.Player.EntityId)) {
        _series = 0;
    } else if (_localPlayer.IsLocal(signal.Killer.EntityId)) {
        _deeds.BestSeries = std::max(_deeds.BestSeries, ++_series);
        const auto* own = _entities.TryGet<physics::PhysTransform>(signal.Killer.EntityId);
        const auto* other = _entities.TryGet<physics::PhysTransform>(signal.Player.EntityId);
        if (own && other) {
            const float metres = own->Position().distance(other->Position());
            _deeds.FarthestKill = std::max(_deeds.FarthestKill, static_cast<int32_t>(std::lround(metres)));
        }
    }
}

OwnDeeds::Summary OwnDeeds::Get() const {
    Summary deeds = _deeds;
    deeds.Kills = _standing.Of(_localPlayer.EntityId()).Kills;
    return deeds;
}

} // namespace menu

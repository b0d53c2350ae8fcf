#pragma once

#include "core/container/Implements.h"
#include "core/entities/EntitiesContext.h"
#include "players/signals/PlayerListeners.h"
#include "weapons/Arms.h"

namespace weapons {

/// The hands of the dead finish nothing.
class ArmsContextDeathHandler final : public core::Implements<players::IPlayerDeadListener> {
public:
    explicit ArmsContextDeathHandler(core::EntitiesContext& entities) : _entities(entities) {}

    void OnPlayerDead(const players::PlayerDeadSignal& signal) override {
        if (auto* arms = _entities.TryGet<ArmsContext>(signal.Player.EntityId)) {
            arms->TargetActivity = EArmsActivity::Empty;
        }
    }

private:
    core::EntitiesContext& _entities;
};

} // namespace weapons

#pragma once

#include "battle/royale/DeathAreas.h"
#include "match/modes/BattleRoyale.h"
#include "match/modes/royale/AirplanePlanner.h"
#include "platform/scene/Component.h"

namespace debugging {

/// Shows the airplane's route over a battle royale map, other possible routes, and how the zone shrinks.
class AirplaneSpawnerDrawer final : public platform::Component {
public:
    AirplaneSpawnerDrawer(const match::AirplaneSettings& settings, const match::IConfigsProvider& round,
                          const battle::royale::DeathAreaDatabase& areas)
        : _settings(settings), _round(round), _areas(areas) {}

    void OnDrawDebug(platform::DebugLines& lines) override;

private:
    const match::AirplaneSettings& _settings;
    const match::IConfigsProvider& _round;
    const battle::royale::DeathAreaDatabase& _areas;
};

} // namespace debugging

#pragma once

#include "core/tables/Database.h"

#include <boost/describe.hpp>

namespace battle::royale {

/// One step of a plan for shrinking the zone in which a round is played. Times are in seconds. Designers can display
/// the plan over the map, but no round uses it.
struct DeathAreaData {
    int32_t Id = 0;
    int32_t DelayBefore = 0;
    int32_t DecreaseTime = 0;
    int32_t DelayAfter = 0;
    float TargetRadius = 0; // metres
    float Damage = 0;       // health points to take from players outside the zone; currently unused
};
BOOST_DESCRIBE_STRUCT(DeathAreaData, (), (Id, DelayBefore, DecreaseTime, DelayAfter, TargetRadius, Damage))

struct DeathAreaDatabaseAssets {
    static constexpr const char* ConfigName = "DeathAreaDatabase";

    std::vector<royale::DeathAreaData> DeathAreaData;
};
BOOST_DESCRIBE_STRUCT(DeathAreaDatabaseAssets, (), (DeathAreaData))

class DeathAreaDatabase final : public core::Extends<core::ADatabase<int32_t, DeathAreaData>> {
public:
    explicit DeathAreaDatabase(const DeathAreaDatabaseAssets& assets) : Extends(core::TypeName<DeathAreaDatabase>()) {
        for (const DeathAreaData& area : assets.DeathAreaData) {
            Add(area.Id, std::make_shared<DeathAreaData>(area));
        }
    }
};

} // namespace battle::royale

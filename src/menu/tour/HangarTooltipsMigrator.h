#pragma once

#include "menu/tour/TooltipStorage.h"
#include "meta/levels/Levels.h"

namespace menu {

/// Brings what was learned in earlier versions to the present table of hints, once.
class HangarTooltipsMigrator final {
public:
    HangarTooltipsMigrator(storage::IDataService& store, TooltipStorage& learned,
                           const meta::IPlayerLevelController& level);
};

} // namespace menu

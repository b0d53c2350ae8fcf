#pragma once

#include "menu/tour/TooltipStorage.h"
#include "meta/levels/Levels.h"

namespace menu {

/// Converts what players have learned in earlier versions to the current table of hints. Runs only once.
class HangarTooltipsMigrator final {
public:
    HangarTooltipsMigrator(storage::IDataService& store, TooltipStorage& learned,
                           const meta::IPlayerLevelController& level);
};

} // namespace menu

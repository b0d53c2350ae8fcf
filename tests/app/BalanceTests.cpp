/*
 * Checks that the balance menu still names a goal when a player has no further level to reach.
 */
#include "app/balance/Menu.h"
#include "core/config/ConsoleConfigReader.h"
#include "core/config/DataFolder.h"
#include "meta/levels/Levels.h"
#include "storage/StoredRecords.h"

#include <gmock/gmock.h>

namespace app {

TEST(Balance, NamesGoalsEvenAtTheLastLevel) {
    core::ConsoleConfigReader records(core::DataPath("Configs"));
    const auto goalsAt = [&](int32_t level) {
        storage::MemoryDataService store;
        storage::SetObject(store, meta::PlayerLevelData::StoreKey, meta::PlayerLevelData{.Level = level});
        return Menu(records, {store, core::UtcTime()}).Ahead();
    };
    constexpr int32_t Last = meta::IPlayerLevelController::LevelLimit;
    // One level below the limit, the next level comes first in the text. At the limit there is
    // none, so another goal has to appear.
    EXPECT_THAT(goalsAt(Last - 1), testing::StartsWith("level 50 after"));
    EXPECT_THAT(goalsAt(Last), testing::HasSubstr("Cores"));
}

} // namespace app

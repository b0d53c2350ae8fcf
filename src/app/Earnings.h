#pragma once

#include "core/container/Container.h"
#include "core/time/DateTime.h"
#include "storage/DataServices.h"

#include <string>

namespace app {

/// Player data that persists from match to match.
struct PersistentProfile {
    storage::MemoryDataService& store;
    core::UtcTime now;
};

/// Makes the first player of a headless match earn what a person would. Without `profile`, the earnings are lost after
/// the match.
void AddEarningPlayer(core::Container& match, const PersistentProfile* profile = nullptr);
/// Describes the player's earnings in the match. Returns an empty string if the match isn't over, or if players earn
/// nothing in it, as in a replay.
std::string EarningsText(core::Container& match);

} // namespace app

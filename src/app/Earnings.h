#pragma once

#include "core/container/Container.h"
#include "core/time/DateTime.h"
#include "storage/DataServices.h"

#include <string>

namespace app {

/// The data of a player that persists from match to match.
struct PersistentProfile {
    storage::MemoryDataService& store;
    core::UtcTime now;
};

/// Makes the first player of a headless match earn what a person would. Without `profile`, the earnings are lost after
/// the match.
void AddEarningPlayer(core::Container& match, const PersistentProfile* profile = nullptr);
/// Returns a description of the player's earnings in the match. Empty if the match isn't over, or nobody played for
/// earnings.
std::string EarningsText(core::Container& match);

} // namespace app

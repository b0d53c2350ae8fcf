#pragma once

#include "core/container/Container.h"
#include "core/time/DateTime.h"
#include "storage/DataServices.h"

#include <string>

namespace app {

/// The things of a player who goes on from match to match.
struct PersistentProfile {
    storage::MemoryDataService& store;
    core::UtcTime now;
};

/// Lets the first player of a match without the application earn what a person would. Without belongings the store ends
/// with the match.
void AddEarningPlayer(core::Container& match, const PersistentProfile* profile = nullptr);
/// What the match has earned its player, as a line; empty when it isn't over, or nobody has played.
std::string EarningsText(core::Container& match);

} // namespace app

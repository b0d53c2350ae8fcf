/*
 * Computes the derived values of a statistics entry and gives access to a few fixed statistics as
 * whole numbers. Wins and the round duration come from the totals without the current match;
 * rounds include it. The setters replace the entry in the totals.
 */
#include "storage/Statistics.h"

#include "core/Errors.h"
#include "core/text/Format.h"

#include <algorithm>
#include <limits>

namespace storage {

namespace {

constexpr const char* PlayerWins = "player.Wins";
constexpr const char* PlayerRounds = "player.Rounds";
constexpr const char* RoundDuration = "round.Duration";

/// Returns the closest possible value, and 0 for NaN.
int32_t Whole(double value) {
    using Limits = std::numeric_limits<int32_t>;
    // The first comparison fails for NaN too, so the second one separates it from values that are
    // too small. 3e9 becomes 2147483647, and 2.9 becomes 2. Clamping must precede the cast, which
    // is undefined for values out of range.
    return static_cast<int32_t>(value >= Limits::min() ? std::min<double>(value, Limits::max())
                                : std::isnan(value)    ? 0.0
                                                       : Limits::min());
}

} // namespace

double StatisticsEntry::operator[](EValueKeyEnum key) const {
    switch (key) {
    case EValueKeyEnum::Total:
        return Total;
    case EValueKeyEnum::Average:
        return Average();
    case EValueKeyEnum::Count:
        return Count;
    case EValueKeyEnum::Last:
        return Last;
    }
    throw core::ArgumentOutOfRangeError("Unknown value of a statistics entry.", "key");
}

StatisticsEntry StatisticsEntry::operator+(const StatisticsEntry& newer) const {
    // Adds the counts as doubles, because the sum of two int32_t could overflow. {10, 2, 4} + {3,
    // 1, 3} gives {13, 3, 3}.
    return {Total + newer.Total, Whole(static_cast<double>(Count) + newer.Count), newer.Last};
}

std::string StatisticsEntry::ToText() const {
    return core::Format("Total:{0} Average:{1} Count:{2} Last:{3} ", Total, Average(), Count, Last);
}

int32_t GetPlayerRounds(const IStatistics& statistics) {
    return std::max(Whole(statistics.GetEntry(PlayerRounds).Total), 0); // a damaged record may contain anything
}

void SetPlayerRounds(IStatistics& statistics, int32_t value) {
    statistics.SetGlobalEntry(PlayerRounds, value);
}

int32_t GetPlayerWins(const IStatistics& statistics) {
    return std::max(Whole(statistics.GetGlobalEntry(PlayerWins).Total), 0);
}

void SetPlayerWins(IStatistics& statistics, int32_t value) {
    statistics.SetGlobalEntry(PlayerWins, value);
}

void AddPlayerWins(IStatistics& statistics) {
    statistics.IncrementGlobalValue(PlayerWins, 1);
}

int32_t GetRoundDuration(const IStatistics& statistics) {
    // Total would be the sum over all rounds.
    return Whole(statistics.GetGlobalEntry(RoundDuration).Last);
}

} // namespace storage

/*
 * Finds teams, players and places in the record of a match with linear searches, giving zeros or
 * null for what isn't there.
 */
#include "match/MatchStanding.h"

#include <algorithm>

namespace match {

using game::EPlayerTeam;

int32_t MatchStanding::ScoreOf(EPlayerTeam team) const {
    const auto found = std::ranges::find(Teams, team, &TeamStanding::Team);
    return found == Teams.end() ? 0 : found->Score;
}

PlayerStanding MatchStanding::Of(core::EntityId player) const {
    const auto found = std::ranges::find(Players, player, &PlayerStanding::Id);
    return found == Players.end() ? PlayerStanding{.Id = player} : *found;
}

PlayerStanding MatchStanding::Leader() const {
    return IsEachAlone() ? RivalOf({}) : PlayerStanding();
}

const PlaceStanding* MatchStanding::PlaceOf(core::EntityId id) const {
    const auto found = std::ranges::find(Places, id, &PlaceStanding::Id);
    return found == Places.end() ? nullptr : &*found;
}

PlayerStanding MatchStanding::RivalOf(core::EntityId player) const {
    PlayerStanding best;
    for (const PlayerStanding& other : Players) {
        // The comparison is strict and starts from 0, so a player without points is never chosen.
        // Among equals the earlier one stays: of 5, 8 and 8, the first 8.
        if (other.Id != player && other.Score > best.Score) {
            best = other;
        }
    }
    return best;
}

} // namespace match

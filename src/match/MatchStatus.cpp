/*
 * Answers questions about the recorded status of a match by searching its lists, and returns
 * players as copies.
 */
#include "match/MatchStatus.h"

#include <algorithm>

namespace match {

using game::EPlayerTeam;

int32_t MatchStatus::ScoreOf(EPlayerTeam team) const {
    const auto found = std::ranges::find(Teams, team, &TeamStatus::Team);
    return found == Teams.end() ? 0 : found->Score;
}

PlayerStatus MatchStatus::Of(core::EntityId player) const {
    const auto found = std::ranges::find(Players, player, &PlayerStatus::Id);
    return found == Players.end() ? PlayerStatus{.Id = player} : *found;
}

PlayerStatus MatchStatus::Leader() const {
    // A null id excludes no real player, so this yields the best of all.
    return IsFreeForAll() ? TopOpponentOf({}) : PlayerStatus();
}

const ObjectiveStatus* MatchStatus::FindObjective(core::EntityId id) const {
    const auto found = std::ranges::find(Places, id, &ObjectiveStatus::Id);
    // Points into Places, so it must not be kept: MatchStatusSystem clears and refills that list
    // on every write.
    return found == Places.end() ? nullptr : &*found;
}

PlayerStatus MatchStatus::TopOpponentOf(core::EntityId player) const {
    PlayerStatus best;
    for (const PlayerStatus& other : Players) {
        if (other.Id != player && other.Score > best.Score) {
            best = other;
        }
    }
    return best;
}

} // namespace match

/*
 * Provides the players' scores for the different modes, as dictionaries, ranked lists and one-line
 * texts. Deathmatch and gunfight add up scores as events arrive, from the team statistics and from
 * kills. Solo deathmatch and domination store no scores here and work them out on request from
 * other objects.
 */
#include "match/modes/PlayersScores.h"

#include "core/text/Format.h"
#include "match/LocalTeam.h"

namespace match {

using core::EntityId;
using game::EPlayerTeam;

namespace {

/// Sorts by score, highest first. Players with equal scores stay in their original order.
std::vector<PlayerScoreData> Ordered(const core::Dictionary<EntityId, int32_t>& scores) {
    std::vector<PlayerScoreData> ordered;
    for (const auto& [player, score] : scores) {
        ordered.push_back({player, score});
    }
    std::ranges::stable_sort(ordered, std::greater(), &PlayerScoreData::Score);
    return ordered;
}

} // namespace

std::string TeamsToText(const IPlayersScoreController& scores) {
    return core::Format("Alpha {0} : {1} Bravo", scores.GetTeamScore(EPlayerTeam::Alpha),
                        scores.GetTeamScore(EPlayerTeam::Bravo));
}

std::string LivingToText(const players::ICharacterDatabase& characters) {
    return core::Format("Alpha {0} : {1} Bravo alive", CountTeam(characters, EPlayerTeam::Alpha).Alive,
                        CountTeam(characters, EPlayerTeam::Bravo).Alive);
}

std::string LeadersToText(const std::vector<PlayerScoreData>& scores, const players::IProfileDatabase& profiles) {
    constexpr int Named = 3;
    int named = 0;
    std::string line;
    // Expects the scores to be sorted already. A player without a profile is skipped and doesn't
    // use up one of the three places: if the second of four has none, the line names the first,
    // third and fourth.
    for (const PlayerScoreData& player : scores) {
        const players::Profile* profile = profiles.TryGet(player.Id);
        if (profile && named < Named) {
            line += core::Format("{0}{1} {2}", named++ == 0 ? "" : ", ", profile->Nickname, player.Score);
        }
    }
    return line;
}

DeathmatchPlayersScoreController::DeathmatchPlayersScoreController(ITeamStatistics& teams) : _teams(teams) {
    teams.OnPlayerScoreAdd().Subscribe(_scoring, [this](EntityId player, int32_t score) { AddScore(player, score); });
}

void DeathmatchPlayersScoreController::AddScore(EntityId player, int32_t score) {
    // Points that come with a null player are left out, so the null id never gets an entry among
    // the personal scores.
    if (!player.IsNull()) {
        _scores.GetOrAdd(player) += score;
    }
}

std::vector<PlayerScoreData> DeathmatchPlayersScoreController::GetOrderedScore() const {
    return Ordered(_scores);
}

std::string DeathmatchPlayersScoreController::ToText() const {
    return TeamsToText(*this);
}

core::Dictionary<EntityId, int32_t> SoloDeathmatchPlayersScoreController::GetAllScores() const {
    core::Dictionary<EntityId, int32_t> scores;
    for (const PlayerScoreData& player : _players.GetSortedScores()) {
        scores.Add(player.Id, player.Score);
    }
    return scores;
}

std::string SoloDeathmatchPlayersScoreController::ToText() const {
    return LeadersToText(_players.GetSortedScores(), _profiles);
}

template <class F>
core::Dictionary<EntityId, int32_t> DominationPlayersScoreProvider::Count(F valueOf) const {
    core::Dictionary<EntityId, int32_t> counts;
    // Players who joined but have no character get no entry at all, not a zero.
    for (const EntityId player : _joined) {
        if (const players::Character* character = _characters.TryGet(player)) {
            counts.Add(player, valueOf(player, *character));
        }
    }
    return counts;
}

// Each player gets the score of the whole team here, while GetOrderedScore ranks by personal
// kills. If Alpha has 120 points, an Alpha player with 4 kills has 120 in this dictionary and 4 in
// the ordered list.
core::Dictionary<EntityId, int32_t> DominationPlayersScoreProvider::GetAllScores() const {
    return Count(
        [this](EntityId, const players::Character& character) { return _points.GetTeamScore(character.Team); });
}

std::vector<PlayerScoreData> DominationPlayersScoreProvider::GetOrderedScore() const {
    return Ordered(Count([this](EntityId player, const players::Character&) {
        // A player who has no statistics entry still appears in the list, with 0 kills.
        const StatisticsEntry* statistics = _statistics.TryGet(player);
        return statistics ? statistics->Kills : 0;
    }));
}

std::string DominationPlayersScoreProvider::ToText() const {
    return TeamsToText(*this);
}

void GunfightPlayersScoreController::OnPlayerDead(const players::PlayerDeadSignal& signal) {
    // Deaths that don't count as kills change nobody's score.
    if (signal.IsKill()) {
        ++_scores.GetOrAdd(signal.Killer.EntityId);
    }
}

std::vector<PlayerScoreData> GunfightPlayersScoreController::GetOrderedScore() const {
    std::vector<PlayerScoreData> scores = Ordered(_scores);
    // Serves as the second part of the sort key below, where true ranks above false: (5, alive)
    // comes before (5, dead), and both before (3, alive). A player without a character counts as
    // not living.
    const auto lives = [this](const PlayerScoreData& player) {
        const players::Character* character = _characters.TryGet(player.Id);
        return character && !IsDead(*character);
    };
    // Among equal scores, living players come first.
    std::ranges::stable_sort(scores, std::greater(),
                             [&](const PlayerScoreData& player) { return std::pair(player.Score, lives(player)); });
    return scores;
}

std::string GunfightPlayersScoreController::ToText() const {
    return LivingToText(_characters);
}

} // namespace match

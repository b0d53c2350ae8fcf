/*
 * Gathers the outcome of a match into one model from the granted rewards, the scores, the profiles
 * and the weapons in hand. Build reads all of these as they are at the time of the call, and
 * CurrentModel then returns the stored copy. Another Build replaces that copy, so pointers into
 * the earlier list of players become invalid.
 */
#include "meta/results/BattleFinish.h"

#include <algorithm>
#include <span>

namespace meta {

using game::EPlayerTeam;

bool IsTiedForFirst(const match::MatchStatus& matchStatus, const match::PlayerStatus& player) {
    // Somebody must have lost, because a draw among all players puts nobody in first place. If two
    // of four players draw and the others lose, the two are tied; if all four draw, none is.
    return matchStatus.IsFreeForAll() && matchStatus.GameOverType == match::EGameOverType::Timer &&
           player.Result() == match::ERoundResult::Draw &&
           std::ranges::any_of(matchStatus.Players, &match::PlayerStatus::HasLost);
}

const BattleFinishModel& BattleFinishDataBuilder::Build(match::ERoundResult result) {
    const GameResultModel* earned = _result.Get();
    BattleFinishModel& model = _model.emplace();
    // When there is an earned result, it is used whole and the argument `result` is ignored.
    model.GameResult = earned ? *earned : GameResultModel{.Result = result}; // spectators earn nothing
    AddScores(model);
    model.BestPlayers = BestPlayers();
    model.IsMatchOngoing = IsMatchOngoing();
    return model;
}

EPlayerTeam BattleFinishDataBuilder::OwnTeam() const {
    return _team.GetTeam() == EPlayerTeam::Alpha ? EPlayerTeam::Alpha : EPlayerTeam::Bravo;
}

void BattleFinishDataBuilder::AddScores(BattleFinishModel& model) const {
    model.SingleTable = _matchStatus.IsFreeForAll();
    if (model.SingleTable) {
        const core::EntityId self = _localPlayer.EntityId();
        model.RedTeamScore = _matchStatus.TopOpponentOf(self).Score;
        model.BlueTeamScore = _matchStatus.Of(self).Score;
    } else {
        const EPlayerTeam own = OwnTeam();
        model.RedTeamScore = _matchStatus.ScoreOf(match::EnemyOf(own));
        model.BlueTeamScore = _matchStatus.ScoreOf(own);
    }
}

/// Returns up to three players with the highest scores. Players with no points are left out, except in battle royale,
/// where survival decides the order.
std::vector<BattleFinishPlayerData> BattleFinishDataBuilder::BestPlayers() const {
    constexpr size_t Places = 3;
    // Nothing is sorted here, so the status must already list the players best first. The minimum
    // matters because first() requires a count no larger than the span.
    const std::span best = std::span(_matchStatus.Players).first(std::min(_matchStatus.Players.size(), Places));
    std::vector<BattleFinishPlayerData> players;
    for (const match::PlayerStatus& player : best) {
        if (player.Score == 0 && _match.GameMode != game::EGameMode::BattleRoyale) {
            // Lower places can't have more points, so the search ends here: scores of 5, 0 and 0
            // list one player.
            break;
        }
        const players::Profile* profile = player.Id.IsNull() ? nullptr : _profiles.TryGet(player.Id);
        if (!profile) {
            core::Logger::LogError("No player profile for the score {0}!", player.Score);
            // The place stays empty: the fourth player doesn't move up, because the span was cut
            // to three before the profiles were looked up.
            continue;
        }
        const weapons::Weapon* weapon = _weapons.TryGet(player.Id);
        const bool isLocal = _localPlayer.IsLocal(player.Id);
        const bool isTied = meta::IsTiedForFirst(_matchStatus, player);
        // Compares with the top score instead of the position, so scores of 7, 7 and 4 mark the
        // first two players. A score of 0 never counts as best.
        const bool isBest = player.Score > 0 && player.Score == _matchStatus.Players.front().Score;
        players.push_back({.Profile = *profile,
                           .Score = player.Score,
                           .WeaponInstance = weapon ? weapon->WeaponInstance : nullptr,
                           .IsLocal = isLocal,
                           .IsFriend = isLocal || profile->PlayerTeam == OwnTeam(),
                           .IsMVP = isBest && !(isTied && _match.GameMode == game::EGameMode::BattleRoyale),
                           .HasWon = player.HasWon,
                           .IsTiedForFirst = isTied});
    }
    return players;
}

bool BattleFinishDataBuilder::IsMatchOngoing() const {
    // With one player left alive the royale is decided, so the count must be above 1.
    return _match.GameMode == game::EGameMode::BattleRoyale &&
           _matchStatus.GameOverType == match::EGameOverType::Died && _statistics.Alive() > 1;
}

} // namespace meta

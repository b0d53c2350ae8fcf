/*
 * Rebuilds the shared MatchStatus from the simulation's controllers and entities. Update does so
 * each frame until the game-over signal arrives; OnGameOver then writes once more, now with the
 * players' results, and the status stays frozen. Controllers that a mode lacks are null, and their
 * part falls back to zeros, empty lists or the values already there.
 */
#include "match/MatchStatusSystem.h"

#include "match/modes/CapturePoints.h"
#include "physics/PhysTransform.h"

#include <algorithm>
#include <functional>
#include <utility>

namespace match {

using game::EPlayerTeam;

void MatchStatusSystem::Update(float) {
    if (!_isOver) {
        Write();
    }
}

void MatchStatusSystem::OnGameOver(const GameOverSignal&) {
    // The flag is set before writing because ResultOf and the sorting depend on it. A repeated
    // signal finds it already set and changes nothing.
    if (!std::exchange(_isOver, true)) {
        Write();
    }
}

void MatchStatusSystem::Write() {
    _matchStatus.State = _fsm.CurrentState();
    _matchStatus.SecondsLeft = _timer && _timer->IntegerTime() >= 0 ? _timer->CurrentTime() : -1;
    // Teams and SecondsLeft have to be written before the calls below: CountPlayers decides by the
    // number of teams whether this is a free-for-all, and Flag computes its progress from the
    // clock.
    _matchStatus.Teams.clear();
    for (const EPlayerTeam team : _rules.Common.PlayersTeamSettings.Teams) {
        _matchStatus.Teams.push_back({team, _scores ? _scores->GetTeamScore(team) : 0});
    }
    CountPlayers();
    UpdateObjectives();
    if (_gameOver) {
        GameOverInfo info = _gameOver->GameOverInfo();
        _matchStatus.GameOverType = info.GameOverType;
        _matchStatus.Winner = info.WinnerTeam;
        _matchStatus.WinningPlayers = std::move(info.WinningPlayers);
    }
}

void MatchStatusSystem::CountPlayers() {
    _matchStatus.Players.clear();
    if (!_scores) {
        return;
    }
    for (const PlayerScoreData& player : _scores->GetOrderedScore()) {
        const auto* statistics = _entities.TryGet<StatisticsEntry>(player.Id);
        const StatisticsEntry known = statistics ? *statistics : StatisticsEntry();
        const ERoundResult result = ResultOf(player.Id);
        _matchStatus.Players.push_back(
            {player.Id, player.Score, known.Kills, known.Assists, known.Deaths, IsWin(result), IsLose(result)});
    }
    if (!_isOver || _matchStatus.IsFreeForAll()) {
        return; // free-for-alls are already in order, and during a match, sorting would allocate memory every frame
    }
    // Among players with a score of 0, winners come first. Otherwise, a loser could lead the table of a gunfight
    // without kills.
    std::ranges::stable_sort(_matchStatus.Players, std::ranges::greater(), [](const PlayerStatus& player) {
        // The score is compared first, and the second value only separates players at 0. A loser
        // with 0, a winner with 0 and a player with 3 become 3, winner, loser. The sort is stable,
        // so other ties keep the order of GetOrderedScore().
        return std::pair(player.Score, player.Score == 0 && player.HasWon);
    });
}

ERoundResult MatchStatusSystem::ResultOf(core::EntityId player) const {
    const auto* character = _entities.TryGet<players::Character>(player);
    // Every result is a draw until the match is over, which leaves both HasWon and HasLost false.
    return _isOver && _gameOver && character ? _gameOver->ResultOf(player, character->Team) : ERoundResult::Draw;
}

void MatchStatusSystem::UpdateObjectives() {
    _matchStatus.Places.clear();
    // The lower bound avoids a division by zero in modes whose duration is 0.
    const float seconds = std::max(_rules.CapturePointDuration, 0.01f);
    for (auto [id, point] : _entities.All<CapturePoint>()) {
        _matchStatus.Places.push_back({.Id = id,
                                       .Position = _entities.Get<physics::PhysTransform>(id)->Position(),
                                       .Letter = point.Name,
                                       .Owner = point.CurrentTeam,
                                       .Taker = point.CapturingState ? point.DominantTeam : EPlayerTeam::None,
                                       .Advancer = point.TimerTeam,
                                       .Progress = std::clamp(point.CaptureTimer / seconds, 0.0f, 1.0f),
                                       .IsContested = IsContested(point),
                                       .Players = point.Players});
    }
    if (_flag && _capturing && _flag->IsFlagCreated()) {
        _matchStatus.Places.push_back(Flag());
    }
}

ObjectiveStatus MatchStatusSystem::Flag() const {
    const Dominance holders = _capturing->GetDominantTeamOnFlag();
    const EPlayerTeam taker = _capturing->CurrentCaptureTeam();
    // The share of the capture that remains: the seconds left, scaled by the capture speed, over
    // the full duration. With 2.5 seconds, a speed of 2 and a duration of 10, it is 0.5, so the
    // progress is 0.5 too.
    const float left = _matchStatus.SecondsLeft * holders.CaptureSpeed / std::max(_rules.CaptureTheFlagDuration, 0.01f);
    return {.Position = _flag->GetFlagPosition(),
            .Taker = taker,
            .Advancer = taker,
            .Progress = taker == EPlayerTeam::None ? 0 : std::clamp(1 - left, 0.0f, 1.0f),
            .IsContested = holders.Team == EPlayerTeam::None && !_flag->Players().empty(),
            .Players = _flag->Players()};
}

} // namespace match

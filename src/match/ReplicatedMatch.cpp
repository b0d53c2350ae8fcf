#include "match/ReplicatedMatch.h"

#include "game/modes/GameModes.h"
#include "physics/PhysTransform.h"

namespace match {

using game::EPlayerTeam;

void ReplicatedMatchAborter::MarkWinner() {
    const GameOverInfo info{.WinningPlayers = _matchStatus.WinningPlayers};
    if (std::ranges::count(info.WinningPlayers, _matchStatus.Leader().Id) == 0) {
        return; // in battle royale, nobody has won until the match is over
    }
    for (PlayerStatus& player : _matchStatus.Players) {
        const ERoundResult result = info.ResultOf(player.Id);
        player.HasWon = IsWin(result);
        player.HasLost = IsLose(result);
    }
}

core::Dictionary<core::EntityId, int32_t> ReplicatedScoreController::GetAllScores() const {
    core::Dictionary<core::EntityId, int32_t> scores;
    for (const PlayerStatus& player : _matchStatus.Players) {
        scores.Set(player.Id, player.Score);
    }
    return scores;
}

std::vector<PlayerScoreData> ReplicatedScoreController::GetOrderedScore() const {
    std::vector<PlayerScoreData> scores;
    for (const PlayerStatus& player : _matchStatus.Players) {
        scores.push_back({player.Id, player.Score});
    }
    return scores;
}

std::string ReplicatedScoreController::ToText() const {
    if (game::IsFreeForAll(_rules.Mode)) {
        // Sorts by score, because GetOrderedScore puts the survivors of a battle royale first, whatever their score.
        std::vector<PlayerScoreData> scores = GetOrderedScore();
        std::ranges::stable_sort(scores, std::greater(), &PlayerScoreData::Score);
        return LeadersToText(scores, _profiles);
    }
    return _rules.Mode == game::EGameMode::Gunfight ? LivingToText(_characters) : TeamsToText(*this);
}

CapturePoint& ReplicatedCapturePoints::Of(const ObjectiveStatus& objective) {
    if (!_entities.Has<CapturePoint>(objective.Id)) {
        _creator.CreatePhysObject("CapturePoint", objective.Id).front()->SetPosition(objective.Position);
        _entities.Add(objective.Id, std::make_shared<CapturePoint>(
                                        CapturePoint{.CurrentTeam = objective.Owner, .Name = objective.Letter}));
    }
    return *_entities.Get<CapturePoint>(objective.Id);
}

void ReplicatedCapturePoints::Update(float) {
    using enum ECapturePointStateEvent;
    for (const ObjectiveStatus& objective : _matchStatus.Places) {
        CapturePoint& point = Of(objective);
        const bool wasTaken = std::exchange(point.CurrentTeam, objective.Owner) != objective.Owner;
        const bool wasTaking = std::exchange(point.CapturingState, objective.Taker != EPlayerTeam::None);
        point.Players = objective.Players;
        point.DominantTeam = GetDominance(_entities, objective.Players).Team;
        point.TimerTeam = objective.Advancer;
        point.CaptureTimer = objective.Progress * _rules.CapturePointDuration;
        if (wasTaken) {
            _bus.Fire(CapturePointStateChangedSignal{objective.Id, Captured, objective.Owner});
        } else if (wasTaking != point.CapturingState) {
            _bus.Fire(point.CapturingState
                          ? CapturePointStateChangedSignal{objective.Id, StartCapturing, objective.Taker}
                          : CapturePointStateChangedSignal{objective.Id, CancelCapturing, objective.Owner});
        }
    }
}

const ObjectiveStatus& ReplicatedFlag::Status() const {
    static const ObjectiveStatus None;
    const ObjectiveStatus* flag = _matchStatus.FindObjective({});
    return flag ? *flag : None;
}

void ReplicatedFlag::Update(float) {
    if (!std::exchange(_isUp, IsFlagCreated()) && _isUp) {
        _onStart();
    }
}

} // namespace match

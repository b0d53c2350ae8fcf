#include "match/ReplicatedMatch.h"

#include "game/modes/GameModes.h"
#include "physics/PhysTransform.h"

namespace match {

using game::EPlayerTeam;

void ReplicatedMatchAborter::NameWinner() {
    const core::EntityId leader = _matchStatus.Leader().Id;
    if (std::ranges::count(_matchStatus.WinningPlayers, leader) == 0) {
        return; // a royale has no winner before its end
    }
    for (PlayerStatus& player : _matchStatus.Players) {
        player.HasWon = player.Id == leader;
        player.HasLost = !player.HasWon;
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
        std::vector<PlayerScoreData> scores = GetOrderedScore(); // a royale lists survivors first
        std::ranges::stable_sort(scores, std::greater(), &PlayerScoreData::Score);
        return LeadersToText(scores, _profiles);
    }
    return _rules.Mode == game::EGameMode::Gunfight ? LivingToText(_characters) : TeamsToText(*this);
}

CapturePoint& ReplicatedCapturePoints::Of(const ObjectiveStatus& place) {
    if (!_entities.Has<CapturePoint>(place.Id)) {
        _creator.CreatePhysObject("CapturePoint", place.Id).front()->SetPosition(place.Position);
        _entities.Add(place.Id,
                      std::make_shared<CapturePoint>(CapturePoint{.CurrentTeam = place.Owner, .Name = place.Letter}));
    }
    return *_entities.Get<CapturePoint>(place.Id);
}

void ReplicatedCapturePoints::Update(float) {
    using enum ECapturePointStateEvent;
    for (const ObjectiveStatus& place : _matchStatus.Places) {
        CapturePoint& point = Of(place);
        const bool wasTaken = std::exchange(point.CurrentTeam, place.Owner) != place.Owner;
        const bool wasTaking = std::exchange(point.CapturingState, place.Taker != EPlayerTeam::None);
        point.Players = place.Players;
        point.DominantTeam = GetDominance(_entities, place.Players).Team;
        point.TimerTeam = place.Advancer;
        point.CaptureTimer = place.Progress * _rules.CapturePointDuration;
        if (wasTaken) {
            _bus.Fire(CapturePointStateChangedSignal{place.Id, Captured, place.Owner});
        } else if (wasTaking != point.CapturingState) {
            _bus.Fire(point.CapturingState ? CapturePointStateChangedSignal{place.Id, StartCapturing, place.Taker}
                                           : CapturePointStateChangedSignal{place.Id, CancelCapturing, place.Owner});
        }
    }
}

const ObjectiveStatus& ReplicatedFlag::Place() const {
    static const ObjectiveStatus None;
    const ObjectiveStatus* flag = _matchStatus.PlaceOf({});
    return flag ? *flag : None;
}

void ReplicatedFlag::Update(float) {
    if (!std::exchange(_isUp, IsFlagCreated()) && _isUp) {
        _onStart();
    }
}

} // namespace match

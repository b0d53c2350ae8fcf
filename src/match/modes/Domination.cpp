/*
 * Runs the capture points of a match, from physics contacts to the final winner. Contacts and
 * deaths edit the list of players in a CapturePoint, and each edit raises an event from which the
 * dominant team is worked out again. The frame update then moves the capture timer and, once it is
 * full, changes the owner. Scoring runs on its own clock and reads only the owner and the players
 * on the point. The CapturePoint components are the shared state, so they must exist before
 * capturing is activated or points are counted.
 */
#include "match/modes/Domination.h"

#include "core/collections/Collections.h"
#include "match/modes/Dominance.h"
#include "players/character/Character.h"

namespace match {

using core::EntityId;
using game::EPlayerTeam;

// Listeners of _onPointsCreated run before any contact is watched, so they know the points before
// players appear on them. Without map data no points are created, but the event is still raised.
void PlayersOnPointController::Activate() {
    if (const auto map = _map.GetContextConfigData()) {
        std::ranges::for_each(map->CapturePoints, [this](const game::CapturePointData& data) { Create(data); });
    }
    _onPointsCreated();
    for (auto [id, point] : _entities.All<CapturePoint>()) {
        Watch(id);
    }
}

void PlayersOnPointController::Create(const game::CapturePointData& data) {
    // The area and the component share this id, because Watch looks up the transform by the id of
    // the point.
    const EntityId id = _ids.GetEntityId();
    physics::PhysTransform& area = *_creator.CreatePhysObject("CapturePoint", id).front();
    area.SetPositionAndRotation(data.SpawnPointInfo.Position(), data.SpawnPointInfo.Rotation());
    _entities.Add(id, std::make_shared<CapturePoint>(CapturePoint{.Name = data.Name}));
}

void PlayersOnPointController::Watch(EntityId pointId) {
    auto& area = *_entities.Get<physics::PhysTransform>(pointId);
    // The callbacks keep the id and look the point up again on each contact. All subscriptions
    // share _contacts, so ending it once stops the tracking of every point.
    WatchArea(area, _contacts, physics::CallbackType::Enter, [=, this](EntityId id) { Enter(pointId, id); });
    WatchArea(area, _contacts, physics::CallbackType::Exit, [=, this](EntityId id) { Exit(pointId, id); });
}

void PlayersOnPointController::Enter(EntityId pointId, EntityId player) {
    const auto* character = _entities.TryGet<players::Character>(player);
    if (!character) {
        core::Logger::LogWarning("Non character collision with capture point!");
        return;
    }
    CapturePoint& point = *_entities.Get<CapturePoint>(pointId);
    // One entry per player matters beyond the event: GetRate counts entries, so a duplicate would
    // speed up the capture by 0.1.
    const bool isListed = std::ranges::find(point.Players, player) != point.Players.end();
    if (!isListed && IsAlive(*character)) { // dead bodies may fall onto the point
        point.Players.push_back(player);
        _onPlayersChanged(pointId, point);
    }
}

// Also called for entities that were never listed, such as bodies or players on another point. The
// event is raised only if something was erased, and after the erasure, since its handler reads the
// list.
void PlayersOnPointController::Exit(EntityId pointId, EntityId player) {
    CapturePoint& point = *_entities.Get<CapturePoint>(pointId);
    if (std::erase(point.Players, player) > 0) {
        _onPlayersChanged(pointId, point);
    }
}

void PlayersOnPointController::Forget(EntityId player) {
    for (auto [id, point] : _entities.All<CapturePoint>()) {
        Exit(id, player);
    }
}

void PointCapturingController::Activate() {
    // Subscribed before the tracking starts, so that no change is missed. The timers are reset
    // after _players.Activate(), which creates the points. Owners are kept.
    _players.OnPlayersChanged().Subscribe(_changes, core::Method<&PointCapturingController::OnPlayersChanged>(this));
    _players.Activate();
    for (match::CapturePoint& point : _entities.Values<match::CapturePoint>()) {
        point.CaptureTimer = 0;
        point.TimerTeam = EPlayerTeam::None;
    }
    _isActive = true;
}

void PointCapturingController::Deactivate() {
    _isActive = false;
    _players.Deactivate();
    _changes.End();
}

void PointCapturingController::OnPlayersChanged(EntityId pointId, match::CapturePoint& point) {
    const EPlayerTeam dominant = GetDominance(_entities, point.Players).Team;
    // Stores the new team and compares the old one in a single step. A second player of the same
    // team changes nothing here and fires no signal.
    if (std::exchange(point.DominantTeam, dominant) == dominant) {
        return;
    }
    using enum ECapturePointStateEvent;
    // If Alpha enters Bravo's empty point, StartCapturing is fired for Alpha. If Bravo then joins,
    // the dominant team becomes None and CancelCapturing is fired with Bravo, the owner. The owner
    // stepping onto its own empty point also fires CancelCapturing, although no capture was
    // running.
    point.CapturingState = dominant != EPlayerTeam::None && dominant != point.CurrentTeam;
    _bus.Fire(point.CapturingState ? CapturePointStateChangedSignal{pointId, StartCapturing, dominant}
                                   : CapturePointStateChangedSignal{pointId, CancelCapturing, point.CurrentTeam});
}

void PointCapturingController::Update(float deltaTime) {
    if (!_isActive) {
        return;
    }
    for (auto [id, point] : _entities.All<match::CapturePoint>()) {
        // A captured point stays with its team until another team captures it, even if nobody is on it.
        const bool isUnchallenged = point.DominantTeam == point.CurrentTeam || point.DominantTeam == EPlayerTeam::None;
        // Contested points freeze with their progress. Unchallenged points are skipped only once
        // no progress is left, so that an interrupted capture can still decay.
        if (IsContested(point) || (isUnchallenged && point.TimerTeam == EPlayerTeam::None)) {
            continue;
        }
        const float progress = GetRate(point) * deltaTime;
        // TimerTeam and DominantTeam can't both be None here, because the check above skips that
        // case. If Alpha has 3 seconds of progress and Bravo stands there alone at rate 1, the
        // timer falls for 3 seconds before it becomes Bravo's.
        point.CaptureTimer += point.TimerTeam == point.DominantTeam ? progress : -progress;
        if (point.CaptureTimer < 0) {
            point.CaptureTimer = 0;
            // A fresh capture also starts here: the timer is 0 and TimerTeam is None, so the first
            // step goes below 0 and hands the timer to the dominant team.
            point.TimerTeam = isUnchallenged ? EPlayerTeam::None : point.DominantTeam;
        } else if (point.CaptureTimer > _settings.CapturePointDuration()) {
            CapturePoint(id, point);
        }
    }
}

float PointCapturingController::GetRate(const match::CapturePoint& point) const {
    constexpr float BonusPerFriend = 0.1f;
    const float speed = std::max(GetDominance(_entities, point.Players).CaptureSpeed, 1.0f);
    // Three players with a top speed of 1 give 1 + 2 * 0.1 = 1.2. An empty point gives 1 - 0.1 =
    // 0.9, the rate of decay. The cast comes before the subtraction because an unsigned 0 - 1
    // would wrap around.
    return speed + (static_cast<float>(point.Players.size()) - 1) * BonusPerFriend;
}

// The state is complete before the signal is fired, so listeners see the new owner. With owner and
// dominant team equal and no TimerTeam, Update skips the point from then on.
void PointCapturingController::CapturePoint(EntityId pointId, match::CapturePoint& point) {
    point.TimerTeam = EPlayerTeam::None;
    point.CaptureTimer = 0;
    point.CapturingState = false;
    point.CurrentTeam = point.DominantTeam;
    _bus.Fire(CapturePointStateChangedSignal{pointId, ECapturePointStateEvent::Captured, point.CurrentTeam});
}

core::Dictionary<EPlayerTeam, int32_t> GetCapturedPointsCount(core::EntitiesContext& entities) {
    core::Dictionary<EPlayerTeam, int32_t> counts;
    for (const CapturePoint& point : entities.Values<CapturePoint>()) {
        // Adds 0 or 1. Owners Alpha, Alpha and None give 2 for Alpha and 0 for None.
        counts.GetOrAdd(point.CurrentTeam) += point.CurrentTeam != EPlayerTeam::None;
    }
    return counts;
}

DominationScoreController::DominationScoreController(core::EntitiesContext& entities,
                                                     const IDominationSettings& settings, IRoundTimeController& round)
    : _entities(entities), _settings(settings), _secondsToScore(settings.TimeToAddScore()) {
    round.OnFinish().Subscribe(_roundEnd, [this] { _isEnabled = false; });
}

int32_t DominationScoreController::GetTeamScore(EPlayerTeam team) const {
    return core::GetValueOrDefault(_teamScore, team);
}

void DominationScoreController::AddScore(EPlayerTeam team, int32_t score) {
    int32_t& total = _teamScore.GetOrAdd(team);
    const int64_t sum = int64_t(total) + score; // a debug command may add any number
    // The inner max keeps the upper bound from falling below 0, which std::clamp requires. With a
    // limit of 100, 98 + 5 is stored as 100, and the sum of 103 ends the scoring.
    total = static_cast<int32_t>(std::clamp<int64_t>(sum, 0, std::max(_settings.ScoreLimit(), 0)));
    if (sum >= _settings.ScoreLimit()) {
        _isEnabled = false;
        _onPointLimitReached();
    }
}

void DominationScoreController::Update(float deltaTime) {
    if (!_isEnabled) {
        return;
    }
    _secondsToScore -= deltaTime;
    if (_secondsToScore > 0) {
        return;
    }
    // Pays once per call. With an interval of 5, a frame of 12 seconds leaves 5 - 12 + 5 = -2, so
    // the next frame pays the second interval.
    _secondsToScore += _settings.TimeToAddScore(); // carries the excess time over to the next interval
    for (const CapturePoint& point : _entities.Values<CapturePoint>()) {
        // An empty point still pays its owner, but an opponent on it stops the payment even before
        // capturing it. The loop doesn't stop at the limit, so two teams can reach it in the same
        // round of payments.
        const bool isHeld = point.Players.empty() || point.DominantTeam == point.CurrentTeam;
        if (isHeld && point.CurrentTeam != EPlayerTeam::None) {
            AddScore(point.CurrentTeam, _settings.ScoreForPoint());
        }
    }
}

EPlayerTeam DominationGameOverController::GetBestTeam() const {
    EPlayerTeam best = EPlayerTeam::None;
    // Starts below 0 so that a team with a score of 0 can lead. Scores of 30 and 30 give None, and
    // so does an empty table.
    int32_t highest = -1;
    for (const auto& [team, score] : _scores.TeamScore()) {
        best = score == highest ? EPlayerTeam::None : score > highest ? team : best;
        highest = std::max(highest, score);
    }
    return best;
}

void SharedDominationState::Enter(GameplayContext& context) {
    for (auto&& [id, player] : _players.All()) {
        _aiming.StopAiming(id);
    }
    _capturing.Activate();
    Extends::Enter(context);
}

void SharedDominationState::Exit(GameplayContext& context) {
    _capturing.Deactivate();
    Extends::Exit(context);
}

} // namespace match

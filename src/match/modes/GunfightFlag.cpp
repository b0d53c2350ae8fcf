/*
 * Puts the flag on the map, keeps the list of living players near it, and decides when a capture
 * begins or breaks off. Area callbacks add and remove players, and a player's death or removal has
 * the same effect as leaving the area. FlagCapturingController::Start creates the flag, and Update
 * then compares the dominant team with that of the previous update.
 */
#include "match/modes/GunfightFlag.h"

#include "players/character/Character.h"

namespace match {

void GunfightFlagController::Init() {
    _flag = _creator.CreatePhysObject("Flag", _ids.GetEntityId()).front();
    const bool isFlagOnlyGoal = _settings.VictoryCondition() == EVictoryCondition::Capture;
    if (const auto* spawnPoint = isFlagOnlyGoal ? _spawnPoints.GetForCaptureMode() : _spawnPoints.GetRandom()) {
        _flag->SetPositionAndRotation(spawnPoint->Position(), spawnPoint->Rotation());
    } else {
        core::Logger::LogError("Flag Spawn Point not found on scene !");
    }
    using physics::CallbackType;
    WatchArea(*_flag, _contacts, CallbackType::Enter, [this](core::EntityId id) { Enter(id); });
    WatchArea(*_flag, _contacts, CallbackType::Exit, [this](core::EntityId id) { Exit(id); });
}

void GunfightFlagController::Enter(core::EntityId player) {
    const auto* character = _entities.TryGet<players::Character>(player);
    if (character && IsAlive(*character)) { // dead bodies may fall onto the flag
        _players.Add(player);
    }
}

core::Vector3 GunfightFlagController::GetFlagPosition() const {
    if (!_flag) {
        core::Logger::LogWarning("The flag is not created !");
        return {};
    }
    return _flag->Position();
}

void FlagCapturingController::Start(float seconds) {
    _secondsLeft = seconds;
    _time.Reset();
    // The flag must exist before the event is raised, so that listeners can ask for its position.
    _flag.Init();
    _onStart();
}

void FlagCapturingController::Update(float deltaTime) {
    if (!_time.IsProcess()) {
        return; // the flag can't be captured before it appears, or after the match
    }
    _secondsLeft = std::max(_secondsLeft - deltaTime, 0.0f);
    const Dominance dominance = GetDominantTeamOnFlag();
    // Continues only when the team changes, so a running capture isn't restarted by each update.
    // The first time, nullopt differs even from None: after Start(60), with nobody at the flag and
    // a delta of 0.5, the timer starts at 59.5.
    if (std::exchange(_currentCaptureTeam, dominance.Team) == dominance.Team) {
        return;
    }
    _time.Reset();
    if (dominance.Team == game::EPlayerTeam::None || _secondsLeft == 0) {
        _timer.Start(_secondsLeft); // when it runs out, the flag counts as captured by no team
    } else {
        _time.Capture(dominance.Team, dominance.CaptureSpeed);
    }
}

} // namespace match

/*
 * Decides a match by survival, by a flag, or by one after the other, depending on the victory
 * condition. Destroy stays in the first phase until a team is gone or the clock runs out, Dominate
 * moves to the flag phase when the clock runs out, and Capture goes there at once. Deaths,
 * removals, the clock and the flag all report to the game over controller, and the states poll it
 * to know when to leave.
 */
#include "match/modes/Gunfight.h"

namespace match {

using game::EPlayerTeam;

static EPlayerTeam OtherTeam(EPlayerTeam team) {
    switch (team) {
    case EPlayerTeam::Alpha:
        return EPlayerTeam::Bravo;
    case EPlayerTeam::Bravo:
        return EPlayerTeam::Alpha;
    default:
        throw core::ArgumentOutOfRangeError(core::Format("The team {0} has no opposing team.", team), "team");
    }
}

GunfightGameOverController::GunfightGameOverController(const players::ICharacterDatabase& characters,
                                                       const IGunfightSettings& settings, IRoundTimeController& round)
    : _characters(characters), _settings(settings) {
    round.OnFinish().Subscribe(_roundEnd, [this] {
        if (_settings.VictoryCondition() == EVictoryCondition::Destroy) { // otherwise a flag decides
            End(EGameOverType::Timer, EPlayerTeam::None);
        }
    });
}

void GunfightGameOverController::End(EGameOverType type, EPlayerTeam winner) {
    // Until OnGameOver closes the result, a later call replaces it. If the last Alpha and then the
    // last Bravo die before that, Bravo's win becomes a draw.
    if (!_isClosed) {
        _info = {.GameOverType = type, .WinnerTeam = winner};
    }
}

void GunfightGameOverController::OnPlayerDead(const players::PlayerDeadSignal& signal) {
    const core::EntityId dead = signal.Player.EntityId;
    const bool isOnlyFlagDecisive = _settings.VictoryCondition() == EVictoryCondition::Capture;
    // EndIfDecided must run first, as it records the result itself. Only if both teams still have
    // living players does the local player's death give the win to the opponents.
    if (!isOnlyFlagDecisive && !EndIfDecided(dead) && signal.Player.Type == players::EPlayerType::Local) {
        End(EGameOverType::Died, OtherTeam(_characters.Get(dead)->Team));
    }
}

void GunfightGameOverController::OnPlayerRemoved(const players::PlayerRemovedSignal& signal) {
    if (_settings.VictoryCondition() != EVictoryCondition::Capture) {
        EndIfDecided(signal.Player.EntityId);
    }
}

bool GunfightGameOverController::EndIfDecided(core::EntityId excluded) {
    std::optional<EPlayerTeam> survivors;
    for (const auto& [id, character] : _characters.All()) {
        // The excluded player is skipped by id, so the result doesn't depend on whether the
        // character is already marked as dead or still listed.
        if (id == excluded || HasDied(character)) {
            continue;
        }
        // The first survivor is compared with its own team and passes. A survivor of another team
        // means that the match goes on. With no survivors at all, the winner is None.
        if (survivors.value_or(character.Team) != character.Team) {
            return false;
        }
        survivors = character.Team;
    }
    End(EGameOverType::Died, survivors.value_or(EPlayerTeam::None));
    return true;
}

void GunfightStartState::Enter(GameplayContext& context) {
    if (_settings.VictoryCondition() == EVictoryCondition::Dominate) {
        _bombs.Create(); // first, because a listener may end the match while the players spawn
    }
    _start.Enter(context);
}

void SharedGameProcessGunfightState::Enter(GameplayContext&) {
    // Capture runs no round clock: its flag phase gets the match duration instead.
    if (_victory != EVictoryCondition::Capture) {
        _round.Start(_common.MatchDuration());
    }
}

bool SharedGameProcessGunfightState::Update(GameplayContext& context, float) {
    // Checked before the flag, so that a match decided in the frame in which the clock runs out
    // doesn't enter the flag phase.
    if (_gameOver.GameIsOver()) {
        return true;
    }
    if (IsFlagDue()) {
        context.NextStateOverride = EGameplayState::Custom1;
    }
    return context.NextStateOverride.has_value();
}

bool SharedGameProcessGunfightState::IsFlagDue() const {
    switch (_victory) {
    case EVictoryCondition::Dominate:
        // Relies on Enter having started the clock.
        return !_round.IsProcess();
    case EVictoryCondition::Capture:
        return true;
    case EVictoryCondition::Destroy:
        return false;
    default:
        throw core::InvalidOperationError(core::Format("Logic for {0} victory not implemented !", _victory));
    }
}

void SharedGameProcessGunfightState::Exit(GameplayContext&) {
    if (_victory != EVictoryCondition::Capture) {
        _round.Stop();
    }
}

void SharedGameProcessCaptureFlagState::Enter(GameplayContext&) {
    constexpr float SecondsAfterBombs = 120;
    const bool isFlagOnlyGoal = _settings.VictoryCondition() == EVictoryCondition::Capture;
    _bombs.BlowUp();
    // Dominate has already spent the match duration in the first phase, so its flag gets 120
    // seconds.
    _flag.Start(isFlagOnlyGoal ? _common.MatchDuration() : SecondsAfterBombs);
    _time.Start(_settings.CaptureTheFlagDuration());
}

} // namespace match

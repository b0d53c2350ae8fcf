#include "battle/announcements/MatchAnnouncements.h"

#include <cmath>

namespace battle {

using Result = AnnouncementActivationResult;

static Result SayIf(bool isMeant, const AnnouncementDefinition& definition) {
    return isMeant ? Result::Say(definition) : Result();
}

Result AnnouncementControllerGameStart::ActivationCheck(const AnnouncementDefinition& definition,
                                                        const NoDetails&) const {
    const int32_t limit = _deathmatch.ScoreLimit();
    const bool isVictory = definition.VictoryCondition == match::EVictoryCondition::Unknown ||
                           definition.VictoryCondition == _gunfight.VictoryCondition();
    if (!isVictory || (definition.CheckDeathmatchScore && limit < 1)) {
        return {};
    }
    return definition.CheckDeathmatchScore ? Result::Say(definition, {{"score", limit}}) : Result::Say(definition);
}

Result AnnouncementControllerGameOver::ActivationCheck(const AnnouncementDefinition& definition,
                                                       const AnnouncementSignalGameOver& signal) const {
    return SayIf(signal.RoundResult == definition.RoundResult && signal.GameOverType == definition.GameOverType,
                 definition);
}

Result AnnouncementControllerTimer::ActivationCheck(const AnnouncementDefinition& definition,
                                                    const AnnouncementSignalTimer& signal) const {
    return SayIf(signal.TimerSecToGameOver == definition.TimerSecToGameOver, definition);
}

void AnnouncementControllerNumberPlayers::OnPlayerDead(const players::PlayerDeadSignal& signal) {
    if (const players::Character* victim = _characters.TryGet(signal.Player.EntityId)) {
        Signal({victim->Team});
    }
}

Result AnnouncementControllerNumberPlayers::ActivationCheck(const AnnouncementDefinition& definition,
                                                            const AnnouncementSignalNumberPlayers& signal) const {
    const auto isAlive = [](const players::Character* character) {
        return character && character->Status == players::ECharacterStatus::Alive;
    };
    const auto isLeft = [&](int32_t count) {
        int32_t total = 0;
        int32_t alive = 0;
        for (const players::Character& character : _characters.Values()) {
            total += character.Team == signal.VictimTeam;
            alive += character.Team == signal.VictimTeam && isAlive(&character);
        }
        return count > 0 && count < total && count == alive;
    };
    if (signal.VictimTeam == _teams.GetTeam()) {
        return SayIf(isLeft(definition.FriendlyAliveCount) && isAlive(_characters.TryGet(_localPlayer.EntityId())),
                     definition);
    }
    return SayIf(isLeft(definition.EnemyAliveCount), definition);
}

Result AnnouncementControllerFlagCapture::ActivationCheck(const AnnouncementDefinition& definition,
                                                          const NoDetails&) const {
    const float seconds = match::ICaptureTimeController::CalculationCaptureTime(
        _settings.CaptureTheFlagDuration(), _flag.GetDominantTeamOnFlag().CaptureSpeed);
    return Result::Say(definition, {{"time", std::lrint(seconds)}});
}

} // namespace battle

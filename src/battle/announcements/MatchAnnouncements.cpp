/*
 * Decides which rows apply to events of the match and builds their texts. A controller's Signal
 * hands a check to the listeners of OnSignal, and running that check on a row ends in
 * ActivationCheck here. The checks compare the row with the signal and with live match state, so
 * they describe the match at the moment they run. An empty Result means that the row does not
 * apply.
 */
#include "battle/announcements/MatchAnnouncements.h"

#include "match/GameModeHelper.h"
#include "shell/language/TranslatorExtensions.h"

#include <cmath>

namespace battle {

using Result = AnnouncementActivationResult;

// For rows whose text needs no inserts. A default Result has its flag false and an empty text.
static Result AnnounceIf(bool applies, const AnnouncementDefinition& definition) {
    return applies ? Result::Announce(definition) : Result();
}

static bool AppliesTo(const AnnouncementDefinition& definition, match::EVictoryCondition condition) {
    return definition.VictoryCondition == match::EVictoryCondition::Unknown || definition.VictoryCondition == condition;
}

// A row without a value falls back to the match's own value, which makes the comparison true.
static bool AppliesTo(const AnnouncementDefinition& definition, const players::MatchInfo& match) {
    return definition.IsReplicated.value_or(match.IsReplicated) == match.IsReplicated;
}

Result AnnouncementControllerGameStart::ActivationCheck(const AnnouncementDefinition& definition, const NoDetails&) {
    // A variant row is decided by the mode alone, before the victory condition, score limit and
    // IsReplicated are looked at.
    if (definition.IsForVariants) {
        const game::EGameSubMode variant = _mode.CurrentGameSubMode();
        return match::GameModeHelper::IsVariant(_mode.CurrentGameMode(), variant)
                   ? Result::Announce(definition,
                                      {{"variant", shell::TranslatorExtensions::GetGameSubModeName(variant)},
                                       {"about", shell::TranslatorExtensions::GetGameSubModeDescription(variant)}})
                   : Result();
    }
    const int32_t limit = _deathmatch.ScoreLimit();
    // A row that asks for a score limit is rejected at a limit of 0; at 50 it can apply and shows
    // 50 as the score.
    if (!AppliesTo(definition, _gunfight.VictoryCondition()) || (definition.CheckDeathmatchScore && limit < 1) ||
        !AppliesTo(definition, _match)) {
        return {};
    }
    return definition.CheckDeathmatchScore ? Result::Announce(definition, {{"score", limit}})
                                           : Result::Announce(definition);
}

Result AnnouncementControllerGameOver::ActivationCheck(const AnnouncementDefinition& definition,
                                                       const AnnouncementSignalGameOver& signal) {
    return AnnounceIf(signal.RoundResult == definition.RoundResult && signal.GameOverType == definition.GameOverType &&
                          AppliesTo(definition, _match),
                      definition);
}

Result AnnouncementControllerTimer::ActivationCheck(const AnnouncementDefinition& definition,
                                                    const AnnouncementSignalTimer& signal) {
    // No row applies while a team is capturing. Otherwise the seconds must be equal: a row for 30
    // applies when 30 is signalled, not at 31 or 29.
    const bool isCapture = _capturing && _capturing->CurrentCaptureTeam() != game::EPlayerTeam::None;
    return AnnounceIf(!isCapture && signal.TimerSecToGameOver == definition.TimerSecToGameOver &&
                          AppliesTo(definition, Condition()),
                      definition);
}

match::EVictoryCondition AnnouncementControllerTimer::Condition() const {
    return _flag && _flag->IsFlagCreated() ? match::EVictoryCondition::Capture : _gunfight.VictoryCondition();
}

static bool IsAlive(const players::Character* character) {
    return character && character->Status == players::ECharacterStatus::Alive;
}

void AnnouncementControllerNumberPlayers::OnPlayerDead(const players::PlayerDeadSignal& signal) {
    const players::Character* victim = _characters.TryGet(signal.Player.EntityId);
    const int32_t alive = victim ? match::CountTeam(_characters, victim->Team).Alive : 0;
    // If two deaths both leave 2 alive, the first stores 2 and signals, and the second finds 2 and
    // stays silent. The exchange comes last so that nothing is stored for an unknown victim or in
    // a match with respawning.
    if (victim && !_gunfight.HasRespawn() && std::exchange(_announcedAlive.GetOrAdd(victim->Team), alive) != alive) {
        Signal({victim->Team});
    }
}

Result AnnouncementControllerNumberPlayers::ActivationCheck(const AnnouncementDefinition& definition,
                                                            const AnnouncementSignalNumberPlayers& signal) {
    const match::HeadCount count = match::CountTeam(_characters, signal.VictimTeam);
    const bool isFriend = signal.VictimTeam == _teams.GetTeam();
    const int32_t required = isFriend ? definition.FriendlyAliveCount : definition.EnemyAliveCount;
    // Zero turns the row off for that side. The number must also be below the team's size: a row
    // for 1 applies when 1 of 4 is left, but not to a team of one.
    const bool isLeft = required > 0 && required < count.All && required == count.Alive;
    // Losses of the player's own team are announced only while the local player is alive; those of
    // the other team are announced after the player's death too.
    return AnnounceIf(isLeft && (!isFriend || IsAlive(_characters.TryGet(_localPlayer.EntityId()))), definition);
}

Result AnnouncementControllerFlagCapture::ActivationCheck(const AnnouncementDefinition& definition, const NoDetails&) {
    const float seconds = match::ICaptureTimeController::CalculationCaptureTime(
        _settings.CaptureTheFlagDuration(), _flag.GetDominantTeamOnFlag().CaptureSpeed);
    // Rounds to the nearest whole second, so 7.6 is shown as 8.
    return Result::Announce(definition, {{"time", std::lrint(seconds)}});
}

} // namespace battle

/*
 * Turns events of a match into announcement signals. A controller learns of its event through a
 * listener method or a subscription made in its constructor, packs what the rows need into a small
 * struct and passes it to Signal. Listeners then call back into ActivationCheck for the rows they
 * try, while Signal is still running. The controllers hold references to match state that they do
 * not own, so that state must outlive them.
 */
#pragma once

#include "battle/announcements/Announcements.h"
#include "battle/players/LocalPlayer.h"
#include "core/mediation/Lifecycle.h"
#include "match/Timers.h"
#include "match/modes/GunfightFlag.h"
#include "players/character/Character.h"
#include "players/signals/PlayerListeners.h"

// Announcements about the course of a match.

namespace battle {

/// Event data for announcements that need no details.
struct NoDetails {};

// Announces the start of the match. The signal carries nothing, because the check reads what it
// needs from the settings.
class AnnouncementControllerGameStart final
    : public core::Extends<AAnnouncementController<EAnnouncementControllerKind::GameStart, NoDetails>,
                           match::IGameStartListener, match::IGameStartPriorityListener> {
public:
    AnnouncementControllerGameStart(const match::ICommonSettingsHelper& mode,
                                    const match::IDeathmatchSettings& deathmatch,
                                    const match::IGunfightSettings& gunfight, const players::MatchInfo& match)
        : _mode(mode), _deathmatch(deathmatch), _gunfight(gunfight), _match(match) {}

    // After AnnouncementService has selected the announcements for this match.
    int32_t GameStartListenerPriority() const override { return 10; }
    // Signals once per game start and leaves the choice of text to the rows: the same event serves
    // rows for variants, for score limits and for victory conditions.
    void OnGameStart(const match::GameStartSignal&) override { Signal({}); }
    AnnouncementActivationResult ActivationCheck(const AnnouncementDefinition& definition, const NoDetails&) override;

private:
    // These references are read when a row is checked, not in the constructor, so the settings
    // must be in place by the time the game starts.
    const match::ICommonSettingsHelper& _mode;
    const match::IDeathmatchSettings& _deathmatch;
    const match::IGunfightSettings& _gunfight;
    const players::MatchInfo& _match;
};

// The outcome as the local player sees it. The winning team is already resolved, so a row needs to
// know nothing about teams.
struct AnnouncementSignalGameOver {
    match::ERoundResult RoundResult = match::ERoundResult::Win; // for the local player
    match::EGameOverType GameOverType = match::EGameOverType::Timer;
};

// Announces the end of the match. A row must match both the result and the way the match ended.
class AnnouncementControllerGameOver final
    : public core::Extends<AAnnouncementController<EAnnouncementControllerKind::GameOver, AnnouncementSignalGameOver>,
                           match::IGameOverListener> {
public:
    AnnouncementControllerGameOver(const ILocalPlayerTeamProvider& teams, const players::MatchInfo& match)
        : _teams(teams), _match(match) {}

    void OnGameOver(const match::GameOverSignal& signal) override {
        // The listener receives the winning team, but rows are written in terms of a result, so
        // the team is converted before signalling.
        Signal({_teams.GetRoundResult(signal.WinnerTeam), signal.GameOverType});
    }
    AnnouncementActivationResult ActivationCheck(const AnnouncementDefinition& definition,
                                                 const AnnouncementSignalGameOver& signal) override;

private:
    const ILocalPlayerTeamProvider& _teams;
    const players::MatchInfo& _match;
};

// Carries the seconds left as the timer reports them.
struct AnnouncementSignalTimer {
    int32_t TimerSecToGameOver = 0;
};

// Announces the time left. It signals at every change of the timer and relies on the rows to pick
// out the few seconds that matter.
class AnnouncementControllerTimer final
    : public core::Extends<AAnnouncementController<EAnnouncementControllerKind::Timer, AnnouncementSignalTimer>,
                           core::IDisposable> {
public:
    // The timer is needed only for subscribing and is not kept. The flag pointers are kept and may
    // be null, so they must be tested before use.
    AnnouncementControllerTimer(const match::ITimer& timer, const match::IGunfightSettings& gunfight,
                                const match::IGunfightFlagController* flag,
                                const match::IFlagCapturingController* capturing)
        : _gunfight(gunfight), _flag(flag), _capturing(capturing) {
        // The callback captures this, so the subscription must end before the controller is
        // destroyed.
        timer.OnTimeChange().Subscribe(_subscription, [this](int32_t secondsLeft) { Signal({secondsLeft}); });
    }

    AnnouncementActivationResult ActivationCheck(const AnnouncementDefinition& definition,
                                                 const AnnouncementSignalTimer& signal) override;
    void Dispose() override { _subscription.End(); }

private:
    /// Returns the current victory condition: capturing the flag once it has been raised, and the variant's own
    /// condition before that.
    match::EVictoryCondition Condition() const;

    // Supplies the condition that counts until a flag has been created, and throughout in modes
    // without a flag.
    const match::IGunfightSettings& _gunfight;
    // Both are null in modes without a flag.
    const match::IGunfightFlagController* _flag;
    // While this reports a capturing team, the timer rows are held back.
    const match::IFlagCapturingController* _capturing;
    core::Lifetime _subscription;
};

// Names only the team that lost a player. The number left is counted again in the check, so it is
// current when a row is tried.
struct AnnouncementSignalNumberPlayers {
    game::EPlayerTeam VictimTeam = game::EPlayerTeam::None;
};

/// Announces how many players a team has left, in matches without respawning.
class AnnouncementControllerNumberPlayers final
    : public core::Extends<
          AAnnouncementController<EAnnouncementControllerKind::NumberPlayers, AnnouncementSignalNumberPlayers>,
          players::IPlayerDeadListener, players::IPlayerEnableListener> {
public:
    AnnouncementControllerNumberPlayers(const players::ICharacterDatabase& characters,
                                        const ILocalPlayerTeamProvider& teams, const ILocalPlayerProvider& localPlayer,
                                        const match::IGunfightSettings& gunfight)
        : _characters(characters), _teams(teams), _localPlayer(localPlayer), _gunfight(gunfight) {}

    void OnPlayerDead(const players::PlayerDeadSignal& signal) override;
    // Forgets the counts when a player is enabled, since they belong to an earlier line-up. In a
    // team of two, the first death stores 1; without the clear, the first death after both are
    // back would find 1 again and stay silent.
    void OnPlayerEnable(const players::PlayerEnableSignal&) override { _announcedAlive.Clear(); }
    AnnouncementActivationResult ActivationCheck(const AnnouncementDefinition& definition,
                                                 const AnnouncementSignalNumberPlayers& signal) override;

private:
    const players::ICharacterDatabase& _characters;
    const ILocalPlayerTeamProvider& _teams;
    // Needed to find out whether the local player is still alive, which decides whether losses of
    // the own team are announced.
    const ILocalPlayerProvider& _localPlayer;
    // Asked at each death whether players respawn; if they do, the number left is not announced.
    const match::IGunfightSettings& _gunfight;
    // Living players per team when last announced, so that simultaneous deaths are announced once.
    core::Dictionary<game::EPlayerTeam, int32_t> _announcedAlive;
};

/// Announces that the flag can be captured.
class AnnouncementControllerFlagCapture final
    : public core::Extends<AAnnouncementController<EAnnouncementControllerKind::FlagCapture, NoDetails>,
                           core::IDisposable> {
public:
    // Takes the flag by reference, unlike the timer controller, so this controller can exist only
    // where there is a flag.
    AnnouncementControllerFlagCapture(match::IFlagCapturingController& flag, const match::IGunfightSettings& settings)
        : _flag(flag), _settings(settings) {
        // Signals when a capture starts. The capture time is worked out later, in the check, from
        // the speed of the team that dominates the flag then.
        flag.OnStart().Subscribe(_subscription, [this] { Signal({}); });
    }

    AnnouncementActivationResult ActivationCheck(const AnnouncementDefinition& definition, const NoDetails&) override;
    void Dispose() override { _subscription.End(); }

private:
    const match::IFlagCapturingController& _flag;
    const match::IGunfightSettings& _settings;
    core::Lifetime _subscription;
};

} // namespace battle

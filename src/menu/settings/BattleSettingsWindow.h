#pragma once

#include "match/GameplayStatistics.h"
#include "match/LocalTeam.h"
#include "match/MatchStatus.h"
#include "menu/MessagePopUp.h"
#include "menu/settings/SettingsWindow.h"
#include "meta/results/BattleFinish.h"
#include "platform/ui/widgets/FormRow.h"
#include "shell/scenes/GameModeExitMediator.h"
#include "shell/settings/VersionText.h"

namespace menu {

/// The menu inside a match, with the settings and the buttons for resuming and leaving. Once the match is over, it only
/// shows the settings.
class BattleSettingsWindowPresenter final : public core::Extends<SettingsWindowPresenter, shell::IMatchMenu> {
public:
    BattleSettingsWindowPresenter(shell::CanvasProvider& canvas, shell::WindowsController& windows,
                                  platform::Host& host, shell::IGameSettingsProvider& settings,
                                  shell::IAudioSettingsController& audio, shell::ITranslator& translator,
                                  const match::ABTestConfig& build, const shell::ILocalPlayerProfileStorage& profile,
                                  shell::NotificationEventObserver& reminders, shell::IGameModeExitMediator& exit,
                                  const meta::IBattleFinishDataBuilder* finish, const game::IGameModeSwitcher& mode,
                                  const match::MatchStatus& matchStatus, const match::ILocalPlayerTeamProvider& teams,
                                  const players::ILocalPlayerProvider& player,
                                  const players::ICharacterDatabase& characters,
                                  const match::IGameplayStatistics& statistics)
        : Extends(canvas, windows, host, settings, audio, translator, build, profile, reminders, nullptr, nullptr,
                  nullptr),
          _scheduler(host.Scheduler()),
          _exit(exit),
          _finish(finish),
          _mode(mode),
          _matchStatus(matchStatus),
          _teams(teams),
          _player(player),
          _characters(characters),
          _statistics(statistics),
          _version(shell::VersionCodeHelper::GetVersionPretty(build.Settings)) {
        // Players can't change their name during a match, because the others already know it.
        view.rename.Object().Get<platform::FormRow>().row.Object().SetActive(false);
        // In online matches, this text is a warning that the match doesn't pause, which may need more than one line.
        view.version.style.wraps = true;
    }

    void Subscribe() override {
        Extends::Subscribe();
        ShowMatchControls(!IsOver());
        _scheduler.Start(subscribed, Watch());
        view.resume.OnClick.Subscribe(subscribed, [this] { windows.Back(); });
        view.leave.OnClick.Subscribe(subscribed, [this] {
            // Spectators have nothing to lose, and neither do players if the match has ended behind the menu.
            const bool losesProgress = _finish && !IsOver();
            losesProgress ? AskToLeave() : _exit.Exit();
        });
    }

private:
    /// Whether the player's result is known. Always false for spectators, who get no result.
    bool IsOver() const { return _finish && _finish->CurrentModel(); }

    /// Shows the match status and the buttons for resuming and leaving. If `isVisible` is false, shows a button back to
    /// the results instead.
    void ShowMatchControls(bool isVisible) {
        view.exits.Object().SetActive(isVisible);
        view.matchStatus.Object().SetActive(isVisible);
        view.close.Object().SetActive(!isVisible);
        const bool warns = isVisible && _mode.GameplayType() == game::EGameplayType::Network;
        view.version.Set(warns ? "Windows/Settings.NoPause" : _version);
        view.version.color = warns ? Style::Accent : Style::FaintTextColor;
    }

    /// Keeps the match status up to date, because online matches continue while the menu is open.
    core::Routine Watch() {
        for (;;) {
            view.matchStatus.Set(MatchStatusText());
            co_await core::NextFrame();
        }
    }

    /// Returns the match status from the player's point of view. In modes with scores, it is empty until someone has
    /// scored, and while the match clock is off.
    LocalisedText MatchStatusText() const {
        if (_mode.CurrentGameMode() == game::EGameMode::BattleRoyale) {
            return {"Windows/Settings.Standing.Living", {{"alive", _statistics.Alive()}}};
        }
        if (_mode.CurrentGameMode() == game::EGameMode::Gunfight) {
            const game::EPlayerTeam own = _teams.GetTeam();
            return {"Windows/Settings.Standing.Teams",
                    {{"own", match::CountTeam(_characters, own).Alive},
                     {"others", match::CountTeam(_characters, match::EnemyOf(own)).Alive}}};
        }
        const int32_t seconds = _matchStatus.WholeSecondsLeft();
        const bool isCounted = std::ranges::any_of(_matchStatus.Players,
                                                   [](const match::PlayerStatus& player) { return player.Score > 0; });
        if (seconds < 0 || !isCounted) {
            return {};
        }
        const bool isAlone = _mode.CurrentGameMode() == game::EGameMode::SoloDeathmatch;
        const core::EntityId self = _player.EntityId();
        const game::EPlayerTeam team = _teams.GetTeam();
        const int32_t own = isAlone ? _matchStatus.Of(self).Score : _matchStatus.ScoreOf(team);
        const int32_t others =
            isAlone ? _matchStatus.TopOpponentOf(self).Score : _matchStatus.ScoreOf(match::EnemyOf(team));
        return {isAlone ? "Windows/Settings.Standing.Alone" : "Windows/Settings.Standing",
                {{"own", own}, {"others", others}, {"time", core::Format("{0}:{1:D2}", seconds / 60, seconds % 60)}}};
    }

    void AskToLeave() {
        const bool isTutorial = _mode.CurrentGameMode() == game::EGameMode::Tutorial;
        windows.Window<IMessagePopUpWindowPresenter, MessageRequest>().Open(
            {.Caption = isTutorial ? "Windows/Leave.Lesson" : "Windows/Leave",
             .Message = isTutorial ? "Windows/Leave.Lesson.Message" : "Windows/Leave.Message",
             .CancelLabel = "Windows/Back",
             .ActionLabel = isTutorial ? "Windows/Leave.Lesson.Skip" : "Windows/Settings.Leave",
             .IsDestructive = true,
             .Callback = [this](EMessageBoxRequestState answer) {
                 if (answer == EMessageBoxRequestState::Accepted) {
                     _exit.Exit();
                 }
             }});
    }

    core::Scheduler& _scheduler;
    shell::IGameModeExitMediator& _exit;
    const meta::IBattleFinishDataBuilder* _finish; // null for spectators
    const game::IGameModeSwitcher& _mode;
    const match::MatchStatus& _matchStatus;
    const match::ILocalPlayerTeamProvider& _teams;
    const players::ILocalPlayerProvider& _player;
    const players::ICharacterDatabase& _characters;
    const match::IGameplayStatistics& _statistics;
    const LocalisedText _version;
};

} // namespace menu

/*
 * Provides a match in which tests can earn rewards: it binds the player's services and the level,
 * reward and quest installers into a match host, selects the mode and plays the first moments. A
 * test then scores or edits statistics, calls End and reads Result.
 */
#pragma once

#include "match/MatchHost.h"
#include "meta/Player.h"
#include "meta/quests/QuestInstallers.h"
#include "meta/results/GameResult.h"

namespace meta {

/// Raises an event that normally only the match can raise.
template <class... Args, class... T>
void Raise(const core::Event<Args...>& event, const T&... arguments) {
    // Calling needs a non-const event. The cast is valid as long as the event object itself wasn't
    // declared const.
    const_cast<core::Event<Args...>&>(event)(arguments...);
}

/// A match whose first player, on team Alpha, earns the same rewards as in the full game.
struct EarningMatch {
    explicit EarningMatch(game::EGameMode mode = game::EGameMode::Deathmatch) {
        game.container.Get<game::IGameModeSwitcher>().SwitchForLocalRandomScene(mode);
        game.Play(0.1f);
    }

    void End(game::EPlayerTeam winner) {
        game.Get<match::IGameplayBus>().Fire(match::GameOverSignal{.WinnerTeam = winner});
        // Runs one more frame, so that work put off until after the signal is done before a test
        // looks at the result.
        game.scheduler.Advance(1.0f / 60);
    }
    template <class T>
    T& Get() {
        return game.Get<T>();
    }
    void Score(size_t player, int32_t points) {
        Raise(Get<match::ITeamStatistics>().OnPlayerScoreAdd(), game.Players()[player], points);
    }
    match::StatisticsEntry& Statistics(size_t player) { return game.Of<match::StatisticsEntry>(player); }
    // The match must already have a result, since the pointer is dereferenced at once.
    const GameResultModel& Result() { return *Get<IGameResult>().Get(); }

    // Must stay above `game`, whose initializer runs the callback that binds these settings.
    storage::StoredSettings settings;
    match::MatchHost game{{.HasLocalPlayer = true}, 1, [this](core::Container& container) {
                              container.BindInstance(settings);
                              Player::BindServices(container);
                              container.Bind<players::LocalPlayerProvider>();
                              container.Bind<match::LocalPlayerTeamProvider>();
                              core::RawInstaller::Install<MetaInstaller>(container);
                              core::RawInstaller::Install<BattleRewardsInstaller>(container);
                              core::RawInstaller::Install<QuestGameInstaller>(container);
                          }};
};

} // namespace meta

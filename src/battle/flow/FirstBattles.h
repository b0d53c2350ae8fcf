/*
 * Declares the observer that gathers control usage in a player's early matches and turns it into
 * analytics reports. Initialize must run first, because it sets the match number that switches
 * everything else on. Event handlers fill the counters between reports, while Update drives the
 * timer.
 */
#pragma once

#include "battle/input/Controls.h"
#include "core/time/HostClock.h"
#include "players/signals/PlayerListeners.h"
#include "reports/progress/BattleReports.h"
#include "shell/settings/Settings.h"

namespace battle {

/// Regularly reports how the local player performs in their first matches, and which controls they have used.
class FirstBattlesAnalytic final
    : public core::Implements<core::IInitializable, core::IUpdatable, players::IPlayerDeadListener, core::IDisposable> {
public:
    FirstBattlesAnalytic(reports::IAnalytics& analytics, const meta::IBattleStatistics& statistics,
                         const reports::IFpsQualityProvider& frames, const players::ILocalPlayerProvider& localPlayer,
                         const players::MatchInfo& match, const core::HostClock& clock, PlayerControls& controls,
                         UiControls& uiControls, shell::IGameSettingsProvider& settings)
        : _analytics(analytics),
          _statistics(statistics),
          _frames(frames),
          _localPlayer(localPlayer),
          _match(match),
          _clock(clock),
          _controls(controls),
          _uiControls(uiControls),
          _settings(settings.Data().ControlsSettings) {}

    void Initialize() override;
    void Update(float deltaTime) override;
    void OnPlayerDead(const players::PlayerDeadSignal& signal) override;
    // The handlers hold a pointer to this object, so they must not outlive it.
    void Dispose() override { _subscriptions.End(); }

private:
    static constexpr float ReportInterval = 20; // seconds between two analytics reports

    // The match number is only set in Initialize, so this stays the same for the rest of the
    // match.
    bool IsWatched() const { return _battle > 0; }
    // A button gets its entry at the first press, so unused buttons are missing from the report.
    void Count(const char* button) { ++_presses.GetOrAdd(button); }
    void Report(const char* reason);

    reports::IAnalytics& _analytics;
    const meta::IBattleStatistics& _statistics;
    const reports::IFpsQualityProvider& _frames;
    const players::ILocalPlayerProvider& _localPlayer;
    const players::MatchInfo& _match;
    const core::HostClock& _clock;
    PlayerControls& _controls;
    UiControls& _uiControls;
    // Refers to the controls section of the live settings, whose event tells of fire mode changes
    // in the menu.
    shell::ControlsSettingsData& _settings;

    int32_t _battle = 0; // 1 for the player's first match, and so on; 0 if this match isn't reported
    // Starts with a full interval, so the first report isn't sent at once.
    float _untilReport = ReportInterval;
    float _seconds = 0; // since the match started
    int32_t _reports = 0;
    int32_t _deaths = 0;
    // Frame in which Attack was last raised, updated even while the button is held.
    uint64_t _lastShotFrame = 0;
    // Empty until the first fire mode event, so that the initial mode doesn't count as a change.
    std::optional<weapons::EWeaponFireMode> _fireMode;
    core::Dictionary<std::string, double> _presses;
    core::Lifetime _subscriptions;
};

} // namespace battle

/*
 * Counts the local player's button presses during their first three matches and sends them with
 * frame rate, deaths and weapon statistics, at intervals and at each death. Initialize decides
 * whether the match is watched; if not, it subscribes to nothing, and Update and OnPlayerDead do
 * nothing either. All totals run from the start of the match and are not reset by a report.
 */
#include "battle/flow/FirstBattles.h"

#include <cmath>

namespace battle {

void FirstBattlesAnalytic::Initialize() {
    constexpr int32_t FirstBattles = 3;
    const int32_t rounds = _statistics.GetPlayerRounds();
    if (rounds >= FirstBattles || _match.GameMode == game::EGameMode::Tutorial) {
        return;
    }
    // A player with no finished rounds gets 1, and one with two gets 3, the last match that is
    // watched.
    _battle = rounds + 1;
    const std::pair<core::Event<>&, const char*> buttons[] = {{_uiControls.OpenSettings, "menu_button"},
                                                              {_controls.QuickAttack, "quick_attack"},
                                                              {_controls.Aim, "aim_button"},
                                                              {_controls.ChangeWeapon, "weapon_change"},
                                                              {_controls.Reload, "reload_weapon"},
                                                              {_controls.Jump, "jump"}};
    for (const auto& [button, name] : buttons) {
        // The name is copied into the handler as a pointer to a literal, which outlives the local
        // array.
        button.Subscribe(_subscriptions, [this, counted = name] { Count(counted); });
    }
    // If the button is held in frames 10 to 12 and pressed again in frame 20, frames 10 and 20
    // count: 11 and 12 directly follow the last stored frame.
    _controls.Attack.Subscribe(_subscriptions, [this] {
        // Attack is raised in each frame while the button is held, so only count the first of them.
        if (_clock.FrameCount() > std::exchange(_lastShotFrame, _clock.FrameCount()) + 1) {
            Count("shoot");
        }
    });
    _controls.SetWeaponFireMode.Subscribe(_subscriptions, [this](weapons::EWeaponFireMode mode) {
        // This event is also raised after each weapon change, even if the fire mode is still the same.
        const auto before = std::exchange(_fireMode, mode);
        // The first event has nothing to compare with, so it only stores the mode.
        if (before && *before != mode) {
            Count("fire_mode_change");
        }
    });
    // Count each change in the match menu: afterwards, the event above is only raised for the last one.
    _settings.WeaponFireModeChanged.Subscribe(_subscriptions, [this](weapons::EWeaponFireMode mode) {
        // Storing the mode here keeps the handler above from counting the same change again when
        // its event arrives.
        _fireMode = mode;
        Count("fire_mode_change");
    });
}

void FirstBattlesAnalytic::Update(float deltaTime) {
    if (!IsWatched()) {
        return;
    }
    _seconds += deltaTime;
    // The report goes out in the frame after the timer has dropped below zero, and Report starts
    // the timer again.
    if (_untilReport < 0) {
        Report("time");
    } else {
        _untilReport -= deltaTime;
    }
}

void FirstBattlesAnalytic::OnPlayerDead(const players::PlayerDeadSignal& signal) {
    if (IsWatched() && _localPlayer.IsLocal(signal.Player.EntityId)) {
        // The report is sent before the count goes up, so count_death holds the deaths before this
        // one: 0 for the first.
        Report("death");
        ++_deaths;
    }
}

void FirstBattlesAnalytic::Report(const char* reason) {
    // Reports of a death restart the interval too, so the next timed one follows about 20 seconds
    // after the latest report of either kind.
    _untilReport = ReportInterval;
    _analytics.Create("first_battles")
        .RetrieveParameter("battle_id", "battle_id", false)
        .SetParameter("event_counter", ++_reports)
        .SetParameter("reason_event", reason)
        .SetParameter("duration", core::Format("{0:F1}", _seconds))
        .SetParameter("count_battle", _battle)
        .SetParameter("current_mode", _match.GameMode)
        .SetParameter("map", _match.Scene)
        .SetParameter("average_fps", static_cast<int32_t>(std::lround(_frames.AverageFps())))
        .SetParameter("fps_quality", _frames.Quality().ToJson())
        .SetParameter("count_death", _deaths)
        .SetParameter("use_button", reports::ReportOf(_presses))
        .SetParameter("use_weapons", reports::ReportOf(_statistics.GetWeaponsStatistics()))
        .SetParameter("use_abilities", reports::ReportOf(_statistics.GetActiveAbilitiesStatistics()))
        .AddTimestamp()
        .Flush(false);
}

} // namespace battle

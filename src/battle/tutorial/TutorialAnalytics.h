#pragma once

#include "battle/tutorial/Steps.h"
#include "core/container/Implements.h"
#include "reports/GameAnalytics.h"
#include "reports/ProgressReports.h"

namespace battle {

/// Reports the start of the tutorial and each completed step to two analytics services, under the names and numbers
/// that they expect.
class TutorialAnalytics final : public core::Implements<ITutorialStepChangeListener> {
public:
    TutorialAnalytics(reports::IGameAnalytics& analytics, reports::IProgressReports& progress,
                      const reports::IFpsQualityProvider& frames)
        : _analytics(analytics), _progress(progress), _frames(frames) {}

    void OnStepChanged(const TutorialStepChangeSignal& signal) override {
        static constexpr std::pair<const char*, int32_t> Rows[] = {
            {"01_look_around", 1},      {"02_movement", 2},        {"03_pickup_weapon_1", 3},
            {"04_kill_enemy_melee", 4}, {"05_pickup_weapon_2", 5}, {"06_switch_weapon", 6},
            {"07_kill_enemy_range", 7}, {"08_keep_going", 8},      {"09_kill_enemy_final", 9},
            {"10_get_to_the_ship", -2}};
        const auto [name, number] =
            signal.OldStep ? Rows[static_cast<size_t>(*signal.OldStep)] : std::pair("00_start_tutorial", -1);
        _progress.Tutorial(number);
        _analytics.SendTutorialStep(name, _frames.Quality());
    }
    /// Reports that the player has closed the final window.
    void SendFinish() { _analytics.SendTutorialStep("11_collect_weapon_window_ok", _frames.Quality()); }

private:
    reports::IGameAnalytics& _analytics;
    reports::IProgressReports& _progress;
    const reports::IFpsQualityProvider& _frames;
};

} // namespace battle

/*
 * Defines the round's main panel: a view that builds its widgets in member initialisers, a clock
 * component that animates two texts in the same place, and a presenter that feeds them. The
 * presenter passes times and warning levels to the clock, which keeps the level until the next
 * time arrives and then starts a pulse if the level is above 0. The counters take a separate path,
 * through the presenter's updates.
 */
#pragma once

#include "battle/hud/HudStyle.h"
#include "battle/royale/RoundWarnings.h"
#include "core/mediation/Updatables.h"
#include "match/GameplayStatistics.h"
#include "platform/ui/Animators.h"
#include "players/registry/LocalPlayer.h"

namespace battle::royale {

/// The time left. Towards the end, the digits flash every second, and finally they also shake.
class RoundClock final : public platform::AAnimator {
public:
    RoundClock(Text& timer, Text& flare)
        : _timer(timer), _flare(flare), _restPosition(timer.Area().placement.position) {}

    /// Shows the time left in minutes and seconds.
    void SetTime(int32_t seconds);
    // Starts nothing by itself, because only SetTime begins a pulse. With the levels from
    // BeginWarnings, 1 comes at 30 seconds left and 2, which adds the shake, at 10.
    void SetAnimationLevel(int32_t level) { _level = level; }
    void OnDisabled() override;

private:
    core::Routine Pulse();
    void Show(float part);

    Text& _timer;
    Text& _flare;
    // Taken once, before the first shake. Each random offset is added to this and not to the
    // current position, so the digits can't drift away.
    const platform::Vector2 _restPosition;
    int32_t _level = 0;
};

class GameInfoPanelView final : public shell::APanelView {
public:
    using APanelView::APanelView;

    // Members are initialised in the order of their declaration, so the background has to come
    // before the widgets placed on it, and both time texts before the clock that refers to them.
    Rectangle& background = AddHudBackground(panel, Placement::At({0.5f, 1}, {330, 46}, {0, -14}));
    Image& aliveSign = AddImage(background, Placement::At({0, 0.5f}, {24, 24}, {16, 0}), Sprite::Symbol("people"));
    NumberText alive{AddHudText(background, Placement::At({0, 0.5f}, {46, 40}, {46, 0}), Style::Heading, Align::Start)};
    Image& killsSign = AddImage(background, Placement::At({1, 0.5f}, {24, 24}, {-62, 0}), Sprite::Symbol("skull"));
    NumberText kills{
        AddHudText(background, Placement::At({1, 0.5f}, {46, 40}, {-12, 0}), Style::Heading, Align::Start)};
    Text& timerAnim = AddHudText(background, Placement::Middle({120, 46}), Style::Heading);
    Text& timer = AddHudText(background, Placement::Middle({120, 46}), Style::Heading);
    RoundClock& clock = background.Object().Add<RoundClock>(timer, timerAnim);
};

/// Shows the number of living players, the local player's kills, and the time left.
class GameInfoPanelPresenter final
    : public core::Extends<AHudPanelPresenter<GameInfoPanelView, EPanelType::MainPanel>, core::IUpdatable> {
public:
    GameInfoPanelPresenter(shell::CanvasProvider& canvas, const match::ITimer& timer,
                           TimerAnimationController& warnings, const match::IGameplayStatistics& statistics,
                           const match::IGameplayStatisticsDatabase& playerStatistics,
                           const players::ILocalPlayerProvider& localPlayer)
        : Extends(canvas),
          _timer(timer),
          _warnings(warnings),
          _statistics(statistics),
          _playerStatistics(playerStatistics),
          _localPlayer(localPlayer) {}

    void Subscribe() override;
    void Update(float deltaTime) override;

private:
    const match::ITimer& _timer;
    TimerAnimationController& _warnings;
    const match::IGameplayStatistics& _statistics;
    const match::IGameplayStatisticsDatabase& _playerStatistics;
    const players::ILocalPlayerProvider& _localPlayer;
};

} // namespace battle::royale

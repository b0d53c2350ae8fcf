#pragma once

#include "bots/AiController.h"
#include "core/mediation/Updatables.h"
#include "core/modes/GameModeEvents.h"
#include "match/Timers.h"
#include "menu/Pieces.h"
#include "platform/host/Host.h"
#include "players/input/PlayerInput.h"
#include "shell/windows/WindowBases.h"
#include "shell/windows/WindowsController.h"

namespace menu {

/// Shows nothing but the match; read-outs and touch controls have their place in it.
class BattleWindowView final : public shell::AWindowView {
public:
    using AWindowView::AWindowView;
};

/// While it is on top, the match goes on and has the mouse and all keys. Escape opens the pause menu, and so does the
/// loss of the mouse to another program.
class BattleWindowPresenter final
    : public core::Extends<shell::AWindowPresenter<BattleWindowView>, core::IAlwaysUpdatable> {
public:
    BattleWindowPresenter(shell::CanvasProvider& canvas, shell::WindowsController& windows, platform::Host& host,
                          const core::IGameplayTypeProvider& gameplay, bots::IAiController& bots, match::ITimer& timer,
                          players::IPlayerInputHandler& input)
        : Extends(canvas),
          _windows(windows),
          _host(host),
          _gameplay(gameplay),
          _bots(bots),
          _timer(timer),
          _input(input) {}

    void Subscribe() override;
    void Unsubscribe() override;
    void Update(float deltaTime) override;

private:
    shell::WindowsController& _windows;
    platform::Host& _host;
    const core::IGameplayTypeProvider& _gameplay;
    bots::IAiController& _bots;
    match::ITimer& _timer;
    players::IPlayerInputHandler& _input;
    bool _isPaused = false;
    bool _wasTimerRunning = false; // when the match was paused
};

class PauseWindowView final : public shell::AWindowView {
public:
    using AWindowView::AWindowView;

    static constexpr platform::Vector2 ButtonSize{0, Style::ControlHeight};

    Stack& card = AddCard(window, 400);
    Text& caption = AddLabel(card, "Pause", TextOf(Style::Title, platform::Align::Middle));
    Button& goOn = LeadingBack(AddButton(card, Placement::Middle(ButtonSize), "Go on", "play", ButtonKind::Main));
    Button& settings = AddButton(card, Placement::Middle(ButtonSize), "Settings", "settings");
    Button& leave = AddButton(card, Placement::Middle(ButtonSize), "Leave the match", "exit", ButtonKind::Danger);
};

class PauseWindowPresenter final : public core::Extends<shell::AWindowPresenter<PauseWindowView>, shell::IPopUp> {
public:
    PauseWindowPresenter(shell::CanvasProvider& canvas, shell::WindowsController& windows,
                         core::IGameModeSwitcher& switcher)
        : Extends(canvas), _windows(windows), _switcher(switcher) {}

    void Subscribe() override;

private:
    shell::WindowsController& _windows;
    core::IGameModeSwitcher& _switcher;
};

} // namespace menu

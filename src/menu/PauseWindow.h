/*
 * Puts a pause card over a veil and offers it to the window system as the match menu. The view's
 * member initialisers build the widgets, so the window is complete once the view exists; the
 * presenter attaches behaviour later, in Subscribe, through the windows controller and mode
 * switcher it was given.
 */
#pragma once

#include "core/modes/GameModeEvents.h"
#include "menu/Pieces.h"
#include "shell/windows/WindowBases.h"
#include "shell/windows/WindowsController.h"

namespace menu {

class PauseWindowView final : public shell::AWindowView {
public:
    using AWindowView::AWindowView;

    static constexpr platform::Vector2 ButtonSize{0, Style::ControlHeight};

    // Each initialiser adds its widget to `card`, so the card must be declared first, and moving a
    // member moves its widget.
    Stack& card = AddCard(window, 400);
    Text& caption = AddLabel(card, "Windows/Pause", TextOf(Style::Title, platform::Align::Middle));
    Button& goOn =
        LeadingBack(AddButton(card, Placement::Middle(ButtonSize), "Windows/Pause.GoOn", "play", ButtonKind::Main));
    Button& settings = AddButton(card, Placement::Middle(ButtonSize), "Windows/Settings", "settings");
    Button& leave = AddButton(card, Placement::Middle(ButtonSize), "Windows/Pause.Leave", "exit", ButtonKind::Danger);
    Text& keys = AddKeys(window);

private:
    static Text& AddKeys(Rectangle& window);
};

class PauseWindowPresenter final
    : public core::Extends<shell::AWindowPresenter<PauseWindowView>, shell::IMatchMenu, shell::IPopUp> {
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

/*
 * Stacks the lines of a match result in a card and declares the presenter that fills them. The
 * view creates the text lines empty; Open gives them their words, and Subscribe brings the buttons
 * and the countdown to life.
 */
#pragma once

#include "core/modes/GameModeEvents.h"
#include "menu/Pieces.h"
#include "meta/results/BattleFinish.h"
#include "shell/windows/WindowBases.h"
#include "shell/windows/WindowsController.h"

namespace menu {

class ResultWindowView final : public shell::AWindowView {
public:
    using AWindowView::AWindowView;

    // AddLine uses `card`, so it has to be initialised before the lines. The order of the members
    // is their order on the card.
    Stack& card = AddCard(window, 480);
    Text& result = AddLine(Style::Title);
    Text& score = AddLine(Style::Heading);
    // Pointers, since an array can't hold references. Braced initialisers run from left to right,
    // so `places[0]` is the uppermost line.
    std::array<Text*, 3> places{&AddLine(Style::Body), &AddLine(Style::Body), &AddLine(Style::Body)};
    Text& earned = AddLine(Style::Body);
    Text& keys = AddLine(Style::Body);
    Text& level = AddLine(Style::Heading);
    Stack& buttons = AddButtonRow(card);
    // Escape therefore opens the match menu here instead of leaving the result.
    Button& settings = LeadingBack(AddRowButton(buttons, "Windows/Settings", "settings"));
    Button& next = AddRowButton(buttons, "Windows/Result.Next", "play", ButtonKind::Main);

private:
    Text& AddLine(float size) { return AddLabel(card, "", TextOf(size, platform::Align::Middle)); }
};

/// How a match went and what it brought. After a while, in which nobody has opened the settings, the same is played
/// again.
class ResultWindowPresenter final
    : public core::Extends<shell::AWindowPresenter<ResultWindowView>, shell::IMatchResult, shell::IPopUp> {
public:
    ResultWindowPresenter(shell::CanvasProvider& canvas, shell::WindowsController& windows,
                          core::IGameModeSwitcher& switcher, core::Scheduler& scheduler)
        : Extends(canvas), _windows(windows), _switcher(switcher), _scheduler(scheduler) {}

    void Open(const meta::BattleFinishModel& model) override;
    void Subscribe() override;

private:
    void PlayOn();

    shell::WindowsController& _windows;
    core::IGameModeSwitcher& _switcher;
    core::Scheduler& _scheduler;
};

} // namespace menu

#pragma once

#include "core/modes/GameModeEvents.h"
#include "menu/FullWindow.h"
#include "platform/host/Host.h"
#include "platform/ui/Dragging.h"
#include "shell/windows/WindowBases.h"
#include "shell/windows/WindowsController.h"

namespace menu {

/// The game's name and what to do at the left; the rest is left to the picture behind.
class MainWindowView final : public shell::AWindowView {
public:
    using AWindowView::AWindowView;

    platform::DragHandlerComponent& turning = AddDragArea(window);
    Rectangle& side = AddSide(window);
    Button& play = AddPlay(side);
    Stack& modes = AddModes(side);
    Stack& others = AddButtonRow(side);
    Button& quit = LeadingBack(AddRowButton(others, "Windows/Main.Quit", "exit"));

    /// With a word on what it is about.
    Toggle& AddMode(std::string_view icon, const Words& name, const Words& goal);

private:
    static platform::DragHandlerComponent& AddDragArea(Rectangle& window);
    static Rectangle& AddSide(Rectangle& window);
    static Button& AddPlay(Rectangle& side);
    static Stack& AddModes(Rectangle& side);
};

class MainWindowPresenter final : public core::Extends<ANeonWindowPresenter<MainWindowView>> {
public:
    /// Without a model there is nothing to turn.
    MainWindowPresenter(shell::CanvasProvider& canvas, TopPanelNeonPresenter& top, ITools& tools, platform::Host& host,
                        core::IGameModeSwitcher& switcher, core::IGameModeSettingsStorage& choice,
                        platform::IDragTarget* model);

    void Subscribe() override;

private:
    void Choose(core::EGameMode mode);
    void AskToQuit();

    platform::Host& _host;
    core::IGameModeSwitcher& _switcher;
    core::IGameModeSettingsStorage& _choice;
    std::vector<Toggle*> _modes; // as in the table of modes
};

} // namespace menu

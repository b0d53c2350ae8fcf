#pragma once

#include "core/modes/GameModeEvents.h"
#include "menu/Pieces.h"
#include "platform/host/Host.h"
#include "shell/windows/Dragging.h"
#include "shell/windows/WindowBases.h"
#include "shell/windows/WindowsController.h"

namespace menu {

/// The game's name and what to do at the left; the rest is left to the picture behind.
class MainWindowView final : public shell::AWindowView {
public:
    using AWindowView::AWindowView;

    shell::DragHandlerComponent& turning = AddDragArea(window);
    platform::Rectangle& side = AddSide(window);
    platform::Button& play = AddPlay(side);
    platform::Stack& modes = AddModes(side);
    platform::Stack& others = AddButtonRow(side);
    platform::Button& settings = AddRowButton(others, "Settings", "settings");
    platform::Button& quit = LeadingBack(AddRowButton(others, "Quit", "exit"));

    /// With a word on what it is about.
    platform::Toggle& AddMode(std::string_view icon, std::string_view name, std::string_view goal);

private:
    static shell::DragHandlerComponent& AddDragArea(platform::Rectangle& window);
    static platform::Rectangle& AddSide(platform::Rectangle& window);
    static platform::Button& AddPlay(platform::Rectangle& side);
    static platform::Stack& AddModes(platform::Rectangle& side);
};

class MainWindowPresenter final : public core::Extends<shell::AWindowPresenter<MainWindowView>> {
public:
    /// Without a model there is nothing to turn.
    MainWindowPresenter(shell::CanvasProvider& canvas, shell::WindowsController& windows, platform::Host& host,
                        core::IGameModeSwitcher& switcher, core::IGameModeSettingsStorage& choice,
                        shell::IDragTarget* model);

    void Subscribe() override;

private:
    void AskToQuit();

    shell::WindowsController& _windows;
    platform::Host& _host;
    core::IGameModeSwitcher& _switcher;
    core::IGameModeSettingsStorage& _choice;
    std::vector<platform::Toggle*> _modes; // as in the table of modes
};

} // namespace menu

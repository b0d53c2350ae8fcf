#pragma once

#include "core/mediation/Updatables.h"
#include "core/modes/GameModeEvents.h"
#include "menu/Pieces.h"
#include "platform/host/Host.h"
#include "shell/connection/ConnectionScreens.h"
#include "shell/connection/MatchPause.h"
#include "shell/windows/WindowBases.h"
#include "shell/windows/WindowsController.h"

namespace menu {

/// Shows nothing of its own; the match puts its panels there.
class BattleWindowView final : public shell::AWindowView {
public:
    using AWindowView::AWindowView;

    Rectangle& safeArea = AddRectangle(window, "SafeArea", Placement::Fill());
    shell::SafeAreaRestrictor& restrictor = safeArea.Object().Add<shell::SafeAreaRestrictor>();

    /// In sight while the match waits for the network.
    Rectangle& noConnection = AddNoConnection(window);

private:
    static Rectangle& AddNoConnection(Rectangle& window);
};

/// While it is on top, the match goes on and has the mouse and all keys. Escape opens the pause menu, and so does the
/// loss of the mouse to another program.
class BattleWindowPresenter final
    : public core::Extends<shell::AWindowPresenter<BattleWindowView>, shell::IPanelContainer, core::IAlwaysUpdatable,
                           shell::IConnectionStatePanelPresenter> {
public:
    BattleWindowPresenter(shell::CanvasProvider& canvas, shell::WindowsController& windows, platform::Host& host,
                          shell::MatchPause& pause)
        : Extends(canvas), _windows(windows), _host(host), _pause(pause) {}

    platform::Parent SafeArea() override { return view.safeArea; }
    void Subscribe() override;
    void Unsubscribe() override;
    void Update(float deltaTime) override;
    void SetState(shell::EConnectionState state) override {
        view.noConnection.Object().SetActive(state == shell::EConnectionState::Red);
    }

private:
    shell::WindowsController& _windows;
    platform::Host& _host;
    shell::MatchPause& _pause;
};

class PauseWindowView final : public shell::AWindowView {
public:
    using AWindowView::AWindowView;

    static constexpr platform::Vector2 ButtonSize{0, Style::ControlHeight};

    Stack& card = AddCard(window, 400);
    Text& caption = AddLabel(card, "Windows/Pause", TextOf(Style::Title, platform::Align::Middle));
    Button& goOn =
        LeadingBack(AddButton(card, Placement::Middle(ButtonSize), "Windows/Pause.GoOn", "play", ButtonKind::Main));
    Button& settings = AddButton(card, Placement::Middle(ButtonSize), "Windows/Settings", "settings");
    Button& leave = AddButton(card, Placement::Middle(ButtonSize), "Windows/Pause.Leave", "exit", ButtonKind::Danger);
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

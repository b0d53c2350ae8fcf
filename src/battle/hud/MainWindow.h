#pragma once

#include "battle/hud/Phases.h"
#include "core/mediation/Updatables.h"
#include "platform/host/Host.h"
#include "shell/connection/ConnectionScreens.h"
#include "shell/connection/MatchPause.h"
#include "shell/windows/WindowsController.h"

namespace battle {

/// Shows nothing of its own but whether the match waits; the panels lie in it.
class MainWindowView final : public shell::AWindowView {
public:
    using AWindowView::AWindowView;

    Rectangle& wholeScreen = AddRectangle(window, "WholeScreen", Placement::Fill());
    Rectangle& safeArea = AddRectangle(window, "SafeArea", Placement::Fill());
    shell::SafeAreaRestrictor& restrictor = safeArea.Object().Add<shell::SafeAreaRestrictor>();

    /// In sight while the match waits for the network.
    Rectangle& noConnection = AddNoConnection(window);

private:
    static Rectangle& AddNoConnection(Rectangle& window);
};

/// While it is on top, the match goes on and has the mouse and all keys. Escape opens the match's menu, and so does the
/// loss of the mouse to another program.
class MainWindowPresenter final : public core::Extends<shell::AWindowPresenter<MainWindowView>, core::IAlwaysUpdatable,
                                                       shell::IConnectionStatePanelPresenter> {
public:
    MainWindowPresenter(shell::CanvasProvider& canvas, shell::WindowsController& windows, platform::Host& host,
                        shell::MatchPause& pause, IPanelsFsm& phases)
        : Extends(canvas), _windows(windows), _host(host), _pause(pause), _phases(phases) {}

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
    IPanelsFsm& _phases;
};

} // namespace battle

#pragma once

#include "battle/hud/Pieces.h"
#include "core/mediation/Lifecycle.h"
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
                        shell::MatchPause& pause)
        : Extends(canvas), _windows(windows), _host(host), _pause(pause) {}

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

/// Puts all panels of a match into its window. The later ones lie on top.
class HudPanelsMediator final : public core::Implements<core::IInitializable, core::IDisposable> {
public:
    HudPanelsMediator(MainWindowPresenter& window, const core::List<shell::IPanelPresenter>& panels)
        : _window(window), _panels(panels) {}

    void Initialize() override;
    void Dispose() override;

private:
    MainWindowPresenter& _window;
    const core::List<shell::IPanelPresenter> _panels;
};

} // namespace battle

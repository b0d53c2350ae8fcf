#pragma once

#include "battle/hud/Phases.h"
#include "platform/host/Host.h"
#include "shell/connection/ConnectionScreens.h"
#include "shell/connection/MatchPause.h"
#include "shell/windows/WindowBases.h"

namespace battle {

/// Shows nothing of its own but whether the match waits; the panels lie in it.
class MainWindowView final : public shell::AWindowView {
public:
    using AWindowView::AWindowView;

    Rectangle& wholeScreen = AddRectangle(window, "WholeScreen", Placement::Fill());
    /// The room for marks of the world. All that is read lies over them.
    Rectangle& marks = AddRectangle(window, "Marks", Placement::Fill());
    Rectangle& safeArea = AddRectangle(window, "SafeArea", Placement::Fill());
    shell::SafeAreaRestrictor& restrictor = safeArea.Object().Add<shell::SafeAreaRestrictor>();

    /// A sign that is in sight while the match waits for the network.
    Rectangle& noConnection = AddNoConnection(window);

private:
    static Rectangle& AddNoConnection(Rectangle& window);
};

/// The battle screen. While it is on top, the match goes on and has the mouse and all keys.
class MainWindowPresenter final
    : public core::Extends<shell::AWindowPresenter<MainWindowView>, shell::IConnectionStatePanelPresenter> {
public:
    MainWindowPresenter(shell::CanvasProvider& canvas, platform::Host& host, shell::MatchPause& pause,
                        IPanelsFsm& phases)
        : Extends(canvas), _host(host), _pause(pause), _phases(phases) {}

    void Subscribe() override;
    void Unsubscribe() override;
    void SetState(shell::EConnectionState state) override {
        view.noConnection.Object().SetActive(state == shell::EConnectionState::Red);
    }

private:
    platform::Host& _host;
    shell::MatchPause& _pause;
    IPanelsFsm& _phases;
};

} // namespace battle

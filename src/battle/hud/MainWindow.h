#pragma once

#include "battle/hud/Phases.h"
#include "platform/host/Host.h"
#include "shell/connection/ConnectionScreens.h"
#include "shell/connection/MatchPause.h"
#include "shell/windows/WindowBases.h"

namespace battle {

/// The window that contains the HUD panels. By itself, it only shows a sign when the connection is lost.
class MainWindowView final : public shell::AWindowView {
public:
    using AWindowView::AWindowView;

    Rectangle& wholeScreen = AddRectangle(window, "WholeScreen", Placement::Fill());
    /// The area for markers in the world. All text is drawn above them.
    Rectangle& marks = AddRectangle(window, "Marks", Placement::Fill());
    Rectangle& safeArea = AddRectangle(window, "SafeArea", Placement::Fill());
    shell::SafeAreaRestrictor& restrictor = safeArea.Object().Add<shell::SafeAreaRestrictor>();

    /// A sign that is visible while the match waits for the network.
    Rectangle& noConnection = AddNoConnection(window);

private:
    static Rectangle& AddNoConnection(Rectangle& window);
};

/// The HUD window. While it is on top, the match runs and receives mouse and keyboard input.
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

/*
 * Declares a screen with two buttons and the presenter that runs it. `Show` starts it, `Restore`
 * loads the saved game, and `Finish` ends it and calls the function that `Show` received.
 */
#pragma once

#include "menu/connection/ConnectionScreens.h"
#include "shell/saves/CloudSaves.h"

namespace menu {

class RestoreProgressScreenView final : public ScreenView {
public:
    using ScreenView::ScreenView;

    Text& caption = AddLabel(card, "Windows/Restore", TextOf(Style::Heading));
    // Gives way to a failure text if loading fails.
    Text& message = AddLabel(card, "Windows/Restore.Message", {.size = Style::Body, .wraps = true});
    /// The saved game's player, progress and date.
    Text& game =
        AddLabel(card, "", {.font = &platform::Font::Bold(), .size = Style::Body, .wraps = true}, Style::Accent);
    Button& restore = AddCardButton("Windows/Restore.Take", "", ButtonKind::Main);
    // Stays usable after a failed load, when it is the only way to leave the screen.
    Button& cancel = AddCardButton("Windows/Restore.Keep", "");
};

/// Asks whether to continue with the progress from another device.
class RestoreProgressScreenPresenter final
    : public core::Extends<ScreenPresenter<RestoreProgressScreenView>, shell::IRestoreProgressScreenPresenter> {
public:
    RestoreProgressScreenPresenter(platform::Host& host, shell::CloudSavesService& saves,
                                   reports::IAnalytics& analytics)
        : Extends(host), _saves(saves), _analytics(analytics) {}

    void Show(std::function<void()> onClose) override;

private:
    void Restore();
    void Finish();

    shell::CloudSavesService& _saves;
    reports::IAnalytics& _analytics;
    // Kept from `Show` until `Finish` takes it out.
    std::function<void()> _onClose;
};

} // namespace menu

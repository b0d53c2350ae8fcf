#pragma once

#include "core/mediation/Lifecycle.h"
#include "game/modes/GameModeEvents.h"
#include "menu/Widgets.h"
#include "platform/host/Host.h"
#include "reports/Analytics.h"
#include "shell/connection/ConnectionScreens.h"
#include "shell/connection/ConnectionSettings.h"
#include "shell/startup/GameRestart.h"

// Screens outside the window system. They stay open when the scene changes, because the player has to respond to them
// before continuing.

namespace menu {

/// A card on top of everything else. It only exists while it is visible.
class ScreenView : public platform::Component {
public:
    explicit ScreenView(Rectangle& screen) : screen(screen) {}

    Rectangle& screen;
    Stack& card = AddCard(screen, CardWidth::Wide);

protected:
    Button& AddCardButton(const LocalisedText& caption, std::string_view icon, ButtonKind kind = ButtonKind::Plain);
};

class DisconnectedScreenView final : public ScreenView {
public:
    using ScreenView::ScreenView;

    Text& caption = AddLabel(card, "Windows/Disconnected", TextOf(Style::Heading));
    Text& message = AddLabel(card, "Windows/Disconnected.Message", {.size = Style::Body, .wraps = true});
    Button& restart = AddCardButton("Windows/Disconnected.Retry", "undo", ButtonKind::Main);
};

class ForceUpdateScreenView final : public ScreenView {
public:
    using ScreenView::ScreenView;

    Text& caption = AddLabel(card, "Windows/Update", TextOf(Style::Heading));
    Text& message = AddLabel(card, "Windows/Update.Message", {.size = Style::Body, .wraps = true});
    Button& update = AddCardButton("Windows/Update.Get", "", ButtonKind::Main);
};

class PrivacyPolicyScreenView final : public ScreenView {
public:
    using ScreenView::ScreenView;

    Text& caption = AddLabel(card, "Windows/Privacy", TextOf(Style::Heading));
    Text& message = AddLabel(card, "Windows/Privacy.Message", {.size = Style::Body, .wraps = true});
    Stack& pages = AddButtonRow(card);
    Button& privacyPolicy = AddRowButton(pages, "Windows/Privacy.Policy");
    Button& terms = AddRowButton(pages, "Windows/Privacy.Terms");
    Button& accept = AddCardButton("Windows/Privacy.Accept", "", ButtonKind::Main);
};

/// Shows a screen, and closes it when the game shuts down.
template <class View>
class ScreenPresenter : public core::Implements<core::IDisposable> {
public:
    explicit ScreenPresenter(platform::Host& host) : _host(host) {}

    void Dispose() override { Close(); }

    /// Returns the screen, or null if it isn't open.
    View* Shown() const { return _view.Get(); }

protected:
    /// Opens the screen. Returns null if it is already open.
    View* Open();
    void Close();

    core::Lifetime shown;

private:
    platform::Host& _host;
    platform::Handle<View> _view;
};

class DisconnectedScreenPresenter final
    : public core::Extends<ScreenPresenter<DisconnectedScreenView>, shell::IDisconnectedScreenPresenter> {
public:
    DisconnectedScreenPresenter(platform::Host& host, game::IGameModeSwitcher& switcher,
                                shell::IGameRestartService* restart)
        : Extends(host), _switcher(switcher), _restart(restart) {}

    void Show() override;
    bool IsShown() const override { return Shown() != nullptr; }

private:
    game::IGameModeSwitcher& _switcher;
    shell::IGameRestartService* _restart; // null if only the menu can be restarted, not the whole game
};

class ForceUpdateScreenPresenter final
    : public core::Extends<ScreenPresenter<ForceUpdateScreenView>, shell::IForceUpdateScreenPresenter> {
public:
    ForceUpdateScreenPresenter(platform::Host& host, const shell::SocialSettings& pages)
        : Extends(host), _pages(pages) {}

    void Show() override;

private:
    const shell::SocialSettings& _pages;
};

class PrivacyPolicyScreenPresenter final
    : public core::Extends<ScreenPresenter<PrivacyPolicyScreenView>, shell::IPrivacyPolicyScreenPresenter> {
public:
    PrivacyPolicyScreenPresenter(platform::Host& host, const shell::SocialSettings& pages,
                                 reports::IAnalytics& analytics)
        : Extends(host), _pages(pages), _analytics(analytics) {}

    void Show(std::function<void()> onConsent) override;

private:
    const shell::SocialSettings& _pages;
    reports::IAnalytics& _analytics;
};

} // namespace menu

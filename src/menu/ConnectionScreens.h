/*
 * Declares three cards, for a lost connection, an outdated version and consent to the terms, each
 * with a presenter that opens and closes it. The views only lay out texts and buttons and expose
 * them as public members for use from outside. The presenters implement interfaces from shell, so
 * a caller there needs to know nothing of the views.
 */
#pragma once

#include "core/mediation/Lifecycle.h"
#include "core/modes/GameModeEvents.h"
#include "menu/Pieces.h"
#include "platform/host/Host.h"
#include "shell/connection/ConnectionScreens.h"
#include "shell/connection/ConnectionSettings.h"
#include "storage/Analytics.h"

// Screens that stand outside all navigation, and outlast every scene: what they ask for must be done first.

namespace menu {

/// A card over everything. Lives from when it is shown until it is closed.
class ScreenView : public platform::Component {
public:
    explicit ScreenView(Rectangle& screen) : screen(screen) {}

    // Must stay declared before the card: members are initialized in order of declaration, and the
    // card is built from this reference.
    Rectangle& screen;
    Stack& card = AddCard(screen, 620);

protected:
    // Derived views call this from their member initializers, which is possible because the base
    // class, and with it the card, is complete by then.
    Button& AddCardButton(std::string_view caption, std::string_view icon, ButtonKind kind = ButtonKind::Plain);
};

class DisconnectedScreenView final : public ScreenView {
public:
    using ScreenView::ScreenView;

    // The initializers add to the card as they run, so the order of these members is the order in
    // which the pieces are added. Moving a declaration changes the layout.
    Text& caption = AddLabel(card, "No connection", TextOf(Style::Heading));
    Text& message = AddLabel(card, "The game can't reach its servers. Look after your network, then try again.",
                             {.size = Style::Body, .wraps = true});
    Button& restart = AddCardButton("Try again", "undo", ButtonKind::Main);
};

class ForceUpdateScreenView final : public ScreenView {
public:
    using ScreenView::ScreenView;

    Text& caption = AddLabel(card, "There is a new version", TextOf(Style::Heading));
    Text& message = AddLabel(card, "This one is too old to go on with.", {.size = Style::Body, .wraps = true});
    Button& update = AddCardButton("Get it", "", ButtonKind::Main);
};

class PrivacyPolicyScreenView final : public ScreenView {
public:
    using ScreenView::ScreenView;

    Text& caption = AddLabel(card, "Before you play", TextOf(Style::Heading));
    Text& message = AddLabel(card, "Please read how the game treats your data, and the terms of its use.",
                             {.size = Style::Body, .wraps = true});
    // The row has to exist before the two buttons below, which are added to it and not to the
    // card. The accept button goes on the card itself.
    Stack& pages = AddButtonRow(card);
    Button& privacyPolicy = AddRowButton(pages, "Privacy policy");
    Button& terms = AddRowButton(pages, "Terms of use");
    Button& accept = AddCardButton("Accept", "", ButtonKind::Main);
};

/// Shows one screen at a time, and takes it away with the game.
template <class View>
class ScreenPresenter : public core::Implements<core::IDisposable> {
public:
    explicit ScreenPresenter(platform::Host& host) : _host(host) {}

    // Closes the screen with the presenter, since the screen wouldn't go away with a scene.
    void Dispose() override { Close(); }

    /// Null while it isn't shown.
    View* Shown() { return _view.Get(); }

protected:
    /// Null when it is in sight already.
    View* Open();
    // Dispose calls this without asking whether a screen is shown, so it has to cope with an empty
    // view.
    void Close();

    core::Lifetime shown;

private:
    platform::Host& _host;
    // Shown() reads this handle each time, so callers should ask again and not keep the pointer
    // beyond the life of the screen.
    platform::Handle<View> _view;
};

class DisconnectedScreenPresenter final
    : public core::Extends<ScreenPresenter<DisconnectedScreenView>, shell::IDisconnectedScreenPresenter> {
public:
    DisconnectedScreenPresenter(platform::Host& host, core::IGameModeSwitcher& switcher)
        : Extends(host), _switcher(switcher) {}

    void Show() override;

private:
    core::IGameModeSwitcher& _switcher;
};

class ForceUpdateScreenPresenter final
    : public core::Extends<ScreenPresenter<ForceUpdateScreenView>, shell::IForceUpdateScreenPresenter> {
public:
    ForceUpdateScreenPresenter(platform::Host& host, const shell::SocialSettings& pages)
        : Extends(host), _pages(pages) {}

    void Show() override;

private:
    // Held by reference, as in the privacy presenter, so the settings must outlive both.
    const shell::SocialSettings& _pages;
};

class PrivacyPolicyScreenPresenter final
    : public core::Extends<ScreenPresenter<PrivacyPolicyScreenView>, shell::IPrivacyPolicyScreenPresenter> {
public:
    PrivacyPolicyScreenPresenter(platform::Host& host, const shell::SocialSettings& pages,
                                 storage::IAnalytics& analytics)
        : Extends(host), _pages(pages), _analytics(analytics) {}

    // Takes the callback by value, so the presenter can keep it until the player answers, long
    // after the caller has returned.
    void Show(std::function<void()> onConsent) override;

private:
    const shell::SocialSettings& _pages;
    storage::IAnalytics& _analytics;
};

} // namespace menu

#include "menu/connection/ConnectionScreens.h"

#include "menu/saves/RestoreScreen.h"
#include "platform/host/WebPage.h"
#include "shell/scenes/LoadScreenView.h"

namespace menu {

namespace {

constexpr int ScreenOrder = shell::LoadScreenOrder + 1;

/// Makes a button open a web page, or hides the button if there is no page.
void OpenPageOnClick(const std::string& page, Button& button, core::Lifetime& shown) {
    button.Object().SetActive(!page.empty());
    button.OnClick.Subscribe(shown, [page] { platform::OpenWebPage(page); });
}

} // namespace

Button& ScreenView::AddCardButton(const LocalisedText& caption, std::string_view icon, ButtonKind kind) {
    return AddButton(card, Placement::Middle({0, Style::ControlHeight}), caption, icon, kind);
}

template <class View>
View* ScreenPresenter<View>::Open() {
    if (_view) {
        return nullptr;
    }
    Rectangle& canvas = platform::AddCanvas(_host.Tree(), _host.Interface(), ScreenOrder);
    _host.Tree().KeepAcrossScenes(canvas.Object());
    _host.Input().CaptureMouse(false);
    _view = canvas.Object().Add<View>(canvas);
    return _view.Get();
}

template <class View>
void ScreenPresenter<View>::Close() {
    shown.End();
    if (View* view = _view.Get()) {
        _view = {};
        view->Object().Destroy();
    }
}

template class ScreenPresenter<DisconnectedScreenView>;
template class ScreenPresenter<ForceUpdateScreenView>;
template class ScreenPresenter<PrivacyPolicyScreenView>;
template class ScreenPresenter<RestoreProgressScreenView>;

void DisconnectedScreenPresenter::Show() {
    if (_switcher.GameplayType() == game::EGameplayType::Network) {
        return;
    }
    if (DisconnectedScreenView* view = Open()) {
        view->restart.OnClick.Subscribe(shown, [this] {
            Close();
            if (_restart) {
                _restart->Restart();
            } else {
                _switcher.SwitchForLocalForced(game::EGameMode::Menu2D, game::EScene::Menu2D);
            }
        });
    }
}

void ForceUpdateScreenPresenter::Show() {
    if (ForceUpdateScreenView* view = Open()) {
        OpenPageOnClick(_pages.StorePage, view->update, shown);
    }
}

void PrivacyPolicyScreenPresenter::Show(std::function<void()> onConsent) {
    constexpr const char* Name = "PrivacyPolicy";
    PrivacyPolicyScreenView* view = Open();
    if (!view) {
        return;
    }
    OpenPageOnClick(_pages.PrivacyPolicy, view->privacyPolicy, shown);
    OpenPageOnClick(_pages.Terms, view->terms, shown);
    reports::SendUiScreenEvent(_analytics, Name);
    view->accept.OnClick.Subscribe(shown, [this, onConsent = std::move(onConsent)] {
        onConsent();
        reports::SendUiButtonEvent(_analytics, Name, "accept_button");
        Close();
    });
}

} // namespace menu

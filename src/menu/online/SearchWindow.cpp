#include "menu/online/SearchWindow.h"

namespace menu {

namespace {

/// What the player can do about it; the reason in the network's words is for testers.
std::string FailureText(net::MorvanthNetworkErrors kind) {
    switch (kind) {
    case net::MorvanthNetworkErrors::ConnectionError:
        return "Windows/Search.NoAnswer";
    case net::MorvanthNetworkErrors::InvalidProtocolError:
        return "Windows/Search.OtherVersion";
    default:
        return "Windows/Search.NoMatch";
    }
}

} // namespace

void SearchWindowPresenter::Subscribe() {
    view.cancel.OnClick.Subscribe(subscribed, [this] {
        _watching.End();
        _search.Stop();
        _windows.Back();
    });
    view.retry.OnClick.Subscribe(subscribed, [this] { Search(); });
    _search.Failed.Subscribe(subscribed, [this](net::MorvanthNetworkErrors kind, const std::string&) {
        _watching.End();
        view.message.Set(Words(FailureText(kind), {{"server", _wish.Address}}));
        view.retry.Object().SetActive(true);
    });
    Search();
}

void SearchWindowPresenter::Search() {
    view.retry.Object().SetActive(false);
    view.message.Set("Windows/Search.Calling");
    _watching.End();
    _search.Start(_wish);
    ShowPlace();
}

void SearchWindowPresenter::ShowPlace() {
    constexpr float often = 0.25f; // seconds
    if (const auto* place = _search.Place()) {
        view.message.Set(
            Words("Windows/Search.Place", {{"place", place->PlaceInQueue}, {"seconds", place->TimeToStart}}));
    }
    _scheduler.After(_watching, often, [this] { ShowPlace(); });
}

} // namespace menu

#include "menu/online/SearchWindow.h"

namespace menu {

void SearchWindowPresenter::Subscribe() {
    view.cancel.OnClick.Subscribe(subscribed, [this] {
        _watching.End();
        _search.Stop();
        _windows.Back();
    });
    view.retry.OnClick.Subscribe(subscribed, [this] { Search(); });
    _search.Failed.Subscribe(subscribed, [this](const std::string& reason) {
        _watching.End();
        view.message.Set(Words("Windows/Search.Failure", {{"reason", reason}}));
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

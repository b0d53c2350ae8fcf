#include "menu/modes/NewContent.h"

namespace menu {

using namespace platform;

void NewContentUnlockedPanelPresenter::Open(const NewContentUnlockedPanelOpenArgs& args) {
    subscribed.End();
    const std::string type = core::ToText(args.ContentModel.ContentType);
    const auto redirect = _data.GetIntentAction(args.ContentModel);
    view->title.Set(Words("Windows/NewContent." + type));
    view->content.Show(_data, args.ContentModel);
    SetCaption(view->close, args.IsLast ? "Windows/Ok" : "Windows/NewContent.Close");
    view->next.Object().SetActive(!args.IsLast);
    view->redirect.Object().SetActive(static_cast<bool>(redirect));
    Listen(view->redirect, redirect, args.OnRedirectClick);
    Listen(view->next, {}, args.OnNextClick);
    Listen(view->close, {}, args.OnClose);
}

void NewContentUnlockedPanelPresenter::Listen(Button& button, std::function<void()> first, std::function<void()> then) {
    button.OnClick.Subscribe(subscribed, [this, first = std::move(first), then = std::move(then)] {
        const auto steps = {first, then}; // what follows may open the panel anew
        Detach();
        subscribed.End();
        for (const auto& step : steps) {
            if (step) {
                step();
            }
        }
    });
}

void NewContentPopUpDisplayController::StartDisplay(Parent window) {
    if (_panel.IsOpened()) {
        return;
    }
    const std::vector<meta::LockedContentModel> content = _content.Get();
    _queue.assign(content.begin(), content.end());
    if (!_queue.empty()) {
        Continue(window.object);
    }
}

void NewContentPopUpDisplayController::Continue(Handle<SceneObject> window) {
    if (_queue.empty() || !window) {
        return _content.SetTold();
    }
    const meta::LockedContentModel content = _queue.front();
    _queue.pop_front();
    const auto stop = [this] { _content.SetTold(); };
    _panel.Attach(*window);
    _panel.Open({.ContentModel = content,
                 .OnRedirectClick = stop,
                 .OnNextClick = [this, window] { Continue(window); },
                 .OnClose = stop,
                 .IsLast = _queue.empty()});
}

} // namespace menu

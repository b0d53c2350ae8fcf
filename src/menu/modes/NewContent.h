#pragma once

#include "menu/modes/LockedContent.h"

#include <deque>

namespace menu {

struct NewContentUnlockedPanelOpenArgs {
    meta::LockedContentModel ContentModel;
    // What follows a press, once the panel is gone
    std::function<void()> OnRedirectClick;
    std::function<void()> OnNextClick;
    std::function<void()> OnClose;
    bool IsLast = true;
};

class NewContentUnlockedPanelView final : public shell::APanelView {
public:
    using APanelView::APanelView;

    Stack& card = AddCard(panel, CardWidth::Narrow);
    Text& title = AddLabel(card, "", TextOf(Style::Heading, platform::Align::Middle), Style::Accent);
    ContentPicture content{card};
    Stack& buttons = AddButtonRow(card);
    Button& close = LeadingBack(AddRowButton(buttons, "Windows/Ok"));
    Button& next = AddRowButton(buttons, "Windows/NewContent.Next");
    Button& redirect = AddRowButton(buttons, "Windows/NewContent.Redirect", {}, ButtonKind::Main);
};

/// Tells of one thing that a new level has opened, and leads there.
class NewContentUnlockedPanelPresenter final
    : public core::Extends<shell::APanelPresenter<NewContentUnlockedPanelView>> {
public:
    NewContentUnlockedPanelPresenter(shell::CanvasProvider& canvas, const LockedContentViewDataBuilder& data)
        : Extends(canvas), _data(data) {}

    void Open(const NewContentUnlockedPanelOpenArgs& args);
    bool IsOpened() const { return view && view->IsRunning(); }

private:
    void Listen(Button& button, std::function<void()> first, std::function<void()> then);

    const LockedContentViewDataBuilder& _data;
};

/// Tells once what the levels since the last visit have opened, one after the other.
class NewContentPopUpDisplayController final {
public:
    NewContentPopUpDisplayController(meta::NewContent& content, NewContentUnlockedPanelPresenter& panel)
        : _content(content), _panel(panel) {}

    void StartDisplay(platform::Parent window);

private:
    void Continue(platform::Handle<platform::SceneObject> window);

    meta::NewContent& _content;
    NewContentUnlockedPanelPresenter& _panel;
    std::deque<meta::LockedContentModel> _queue;
};

} // namespace menu

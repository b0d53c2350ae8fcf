#pragma once

#include "menu/modes/LockedContent.h"
#include "platform/ui/pieces/Card.h"

namespace menu {

class NewContentUnlockedPanelView final : public shell::APanelView {
public:
    using APanelView::APanelView;

    /// What is new is a card each, and leads there. Buttons show the way to what has no room here.
    void Show(const std::vector<platform::CardFace>& faces);

    Stack& card = AddCard(panel, CardWidth::FourCards);
    Text& title = AddLabel(card, "Windows/NewContent", TextOf(Style::Heading, platform::Align::Middle), Style::Accent);

private:
    static Stack& AddRows(Stack& card);

    Stack& _rows = AddRows(card);
    Stack& _buttons = AddButtonRow(card);

public:
    std::vector<platform::Card*> cards; // the first ones are seen
    Button& close = LeadingBack(AddRowButton(_buttons, "Windows/NewContent.GoOn", {}, ButtonKind::Main));
};

/// Shows all that new levels have opened, and leads to it.
class NewContentUnlockedPanelPresenter final
    : public core::Extends<shell::APanelPresenter<NewContentUnlockedPanelView>> {
public:
    NewContentUnlockedPanelPresenter(shell::CanvasProvider& canvas, const LockedContentViewDataBuilder& data)
        : Extends(canvas), _data(data) {}

    void Open(const std::vector<meta::LockedContentModel>& content, std::function<void()> onClose);
    bool IsOpened() const { return view && view->IsRunning(); }

private:
    platform::CardFace FaceOf(const meta::LockedContentModel& content) const;
    /// Once the panel is gone.
    void Lead(Button& button, std::function<void()> there, std::function<void()> onClose);

    const LockedContentViewDataBuilder& _data;
};

/// Tells once what the levels since the last visit have opened.
class NewContentPopUpDisplayController final {
public:
    NewContentPopUpDisplayController(meta::NewContent& content, NewContentUnlockedPanelPresenter& panel)
        : _content(content), _panel(panel) {}

    void StartDisplay(platform::Parent window);

private:
    meta::NewContent& _content;
    NewContentUnlockedPanelPresenter& _panel;
};

} // namespace menu

#pragma once

#include "menu/Pieces.h"
#include "menu/rewards/RewardInfo.h"
#include "meta/levels/UnlockedContent.h"
#include "shell/windows/WindowBases.h"
#include "shell/windows/WindowsController.h"

// What opens only at some level: how it is called, what it looks like, and where it is found.

namespace menu {

class LockedContentViewDataBuilder final {
public:
    LockedContentViewDataBuilder(const RewardInfoHelper& info, const shell::IIconsDatabase& icons,
                                 const meta::RarityHelper& rarities, shell::WindowsController& windows)
        : _info(info), _icons(icons), _rarities(rarities), _windows(windows) {}

    Words GetName(const meta::LockedContentModel& content) const;
    /// Says more of it; empty where the name is enough.
    Words GetDescription(const meta::LockedContentModel& content) const;
    ItemPicture GetPicture(const meta::LockedContentModel& content) const;
    /// Clear for what has none.
    platform::Color GetRarityColor(const meta::LockedContentModel& content) const;
    static Words GetLockedLevelText(const meta::LockedContentModel& content) {
        return {"Windows/Locked.Level", {{"level", content.UnlockLevel}}};
    }
    /// Opens the window where it is found.
    std::function<void()> GetIntentAction(const meta::LockedContentModel& content) const;

private:
    const RewardInfoHelper& _info;
    const shell::IIconsDatabase& _icons;
    const meta::RarityHelper& _rarities;
    shell::WindowsController& _windows;
};

/// The picture of some content above its name and what it does.
class ContentPicture {
public:
    explicit ContentPicture(Stack& card);

    void Show(const LockedContentViewDataBuilder& data, const meta::LockedContentModel& content);

private:
    Rectangle& _place;
    platform::Image& _edge;
    platform::Image& _picture;
    Text& _name;
    Text& _words;
};

class ContentLockedPanelView final : public shell::APanelView {
public:
    using APanelView::APanelView;

    Stack& card = AddCard(panel, CardWidth::Narrow);
    ContentPicture content{card};
    Text& level = AddLabel(card, "", TextOf(Style::Body, platform::Align::Middle), Style::Accent);
    Button& close =
        LeadingBack(AddButton(card, Placement::Middle({0, Style::ControlHeight}), "Windows/Ok", "", ButtonKind::Main));
};

/// Says from which level on one can have something. Whoever shows it attaches it to the window first.
class IContentLockedPanelPresenter
    : public core::Implements<shell::IPanelPresenter, shell::IOpen<meta::LockedContentModel>> {};

class ContentLockedPanelPresenter final
    : public core::Extends<shell::APanelPresenter<ContentLockedPanelView, IContentLockedPanelPresenter>> {
public:
    ContentLockedPanelPresenter(shell::CanvasProvider& canvas, const LockedContentViewDataBuilder& data)
        : Extends(canvas), _data(data) {}

    void Open(const meta::LockedContentModel& content) override;

private:
    const LockedContentViewDataBuilder& _data;
};

} // namespace menu

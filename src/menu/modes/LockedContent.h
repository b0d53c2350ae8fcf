#pragma once

#include "inventory/ItemTables.h"
#include "menu/Widgets.h"
#include "menu/rewards/RewardInfo.h"
#include "meta/levels/UnlockedContent.h"
#include "shell/scenes/MapImages.h"
#include "shell/windows/WindowBases.h"
#include "shell/windows/WindowsController.h"

// Names, pictures and windows for content that is unlocked by levels.

namespace menu {

class LockedContentViewDataBuilder final {
public:
    LockedContentViewDataBuilder(const RewardInfoHelper& info, const shell::IIconsDatabase& icons,
                                 const shell::MapImages& pictures, const meta::RarityHelper& rarities,
                                 const inventory::IArmorDatabase& armor, shell::WindowsController& windows)
        : _info(info), _icons(icons), _pictures(pictures), _rarities(rarities), _armor(armor), _windows(windows) {}

    LocalisedText GetName(const meta::LockedContentModel& content) const;
    /// Returns the content's category, e.g. "Weapon".
    LocalisedText GetKind(const meta::LockedContentModel& content) const;
    /// Returns a description, or an empty string if the name is self-explanatory.
    LocalisedText GetDescription(const meta::LockedContentModel& content) const;
    ItemImage GetPicture(const meta::LockedContentModel& content) const;
    /// Returns the colour for the content's rarity, or a transparent colour if it has none.
    platform::Color GetRarityColor(const meta::LockedContentModel& content) const;
    /// Returns a function that opens the window for the content, or an empty function if there is no such window.
    std::function<void()> GetIntentAction(const meta::LockedContentModel& content) const;

private:
    const RewardInfoHelper& _info;
    const shell::IIconsDatabase& _icons;
    const shell::MapImages& _pictures;
    const meta::RarityHelper& _rarities;
    const inventory::IArmorDatabase& _armor;
    shell::WindowsController& _windows;
};

class ContentLockedPanelView final : public shell::APanelView {
public:
    using APanelView::APanelView;

    Stack& card = AddCard(panel, CardWidth::Narrow);
    platform::Image& picture = AddImage(AddRectangle(card, "Picture", Placement::Middle({0, 220})), Placement::Fill(),
                                        platform::Sprite::Plain());
    Text& name = AddLabel(
        card, "",
        {.font = &platform::Font::Bold(), .size = Style::Heading, .align = platform::Align::Middle, .wraps = true});
    Text& text = AddLabel(card, "", {.size = Style::Body, .align = platform::Align::Middle, .wraps = true},
                          Style::FaintTextColor);
    Text& lock = AddLabel(card, "", TextOf(Style::Body, platform::Align::Middle), Style::Accent);
    Button& close =
        AsBackButton(AddButton(card, Placement::Middle({0, Style::ControlHeight}), "Windows/Ok", "", ButtonKind::Main));
};

/// Explains a locked item or mode after the player has pressed it: what it is and when it unlocks.
class ContentLockedPanelPresenter final : public core::Extends<shell::APanelPresenter<ContentLockedPanelView>> {
public:
    ContentLockedPanelPresenter(shell::CanvasProvider& canvas, const LockedContentViewDataBuilder& data)
        : Extends(canvas), _data(data) {}

    void Show(platform::Parent window, const meta::LockedContentModel& content, const LocalisedText& lock);

private:
    const LockedContentViewDataBuilder& _data;
};

} // namespace menu

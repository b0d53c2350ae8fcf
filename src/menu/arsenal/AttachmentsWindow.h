#pragma once

#include "inventory/ItemsConst.h"
#include "menu/FullWindow.h"
#include "menu/WindowBackground.h"
#include "menu/arsenal/ArsenalCards.h"
#include "menu/arsenal/ListPage.h"
#include "menu/arsenal/WeaponStand.h"
#include "platform/ui/widgets/Tabs.h"
#include "shell/audio/Sounds.h"

namespace menu {

/// The attachments of one weapon, with a tab for each type.
class WeaponAttachmentsWindowView final : public shell::AWindowView {
public:
    using AWindowView::AWindowView;

    WindowBackground background{window};
    ListPage page{window, 4, false};
    platform::Tabs& tabs = platform::AddTabs(window, Placement::At({0, 1}, {CardGrid::WidthOf(4), Style::ControlHeight},
                                                                   {ListPage::Margin, -ListPage::Below}));
};

/// Selecting an attachment only previews it on the weapon. The player must equip it to keep it.
class WeaponAttachmentsWindowPresenter final
    : public core::Extends<ANeonWindowPresenter<WeaponAttachmentsWindowView>, shell::IOpen<inventory::ItemId>> {
public:
    WeaponAttachmentsWindowPresenter(shell::CanvasProvider& canvas, TopPanelNeonPresenter& top, ITools& tools,
                                     WeaponStandPresenter& stand, const AttachmentCardList& shelf,
                                     meta::ILoadoutWeaponAttachmentStorage& fitted, shell::IUiSoundController& sounds);

    void Open(const inventory::ItemId& weapon) override;
    void Subscribe() override;
    void Unsubscribe() override;

private:
    void ShowTabs();
    /// Shows the attachments of the selected tab, and selects the one on the weapon, or the first one if there is none.
    void ShowCards();
    void Select(size_t index);
    void Equip();

    WeaponStandPresenter& _stand;
    const AttachmentCardList& _shelf;
    meta::ILoadoutWeaponAttachmentStorage& _fitted;
    shell::IUiSoundController& _sounds;
    ViewedTab _viewed{tools.NotificationSystem()};
    inventory::ItemId _weapon = inventory::ItemsConst::Spearhead; // default until `Open` sets another
    std::vector<AttachmentCard> _cards;
    const inventory::AttachmentItem* _selected = nullptr;
};

} // namespace menu

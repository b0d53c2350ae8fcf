/*
 * Runs the window for trying out and equipping the attachments of one weapon. `Open` sets the
 * weapon, and `Subscribe` shows the tabs that apply to it and fills the grid. `ShowCards` rebuilds
 * `_cards` for the current tab and passes a card to `Select`, which previews the attachment on the
 * stand and sets the button. `Equip` is the step that stores the choice, after which the cards are
 * built again.
 */
#include "menu/arsenal/AttachmentsWindow.h"

#include "menu/shop/LootBoxShopWindow.h"
#include "shell/language/TranslatorExtensions.h"

namespace menu {

using inventory::AttachmentItem;
using inventory::EAttachmentType;
using inventory::ItemId;

WeaponAttachmentsWindowPresenter::WeaponAttachmentsWindowPresenter(
    shell::CanvasProvider& canvas, TopPanelNeonPresenter& top, ITools& tools, WeaponStandPresenter& stand,
    const AttachmentCardList& shelf, meta::ILoadoutWeaponAttachmentStorage& fitted, shell::IUiSoundController& sounds)
    : Extends(canvas, top, tools, {.name = "modules", .title = "Windows/Attachments"}),
      _stand(stand),
      _shelf(shelf),
      _fitted(fitted),
      _sounds(sounds) {
    // A tab's index serves as its `EAttachmentType` value throughout this class, so the tabs must
    // follow the order of the enum.
    boost::mp11::mp_for_each<boost::describe::describe_enumerators<EAttachmentType>>(
        [this](auto type) { view.tabs.Add(shell::TranslatorExtensions::GetAttachmentType(type.value)); });
}

void WeaponAttachmentsWindowPresenter::Open(const ItemId& weapon) {
    _weapon = weapon;
    view.tabs.Select(static_cast<int>(EAttachmentType::Skin));
}

void WeaponAttachmentsWindowPresenter::Subscribe() {
    Extends::Subscribe();
    _stand.Attach(view.page.shown);
    ShowTabs();
    view.tabs.OnChanged.Subscribe(subscribed, [this](int tab) {
        _viewed.Open(NotificationElemId::From(_weapon, static_cast<EAttachmentType>(tab)));
        ShowCards();
    });
    view.page.cards.OnPick.Subscribe(subscribed, [this](size_t index) { Select(index); });
    OnPress(view.page.context.equip, "equip", [this] { Equip(); });
    OnPress(view.page.context.find, "find", [this] { tools.Windows().Window<LootBoxShopWindowPresenter>().Open(); });
    ShowCards();
}

void WeaponAttachmentsWindowPresenter::Unsubscribe() {
    Extends::Unsubscribe();
    _viewed.Close();
}

void WeaponAttachmentsWindowPresenter::ShowTabs() {
    for (size_t i = 0; i < view.tabs.Size(); ++i) {
        const auto type = static_cast<EAttachmentType>(i);
        // Tabs that don't apply are hidden, not removed, because removing one would shift the
        // indices of those after it. A hidden tab also gets an empty notification id in place of
        // the one for its type.
        const bool isSeen = _shelf.HasTab(_weapon, type);
        view.tabs[i].Object().SetActive(isSeen);
        tools.NotificationSystem().Notify(view.tabs[i],
                                          isSeen ? NotificationElemId::From(_weapon, type) : NotificationElemId());
    }
}

void WeaponAttachmentsWindowPresenter::ShowCards() {
    _cards = _shelf.GetCards(_weapon, static_cast<EAttachmentType>(view.tabs.Selected()));
    std::vector<platform::CardContent> contents;
    for (const AttachmentCard& card : _cards) {
        contents.push_back(_shelf.GetContent(card));
    }
    view.page.cards.Show(contents);
    for (size_t i = 0; i < _cards.size(); ++i) {
        tools.NotificationSystem().Notify(view.page.cards[i], NotificationElemId::From(_cards[i].item->AttachmentId));
    }
    // `Select` ignores the item that is already selected. Without this reset, the button would
    // still say "Equip" after `Equip`, because the same item is selected again with a new state.
    _selected = nullptr;
    const auto onWeapon = std::ranges::find(_cards, ECardState::Equipped, &AttachmentCard::state);
    if (!_cards.empty()) {
        Select(onWeapon == _cards.end() ? 0 : static_cast<size_t>(onWeapon - _cards.begin()));
    }
}

void WeaponAttachmentsWindowPresenter::Select(size_t index) {
    const AttachmentCard& card = _cards.at(index);
    if (card.item == _selected) {
        return;
    }
    _selected = card.item;
    tools.NotificationSystem().MarkAsViewed(NotificationElemId::From(_selected->AttachmentId));
    view.page.cards.Choose(index);
    // Builds the preview from a copy of the fitted attachments, with the selected one replacing
    // its own type. If skin A and a part B of another type are fitted, selecting skin C shows B
    // and C, and the stored attachments stay A and B.
    std::vector<const AttachmentItem*> tried = _fitted.GetAttachmentItems(_weapon);
    std::erase_if(tried, [&](const AttachmentItem* part) { return part->Type == _selected->Type; });
    tried.push_back(_selected);
    _stand.Try(_weapon, tried, *_selected);
    switch (card.state) {
    case ECardState::Equipped:
        return view.page.context.Show(EButtonType::Equipped);
    case ECardState::Owned:
        return view.page.context.Show(EButtonType::Equip);
    case ECardState::DailyRewarded:
        return view.page.context.Show(EButtonType::Hide);
    // Whatever is neither owned nor a daily reward is offered through loot boxes.
    default:
        return view.page.context.Show(EButtonType::Lootbox);
    }
}

void WeaponAttachmentsWindowPresenter::Equip() {
    tools.Tour().SkipGroup(meta::EHangarTooltipGroup::EquipWeaponSkin);
    _fitted.SetAttachment(_weapon, _selected->AttachmentId);
    _sounds.Play(shell::EUiAudioClipKind::EquipUpgrade);
    ShowCards();
}

} // namespace menu

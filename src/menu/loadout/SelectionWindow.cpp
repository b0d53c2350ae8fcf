/*
 * Drives a window in which the player selects one card, reads about that item in a panel and acts
 * on it. Derived classes supply the items through GetSelectables; Refresh stores them in _choices
 * and hands the cards over in the same order, so a card's index is also an index into _choices.
 * The selection is kept as an id in _selected, which lets it survive a rebuilt list. Both Refresh
 * and Select end in ShowSelected, which fills the panel and passes the item to ShowModel.
 */
#include "menu/loadout/SelectionWindow.h"

#include "menu/shop/LootBoxShopWindow.h"

namespace menu {

using namespace platform;

SelectionPage::SelectionPage(Rectangle& window)
    : cards(window,
            {{0, 0},
             {0, 1},
             {0, 1},
             {ListPage::Margin, -ListPage::Below},
             {CardGrid::WidthOf(3), -ListPage::Below - ListPage::Margin}},
            true),
      _panel(AddPanelBelow(window)) {
    _panel.fillsAcross = true;
    title.Area().growth = 1;
    more.Area().growth = 0.6f;
    AsLastSelection(context.buy.button);
}

Stack& SelectionPage::AddPanelBelow(Rectangle& window) {
    // 2 * Aside equals ListPage::Margin + CardGrid::WidthOf(3), the space taken by three columns
    // of cards. The panel thus starts 20 units to the right of them and ends one margin before the
    // window's right edge.
    constexpr float Left = 2 * Aside + 20;
    Rectangle& panel = AddPanel(
        window, {{0, 0}, {1, 0}, {1, 0}, {-ListPage::Margin, ListPage::Margin}, {-Left - ListPage::Margin, 0}});
    panel.fitsContentHeight = true;
    return panel.Object().Add<Stack>(Direction::Down, 12, 18);
}

Rectangle& SelectionPage::AddContextArea(Stack& buttons) {
    Rectangle& area = AddRectangle(buttons, "Place", Placement::Middle({0, ContextButton::Height}));
    area.growth = 1;
    return area;
}

ASelectionWindowPresenter::ASelectionWindowPresenter(shell::CanvasProvider& canvas, TopPanelNeonPresenter& top,
                                                     ITools& tools, shell::IUiSoundController& sounds,
                                                     IPlayerSkinBoxProvider& soldier, const WindowInfo& info,
                                                     const char* card, const char* more)
    : Extends(canvas, top, tools, info),
      soldier(soldier),
      _sounds(sounds),
      _screen(info.name),
      _card(card),
      _more(more) {
    view.dragArea.Init(soldier.DragTarget());
}

void ASelectionWindowPresenter::Show() {
    // Taking the id out of _toSelect makes a request count for one showing only.
    const std::string last = std::exchange(_toSelect, {});
    _selected = last.empty() ? GetChosen() : last;
    Extends::Show();
}

void ASelectionWindowPresenter::Subscribe() {
    Extends::Subscribe();
    soldier.SetShowMode(SelectionPage::Aside);
    view.page.cards.OnPick.Subscribe(subscribed, [this](size_t index) { Select(index); });
    OnPress(view.page.context.equip, "select", [this] {
        // The refresh must follow Equip, because it asks the derived class again which item is
        // equipped and which button fits.
        Equip(_selected);
        _sounds.Play(shell::EUiAudioClipKind::EquipAbility);
        Refresh();
    });
    OnPress(view.page.context.buy.button, "buy", [this] { Buy(_selected); });
    OnPress(view.page.context.find, "loot_box",
            [this] { tools.Windows().Window<LootBoxShopWindowPresenter>().Open(); });
    OnPress(view.page.more, _more, [this] { OnSecondaryButton(_selected); });
    Refresh();
}

/// Hides the window. If it is still on top, another window is about to cover it, and the selection is kept for when the
/// player returns.
void ASelectionWindowPresenter::Hide() {
    if (tools.Windows().IsOnTop(*this)) {
        _toSelect = _selected;
    }
    Extends::Hide();
}

void ASelectionWindowPresenter::Refresh() {
    _choices = GetSelectables();
    std::vector<CardContent> contents;
    for (Selectable& choice : _choices) {
        // Derived classes fill in the id and text of the choice only; the card gets its copies
        // here.
        choice.content.id = choice.id;
        choice.content.text = choice.text;
        contents.push_back(choice.content);
    }
    view.page.cards.Show(contents);
    for (size_t i = 0; i < _choices.size(); ++i) {
        tools.NotificationSystem().Notify(view.page.cards[i], _choices[i].badge);
    }
    // Falls back to the first card if the selected id isn't in the list, for example when
    // GetChosen returned an empty string because nothing is equipped.
    if (!_choices.empty() && std::ranges::count(_choices, _selected, &Selectable::id) == 0) {
        _selected = _choices.front().id;
    }
    ShowSelected();
}

void ASelectionWindowPresenter::Select(size_t index) {
    reports::SendUiButtonEvent(tools.Analytics(), _screen, _card);
    _selected = _choices.at(index).id;
    ShowSelected();
}

void ASelectionWindowPresenter::ShowSelected() {
    const auto found = std::ranges::find(_choices, _selected, &Selectable::id);
    // Happens only if the list is empty, since Refresh replaces an id that it can't find.
    if (found == _choices.end()) {
        return view.page.context.Show(EButtonType::Hide);
    }
    const Selectable& choice = *found;
    view.page.cards.Choose(static_cast<size_t>(found - _choices.begin()));
    // A locked item keeps its badge, so that it still draws attention once it is unlocked.
    if (choice.button != EButtonType::Locked) {
        tools.NotificationSystem().MarkAsViewed(choice.badge);
    }
    SelectionPage& page = view.page;
    page.symbol.Object().SetActive(choice.content.symbol.has_value());
    page.symbol.sprite = choice.content.symbol.value_or(Sprite());
    page.title.Set(choice.content.name);
    page.title.color = Style::Lighter(choice.content.color, 0.35f);
    page.text.Set(choice.text);
    page.text.Object().SetActive(!choice.text.IsEmpty() && !page.cards.HasWideCards());
    // The exchange returns the id shown before. Going from "a" to "b" gives false, and a refresh
    // that stays on "b" gives true, so the row can tell an update from a change of item.
    page.facts.Show(choice.facts, std::exchange(_shown, _selected) == _selected);
    page.more.Object().SetActive(!choice.more.IsEmpty());
    SetCaption(page.more, choice.more);
    ShowModel(choice);
    switch (choice.button) {
    case EButtonType::Buy:
        ShowPayment(page.context.buy, choice.price);
        return page.context.ShowPrice(choice.price.amount, choice.price.isAffordable);
    case EButtonType::Locked:
        return view.page.context.ShowLevel(choice.level);
    default:
        return view.page.context.Show(choice.button);
    }
}

} // namespace menu

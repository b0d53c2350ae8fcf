#include "menu/loadout/SelectionWindow.h"

#include "menu/shop/LootBoxShopWindow.h"

namespace menu {

using namespace platform;

Rectangle& SelectionWindowView::AddShow(Rectangle& shown) {
    Rectangle& show = AddRectangle(shown, "Show", Placement::Inside(0, 108, 0, 0));
    show.Object().Add<Plate>(Shades{Style::Raised, Style::Panel}, Style::Edge);
    return show;
}

void ASelectionWindowPresenter::Show() {
    const std::string last = std::exchange(_toSelect, {});
    _selected = last.empty() ? GetChosen() : last;
    Extends::Show();
}

void ASelectionWindowPresenter::Subscribe() {
    Extends::Subscribe();
    view.page.cards.OnPick.Subscribe(subscribed, [this](size_t place) { Select(place); });
    OnPress(view.page.context.equip, "select", [this] {
        Take(_selected);
        _sounds.Play(shell::EUiAudioClipKind::EquipAbility);
        Refresh();
    });
    OnPress(view.page.context.buy.button, "buy", [this] { Buy(_selected); });
    OnPress(view.page.context.find, "loot_box",
            [this] { tools.Windows().Window<LootBoxShopWindowPresenter>().Open(); });
    OnPress(view.more, _more, [this] { DoMore(_selected); });
    Refresh();
}

/// Who comes back from a window above finds the same thing selected.
void ASelectionWindowPresenter::Hide() {
    if (tools.Windows().IsOnTop(*this)) {
        _toSelect = _selected;
    }
    Extends::Hide();
}

void ASelectionWindowPresenter::Refresh() {
    _choices = GetSelectables();
    view.page.cards.Resize(_choices.size());
    for (size_t i = 0; i < _choices.size(); ++i) {
        _choices[i].face.id = _choices[i].id;
        view.page.cards[i].Show(_choices[i].face);
        tools.NotificationSystem().Notify(view.page.cards[i], _choices[i].news);
    }
    if (!_choices.empty() && std::ranges::count(_choices, _selected, &Selectable::id) == 0) {
        _selected = _choices.front().id;
    }
    ShowSelected();
}

void ASelectionWindowPresenter::Select(size_t place) {
    reports::SendUiButtonEvent(tools.Analytics(), _screen, _card);
    _selected = _choices.at(place).id;
    ShowSelected();
}

void ASelectionWindowPresenter::ShowSelected() {
    const auto found = std::ranges::find(_choices, _selected, &Selectable::id);
    if (found == _choices.end()) {
        return view.page.context.Show(EButtonType::Hide);
    }
    const Selectable& choice = *found;
    for (size_t i = 0; i < _choices.size(); ++i) {
        view.page.cards[i].SetChosen(_choices[i].id == _selected);
    }
    if (choice.button != EButtonType::Locked) {
        tools.NotificationSystem().MarkAsViewed(choice.news);
    }
    view.title.Set(choice.face.name);
    view.title.color = Style::Lighter(choice.face.color, 0.35f);
    view.words.Set(choice.words);
    view.more.Object().SetActive(!choice.more.IsEmpty());
    SetCaption(view.more, choice.more);
    ShowModel(choice);
    switch (choice.button) {
    case EButtonType::Buy:
        return view.page.context.ShowPrice(choice.price, choice.isAffordable);
    case EButtonType::Locked:
        return view.page.context.ShowLevel(choice.level);
    default:
        return view.page.context.Show(choice.button);
    }
}

} // namespace menu

/*
 * Lays out item cards in wrapping rows inside a scroll view. `Show` creates cards only when there
 * are too few, and hides surplus ones for later use. `_cards` is kept in display order, and its
 * first `_size` entries are the visible ones.
 */
#include "menu/arsenal/CardGrid.h"

namespace menu {

using namespace platform;

static Stack& AddRows(ScrollView& scroll) {
    Stack& rows = AddWideRow(*scroll.content, Placement::Top(0));
    rows.Object().Get<Rectangle>().fitsContentHeight = true;
    rows.wraps = true;
    return rows;
}

CardGrid::CardGrid(Parent parent, const Placement& placement, bool allowsWideCards)
    : _scroll(AddScrollView(parent, placement, Direction::Down)),
      _rows(AddRows(_scroll)),
      _allowsWideCards(allowsWideCards) {}

Vector2 CardGrid::CardSize() const {
    if (!HasWideCards()) {
        return {CardWidth, CardHeight};
    }
    constexpr float Room = 596; // UI units; available height on the smallest screen
    constexpr float Highest = 292;
    const float count = static_cast<float>(_size);
    // Shares the height among the cards and the gaps between them, up to the limit. A single card
    // would get 596 and is cut to 292. `_size` isn't 0 here, because `Show` asks for the size only
    // while filling a card.
    return {WidthOf(3) - 16, std::min(Highest, (Room + Style::Gap) / count - Style::Gap)};
}

void CardGrid::Show(const std::vector<CardContent>& contents) {
    while (_cards.size() < contents.size()) {
        Card& card = AddItemCard(_rows, Placement::Middle({CardWidth, CardHeight}));
        // Looks up the position at the time of the click, because `Show` may have moved the card
        // since.
        card.OnClick.Subscribe(_subscriptions, [this, &card] { OnPick(card.Object().SiblingIndex()); });
        _cards.push_back(&card);
    }
    _size = contents.size();
    for (size_t i = 0; i < _size; ++i) {
        const auto it = _cards.begin() + static_cast<ptrdiff_t>(i);
        // Searches from position i on, so cards already placed stay put. With cards A, B, C and
        // contents C, A, the order becomes C, A, B, and B is hidden.
        const auto own =
            std::find_if(it, _cards.end(), [&](const Card* card) { return card->Object().Name() == contents[i].id; });
        if (own != _cards.end()) {
            std::rotate(it, own, own + 1);
            (*it)->Object().SetSiblingIndex(i);
        }
        (*it)->SetSize(CardSize());
        (*it)->Show(contents[i]);
    }
    for (size_t i = 0; i < _cards.size(); ++i) {
        _cards[i]->Object().SetActive(i < _size);
    }
}

void CardGrid::Choose(size_t index) {
    for (size_t i = 0; i < _size; ++i) {
        _cards[i]->SetChosen(i == index);
    }
    if (index < _size) {
        _scroll.Reveal(_cards[index]->Area());
    }
}

} // namespace menu

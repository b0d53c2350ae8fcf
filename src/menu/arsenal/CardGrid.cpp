#include "menu/arsenal/CardGrid.h"

namespace menu {

using namespace platform;

static Stack& AddRows(ScrollView& scroll) {
    Stack& rows = AddWideRow(*scroll.content, Placement::Top(0));
    rows.Object().Get<Rectangle>().hugsHeight = true;
    rows.wraps = true;
    return rows;
}

CardGrid::CardGrid(Parent parent, const Placement& place)
    : _scroll(AddScrollView(parent, place, Direction::Down)), _rows(AddRows(_scroll)) {}

void CardGrid::Resize(size_t count) {
    while (_cards.size() < count) {
        Card& card = AddItemCard(_rows, Placement::Middle({CardWidth, CardHeight}));
        card.OnClick.Subscribe(_listening, [this, place = _cards.size()] { OnPick(place); });
        _cards.push_back(&card);
    }
    for (size_t i = 0; i < _cards.size(); ++i) {
        _cards[i]->Object().SetActive(i < count);
    }
    _size = count;
}

} // namespace menu

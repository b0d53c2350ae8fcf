#include "menu/arsenal/CardGrid.h"

namespace menu {

using namespace platform;

static Stack& AddRows(ScrollView& scroll) {
    Stack& rows = AddWideRow(*scroll.content, Placement::Top(0));
    rows.Object().Get<Rectangle>().hugsHeight = true;
    rows.wraps = true;
    return rows;
}

CardGrid::CardGrid(Parent parent, const Placement& place, bool mayLieAcross)
    : _scroll(AddScrollView(parent, place, Direction::Down)), _rows(AddRows(_scroll)), _mayLieAcross(mayLieAcross) {}

Vector2 CardGrid::CardSize() const {
    if (!LieAcross()) {
        return {CardWidth, CardHeight};
    }
    constexpr float Room = 596; // on the lowest screen
    constexpr float Highest = 292;
    const float count = static_cast<float>(_size);
    return {WidthOf(3) - 16, std::min(Highest, (Room + Style::Gap) / count - Style::Gap)};
}

void CardGrid::Resize(size_t count) {
    while (_cards.size() < count) {
        Card& card = AddItemCard(_rows, Placement::Middle({CardWidth, CardHeight}));
        card.OnClick.Subscribe(_listening, [this, place = _cards.size()] { OnPick(place); });
        _cards.push_back(&card);
    }
    _size = count;
    for (size_t i = 0; i < _cards.size(); ++i) {
        _cards[i]->Object().SetActive(i < count);
        _cards[i]->SetSize(CardSize());
    }
}

} // namespace menu

#pragma once

#include "menu/Widgets.h"
#include "platform/ui/widgets/Card.h"
#include "platform/ui/widgets/PriceAndStats.h"

namespace menu {

inline platform::CardTerms ForPrice(int64_t price) {
    return {"coins", Plain(core::Grouped(price))};
}
inline platform::CardTerms FromLevel(int32_t level) {
    return {"lock", {"Windows/Arsenal.Level", {{"level", level}}}};
}
/// Returns the icon and text on the card of an item that is owned but not equipped.
inline platform::CardTerms Owned() {
    return {"check", "Windows/Arsenal.Owned"};
}
inline platform::CardTerms InBoxes() {
    return {"chest", "Windows/Arsenal.InBoxes"};
}

/// A scrolling grid of cards, which are reused when the content changes. With `allowsWideCards`, up to four cards
/// become wide cards in a single column, as large as the space allows.
class CardGrid final {
public:
    static constexpr float CardWidth = 172;
    static constexpr float CardHeight = 170;

    /// Returns the width of a grid with this many columns.
    static constexpr float WidthOf(int columns) {
        constexpr float BarRoom = 16;
        return static_cast<float>(columns) * (CardWidth + Style::Gap) - Style::Gap + BarRoom;
    }

    CardGrid(platform::Parent parent, const Placement& placement, bool allowsWideCards = false);

    core::Event<size_t> OnPick; // index of the pressed card

    /// Shows these cards. An item keeps its card, and therefore the keyboard selection, when its position changes.
    void Show(const std::vector<platform::CardContent>& contents);
    /// Highlights a card and scrolls to it. If `index` is out of range, no card is highlighted.
    void Choose(size_t index);
    platform::Card& operator[](size_t index) const { return *_cards.at(index); }
    size_t Size() const { return _size; }
    bool HasWideCards() const { return _allowsWideCards && _size <= MaxWideCards; }

private:
    static constexpr size_t MaxWideCards = 4;

    platform::Vector2 CardSize() const;

    ScrollView& _scroll;
    Stack& _rows;
    std::vector<platform::Card*> _cards;
    size_t _size = 0;
    const bool _allowsWideCards;
    core::Lifetime _subscriptions;
};

} // namespace menu

#pragma once

#include "menu/Widgets.h"
#include "platform/ui/widgets/Card.h"
#include "platform/ui/widgets/PriceAndStats.h"

namespace menu {

inline platform::CardTerms ForPrice(int64_t price) {
    return {"coins", Plain(platform::Grouped(price))};
}
inline platform::CardTerms FromLevel(int32_t level) {
    return {"lock", {"Windows/Arsenal.Level", {{"level", level}}}};
}
/// The terms of what is owned, but isn't in use.
inline platform::CardTerms Owned() {
    return {"check", "Windows/Arsenal.Owned"};
}
inline platform::CardTerms InBoxes() {
    return {"chest", "Windows/Arsenal.InBoxes"};
}

/// Cards in rows, as many as are needed. They are filled anew, never made anew. A few lie below each other instead, as
/// large as there is room for, if they may.
class CardGrid final {
public:
    static constexpr float CardWidth = 172;
    static constexpr float CardHeight = 170;

    /// The width that so many cards beside each other need.
    static constexpr float WidthOf(int columns) {
        constexpr float BarRoom = 16;
        return static_cast<float>(columns) * (CardWidth + Style::Gap) - Style::Gap + BarRoom;
    }

    CardGrid(platform::Parent parent, const Placement& place, bool mayLieAcross = false);

    core::Event<size_t> OnPick; // the place of a card that was pressed

    /// A thing keeps its card, and the keys' selection with it, wherever it stands now.
    void Show(const std::vector<platform::CardContent>& contents);
    /// The card of that place comes into sight; none is chosen where there is none.
    void Choose(size_t place);
    platform::Card& operator[](size_t place) const { return *_cards.at(place); }
    size_t Size() const { return _size; }
    bool LieAcross() const { return _mayLieAcross && _size <= FewCards; }

private:
    static constexpr size_t FewCards = 4;

    platform::Vector2 CardSize() const;

    ScrollView& _scroll;
    Stack& _rows;
    std::vector<platform::Card*> _cards;
    size_t _size = 0;
    const bool _mayLieAcross;
    core::Lifetime _listening;
};

} // namespace menu

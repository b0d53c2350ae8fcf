/*
 * Scrolls a row of cards and keeps one of them chosen. RestOf gives the offset at which the row
 * stands for a card, and choosing, dragging, the arrows and the scroll range are all based on it.
 * Take stores the chosen index, card and rest together; Choose adds the scrolling and the event.
 * On every update, Follow compares these with the current children, so cards can be added or
 * removed from outside. RestOf reads the slots, so Choose and Remove lay out the interface first.
 */
#include "platform/ui/widgets/Carousel.h"

#include "platform/ui/Interface.h"

namespace platform {

namespace {

constexpr float FlickDistance = 40; // UI units; a longer drag moves on to the next card
constexpr float EdgeMargin = 24;    // space at both ends of the row, if cards stop at the edges

// Inactive children have no index, so hiding a card moves up those behind it.
bool IsCard(const SceneObject& object) {
    return object.IsSelfActive() && object.Find<Rectangle>();
}

} // namespace

int Carousel::Count() const {
    return content ? static_cast<int>(std::ranges::count_if(content->Object().Children(),
                                                            [](const auto& child) { return IsCard(*child); }))
                   : 0;
}

SceneObject* Carousel::CardAt(int index) const {
    if (content && index >= 0) {
        for (const auto& child : content->Object().Children()) {
            // The index only counts down at cards, because the left side is checked first. For
            // index 1, the first card lowers it to 0 and the second is returned.
            if (IsCard(*child) && index-- == 0) {
                return child.get();
            }
        }
    }
    return nullptr;
}

// Returns -1 for a hidden card and for anything that isn't a direct child of the content.
int Carousel::IndexOf(const SceneObject& card) const {
    int index = 0;
    for (const auto& child : content->Object().Children()) {
        if (child.get() == &card) {
            return IsCard(card) ? index : -1;
        }
        index += IsCard(*child);
    }
    return -1;
}

float Carousel::RestOf(const SceneObject& card) const {
    const Box& slot = card.Get<Rectangle>().Slot();
    const float start = content->LocalBox().min.x;
    const float seen = Object().Get<Rectangle>().Size().x;
    const float beyond = content->Size().x - seen;
    if (startsAtEdge) {
        // If the row fits with both margins, all cards share one rest that centres it: 300 in a
        // view of 400 gives -50. Otherwise the card's start comes to the margin, but not past the
        // end of the row: with 1000 in 400, a card at 250 rests at 226, and one at 900 at 624
        // instead of 876.
        return beyond < -2 * EdgeMargin ? beyond / 2 : std::min(slot.min.x - start - EdgeMargin, beyond + EdgeMargin);
    }
    const float rest = slot.Middle().x - start - seen / 2;
    // A card whose middle is 150 from the start rests at -50 in a view of 400. If the row stays
    // full, this is limited to -24.
    return staysFull && beyond > 0 ? std::clamp(rest, -EdgeMargin, beyond + EdgeMargin) : rest;
}

int Carousel::Nearest(float offset) const {
    int nearest = -1;
    float nearestDistance = std::numeric_limits<float>::infinity();
    int index = 0;
    for (const auto& child : content->Object().Children()) {
        if (IsCard(*child)) {
            const float distance = std::abs(RestOf(*child) - offset);
            // Among cards with the same distance, the first one wins. Several cards can share a
            // rest near the end of the row.
            if (distance < nearestDistance) {
                nearestDistance = distance;
                nearest = index;
            }
            ++index;
        }
    }
    return nearest;
}

ScrollView::ScrollRange Carousel::GetScrollRange() const {
    const SceneObject* first = CardAt(0);
    return first ? ScrollRange{RestOf(*first), RestOf(*CardAt(Count() - 1))} : ScrollRange{0, 0};
}

void Carousel::LayOut() const {
    if (const Canvas* canvas = IsRunning() ? Object().FindInParents<Canvas>() : nullptr) {
        canvas->Owner().LayOut();
    }
}

void Carousel::Choose(int index, bool jumps) {
    // New cards may not have their slots yet, and Take measures them.
    LayOut();
    const bool isChanged = Take(index);
    if (_card) {
        jumps ? SetOffset(_rest) : GlideTo(_rest);
    }
    // Comes last, so that listeners find the new index and the scrolling already set.
    if (isChanged) {
        OnChanged(_index);
    }
}

bool Carousel::Take(int index) {
    // With five cards, 9 becomes 4. Both -1 and 0 lead to the first card; the index is only -1 if
    // there are no cards.
    const int chosen = std::clamp(index, -1, Count() - 1);
    SceneObject* card = CardAt(std::max(chosen, 0));
    // Compares cards rather than indices, because an index changes when others are inserted before
    // it. The second part notices that the last card is gone, when the handle is already empty
    // too.
    const bool isChanged = card != _card.Get() || (!card && _index >= 0);
    _index = card ? std::max(chosen, 0) : -1;
    _card = card;
    _rest = card ? RestOf(*card) : 0;
    return isChanged;
}

void Carousel::Remove(SceneObject& card) {
    card.Destroy();
    LayOut();
    Follow();
}

/// Keeps the chosen card in place when others are added or removed. If the chosen card itself is gone, chooses another.
void Carousel::Follow() {
    const SceneObject* card = _card.Get();
    const int index = card ? IndexOf(*card) : -1;
    if (index >= 0) {
        _index = index;
        const float rest = RestOf(*card);
        // If a card of 200 is inserted before the chosen one, its rest grows by 200, and the
        // offset moves along by the same amount.
        Shift(rest - std::exchange(_rest, rest));
    } else if (_index >= 0 || Count() > 0) {
        // Whatever now stands at the old index takes over, with a glide. The first choice of all
        // jumps. If no cards are left, this sets the index to -1 and reports it.
        Choose(std::max(_index, 0), _index < 0);
    }
}

void Carousel::OnStarted() {
    for (const auto& [button, step] : {std::pair{previous, -1}, {next, 1}}) {
        if (button) {
            button->isRepeatable = true;
            button->OnClick.Subscribe(_subscriptions, [this, step = step] { Turn(step); });
        }
    }
}

void Carousel::Turn(int direction) {
    _secondsSinceTurn = 0;
    int next = _index + direction;
    // Skips cards with the same rest as the current one, since going there wouldn't move the row.
    // If the last three rest at 624, one step back from the last leads to the fourth from the end.
    while (CardAt(next) && CardAt(next + direction) && RestOf(*CardAt(next)) == _rest) {
        next += direction;
    }
    GoTo(std::max(next, 0));
}

void Carousel::OnEnabled() {
    if (const Canvas* canvas = Object().FindInParents<Canvas>()) {
        // Listens to the whole canvas, so that pressing a button inside a card also brings that
        // card into view.
        canvas->Owner().OnPress.Subscribe(ActiveLifetime(), [this](const PointerTarget& pressed) {
            if (pressed.Object().IsDescendantOf(content->Object())) {
                Reveal(pressed.Object().Get<Rectangle>());
            }
        });
    }
    if (_index >= 0) {
        JumpTo(_index);
    }
}

void Carousel::OnUpdate(float deltaSeconds) {
    // Runs before the scrolling, which would otherwise work with the rest of a card that has
    // moved.
    Follow();
    ScrollView::OnUpdate(deltaSeconds);
    _secondsSinceTurn += deltaSeconds;
    if (previous && next) {
        constexpr float Tolerance = 1; // UI units; if the row could only scroll this far, there is no arrow
        const ScrollRange ends = GetScrollRange();
        const bool hasCards = Count() > 0;
        // Asks for the destination rather than the offset, so the arrow closes as soon as the row
        // sets off for its end.
        ShowArrow(*previous, hasCards && Destination() > ends.min + Tolerance);
        ShowArrow(*next, hasCards && Destination() < ends.max - Tolerance);
    }
    if (sideScale == 1) {
        return;
    }
    for (const auto& child : content->Object().Children()) {
        if (IsCard(*child)) {
            const float width = std::max(child->Get<Rectangle>().Size().x, 1.0f);
            // A card half its width away from its rest has 0.5 here; with a sideScale of 0.8 it is
            // shown at 0.9. From one full width on, it stays at 0.8.
            const float aside = std::min(std::abs(RestOf(*child) - Offset()) / width, 1.0f);
            const float scale = std::lerp(1.0f, sideScale, aside);
            child->SetLocalScale({scale, scale, 1});
        }
    }
}

/// When the row reaches its end, the arrow stops working, but stays visible until the pointer has left it and
/// `NoticedSeconds` have passed since an arrow was last used. Otherwise, players who press it once more would hit the
/// card below it.
void Carousel::ShowArrow(Button& arrow, bool isOpen) const {
    constexpr float NoticedSeconds = 1;
    const bool isInUse = arrow.IsHovered() || arrow.IsPressed() || _secondsSinceTurn < NoticedSeconds;
    arrow.isInteractable = isOpen;
    // Being in use can only keep an arrow that is already visible; it doesn't bring back a hidden
    // one.
    arrow.Object().SetActive(isOpen || (arrow.IsRunning() && isInUse));
}

void Carousel::OnPointerDown(const PointerEvent& event) {
    // Asked before the base class learns of this pointer. A second finger thus doesn't restart a
    // drag that is under way.
    if (!IsHeld()) {
        _dragStart = Offset();
        _isDragged = false;
    }
    ScrollView::OnPointerDown(event);
}

void Carousel::OnPointerDrag(const PointerEvent& event) {
    _isDragged = true;
    ScrollView::OnPointerDrag(event);
}

void Carousel::OnPointerUp(const PointerEvent& event) {
    ScrollView::OnPointerUp(event);
    if (IsHeld() || _index < 0) {
        return;
    }
    if (_isDragged) {
        const float dragged = Offset() - _dragStart;
        const int nearest = Nearest(Destination());
        // A drag of 60 on a wide card may leave that card the nearest. It still moves on by one,
        // because it exceeds 40.
        const bool isFlick = nearest == _index && std::abs(dragged) > FlickDistance;
        GoTo(std::max(0, isFlick ? _index + (dragged > 0 ? 1 : -1) : nearest));
    } else if (!startsAtEdge) {
        const Rectangle& area = Object().Get<Rectangle>();
        const float fromMiddle = area.ToLocal(event.position).x - area.LocalBox().Middle().x;
        // The offset that would bring the pressed point to the middle, so the card under the
        // pointer is chosen. If nothing was hit, the row returns to the current card.
        GoTo(event.object ? Nearest(Offset() + fromMiddle) : _index);
    }
}

bool Carousel::OnWheel(float notches) {
    if (Count() < 2 || HasPageAround()) {
        return false;
    }
    // Collects parts of notches: three steps of 0.4 make 1.2, which moves one card back and leaves
    // 0.2 for the next time.
    _notches += notches;
    const float whole = std::trunc(_notches);
    _notches -= whole;
    if (whole != 0) {
        GoTo(std::max(0, _index - static_cast<int>(whole)));
    }
    return true;
}

bool Carousel::OnStep(Vector2 direction) {
    const int next = _index + static_cast<int>(direction.x);
    // At either end this returns false instead of going to the same card again.
    if (direction.x == 0 || next < 0 || next >= Count()) {
        return false;
    }
    GoTo(next);
    return true;
}

void Carousel::Reveal(const Rectangle& below) {
    const SceneObject* card = &below.Object();
    // Climbs from whatever was pressed to the direct child of the content. It ends with null if
    // there is none.
    while (card && content && card->Parent() != &content->Object()) {
        card = card->Parent();
    }
    if (!card || !content) {
        return;
    }
    if (!startsAtEdge) {
        GoTo(IndexOf(*card));
        return;
    }
    ScrollView::Reveal(card->Get<Rectangle>());
    // Only the choice is taken over here, without gliding to its rest, because the base class has
    // already dealt with the scrolling.
    if (Take(IndexOf(*card))) {
        OnChanged(_index);
    }
}

// Leads to the chosen card where possible, instead of the target that was asked for.
PointerTarget& Carousel::EntranceTo(PointerTarget& below) const {
    PointerTarget* card = _card ? _card->FindInChildren<PointerTarget>() : nullptr;
    return card && card->CanBeSelected() ? *card : below;
}

} // namespace platform

#pragma once

#include "platform/ui/Control.h"
#include "platform/ui/widgets/ScrollView.h"

namespace platform {

/// A row that scrolls from card to card, and normally stops with one card in the middle. The cards are the active
/// children of its content. They can be added at any time.
class Carousel final : public ScrollView {
public:
    core::Event<int> OnChanged; // index of the chosen card; -1 if there are none left

    Carousel() : ScrollView(Direction::Right) {}

    int Count() const;
    /// Returns the index of the card that is shown or being scrolled to; -1 if there are no cards.
    int Current() const { return _index; }
    /// Returns null if there are no cards.
    SceneObject* CurrentCard() const { return _card.Get(); }

    // Indices beyond either end mean the card at that end.
    void GoTo(int index) { Choose(index, false); }
    /// Jumps to a card without scrolling. Works even if the cards have only just been added.
    void JumpTo(int index) { Choose(index, true); }
    /// Removes a card. The chosen card stays where it is on the screen; if it is the one removed, its neighbour is
    /// chosen.
    void Remove(SceneObject& card);

    void OnStarted() override;
    void OnEnabled() override;
    void OnUpdate(float deltaSeconds) override;
    void OnPointerDown(const PointerEvent& event) override;
    void OnPointerDrag(const PointerEvent& event) override;
    /// A flick moves on by at least one card. A card that is pressed moves to the middle, unless `startsAtEdge` is set.
    void OnPointerUp(const PointerEvent& event) override;
    /// Each notch moves on by one card.
    bool OnWheel(float notches) override;
    bool OnStep(Vector2 direction) override;
    void Reveal(const Rectangle& below) override;
    /// Returns the chosen card, so that keys always enter the row there.
    PointerTarget& EntranceTo(PointerTarget& below) const override;

    float sideScale = 1; // scale of the cards that aren't in the middle
    /// The chosen card stops at the left edge instead of the middle, and there is no empty space at the ends of the
    /// row. For long lists that players skim. If all cards fit, they are centred.
    bool startsAtEdge = false;
    /// Leaves no empty space at the ends of the row, so the cards there stop short of the middle.
    bool staysFull = false;
    // Buttons for the previous and the next card, visible only if there is one
    Handle<Button> previous;
    Handle<Button> next;

protected:
    ScrollRange GetScrollRange() const override;

private:
    SceneObject* CardAt(int index) const;
    /// Chooses the next card in this direction for which the row has to scroll.
    void Turn(int direction);
    void ShowArrow(Button& arrow, bool isOpen) const;
    /// Returns the index of a card; -1 if it is no longer there.
    int IndexOf(const SceneObject& card) const;
    int Nearest(float offset) const;
    /// Returns the offset at which the view rests on a card.
    float RestOf(const SceneObject& card) const;
    void LayOut() const;
    void Choose(int index, bool jumps);
    /// Chooses a card without scrolling to it. Returns false if it was already chosen.
    bool Take(int index);
    void Follow();

    Handle<SceneObject> _card;
    int _index = -1;
    float _rest = 0;      // offset at which the view last rested on the card
    float _dragStart = 0; // offset at the start of the drag
    bool _isDragged = false;
    float _secondsSinceTurn = std::numeric_limits<float>::infinity(); // since an arrow last scrolled the row
    float _notches = 0; // fraction of a notch that the wheel has turned so far
    core::Lifetime _subscriptions;
};

} // namespace platform

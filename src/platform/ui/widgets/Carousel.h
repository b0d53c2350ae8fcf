#pragma once

#include "platform/ui/Control.h"
#include "platform/ui/widgets/ScrollView.h"

namespace platform {

/// A row of cards that comes to rest with one of them in its middle. The cards are what is active right below its
/// content; add some there at any time.
class Carousel final : public ScrollView {
public:
    core::Event<int> OnChanged; // the place of another card in the middle, -1 when there is none any more

    Carousel() : ScrollView(Direction::Right) {}

    int Count() const;
    /// The place of the card that it shows or glides to; -1 without cards.
    int Current() const { return _place; }
    /// Null without cards.
    SceneObject* CurrentCard() const { return _card.Get(); }

    // Places beyond an end mean the card at that end.
    void GoTo(int place) { Choose(place, false); }
    /// Jumps to a card at once, also when the cards have been added just now.
    void JumpTo(int place) { Choose(place, true); }
    /// What else is in sight stays where it is.
    void Remove(SceneObject& card);

    void OnStarted() override;
    void OnEnabled() override;
    void OnUpdate(float deltaSeconds) override;
    void OnPointerDown(const PointerEvent& event) override;
    void OnPointerDrag(const PointerEvent& event) override;
    /// A flick leads on at least by one. Whatever is pressed comes to the middle.
    void OnPointerUp(const PointerEvent& event) override;
    /// A notch leads to the next card.
    bool OnWheel(float notches) override;
    bool OnStep(Vector2 way) override;
    void Reveal(const Rectangle& below) override;
    /// Keys come in by the card in the middle.
    PointerTarget& EntranceTo(PointerTarget& below) const override;

    float sideScale = 1; // of the cards that aren't in the middle
    /// The chosen card comes to rest at the left edge instead, and no room is left free at the ends: for wares that one
    /// looks over rather than at. Cards that all have room lie in the middle.
    bool startsAtEdge = false;
    /// The row leaves no room free at the ends: the cards there rest beside the middle.
    bool staysFull = false;
    // Lead to the next card, and are seen where there is one
    Handle<Button> before;
    Handle<Button> behind;

protected:
    ScrollRange GetScrollRange() const override;

private:
    SceneObject* CardAt(int place) const;
    /// Turns to the next place in that way where there is something new to be seen.
    void Turn(int way);
    void ShowArrow(Button& arrow, bool isOpen) const;
    /// -1 when it isn't there any more.
    int PlaceOf(const SceneObject& card) const;
    int Nearest(float offset) const;
    /// The offset at which a card lies where it comes to rest.
    float RestOf(const SceneObject& card) const;
    void LayOut() const;
    void Choose(int place, bool jumps);
    /// False when it is that one already.
    bool Take(int place);
    void Follow();

    Handle<SceneObject> _card;
    int _place = -1;
    float _rest = 0;      // of the card, when that was last seen
    float _dragStart = 0; // the offset
    bool _isDragged = false;
    float _secondsSinceTurn = std::numeric_limits<float>::infinity(); // by an arrow
    float _notches = 0; // turns of the wheel that didn't make a whole notch yet
    core::Lifetime _listening;
};

} // namespace platform

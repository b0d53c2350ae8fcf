/*
 * Points at a control with a pulsing ring and a hand beside it. PointAt only stores the target;
 * OnUpdate then decides in every frame whether both can be seen and lets Follow fade them in. When
 * the control's bounds change, Follow places the ring and Turn looks for the spot where the hand
 * covers the least content. All positions are in the coordinates of this object's own rectangle,
 * which must be below a Canvas.
 */
#include "menu/tour/TutorialPointer.h"

#include "core/math/Angles.h"
#include "platform/ui/Canvas.h"
#include "platform/ui/Interface.h"

namespace menu {

using namespace platform;

namespace {

// Without the check, a box with two negative sides, say -2 by -3, would count as an area of 6.
float AreaOf(const Box& box) {
    return box.IsEmpty() ? 0 : box.Size().x * box.Size().y;
}

/// Converts `part` from the coordinates of `area` to those of `root`.
Box BoxOf(const Rectangle& area, const Box& part, const Rectangle& root) {
    // Converts two opposite corners and sorts them again, because a mirrored area or a quarter
    // turn can swap their coordinates.
    const Vector2 a = root.ToLocal(area.ToScreen(part.min));
    const Vector2 b = root.ToLocal(area.ToScreen(part.max));
    return {{std::min(a.x, b.x), std::min(a.y, b.y)}, {std::max(a.x, b.x), std::max(a.y, b.y)}};
}

core::Quaternion Turned(float degrees) {
    return btQuaternion(btVector3(0, 0, 1), degrees * core::RadiansPerDegree);
}

} // namespace

TutorialPointer::TutorialPointer() {
    constexpr float Side = 46;
    constexpr float Outline = 5;
    // Turn leaves the same Reach free between the ring and the hand, as room for this movement.
    _moving.Object().Add<TooltipArrowAnimator>().distance = Reach;
    // The dark copy is 51 units wide and lies behind the one of 46, which leaves an edge of 2.5
    // units around it.
    for (const auto& [size, color] : {std::pair(Side + Outline, Style::DarkTextColor), {Side, Style::Premium}}) {
        Image& hand = AddImage(_moving, Placement::Middle({size, size}), Sprite::Symbol("hand"), color);
        // Another 45 degrees clockwise make it point straight down. Turn builds on this: its 0
        // degrees belong to a hand above the control.
        hand.Object().SetLocalRotation(Turned(-45)); // the symbol itself points to the lower right
    }
    _ring.Object().SetActive(false);
    _arm.Object().SetActive(false);
}

void TutorialPointer::PointAt(Control& control) {
    // The controller calls this on every pass. Returning early for the same control keeps the fade
    // and the pulse from restarting.
    if (_control.Get() == &control) {
        return;
    }
    _control = control;
    // Forces Follow to lay out the ring and the hand anew, even if the new control has the same
    // bounds as the old one.
    _controlBounds = {};
    _seconds = 0;
    // The last sibling is drawn on top of the others.
    Object().SetSiblingIndex(Object().Parent()->Children().size() - 1);
}

// Null while the hand is hidden, so the controller doesn't count a press on a control that the
// hand isn't visibly pointing at.
Control* TutorialPointer::Target() const {
    return _arm.Object().IsSelfActive() ? _control.Get() : nullptr;
}

void TutorialPointer::OnUpdate(float deltaSeconds) {
    Control* control = _control.Get();
    const Interface& interface = Object().FindInParents<Canvas>()->Owner();
    const bool isSeen = control && control->CanBeUsed() && interface.IsReachable(*control) &&
                        control->Area().Contains(control->Area().ToScreen(control->Area().LocalBox().Middle()));
    _ring.Object().SetActive(isSeen);
    _arm.Object().SetActive(isSeen);
    if (!isSeen) {
        // Makes the hand fade in again when the control reappears.
        _seconds = 0;
        return;
    }
    _seconds += deltaSeconds;
    Follow(*control);
}

void TutorialPointer::Follow(const Control& control) {
    constexpr float FadeSeconds = 0.25f;
    constexpr float PulseSeconds = 1.6f;
    const Box bounds = BoxOf(control.Area(), control.Area().LocalBox(), Object().Get<Rectangle>());
    // Turn goes through everything on the canvas, so it runs only when the control moves or
    // changes size. Content that changes around a resting control doesn't move the hand.
    if (!(bounds == _controlBounds)) {
        _controlBounds = bounds;
        _ring.Area().placement = Placement::Middle(bounds.Expanded(RingDistance).Size(), bounds.Middle());
        Turn(bounds);
    }
    // Runs from 1 down to 0 at 0.8 seconds and back to 1 at 1.6, which takes the ring's opacity
    // from 0.9 to 0.3 and back once it has faded in.
    const float pulse = 0.5f + 0.5f * std::cos(_seconds / PulseSeconds * 2 * std::numbers::pi_v<float>);
    const float alpha = std::min(_seconds / FadeSeconds, 1.0f);
    _ring.Area().alpha = alpha * (0.3f + 0.6f * pulse);
    _arm.alpha = alpha;
}

/// Returns the bounds of everything that players read or press, with a weight for its importance.
std::vector<std::pair<Box, float>> TutorialPointer::VisibleContent() const {
    constexpr float ReadWeight = 5;
    constexpr float SmallPicture = 60; // images up to this size convey information, like text
    const Rectangle& root = Object().Get<Rectangle>();
    std::vector<std::pair<Box, float>> content;
    for (const Rectangle* shown : Object().FindInParents<Canvas>()->Shown()) {
        // The pointer's own ring and hand must not count as content that it covers.
        if (shown->Object().IsDescendantOf(Object())) {
            continue;
        }
        auto* text = dynamic_cast<Text*>(shown->graphic);
        const Box bounds = BoxOf(*shown, text ? text->BoundsOfText(shown->LocalBox()) : shown->LocalBox(), root);
        // The shorter side decides: a bar of 400 by 40 counts as small. Larger images count only
        // if they can be pressed.
        const bool isSmallPicture =
            dynamic_cast<const Image*>(shown->graphic) && std::min(bounds.Size().x, bounds.Size().y) < SmallPicture;
        if (isSmallPicture || (text && !text->Get().empty())) {
            content.emplace_back(bounds, ReadWeight);
        } else if (shown->isTouchable && shown->Object().Find<Control>()) {
            content.emplace_back(bounds, 1);
        }
    }
    return content;
}

/// Moves the hand to the side of the control where it covers least. If there is little room, the hand gets smaller.
void TutorialPointer::Turn(const Box& control) {
    struct Side {
        Vector2 away;
        float degrees; // rotation relative to a hand that is above the control
    };
    // On a tie the earlier candidate wins, so the order here is also an order of preference: left,
    // right, above, below.
    constexpr Side Sides[] = {{{-1, 0}, 90}, {{1, 0}, -90}, {{0, 1}, 0}, {{0, -1}, 180}};
    constexpr float Along[] = {0, -0.6f, 0.6f}; // positions along a side of the control, relative to half its length
    constexpr float Scales[] = {1, 0.7f};
    constexpr float OutsideWeight = 100;
    const Box& screen = Object().Get<Rectangle>().LocalBox();
    const std::vector<std::pair<Box, float>> content = VisibleContent();
    const Vector2 half = control.Size() * 0.5f;
    float leastHidden = std::numeric_limits<float>::infinity();
    const auto consider = [&](const Side& side, float along, float scale) {
        const float distance = RingDistance + Reach + scale * Length / 2;
        // The first term moves the hand off the control, the second along its side. For a control
        // of 200 by 100, a hand above it with 0.6 along sits 60 to the right of the middle and 50
        // plus the distance above it.
        const Vector2 middle =
            control.Middle() + Vector2{side.away.x * (half.x + distance) + side.away.y * along * half.x,
                                       side.away.y * (half.y + distance) + side.away.x * along * half.y};
        const Vector2 reach = (side.away.x != 0 ? Vector2{Length, Width} : Vector2{Width, Length}) * (scale / 2);
        const Box box{middle - reach, middle + reach};
        // Leaving the screen costs 20 times as much as covering text. The last term is at most
        // 0.6, so it only decides between nearly equal spots, in favour of the middle of a side.
        float hidden = (AreaOf(box) - AreaOf(box.Intersection(screen))) * OutsideWeight + std::abs(along);
        for (const auto& [bounds, weight] : content) {
            hidden += AreaOf(box.Intersection(bounds)) * weight;
        }
        // The best spot so far is applied at once, so the last improvement is what remains after
        // the loops.
        if (hidden < leastHidden) {
            leastHidden = hidden;
            _arm.placement.position = middle;
            _arm.Object().SetLocalRotation(Turned(side.degrees));
            _arm.Object().SetLocalScale({scale, scale, 1});
        }
    };
    for (const float scale : Scales) {
        for (const Side& side : Sides) {
            for (const float along : Along) {
                consider(side, along, scale);
            }
        }
        // The smaller hand is tried only if the best spot at full size costs 4000 or more, for
        // instance by covering 800 square units of text. It is then used only if it costs less
        // than that spot.
        constexpr float AcceptableCover = 4000;
        if (leastHidden < AcceptableCover) {
            break;
        }
    }
}

} // namespace menu

#pragma once

#include "platform/ui/Animators.h"

namespace menu {

/// A hand that points at a control from the side where it hides the least. It is on top of all windows but doesn't
/// block input, and is hidden while its control can't be pressed.
class TutorialPointer final : public platform::Component {
public:
    TutorialPointer();

    void PointAt(platform::Control& control);
    void Hide() { _control = {}; }
    /// Returns the control that the hand points at, or null while the hand is hidden.
    platform::Control* Target() const;

    void OnUpdate(float deltaSeconds) override;

private:
    void Follow(const platform::Control& control);
    std::vector<std::pair<platform::Box, float>> VisibleContent() const;
    void Turn(const platform::Box& control);

    platform::Handle<platform::Control> _control;
    platform::Box _controlBounds; // of the control, in UI units
    float _seconds = 0;           // since the hand appeared

    platform::Image& _ring =
        AddImage(*this, platform::Placement::Middle({}),
                 platform::Sprite::Line(platform::Style::Corner + RingDistance, 3), platform::Style::Premium);
    /// The arm, turned so that its lower end is at the control.
    platform::Rectangle& _arm = AddRectangle(*this, "Arm", platform::Placement::Middle({Width, Length}));
    platform::Rectangle& _moving = AddRectangle(_arm, "Moving", platform::Placement::Fill());

    static constexpr float RingDistance = 6;
    static constexpr float Width = 46;
    static constexpr float Length = 62;
    static constexpr float Reach = 10; // UI units that the hand moves back and forth
};

} // namespace menu

#pragma once

#include "platform/ui/Animators.h"

namespace menu {

/// Points at a control from beside it, where there is least to read. Lies above all windows and keeps no press from
/// them. While its control can't be pressed, it isn't seen.
class TutorialPointer final : public platform::Component {
public:
    TutorialPointer();

    void PointAt(platform::Control& control);
    void Hide() { _control = {}; }
    /// The control that the hand points at; null when the hand isn't seen.
    platform::Control* Target() const;

    void OnUpdate(float deltaSeconds) override;

private:
    void Follow(const platform::Control& control);
    std::vector<std::pair<platform::Box, float>> ThingsToSee() const;
    void Turn(const platform::Box& control);

    platform::Handle<platform::Control> _control;
    platform::Box _place; // of the control, in units of the screen
    float _seconds = 0;   // seen

    platform::Image& _ring =
        AddImage(*this, platform::Placement::Middle({}),
                 platform::Sprite::Line(platform::Style::Corner + RingDistance, 3), platform::Style::Premium);
    /// The arm, turned so that its lower end is at the control.
    platform::Rectangle& _arm = AddRectangle(*this, "Arm", platform::Placement::Middle({Width, Length}));
    platform::Rectangle& _moving = AddRectangle(_arm, "Moving", platform::Placement::Fill());

    static constexpr float RingDistance = 6;
    static constexpr float Width = 46;
    static constexpr float Length = 62;
    static constexpr float Reach = 10; // that it moves
};

} // namespace menu

#pragma once

#include "platform/drawing/Views.h"

// What is seen of the way to the round.

namespace battle::royale {

/// An airplane of open windows and doors, seen from inside and outside. Its object stands on the cabin's floor.
class AirplaneView final : public platform::Component {
public:
    static constexpr float WheelsBelow = 1.3f; // the floor

    AirplaneView();

    void OnUpdate(float deltaSeconds) override;
    /// Lies flat on the ground of a map, for the sun's own are only thrown by what is near that.
    void ThrowShadow(float ground);

    platform::SceneObject& cabin; // what a camera is attached to
    platform::SceneObject& eyes;

private:
    std::array<platform::SceneObject*, 2> _propellers{};
    platform::SceneObject& _shadow;
    float _degrees = 0;
};

/// Where the airplane waits. Its object is below that.
class AirportView final : public platform::Component {
public:
    AirportView();

    platform::SceneObject& walkingCamera; // from where one looks at the airplane, and the arena behind it
};

} // namespace battle::royale

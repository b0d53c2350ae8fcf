#pragma once

#include "battle/players/TeamStyles.h"
#include "platform/drawing/Views.h"

#include <span>

// What is seen of the way to the round.

namespace battle::royale {

/// An airplane of open windows and doors, seen from inside and outside. Its object stands on the cabin's floor.
class AirplaneView final : public platform::Component {
public:
    /// Makes the airplane with one passenger for each colour but the first.
    explicit AirplaneView(std::span<const TeamUiStyle> colors);

    /// Passengers stand at the doors until all are out.
    void ShowPassengers(bool areAboard) { _passengers.SetActive(areAboard); }
    /// Lies flat on the ground of a map, for the sun's own are only thrown by what is near that.
    void ThrowShadow(float ground);

    platform::SceneObject& cabin; // what a camera is attached to
    platform::SceneObject& eyes;

private:
    platform::SceneObject& _passengers;
    platform::SceneObject& _shadow;
};

} // namespace battle::royale

#pragma once

#include "battle/players/TeamStyles.h"
#include "platform/drawing/Views.h"

#include <span>

// The airplane from which players jump at the start of a round.

namespace battle::royale {

/// An airplane with open windows and doors, modelled both inside and outside. Its origin is on the cabin floor.
class AirplaneView final : public platform::Component {
public:
    /// Builds the airplane. The first colour is the local player's, so the passengers wear the others.
    explicit AirplaneView(std::span<const TeamUiStyle> colors);

    /// Shows or hides the passengers, who wait in the cabin until the players jump.
    void ShowPassengers(bool areVisible) { _passengers.SetActive(areVisible); }
    /// Shows a flat shadow on the ground of the map, because the sun only casts shadows of objects near the ground.
    void CastShadow(float ground);

    platform::SceneObject& cabin; // for attaching a camera
    platform::SceneObject& eyes;

private:
    platform::SceneObject& _passengers;
    platform::SceneObject& _shadow;
};

} // namespace battle::royale

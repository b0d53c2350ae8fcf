#pragma once

#include "game/scenes/GameSceneConfigData.h"

#include <array>

// The straight course of an airplane across a map, in metres, seconds and degrees.

namespace match {

enum class EAirplaneState { Begin, Approach, Drop, Takeoff, Dead };
BOOST_DESCRIBE_ENUM(EAirplaneState, Begin, Approach, Drop, Takeoff, Dead)

/// The flight over one map. Stored in the category "Flights", under the map's name.
struct AirplaneSettings {
    static constexpr const char* ConfigKindFolder = "Flights";

    float ApproachTime = 5; // seconds; the departure takes just as long
    float DropTime = 25;
    core::Vector3 Center; // centre of the drop zone; its height is ignored
    float Height = 0;
    float Approach = 0; // metres from the start of the flight to the drop zone
    float DropZone = 0; // radius of the drop zone, in metres
    float SelectionRadius = 100;
    float RandomRange = 30;
    // Players who jump after the drop zone start this many metres further back, opposite to their view direction.
    float LateDrop = 400;
    core::Vector3 Room;           // size of the map: half its width, its full height, half its length
    game::SpawnPointInfo Airport; // where the airplane is first seen in the air, and its direction there
};
BOOST_DESCRIBE_STRUCT(AirplaneSettings, (),
                      (ApproachTime, DropTime, Center, Height, Approach, DropZone, SelectionRadius, RandomRange,
                       LateDrop, Room, Airport))

/// One part of the flight.
struct AirplaneLeg {
    EAirplaneState Id = EAirplaneState::Begin;
    core::Vector3 Position; // at the start of the leg
    core::Vector3 Orientation;
    float Speed = 0;
    float Time = 0; // seconds from the start of the flight to the end of the leg
};

/// Calculates the airplane's course. It enters at `startAngle` degrees (0 is +x, 90 is +z) on a circle around the
/// zone's centre and leaves on the opposite side, turned by -`RandomRange` to `RandomRange` degrees as `offsetAngle`
/// goes from 0 to twice that range; larger offsets start over. A leg without a duration has speed 0 and ends
/// immediately.
std::array<AirplaneLeg, 5> CalculateStates(const AirplaneSettings& settings, float startAngle, float offsetAngle);

} // namespace match

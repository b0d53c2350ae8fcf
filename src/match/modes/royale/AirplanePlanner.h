#pragma once

#include "game/scenes/GameSceneConfigData.h"

#include <array>

// How an airplane crosses a map in a straight line. Metres, seconds and degrees.

namespace match {

enum class EAirplaneState { Begin, Approach, Drop, Takeoff, Dead };
BOOST_DESCRIBE_ENUM(EAirplaneState, Begin, Approach, Drop, Takeoff, Dead)

/// The record of the map's name in the category "Flights".
struct AirplaneSettings {
    static constexpr const char* ConfigKindFolder = "Flights";

    float ApproachTime = 5; // also of the way off
    float DropTime = 25;
    core::Vector3 Center; // of the drop zone; its height doesn't count
    float Height = 0;
    float Approach = 0; // how long that way is
    float DropZone = 0; // its radius
    float SelectionRadius = 100;
    float RandomRange = 30;
    float LateDrop = 400;         // so far behind the airplane appears who jumps when it has left the zone
    core::Vector3 Room;           // of the map: half its width, up to its lid, half its length
    game::SpawnPointInfo Airport; // where one sees it first, in the air, and which way it flies there
};
BOOST_DESCRIBE_STRUCT(AirplaneSettings, (),
                      (ApproachTime, DropTime, Center, Height, Approach, DropZone, SelectionRadius, RandomRange,
                       LateDrop, Room, Airport))

/// One part of the flight.
struct AirplaneLeg {
    EAirplaneState Id = EAirplaneState::Begin;
    core::Vector3 Position; // where it begins
    core::Vector3 Orientation;
    float Speed = 0;
    float Time = 0; // at which it ends, since the flight began
};

/// The way of the airplane: in at an angle of a circle around the zone's center, and out at the other side, turned by
/// what the offset leaves of the random range. A leg without time has no speed either, and is over at once.
std::array<AirplaneLeg, 5> CalculateStates(const AirplaneSettings& settings, float startAngle, float offsetAngle);

} // namespace match

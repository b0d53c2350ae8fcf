#pragma once

#include "app/handling/Range.h"

namespace app {

/// Prints whether shots land where the player aims, and whether reloading works in the middle of a fight.
void PrintShooting(Range& range);
/// Prints whether the player moves as the keys say: during quick steps, at low walls and edges, and when jumps and
/// sprints coincide with something else.
void PrintMoving(Range& range);

/// Plays matches in third person, and prints how often the camera and the crosshair jump.
void PrintThirdPersonView(int32_t framesPerSecond);
/// Prints how long people take to turn to an enemy and hit, with mouse, gamepad and touch.
void PrintDevices(Range& range);

/// Plays battle royales, and prints whether the player finds and gets the loot.
void PrintRoyales(int32_t count);
/// Prints how well the player's screen and the server agree on movement and shots.
void PrintNetwork(Range& range);
/// Plays with all keys, and prints how often the server misses, invents or delays an action.
void PrintCommands(int32_t framesPerSecond, double pingSeconds);
/// Plays fights between four people on a server, and prints how many of the hits on their own screens count.
void PrintFights(int32_t framesPerSecond, double pingSeconds);
/// Plays duels between two equally good people, one with a slow connection.
void PrintDuels(int32_t count);
/// Prints how often a modified client kills from behind cover, and how many hits of honest players count while they
/// shoot round corners.
void PrintCover(int32_t count, int32_t framesPerSecond, double pingSeconds);

} // namespace app

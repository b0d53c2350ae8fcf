#pragma once

#include "platform/scene/SceneObject.h"

namespace platform {

enum class Treasure { Coins, BronzeKey, SilverKey, GoldKey, Crown };

/// What one earns and wins, as toys. A key looks along its object as weapons do; all else stands upright.
void BuildTreasure(SceneObject& object, Treasure kind);

} // namespace platform

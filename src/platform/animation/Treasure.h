#pragma once

#include "platform/scene/SceneObject.h"

namespace platform {

enum class Treasure { Coins, BronzeKey, SilverKey, GoldKey, Crown };

/// Builds a toy-like model of a reward. A key points forwards, like a weapon; everything else stands upright.
void BuildTreasure(SceneObject& object, Treasure kind);

} // namespace platform

#pragma once

#include "core/runtime/Event.h"

namespace physics {

/// Drives all physics worlds in the program. Both events carry the game time in seconds since the program's start.
class IUpdateProvider {
public:
    virtual ~IUpdateProvider() = default;
    core::Event<double> OnUpdate;      // once per frame
    core::Event<double> OnFixedUpdate; // once per fixed step, before the frame's update
};

} // namespace physics

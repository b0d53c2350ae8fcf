#pragma once

#include "platform/scene/Guard.h"
#include "platform/ui/PointerTarget.h"

namespace platform {

/// Calls a function of a control. Logs any error with the control's name, and doesn't pass it on.
template <class F>
void Dispatch(const PointerTarget& target, F&& call) {
    RunGuarded([&] { return "The control '" + target.Object().Name() + "'"; }, call);
}

} // namespace platform

#pragma once

#include "platform/scene/Guard.h"
#include "platform/ui/PointerTarget.h"

namespace platform {

/// Calls a function of a control. Errors are logged with the control's name, not rethrown.
template <class F>
void Dispatch(const PointerTarget& target, F&& call) {
    RunGuarded([&] { return "The control '" + target.Object().Name() + "'"; }, call);
}

} // namespace platform

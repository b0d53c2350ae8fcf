#pragma once

#include "platform/scene/Guard.h"
#include "platform/ui/PointerTarget.h"

namespace platform {

/// Calls a control; its error is logged under its name and stops nobody else.
template <class F>
void Dispatch(const PointerTarget& target, F&& call) {
    RunGuarded([&] { return "The control '" + target.Object().Name() + "'"; }, call);
}

} // namespace platform

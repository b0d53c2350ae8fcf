#pragma once

#include "core/container/List.h"
#include "core/text/TypeName.h"
#include "platform/scene/Guard.h"

namespace battle {

/// Calls each of those who only show the match. One that fails is logged, and the others hear of it all the same.
template <class T, class F>
void TellEach(const core::List<T>& listeners, const F& call) {
    for (size_t i = 0; i < listeners.Count(); ++i) { // a listener may end them all
        platform::RunGuarded([] { return core::TypeName<T>(); }, [&] { call(listeners[i]); });
    }
}

} // namespace battle

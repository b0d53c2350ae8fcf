#pragma once

#include "core/runtime/Routine.h"

#include <boost/describe.hpp>

namespace core {

/// How a change goes its way: In starts slowly, Out ends slowly.
enum class Ease {
    Linear,
    InSine,
    OutSine,
    InOutSine,
    InQuad,
    OutQuad,
    InOutQuad,
    InCubic,
    OutCubic,
    InOutCubic,
    InBack, // begins a little backwards
    OutBack,
    InOutBack,
    InElastic,
    OutElastic, // swings about its end
    OutBounce,
    Flash, // there and back
};
BOOST_DESCRIBE_ENUM(Ease, Linear, InSine, OutSine, InOutSine, InQuad, OutQuad, InOutQuad, InCubic, OutCubic, InOutCubic,
                    InBack, OutBack, InOutBack, InElastic, OutElastic, OutBounce, Flash)

/// The part of the change that is done when this part of its time is over, both from 0 to 1.
float Eased(Ease ease, float part);

/// Changes something over time: shows the eased part each frame, first 0 and at last exactly 1 (0 with Flash).
/// As it is a routine, what follows, repeats or goes together is written down in that order:
///     core::Routine Flash(Image& image) {
///         co_await core::Tween(0.3f, core::Ease::OutSine, [&](float part) { image.color.a = part; });
///         co_await core::Seconds(0.1f);
///         co_await core::Tween(0.5f, core::Ease::InSine, [&](float part) { image.color.a = 1 - part; });
///     }
template <class F>
Routine Tween(float seconds, Ease ease, F show) {
    for (float passed = 0; passed < seconds; passed += co_await NextFrame()) {
        show(Eased(ease, passed / seconds));
    }
    show(Eased(ease, 1));
}

} // namespace core

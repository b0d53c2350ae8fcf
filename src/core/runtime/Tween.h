#pragma once

#include "core/runtime/Routine.h"

#include <boost/describe.hpp>

namespace core {

/// The curve of an animated change over time. In starts slowly, Out ends slowly, Back overshoots.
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
    InBack, // first moves back a little
    OutBack,
    InOutBack,
    InElastic,
    OutElastic, // oscillates around the final value
    OutBounce,
    Flash, // goes to the end and back to the start
};
BOOST_DESCRIBE_ENUM(Ease, Linear, InSine, OutSine, InOutSine, InQuad, OutQuad, InOutQuad, InCubic, OutCubic, InOutCubic,
                    InBack, OutBack, InOutBack, InElastic, OutElastic, OutBounce, Flash)

/// Returns how much of the change is complete after this fraction of its duration: 0 at the start and 1 at the end, or
/// 0 again with Flash. Some eases leave this range in between.
float Eased(Ease ease, float fraction);

/// Animates a value: calls `show` with the eased progress every frame, from 0 to exactly 1 (with Flash, back to 0).
/// Await several in a routine to play them one after the other:
///     core::Routine Flash(Image& image) {
///         co_await core::Tween(0.3f, core::Ease::OutSine, [&](float alpha) { image.color.a = alpha; });
///         co_await core::Seconds(0.1f);
///         co_await core::Tween(0.5f, core::Ease::InSine, [&](float alpha) { image.color.a = 1 - alpha; });
///     }
template <class F>
Routine Tween(float seconds, Ease ease, F show) {
    for (float passed = 0; passed < seconds; passed += co_await NextFrame()) {
        show(Eased(ease, passed / seconds));
    }
    show(Eased(ease, 1));
}

} // namespace core

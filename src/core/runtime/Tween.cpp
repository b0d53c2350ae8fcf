/*
 * Turns the elapsed fraction of an animation into its eased progress, without storing anything
 * between calls. Eased answers both ends itself and otherwise picks a formula. A curve's Out
 * variant is its In form turned around as 1 - f(1 - t), and InOut joins one half of each.
 */
#include "core/runtime/Tween.h"

#include <cmath>
#include <numbers>

namespace core {

namespace {

constexpr float Pi = std::numbers::pi_v<float>;
constexpr float Overshoot = 1.70158f; // overshoots by 10%

float Back(float t) {
    return t * t * ((Overshoot + 1) * t - Overshoot);
}

float Elastic(float t) {
    constexpr float Period = 0.3f;
    // The Period / 4 shift puts the sine at -1 when t = 1, so the curve ends at 1. At t = 0 it is
    // only close to 0.
    return -std::exp2(10 * (t - 1)) * std::sin((t - 1 - Period / 4) * 2 * Pi / Period);
}

/// A fall and three bounces, each lower than the one before.
float Bounce(float t) {
    // 7.5625 is 2.75 squared, so neighbouring arcs meet at 1: at t = 2 / 2.75 the second gives
    // 0.25 + 0.75.
    const auto arc = [t](float middle, float floor) { return 7.5625f * (t - middle) * (t - middle) + floor; };
    return t < 1 / 2.75f      ? arc(0, 0)
           : t < 2 / 2.75f    ? arc(1.5f / 2.75f, 0.75f)
           : t < 2.5f / 2.75f ? arc(2.25f / 2.75f, 0.9375f)
                              : arc(2.625f / 2.75f, 0.984375f);
}

/// Plays the curve forwards to the middle, then mirrored to the end.
template <class F>
float InOut(float t, const F& in) {
    return t < 0.5f ? in(2 * t) / 2 : 1 - in(2 - 2 * t) / 2;
}

} // namespace

float Eased(Ease ease, float t) {
    // Gives exact end values whatever the curves round to; Tween relies on this for its last call.
    if (t <= 0 || t >= 1) {
        return t <= 0 || ease == Ease::Flash ? 0 : 1;
    }
    const auto sine = [](float x) { return 1 - std::cos(x * Pi / 2); };
    const auto quad = [](float x) { return x * x; };
    const auto cubic = [](float x) { return x * x * x; };
    switch (ease) {
    case Ease::Linear:
        return t;
    case Ease::InSine:
        return sine(t);
    case Ease::OutSine:
        return 1 - sine(1 - t);
    case Ease::InOutSine:
        return InOut(t, sine);
    case Ease::InQuad:
        return quad(t);
    case Ease::OutQuad:
        return 1 - quad(1 - t);
    case Ease::InOutQuad:
        return InOut(t, quad);
    case Ease::InCubic:
        return cubic(t);
    case Ease::OutCubic:
        return 1 - cubic(1 - t);
    case Ease::InOutCubic:
        return InOut(t, cubic);
    case Ease::InBack:
        return Back(t);
    case Ease::OutBack:
        return 1 - Back(1 - t);
    case Ease::InOutBack:
        return InOut(t, Back);
    case Ease::InElastic:
        return Elastic(t);
    case Ease::OutElastic:
        return 1 - Elastic(1 - t);
    case Ease::OutBounce:
        return Bounce(t);
    case Ease::Flash:
        return 1 - std::abs(2 * t - 1);
    }
    return t;
}

} // namespace core

/*
 * Animates bars, numbers and images by writing their scale, colour, fill, text or layout as time
 * passes. A typical animator builds a coroutine of tweens and waits, and hands it to its own
 * scheduler, which OnUpdate advances. Play replaces whatever is running, while PlayAlongside adds
 * to it. Disabling such an animator takes it to its end state, so nothing stays frozen halfway.
 * The blinking image and the tooltip arrow have no scheduler and derive their state from the time
 * within a repeating cycle.
 */
#include "platform/ui/Animators.h"

#include "core/text/Format.h"

#include <cmath>
#include <numbers>

namespace platform {

using core::Ease;
using core::Eased;
using core::Seconds;
using core::Tween;

namespace {

void SetScale(SceneObject& object, float scale) {
    object.SetLocalScale({scale, scale, 1});
}

/// Returns the position, from -1 to 1, of something that swings back and forth once and comes to rest. `part` is the
/// elapsed fraction of the swing.
float SwingAt(float part) {
    // The factor 1 - part damps the sine: a quarter gives 0.75, three quarters give -0.25, and the
    // end gives 0.
    return std::sin(part * 2 * std::numbers::pi_v<float>) * (1 - part);
}

// The strength is added to the scale, not multiplied: scale 2 and strength 0.1 reach 2.075 after a
// quarter. The lambda copies the handle, so the reference only has to last for this call.
core::Routine Punch(const Handle<SceneObject>& object, float scale, float strength, float seconds) {
    return Tween(seconds, Ease::Linear, [=](float part) {
        if (object) {
            SetScale(*object, scale + strength * SwingAt(part));
        }
    });
}

} // namespace

// Lets the routine run on instead of dropping it, because its last writes bring the object to
// rest. Eight calls cover the longest routine here, Grow with a delay and two bounces, which has
// four steps.
void AAnimator::Finish() {
    constexpr float Long = 3600;
    constexpr int MaxSteps = 8; // a routine can have several steps, and each needs a call of its own
    for (int step = 0; step < MaxSteps; ++step) {
        _scheduler.Advance(Long);
    }
    Stop();
}

void ProgressImage::SetProgress(float value) {
    Stop();
    Show(value);
    _end = value;
}

// After SetProgress(1), Animate(0.5) followed by Animate(0.2) plays 1 to 0.5, then 0.5 to 0.2. An
// early second call therefore jumps to 0.5 first.
void ProgressImage::Animate(float endValue, float duration, Ease ease) {
    const float from = std::exchange(_end, endValue);
    Play(Change(from, endValue, duration, ease));
}

core::Routine ProgressImage::Change(float from, float to, float duration, Ease ease) {
    co_await Tween(duration, ease, [=, this](float part) { Show(std::lerp(from, to, part)); });
}

// Keeps the raw value for Progress, but clamps the drawn share. The parent's width is read only
// here, so resizing the parent needs another call to update the minimal width.
void ProgressImage::Show(float value) {
    constexpr float MinAlpha = 0.001f;
    _value = value;
    Rectangle& area = Object().Get<Rectangle>();
    area.alpha = std::abs(value) < MinAlpha ? 0 : 1;
    const SceneObject* parent = Object().Parent();
    const float whole = parent ? parent->Get<Rectangle>().Size().x : 0;
    const float share = std::clamp(value, 0.0f, 1.0f);
    const bool isLeft = edge == Edge::Left;
    area.placement.anchorMin.x = isLeft ? 0 : 1 - share;
    area.placement.anchorMax.x = isLeft ? share : 1;
    area.placement.pivot.x = isLeft ? 0 : 1;
    area.placement.position.x = 0;
    // Adds what the anchored part lacks to the minimal width. With a parent of 200 and a minimum
    // of 90, a share of 0.25 adds 90 - 50 = 40, and a share of 0.6 adds nothing.
    area.placement.size.x = whole > 0 ? std::max(0.0f, std::min(minimalWidth, whole) - share * whole) : 0;
}

void SlicedBarAnimator::Set(float value) {
    _heal.SetProgress(0);
    _damage.SetProgress(0);
    _main.SetProgress(value);
}

// From 0.4 to 0.7, the heal part jumps to 0.7 and the main part grows towards it. From 0.7 to 0.4,
// the damage part stays at 0.7 while the main part shrinks. Equal values take the damage branch.
void SlicedBarAnimator::Animate(float value, float lastValue) {
    Set(lastValue);
    if (value > lastValue) {
        _heal.SetProgress(value);
        _main.Animate(value, settings.healDuration, settings.ease);
    } else {
        _damage.SetProgress(lastValue);
        _main.Animate(value, settings.damageDuration, settings.ease);
        Play(FadeDamage());
    }
}

SlicedBarAnimator& AddSlicedBar(Parent parent, const Placement& placement, const Color& color) {
    constexpr float MinWidth = 8;
    constexpr float Radius = 4;
    Rectangle& track = AddRectangle(parent, "Bar", placement);
    track.Object().Add<Plate>(Style::Sunken, Style::Track).corner = Radius;
    const auto addPart = [&](const Color& ink) -> ProgressImage& {
        return AddImage(track, Placement::Fill(), Sprite::Round(Radius), ink).Object().Add<ProgressImage>(MinWidth);
    };
    ProgressImage& heal = addPart(Style::Lighter(color, 0.6f));
    ProgressImage& damage = addPart(Style::Bad);
    ProgressImage& main = addPart(color);
    // Comes last because the constructor calls Set(1), which already uses all three parts.
    return track.Object().Add<SlicedBarAnimator>(heal, damage, main);
}

core::Routine SlicedBarAnimator::FadeDamage() {
    Image& image = _damage.Object().Get<Image>();
    // An earlier fade has left the tint transparent, so it is restored first. The wait then lasts
    // as long as the main part takes to shrink.
    image.tint = settings.damageColor;
    co_await Seconds(settings.damageDuration);
    co_await Tween(settings.damageFadeDuration, settings.ease,
                   [&](float part) { image.tint = Style::Faded(settings.damageColor, 1 - part); });
}

void BarAnimator::Animate(float value, float lastValue) {
    const bool isHeal = value > lastValue;
    Play(Change(lastValue, value, isHeal ? heal : damage, isHeal));
}

// Takes the settings by value, so changing them affects only the next animation. The bar grows
// only for large changes: by default, 0.5 to 0.53 keeps its scale, while 0.5 to 0.6 peaks at 1.15.
core::Routine BarAnimator::Change(float start, float end, Settings settings, bool isHeal) {
    const float half = settings.duration / 2;
    const float growth = std::abs(end - start) < settings.scaleMinHealthDelta ? 0 : settings.endScale - 1;
    const Color brightest = isHeal ? settings.endColor : settings.startColor;
    co_await Tween(half, Ease::Linear, [&](float part) {
        const float filled = Eased(settings.fillEase, part);
        _bar.fill.amount = _shine.fill.amount = std::lerp(start, end, filled);
        _shine.tint = Mix(settings.startColor, brightest, filled);
        SetScale(Object(), 1 + growth * Eased(settings.scaleEase, part));
    });
    // The fill is already at its end value; this half only fades the shine and returns the scale
    // to 1.
    co_await Tween(half, Ease::Linear, [&](float part) {
        _shine.tint = Style::Faded(brightest, 1 - Eased(settings.fillEase, part));
        SetScale(Object(), 1 + growth * (1 - Eased(settings.scaleEase, part)));
    });
}

void ChangeText::Add(float change) {
    if (change == 0) {
        return;
    }
    // A change of direction starts a new sum: +3 and +2 show 5, and a following -4 shows 4 with a
    // minus. Only the text is rounded, so fractions still add up in the total.
    if (change * _total < 0) {
        _total = 0;
    }
    _total += change;
    Text& text = Object().Get<Text>();
    text.Set(Plain((change > 0 ? "+ " : "- ") + std::to_string(std::lrint(std::abs(_total)))));
    text.Area().alpha = 1;
    // Restarts the one-second wait, which is also the time in which another change can join the
    // sum.
    Play(HideLater());
}

core::Routine ChangeText::HideLater() {
    co_await Seconds(1);
    Forget();
}

void ChangeText::Forget() {
    Object().Get<Text>().Area().alpha = 0;
    _total = 0;
}

// Only the total is capped: 1000 is shown as 999+, but 999 in full.
void TextAnimator::SetAmount(int amount, int totalAmount) {
    constexpr int MaxTotalShown = 999;
    Object().Get<Text>().Set(
        Plain(core::Format("{0}/{1}", amount, totalAmount > MaxTotalShown ? "999+" : std::to_string(totalAmount))));
}

core::Routine TextAnimator::Flash() {
    const float half = settings.duration / 2;
    const auto show = [this](float part) {
        Object().Get<Text>().color = Mix(settings.startColor, settings.endColor, part);
        SetScale(Object(), std::lerp(1.0f, settings.endScale, part));
    };
    co_await Tween(half, settings.ease, show);
    // Runs the same function backwards, which ends at the start colour and scale 1.
    co_await Tween(half, settings.ease, [=](float part) { show(1 - part); });
}

core::Routine TextAnimator::Count(int from, int amount, float seconds) {
    Text& text = Object().Get<Text>();
    co_await Tween(seconds, Ease::Linear, [&](float part) {
        // Rounding up makes a count from 0 show 1 almost at once, and a count down reach its last
        // number only at the end.
        text.Set(Plain(std::lrint(std::ceil(from + static_cast<double>(amount - from) * part))));
    });
    text.Set(Plain(amount));
}

core::Routine ScaleUpAnimator::Grow(Handle<SceneObject> target, bool bounces) {
    // Happens before the delay, or the object would be visible at its old size while waiting.
    SetScale(*target, 0);
    if (startDelay > 0) {
        co_await Seconds(startDelay);
    }
    // Captures by reference, because g++ would release a copy of the handle twice.
    co_await Tween(scaleDuration, scaleEase, [&](float part) {
        // The target can disappear while the routine runs, so each step checks the handle again.
        if (target) {
            SetScale(*target, finalScale * part);
        }
    });
    if (bounces) {
        co_await Punch(target, finalScale, punch, bounceDuration);
        co_await Punch(target, finalScale, punch * secondPunchRate, bounceDuration);
    }
}

core::Routine ImageFlashAnimator::Flash() {
    Image& image = Object().Get<Image>();
    // Fading in from the flash colour itself avoids passing through the transparent black that
    // OnCreated sets.
    const Color clear = Style::Faded(settings.color, 0);
    co_await Tween(settings.colorTime, Ease::OutSine,
                   [&](float part) { image.tint = Mix(clear, settings.color, part); });
    co_await Seconds(settings.waitTime);
    // The image rests at endColor, so that colour must be transparent for the image to disappear.
    co_await Tween(settings.fadeTime, Ease::InSine,
                   [&](float part) { image.tint = Mix(settings.color, settings.endColor, part); });
}

void BlinkingImageAnimator::OnUpdate(float deltaSeconds) {
    // These are the end times of the phases, by default 0.22, 0.52 and 1.52 in a cycle of 1.74.
    // The swing in scale takes place in the second phase, at full colour.
    const float growing = colorChangeTime;
    const float staying = growing + scaleTime;
    const float fading = staying + colorStayTime;
    // The remainder carries over: 1.7 plus 0.1 continues at 0.06. The cycle must be longer than 0,
    // since fmod by 0 gives NaN.
    _time = std::fmod(_time + deltaSeconds, fading + colorChangeTime);
    if (_time < growing) {
        Show(Eased(Ease::OutSine, _time / colorChangeTime), 0);
    } else if (_time < fading) {
        Show(1, _time < staying ? SwingAt((_time - growing) / scaleTime) : 0);
    } else {
        Show(1 - Eased(Ease::OutSine, (_time - fading) / colorChangeTime), 0);
    }
}

void BlinkingImageAnimator::Show(float blink, float growth) {
    Object().Get<Image>().tint = Mix(startColor, endColor, blink);
    // Overwrites the scale, so the image's resting scale is 1.
    SetScale(Object(), 1 + punch * growth);
}

/// Moves the scene object instead of changing the placement of its rectangle. The interface adds the object's position
/// to that placement.
void TooltipArrowAnimator::OnUpdate(float deltaSeconds) {
    _time = std::fmod(_time + deltaSeconds, forwardTime + backTime);
    // Starts slowly and is fastest at the turning point, then slows down on the way back to rest.
    const float progress = _time < forwardTime ? Eased(Ease::InSine, _time / forwardTime)
                                               : 1 - Eased(Ease::OutSine, (_time - forwardTime) / backTime);
    // Sets the offset from zero each time, so frames don't accumulate drift. By default, y goes
    // from 0 to -10 and back.
    Object().SetLocalPosition(isHorizontal ? core::Vector3(-distance * progress, 0, 0)
                                           : core::Vector3(0, -distance * progress, 0));
}

} // namespace platform

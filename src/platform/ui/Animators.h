#pragma once

#include "core/runtime/Scheduler.h"
#include "core/runtime/Tween.h"
#include "platform/ui/Build.h"

// Animations for the numbers, bars and images of a view. Times are in seconds.

namespace platform {

/// Plays animations while its object is active.
class AAnimator : public Component {
public:
    void OnUpdate(float deltaSeconds) override { _scheduler.Advance(deltaSeconds); }
    void OnDisabled() override { _playing.End(); }

protected:
    void Stop() { _playing.End(); }
    /// Jumps to the end of the current animation, so that the object is at rest when it is shown again.
    void Finish();
    /// Plays an animation instead of the current one.
    void Play(core::Routine routine) {
        Stop();
        PlayAlongside(std::move(routine));
    }
    void PlayAlongside(core::Routine routine) { _scheduler.Start(_playing, std::move(routine)); }

private:
    core::Scheduler _scheduler;
    core::Lifetime _playing;
};

/// A bar whose length shows its progress. Above 0, it is always long enough to be seen.
class ProgressImage final : public AAnimator {
public:
    enum class Edge { Left, Right };

    explicit ProgressImage(float minimalWidth = 90, Edge edge = Edge::Left) : minimalWidth(minimalWidth), edge(edge) {}

    /// Shows a value from 0 to 1 immediately, and stops the current animation. The bar is hidden at 0.
    void SetProgress(float value);
    void OnDisabled() override { SetProgress(_end); }
    float Progress() const { return _value; }
    /// Moves the bar to a new value. Starts from the value that was last set or animated to, even if the bar hasn't
    /// reached it yet.
    void Animate(float endValue, float duration, core::Ease ease = core::Ease::InSine);

    float minimalWidth;
    Edge edge; // side of the parent at which the bar starts

private:
    core::Routine Change(float from, float to, float duration, core::Ease ease);
    void Show(float value);

    float _value = 0;
    float _end = 0;
};

/// A bar for health and similar values. A loss stays visible for a moment. A gain is marked at once, before the bar
/// grows to its new length.
class SlicedBarAnimator : public AAnimator {
public:
    struct Settings {
        float healDuration = 0.25f;
        float damageDuration = 0.25f;
        float damageFadeDuration = 0.11f;
        Color damageColor = Style::Bad;
        core::Ease ease = core::Ease::InSine;
    };

    /// The bar is full at the start.
    SlicedBarAnimator(ProgressImage& heal, ProgressImage& damage, ProgressImage& main)
        : _heal(heal), _damage(damage), _main(main) {
        Set(1);
    }

    void OnDisabled() override { Finish(); }

    void Set(float value);
    void Animate(float value, float lastValue);

    Settings settings;

private:
    core::Routine FadeDamage();

    ProgressImage& _heal;
    ProgressImage& _damage;
    ProgressImage& _main;
};

/// Adds a bar in this colour.
SlicedBarAnimator& AddSlicedBar(Parent parent, const Placement& placement, const Color& color);

/// A bar that lights up while it changes, and grows if the change is large.
class BarAnimator final : public AAnimator {
public:
    struct Settings {
        float duration = 0.4f;
        Color startColor{1, 1, 1, 1};
        Color endColor{1, 1, 0, 1};
        float endScale = 1.15f;
        float scaleMinHealthDelta = 0.05f;
        core::Ease scaleEase = core::Ease::InSine;
        core::Ease fillEase = core::Ease::InSine;
    };

    /// `shine` must cover the bar. Both show their value through their fill amounts.
    BarAnimator(Image& bar, Image& shine) : _bar(bar), _shine(shine) { shine.fill.amount = 0; }

    void OnDisabled() override { Finish(); }

    void Animate(float value, float lastValue);

    Settings heal;
    Settings damage;

private:
    core::Routine Change(float start, float end, Settings settings, bool isHeal);

    Image& _bar;
    Image& _shine;
};

/// Shows by how much a value has changed. Changes in the same direction add up if they come in quick succession.
class ChangeText final : public AAnimator {
public:
    ChangeText() { Object().Get<Text>().Area().alpha = 0; }

    void OnDisabled() override { Finish(); }
    void Add(float change);

private:
    core::Routine HideLater();
    void Forget();

    float _total = 0;
};

/// Makes a number flash, or count from one amount to another.
class TextAnimator final : public AAnimator {
public:
    struct Settings {
        float duration = 0.4f;
        Color startColor = Style::TextColor;
        Color endColor = Style::Good;
        float endScale = 1.15f;
        core::Ease ease = core::Ease::InSine;
    };

    void OnDisabled() override { Finish(); }
    void Animate() { Play(Flash()); }
    void SetAmount(int amount, int totalAmount);
    /// Counts from one amount to the other within this time.
    void CountTo(int amount, float seconds, int from = 0) { Play(Count(from, amount, seconds)); }

    Settings settings;

private:
    core::Routine Flash();
    core::Routine Count(int from, int amount, float seconds);
};

/// Scales objects up from nothing. Several can grow at the same time.
class ScaleUpAnimator final : public AAnimator {
public:
    void OnDisabled() override { Finish(); }
    void Run(SceneObject& target) { PlayAlongside(Grow(target, false)); }
    /// Scales the object up like Run, and lets it bounce a little at the end.
    void RunWithBounce(SceneObject& target) { PlayAlongside(Grow(target, true)); }
    float GetTotalDuration() const { return startDelay + scaleDuration + 2 * bounceDuration; }

    float startDelay = 0;
    float finalScale = 1;
    float scaleDuration = 0.4f;
    core::Ease scaleEase = core::Ease::InSine;
    float punch = 0.1f;
    float bounceDuration = 0.25f;
    float secondPunchRate = 0.6f;

private:
    core::Routine Grow(Handle<SceneObject> target, bool bounces);
};

/// Makes its image flash once. The image is invisible before and after that.
class ImageFlashAnimator final : public AAnimator {
public:
    struct AnimationSettings {
        Color color{1, 1, 1, 1};
        Color endColor{1, 1, 1, 0};
        float colorTime = 0.35f;
        float waitTime = 0.15f;
        float fadeTime = 0.55f;
        float MainTime() const { return colorTime + waitTime; }
    };

    void OnCreated() override { Object().Get<Image>().tint = Color{0, 0, 0, 0}; }
    void OnDisabled() override { Finish(); }
    void Run() { Play(Flash()); }

    AnimationSettings settings;

private:
    core::Routine Flash();
};

/// Makes its image blink for as long as it is visible, to attract attention.
class BlinkingImageAnimator final : public Component {
public:
    void OnEnabled() override { _time = 0; }
    void OnDisabled() override { Show(0, 0); }
    void OnUpdate(float deltaSeconds) override;

    Color startColor{1, 1, 1, 1};
    Color endColor = Style::Bad;
    float colorChangeTime = 0.22f;
    float colorStayTime = 1;
    float punch = 0.1f;
    float scaleTime = 0.3f;

private:
    void Show(float blink, float growth);

    float _time = 0; // within the current cycle
};

/// Moves an arrow back and forth, to point at something.
class TooltipArrowAnimator final : public Component {
public:
    void OnEnabled() override { _time = 0; }
    void OnUpdate(float deltaSeconds) override;

    float forwardTime = 0.4f;
    float backTime = 0.4f;
    float distance = 10;
    bool isHorizontal = false;

private:
    float _time = 0; // within the current cycle
};

} // namespace platform

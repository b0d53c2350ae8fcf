#pragma once

#include "battle/hud/Widgets.h"
#include "core/runtime/Scheduler.h"

#include <functional>

namespace battle {

/// Fades the whole screen to black and back. Durations are in seconds. A new fade continues from the current darkness
/// and replaces the previous one, whose callback is never called.
class IFullscreenFade {
public:
    virtual ~IFullscreenFade() = default;
    virtual void FadeToDark(float duration, std::function<void()> onComplete = {}) = 0;
    virtual void FadeToLight(float duration, std::function<void()> onComplete = {}) = 0;
};

class FullscreenFadePanelView final : public shell::APanelView {
public:
    using APanelView::APanelView;

    Image& dark = AddImage(panel, Placement::Fill(), Sprite::Plain(), Color{0, 0, 0, 1});
};

class FullscreenFadePanelPresenter final
    : public core::Extends<shell::APanelPresenter<FullscreenFadePanelView>, IFullscreenFade, core::IDisposable> {
public:
    FullscreenFadePanelPresenter(shell::CanvasProvider& canvas, core::Scheduler& scheduler)
        : Extends(canvas), _scheduler(scheduler) {
        view->panel.alpha = 0;
    }

    void FadeToDark(float duration, std::function<void()> onComplete) override {
        Begin(1, duration, std::move(onComplete));
    }
    void FadeToLight(float duration, std::function<void()> onComplete) override {
        Begin(0, duration, std::move(onComplete));
    }
    void Dispose() override { _fade.End(); }

private:
    void Begin(float alpha, float duration, std::function<void()> onComplete);
    core::Routine Fade(float alpha, float duration, std::function<void()> onComplete);

    core::Scheduler& _scheduler;
    core::Lifetime _fade;
};

} // namespace battle

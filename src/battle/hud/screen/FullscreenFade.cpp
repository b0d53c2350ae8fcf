#include "battle/hud/screen/FullscreenFade.h"

#include "core/runtime/Tween.h"

#include <cmath>

namespace battle {

void FullscreenFadePanelPresenter::Begin(float alpha, float duration, std::function<void()> onComplete) {
    constexpr float MinSeconds = 0.02f;
    if (view) {
        platform::SceneObject& object = view->Object();
        object.SetActive(true);
        object.SetSiblingIndex(object.Parent()->Children().size() - 1); // in front of all windows
        _fade.End();
        _scheduler.Start(_fade, Fade(alpha, std::max(duration, MinSeconds), std::move(onComplete)));
    }
}

core::Routine FullscreenFadePanelPresenter::Fade(float alpha, float duration, std::function<void()> onComplete) {
    const float from = view->panel.alpha;
    co_await core::Tween(duration, core::Ease::Linear, [=, this](float part) {
        if (view) {
            view->panel.alpha = std::lerp(from, alpha, part);
        }
    });
    if (view && alpha == 0) {
        view->Object().SetActive(false);
    }
    if (onComplete) {
        onComplete();
    }
}

} // namespace battle

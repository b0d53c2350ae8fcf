#include "shell/windows/WindowBases.h"

#include "core/runtime/Tween.h"
#include "platform/ui/Interface.h"

#include <algorithm>

namespace shell {

using namespace platform;

namespace {

constexpr float RiseUnits = 14; // distance that a window moves up while it fades in

} // namespace

void AWindowView::Show() {
    Object().SetActive(true);
    Object().SetSiblingIndex(Object().Parent()->Children().size() - 1);
}

/// Whether the window has an opaque background.
static bool HidesWorld(const Rectangle& window) {
    return std::ranges::any_of(window.Object().Children(), [](const auto& child) {
        const auto* rectangle = child->template Find<Rectangle>();
        return rectangle && rectangle->hidesWorld;
    });
}

void AWindowView::OnEnabled() {
    window.blocksPointers = true;
    const Canvas* canvas = window.Object().FindInParents<Canvas>();
    if (canvas) {
        _shownAt = canvas->Owner().Now();
        canvas->Owner().Enter(window);
    }
    // When one window with an opaque background replaces another, fading in would briefly reveal the world.
    _fadesIn = !canvas || !canvas->Owner().HidesWorld() || !HidesWorld(window);
    SetAlpha(_fadesIn ? 0 : 1);
}

void AWindowView::OnUpdate(float) {
    if (!window.blocksPointers) {
        return;
    }
    // Uses real time, because frame times are capped: at very low frame rates, the window would otherwise ignore
    // presses for longer.
    const Canvas* canvas = window.Object().FindInParents<Canvas>();
    const float part = canvas ? static_cast<float>(canvas->Owner().Now() - _shownAt) / Style::WindowSeconds : 1;
    if (_fadesIn) {
        SetAlpha(core::Eased(core::Ease::OutSine, std::min(part, 1.0f)));
    }
    window.blocksPointers = part < 1;
}

void AWindowView::SetAlpha(float alpha) {
    window.alpha = alpha;
    window.placement.position.y = (alpha - 1) * RiseUnits;
}

void APanelView::Attach(Parent parent, int index) {
    Object().SetParent(&parent.object, KeepPose::Local);
    if (index >= 0) {
        Object().SetSiblingIndex(static_cast<size_t>(index));
    }
    Object().SetActive(true);
}

void APanelView::AttachInFront(Parent parent) {
    Attach(parent);
    Object().SetSiblingIndex(parent.object.Children().size() - 1);
}

void APanelView::Detach() {
    if (!isAlwaysVisible) {
        Object().SetActive(false);
    }
}

} // namespace shell

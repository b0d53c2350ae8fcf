#include "shell/windows/WindowBases.h"

#include "core/runtime/Tween.h"
#include "platform/ui/Interface.h"

namespace shell {

using namespace platform;

namespace {

constexpr float RiseUnits = 14; // distance that a window moves up while it fades in

} // namespace

void AWindowView::Show() {
    Object().SetActive(true);
    Object().SetSiblingIndex(Object().Parent()->Children().size() - 1);
}

void AWindowView::OnEnabled() {
    window.alpha = 0;
    window.blocksPointers = true;
    if (const Canvas* canvas = window.Object().FindInParents<Canvas>()) {
        _shownAt = canvas->Owner().Now();
        canvas->Owner().Enter(window);
    }
}

void AWindowView::OnUpdate(float) {
    if (window.alpha == 1) {
        return;
    }
    // Uses real time, because frame times are capped: at very low frame rates, the window would otherwise ignore
    // presses for longer.
    const Canvas* canvas = window.Object().FindInParents<Canvas>();
    const float part = canvas ? static_cast<float>(canvas->Owner().Now() - _shownAt) / Style::WindowSeconds : 1;
    window.alpha = core::Eased(core::Ease::OutSine, std::min(part, 1.0f));
    window.placement.position.y = (window.alpha - 1) * RiseUnits;
    window.blocksPointers = window.alpha < 1;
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

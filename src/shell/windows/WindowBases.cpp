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
    _seconds = 0;
    window.alpha = 0;
    window.keepsPointers = true;
    if (const Canvas* canvas = window.Object().FindInParents<Canvas>()) {
        canvas->Owner().Enter(window);
    }
}

void AWindowView::OnUpdate(float deltaSeconds) {
    if (window.alpha == 1) {
        return;
    }
    _seconds += deltaSeconds;
    window.alpha = core::Eased(core::Ease::OutSine, std::min(_seconds / Style::WindowSeconds, 1.0f));
    window.place.position.y = (window.alpha - 1) * RiseUnits;
    window.keepsPointers = window.alpha < 1;
}

void APanelView::Attach(Parent parent, int index) {
    Object().SetParent(&parent.object, KeepPose::Local);
    if (index >= 0) {
        Object().SetSiblingIndex(static_cast<size_t>(index));
    }
    Object().SetActive(true);
}

void APanelView::Detach() {
    if (!isAlwaysVisible) {
        Object().SetActive(false);
    }
}

} // namespace shell

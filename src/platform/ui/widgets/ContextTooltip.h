#pragma once

#include "platform/ui/Animators.h"

namespace platform {

/// Says more of something in a bubble beside its button: from a press until the next touch anywhere, or for a while.
/// So there is never more than one.
class ContextTooltip final : public Component {
public:
    explicit ContextTooltip(LocalisedText text) : text(std::move(text)) {}

    void OnEnabled() override;
    void OnDisabled() override;
    void OnUpdate(float deltaSeconds) override;

    bool IsShown() const { return _isShown; }

    LocalisedText text;

private:
    void OnClick();
    void Show();
    void Hide();
    void HideByTouch();
    void Place(Rectangle& bubble) const;

    Handle<Rectangle> _bubble; // over everything on the canvas, until it has vanished
    bool _isShown = false;
    float _seconds = 0;     // shown, or hidden
    float _deafSeconds = 0; // for which a press on the button is ignored
    size_t _pointers = 0;   // how many were down
};

/// A button that only tells more.
Button& AddInfo(Parent parent, const Placement& place, const LocalisedText& text);

} // namespace platform

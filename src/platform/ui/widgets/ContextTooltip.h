#pragma once

#include "platform/ui/Animators.h"

namespace platform {

/// Explains something in a bubble next to its button. The bubble appears when the button is pressed, and stays for a
/// while or until the next touch anywhere, so only one bubble is visible at a time.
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
    void HideOnTouch();
    void Place(Rectangle& bubble) const;

    Handle<Rectangle> _bubble; // on top of everything on the canvas; exists until it has faded out
    bool _isShown = false;
    float _seconds = 0;         // seconds since it was shown or hidden
    float _ignoringSeconds = 0; // remaining time in which presses of the button are ignored
    size_t _pointers = 0;       // number of pointers that were down in the last frame
};

/// Adds a button that only shows an explanation.
Button& AddInfo(Parent parent, const Placement& placement, const LocalisedText& text);

} // namespace platform

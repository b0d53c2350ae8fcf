#pragma once

#include "platform/ui/Control.h"
#include "platform/ui/Text.h"

#include <optional>
#include <vector>

namespace platform {

/// A control with a few options next to each other. A marker slides to the chosen one.
class Choice : public Control {
public:
    core::Event<int> OnChanged; // index of the chosen option

    int Selected() const { return _selected; }
    void Select(int option);

    void OnEnabled() override { _shownAt.reset(); }
    void OnUpdate(float deltaSeconds) override;
    void OnPointerUp(const PointerEvent& event) override;
    bool OnStep(Vector2 direction) override;

    std::vector<Handle<Text>> captions;
    Handle<Rectangle> mark;

protected:
    /// Enter chooses the next option, or the first one after the last.
    void OnClicked() override { Select((_selected + 1) % std::max(1, static_cast<int>(captions.size()))); }

private:
    int _selected = 0;
    std::optional<float> _shownAt; // position of the marker; not set until it is visible
};

} // namespace platform

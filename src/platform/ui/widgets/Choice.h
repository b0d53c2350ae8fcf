#pragma once

#include "platform/ui/Control.h"
#include "platform/ui/Text.h"

#include <optional>
#include <vector>

namespace platform {

/// One of a few options that lie side by side. A mark glides to the chosen one.
class Choice : public Control {
public:
    core::Event<int> OnChanged; // the chosen one's place

    int Selected() const { return _selected; }
    void Select(int option);

    void OnEnabled() override { _shownAt.reset(); }
    void OnUpdate(float deltaSeconds) override;
    void OnPointerUp(const PointerEvent& event) override;
    bool OnStep(Vector2 way) override;

    std::vector<Handle<Text>> captions;
    Handle<Rectangle> mark;

protected:
    /// Enter leads to the next one, and around.
    void OnClicked() override { Select((_selected + 1) % std::max(1, static_cast<int>(captions.size()))); }

private:
    int _selected = 0;
    std::optional<float> _shownAt; // the mark's place, once it is seen
};

} // namespace platform

/*
 * Pointer, step and click input all go through Select, which clamps the index and raises OnChanged
 * only when it really changes. OnUpdate then reads the index each frame, slides the mark towards
 * it and recolours the captions, so the input code never touches the visuals.
 */
#include "platform/ui/widgets/Choice.h"

#include "platform/ui/Style.h"

namespace platform {

void Choice::Select(int option) {
    const int chosen = std::clamp(option, 0, std::max(0, static_cast<int>(captions.size()) - 1));
    if (std::exchange(_selected, chosen) != chosen) {
        OnChanged(chosen);
    }
}

void Choice::OnUpdate(float deltaSeconds) {
    Control::OnUpdate(deltaSeconds);
    const auto goal = static_cast<float>(_selected);
    const float at = _shownAt.value_or(goal);
    // Covers a share of the remaining way, so the mark slows down near its goal. The cap at 1
    // stops a long frame from overshooting.
    _shownAt = at + (goal - at) * std::min(1.0f, 2 * deltaSeconds / Style::FadeSeconds);
    const auto count = std::max(1.0f, static_cast<float>(captions.size()));
    mark->placement.anchorMin.x = *_shownAt / count;
    mark->placement.anchorMax.x = (*_shownAt + 1) / count;
    for (size_t i = 0; i < captions.size(); ++i) {
        captions[i]->color = static_cast<int>(i) == _selected ? Style::DarkTextColor : Style::TextColor;
    }
}

void Choice::OnPointerUp(const PointerEvent& event) {
    if (IsPressed() && CanBeUsed() && IsUnder(event)) {
        const Box& box = Area().LocalBox();
        const float share = (Area().ToLocal(event.position).x - box.min.x) / std::max(box.Size().x, 1.0f);
        // With 4 captions, a share of 0.6 gives 2.4, which is cut to option 2.
        Select(static_cast<int>(share * static_cast<float>(captions.size())));
    }
    PointerEvent end = event;
    end.object = nullptr; // otherwise, the base class would also call OnClicked, which chooses the next option
    Control::OnPointerUp(end);
}

bool Choice::OnStep(Vector2 direction) {
    const int before = _selected;
    Select(_selected + static_cast<int>(direction.x));
    return _selected != before;
}

} // namespace platform

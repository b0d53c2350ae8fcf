/*
 * Eases a bar towards a target, which is either set directly or read from a running scene load on
 * every update.
 */
#include "shell/scenes/AsyncProgressBarView.h"

#include <algorithm>

namespace shell {

AsyncProgressBarView& AddProgressBar(platform::Parent parent, const platform::Placement& placement) {
    platform::Image& bar = AddBar(parent, placement, platform::Style::Accent, 0);
    return bar.Object().Add<AsyncProgressBarView>(bar);
}

void AsyncProgressBarView::SetProgress(float progress) {
    _loading = nullptr;
    _progress = std::clamp(progress, 0.0f, 1.0f);
    if (_progress < _bar.fill.amount) {
        _bar.fill.amount = _progress; // a new operation has started
    }
}

void AsyncProgressBarView::SetOperation(std::shared_ptr<const platform::SceneLoading> loading) {
    constexpr int Parts = 2;
    _loading = std::move(loading);
    // Counts 1, 2, 1 and so on; after a reset the next load is part 1 again.
    _part = _part % Parts + 1;
}

void AsyncProgressBarView::OnUpdate(float deltaSeconds) {
    constexpr float Share = 0.3f;
    constexpr float CatchUpSeconds = 0.05f;
    if (_loading && _part > 0) {
        // For a load that runs from 0 to 1, part 1 covers 0.3 to 0.6 and part 2 covers 0.6 to 0.9.
        _progress = Share * (static_cast<float>(_part) + _loading->Progress());
        if (_loading->IsDone()) {
            _loading = nullptr;
        }
    }
    // The exponential makes the speed independent of the frame rate: about 63% of the gap closes
    // in 0.05 seconds.
    _bar.fill.amount += (_progress - _bar.fill.amount) * (1 - std::exp(-deltaSeconds / CatchUpSeconds));
}

} // namespace shell

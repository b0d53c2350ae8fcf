/*
 * Plays the level-up animation as a function of time. `Celebrate` fills in the content and starts
 * `Burst`, which passes the elapsed seconds to `Show` until `Whole` is reached. `Show` works out
 * every colour, position and scale from that one number, so no frame depends on the one before.
 */
#include "menu/results/LevelUpView.h"

#include <cmath>
#include <numbers>

namespace menu {

using namespace platform;
using core::Ease;
using core::Eased;

namespace {

constexpr float Whole = 2.4f; // seconds, enough to read the rewards

/// Returns how much of the time between two moments has passed, from 0 to 1.
float Between(float seconds, float from, float to) {
    // For example, 0.475 between 0.25 and 0.7 gives 0.5. Moments outside the range give 0 or 1, so
    // effects hold their first or last state. `from` and `to` must differ.
    return std::clamp((seconds - from) / (to - from), 0.0f, 1.0f);
}

void Scale(const Component& component, float scale) {
    component.Object().SetLocalScale({scale, scale, 1});
}

} // namespace

void LevelUpView::Celebrate(int32_t level, std::vector<RewardContent> rewards) {
    for (RewardContent& reward : rewards) {
        reward.description = {}; // there is no time to read it
    }
    _all.receivesPointers = false;
    ShowRewards(_rewards, rewards, CardSize);
    // The stars are created on the first call and used again on later ones.
    while (_stars.size() < Stars) {
        _stars.push_back(&AddImage(_starArea, Placement::Middle({34, 34}), Sprite::Symbol("star")));
    }
    _level.Set({"Windows/Results.Level", {{"level", level}}});
    Play(Burst());
}

core::Routine LevelUpView::Burst() {
    // The tween is linear so that `part * Whole` is real time; the easing is done for each effect
    // in `Show`. The final `Show(0)` hides everything.
    co_await core::Tween(Whole, Ease::Linear, [this](float part) { Show(part * Whole); });
    Show(0);
}

void LevelUpView::Show(float seconds) {
    _all.Object().SetActive(seconds > 0);
    // Everything fades together in the last 0.35 seconds, from 2.05 to 2.4.
    const float leaving = 1 - Between(seconds, Whole - 0.35f, Whole);
    _all.alpha = leaving;
    _flash.tint =
        Style::Faded(Style::Lighter(Style::Accent, 0.8f), 0.85f * std::pow(1 - Between(seconds, 0, 0.4f), 2.0f));
    _dimmer.tint = Style::Faded(Style::Backdrop, 0.9f * Between(seconds, 0, 0.12f));
    _halo.tint = Style::Faded(Style::Accent, 0.5f - 0.3f * Between(seconds, 0.1f, 1));
    Scale(_halo, 0.6f + 0.8f * Eased(Ease::OutCubic, Between(seconds, 0, 0.8f)));

    const float spread = Eased(Ease::OutCubic, Between(seconds, 0, 0.8f));
    _ring.tint = Style::Faded(Style::Premium, 0.9f * (1 - spread));
    Scale(_ring, 0.3f + 3 * spread);

    const float flight = Eased(Ease::OutCubic, Between(seconds, 0, 1.3f));
    for (size_t i = 0; i < _stars.size(); ++i) {
        const auto number = static_cast<float>(i);
        // The stars are spread evenly over a circle, 20 degrees apart, with three different
        // reaches in turn. The height is squeezed to 0.6, and the squared term bends the paths.
        // Star 0 flies along the x axis and ends at (620, -60).
        const float angle = 2 * std::numbers::pi_v<float> * number / static_cast<float>(Stars);
        const float reach = (i % 3 == 0 ? 620.0f : i % 3 == 1 ? 480.0f : 360.0f) * flight;
        _stars[i]->tint =
            Style::Faded(i % 2 == 0 ? Style::Premium : Style::TextColor, 1 - Between(seconds, 0.6f, 1.3f));
        _stars[i]->Object().SetLocalPosition(
            {std::cos(angle) * reach, std::sin(angle) * reach * 0.6f - 60 * flight * flight, 0});
        Scale(*_stars[i], 0.5f + 0.3f * static_cast<float>(i % 4));
    }
    Scale(_level, 0.2f + 0.8f * Eased(Ease::OutElastic, Between(seconds, 0, 0.9f)));
    // The rewards stay at scale 0 for the first quarter of a second, so the level's number appears
    // before them.
    Scale(_rewards, Eased(Ease::OutBack, Between(seconds, 0.25f, 0.7f)));
}

} // namespace menu

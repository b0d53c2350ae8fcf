#pragma once

#include "menu/Widgets.h"
#include "meta/levels/Levels.h"
#include "platform/ui/Animators.h"
#include "shell/windows/Animations.h"

namespace menu {

/// Returns a rank's insignia: its symbol in raised metal on an enamelled shield. Each one is painted only once.
platform::Sprite SignOf(meta::ERankName rank, const platform::Sprite& symbol);

/// Shows a rank's insignia in front of rays of light, with an animation for its arrival.
class RankSignView final : public platform::AAnimator {
public:
    void OnDisabled() override { Finish(); }

    void Show(meta::ERankName rank, const platform::Sprite& symbol) { _sign.sprite = SignOf(rank, symbol); }
    void OnCreated() override {
        constexpr float Pace = 7; // degrees per second
        _rays.Object().Add<shell::ObjectRotator>(Pace, core::Vector3(0, 0, 1));
    }
    /// Plays the arrival: the insignia spins towards the viewer, and flashes at the end.
    void PlayArrival() { Play(Arrive()); }

private:
    static platform::Sprite Rays();
    static platform::Sprite Shield();
    core::Routine Arrive();

    platform::Image& _rays = AddImage(*this, Placement::Fill(-110), Rays(), Style::Faded(Style::Premium, 0.34f));
    platform::Image& _glow =
        AddImage(*this, Placement::Fill(20), platform::Sprite::Soft(90, 90), Style::Faded(Style::Premium, 0.3f));
    platform::Image& _shadow = AddImage(*this, Placement::Inside(5, 10, -5, -10), Shield(), Style::Shadow);
    platform::Image& _sign = AddImage(*this, Placement::Fill(), platform::Sprite::Plain());
    platform::Image& _flash = AddImage(*this, Placement::Fill(), Shield(), platform::Color{1, 1, 1, 0});
};

} // namespace menu

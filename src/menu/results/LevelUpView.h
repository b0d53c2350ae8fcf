/*
 * Declares an overlay that is built once and then shown or hidden as a whole. All its parts are
 * children of `_all`, so a single active flag and a single alpha control them, while the
 * component's own object is left alone.
 */
#pragma once

#include "core/runtime/Tween.h"
#include "menu/rewards/RewardCards.h"
#include "platform/ui/Animators.h"

namespace menu {

/// The animation for reaching a new level: light, a ring, flying stars, the level's number and its rewards. It covers
/// the whole parent and disappears by itself.
class LevelUpView final : public platform::AAnimator {
public:
    // Keeps the overlay hidden until `Celebrate` is called.
    void OnEnabled() override { Show(0); }
    void Celebrate(int32_t level, std::vector<RewardContent> rewards);

private:
    static constexpr size_t Stars = 18;
    static constexpr platform::Vector2 CardSize{150, 204};

    core::Routine Burst();
    void Show(float seconds);

    // Has to be declared before the other elements: members are initialised in the order of
    // declaration, and the others use it as their parent.
    Rectangle& _all = AddRectangle(*this, "Level up", Placement::Fill());
    platform::Image& _dimmer = AddImage(_all, Placement::Fill(), platform::Sprite::Plain());
    platform::Image& _halo = AddImage(_all, Placement::Middle({400, 400}), platform::Sprite::Soft(200, 200));
    platform::Image& _ring = AddImage(_all, Placement::Middle({300, 300}), platform::Sprite::Line(150, 10));
    Rectangle& _starArea = AddRectangle(_all, "Stars", Placement::Fill());
    // Empty until the first `Celebrate`, so `Show` must cope with having no stars, as it does when
    // called from `OnEnabled`.
    std::vector<platform::Image*> _stars;
    Text& _level = AddText(_all, Placement::Middle({1100, 130}), "",
                           {.font = &platform::Font::Bold(),
                            .size = Style::Display + 24,
                            .align = platform::Align::Middle,
                            .shrinks = true},
                           Style::Accent);
    Stack& _rewards = AddStack(_all, Placement::Middle({0, CardSize.y}, {0, -187}), platform::Direction::Right, 16);
    platform::Image& _flash = AddImage(_all, Placement::Fill(), platform::Sprite::Plain());
};

} // namespace menu

#pragma once

#include "menu/Widgets.h"
#include "menu/online/MatchLauncher.h"
#include "shell/scenes/MapImages.h"

namespace menu {

/// The menu's lower right corner: the selected mode and the button that starts a match.
class BattleCornerView {
public:
    static constexpr float Width = 380;
    static constexpr float Height = 184;

    explicit BattleCornerView(Rectangle& window)
        : _corner(AddRectangle(window, "Battle", Placement::At({1, 0}, {Width, Height}, {-24, 24}))) {}

    /// Shows the selected mode. If there is none, shows that the player will join whatever others are playing.
    void ShowMode(const std::optional<ChosenMode>& choice, const shell::MapImages& pictures);

private:
    static constexpr float PictureWidth = 112;

    static Button& AddMode(Rectangle& corner);
    static Button& AddPlay(Rectangle& corner);

    Rectangle& _corner;

public:
    Button& mode = AddMode(_corner);
    Button& play = AddPlay(_corner);

private:
    Photo& _mapImage = AddPhoto(mode, Placement::Left(PictureWidth, 4, 4));
    Text& _name = AddText(mode, Placement::Inside(PictureWidth + 18, 10, 40, 38), "",
                          {.font = &platform::Font::Bold(), .size = Style::Body, .shrinks = true});
    Text& _goal = AddText(mode, Placement::Inside(PictureWidth + 18, 42, 40, 10), "",
                          {.size = Style::Small, .shrinks = true}, Style::FaintTextColor);
};

} // namespace menu

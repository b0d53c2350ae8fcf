#pragma once

#include "game/modes/GameModeEvents.h"
#include "menu/Pieces.h"
#include "shell/resources/Icons.h"

namespace menu {

/// At the lower right: what to play, and the button that plays it.
class BattleCornerView {
public:
    static constexpr float Width = 380;
    static constexpr float Height = 184;

    explicit BattleCornerView(Rectangle& window)
        : _corner(AddRectangle(window, "Battle", Placement::At({1, 0}, {Width, Height}, {-24, 24}))) {}

    void ShowMode(const shell::IIconsDatabase& icons, const game::IGameModeSettingsStorage& choice);

private:
    static Button& AddMode(Rectangle& corner);
    static Button& AddPlay(Rectangle& corner);

    Rectangle& _corner;

public:
    Button& mode = AddMode(_corner);
    Button& play = AddPlay(_corner);

private:
    platform::Image& _icon =
        AddImage(mode, Placement::At({0, 0.5f}, {44, 44}, {18, 0}), platform::Sprite::Symbol("rifle"), Style::Accent);
    Text& _name = AddText(mode, Placement::Inside(80, 10, 44, 38), "",
                          {.font = &platform::Font::Bold(), .size = Style::Body, .shrinks = true});
    Text& _goal =
        AddText(mode, Placement::Inside(80, 42, 44, 10), "", {.size = Style::Small, .shrinks = true}, Style::FaintInk);
};

} // namespace menu

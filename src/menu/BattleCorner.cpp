#include "menu/BattleCorner.h"

namespace menu {

using namespace platform;

constexpr float PlayHeight = 92;

Button& BattleCornerView::AddMode(Rectangle& corner) {
    Button& mode = AddTouchArea(corner, Placement::Top(Height - PlayHeight - Style::Gap));
    mode.Object().SetName("mode");
    mode.Object().Add<Plate>(Style::Panel, Style::Edge, Style::ShadowReach);
    AddImage(mode, Placement::At({1, 0.5f}, {20, 20}, {-16, 0}), Sprite::Symbol("right"), Style::FaintInk);
    return mode;
}

Button& BattleCornerView::AddPlay(Rectangle& corner) {
    Button& play = AddButton(corner, Placement::Bottom(PlayHeight), "", "", ButtonKind::Main);
    play.Object().SetName("battle");
    AddText(play, Placement::Fill(), "Windows/Main.Play", TextOf(Style::Title, Align::Middle), Style::DarkInk);
    return play;
}

void BattleCornerView::Show(const shell::ModeText& chosen) {
    _icon.sprite = Sprite::Symbol(chosen.icon);
    _name.Set(chosen.name);
    _goal.Set(chosen.goal);
}

} // namespace menu

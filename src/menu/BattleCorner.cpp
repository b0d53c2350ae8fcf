/*
 * Builds the two buttons of the menu's battle corner and fills in the picture, name and goal of
 * the selected mode. AddMode and AddPlay run while the view's members are being initialized, so
 * they are static and work only on the corner passed to them.
 */
#include "menu/BattleCorner.h"

#include "shell/language/TranslatorExtensions.h"

namespace menu {

using namespace platform;

constexpr float PlayHeight = 92;

Button& BattleCornerView::AddMode(Rectangle& corner) {
    // Takes what the play button leaves: 184 - 92 = 92, less the gap between the two.
    Button& mode = AddTouchArea(corner, Placement::Top(Height - PlayHeight - Style::Gap));
    mode.Object().SetName("mode");
    mode.Object().Add<Plate>(Style::Panel, Style::Edge, Style::ShadowReach);
    AddImage(mode, Placement::At({1, 0.5f}, {20, 20}, {-16, 0}), Sprite::Symbol("right"), Style::FaintTextColor);
    return mode;
}

Button& BattleCornerView::AddPlay(Rectangle& corner) {
    Button& play = AddButton(corner, Placement::Bottom(PlayHeight), "", "", ButtonKind::Main);
    play.Object().SetName("battle");
    AddText(play, Placement::Fill(), "Windows/Main.Play", TextOf(Style::Title, Align::Middle), Style::DarkTextColor);
    return WithSound(play, shell::EUiAudioClipKind::BigButtonClick);
}

void BattleCornerView::ShowMode(const std::optional<ChosenMode>& choice, const shell::MapImages& pictures) {
    namespace Texts = shell::TranslatorExtensions;
    // Without a choice there is no mode to look up, so the Deathmatch picture stands in.
    _mapImage.picture = pictures.OfMode(choice ? choice->Mode : game::EGameMode::Deathmatch);
    _name.Set(choice ? Texts::GetMatchName(choice->Mode, choice->SubMode) : "Windows/Main.GoAlong");
    _goal.Set(choice ? Texts::GetMatchGoal(choice->Mode, choice->SubMode) : "Windows/Main.GoAlong.Goal");
}

} // namespace menu

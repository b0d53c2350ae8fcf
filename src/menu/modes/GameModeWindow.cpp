#include "menu/modes/GameModeWindow.h"

#include "shell/language/TranslatorExtensions.h"
#include "shell/resources/IconsDatabaseExtensions.h"
#include "shell/scenes/PlacePictures.h"

#include <boost/algorithm/string/case_conv.hpp>

namespace menu {

using namespace platform;
using game::EGameMode;
using match::GameModeHelper;
using match::OfferedMode;

void GameSubModeItemView::Show(const GameModeFace& face) {
    const bool isOpen = face.lock.IsEmpty();
    _place.sprite = face.place;
    _place.Area().alpha = isOpen ? 1 : 0.45f;
    _icon.Area().hasShadow = true;
    _icon.sprite = face.icon;
    _icon.Area().alpha = isOpen ? 1 : 0.5f;
    _name.Set(face.name);
    _goal.Set(face.goal);
    _locked.Object().SetActive(!isOpen);
    _lock.Object().SetActive(!face.isComing);
    _why.Set(face.lock);
    button.isInteractable = !face.isComing;
    _sound.kind = isOpen ? shell::EUiAudioClipKind::ShortClick : shell::EUiAudioClipKind::LockClick;
}

Stack& GameModeNeonWindowView::AddCards(Rectangle& window) {
    constexpr float Above = BattleCornerView::Height + 48;
    Rectangle& room = AddRectangle(window, "Modes", Placement::Inside(24, TopPanelNeonView::Below, 24, Above));
    return AddWideRow(room, Placement::Fill(), 16);
}

GameModeNeonWindowPresenter::GameModeNeonWindowPresenter(shell::CanvasProvider& canvas, TopPanelNeonPresenter& top,
                                                         ITools& tools, game::IGameModeSettingsStorage& choice,
                                                         MatchEntry& matches,
                                                         const meta::UnlockedContentController& content,
                                                         ContentLockedPanelPresenter& locked,
                                                         const shell::IIconsDatabase& icons)
    : Extends(canvas, top, tools, {.name = "game_mode", .title = "Windows/Modes"}),
      _choice(choice),
      _matches(matches),
      _content(content),
      _locked(locked),
      _icons(icons) {
    view.battle.play.comesLast = true;
    for (const OfferedMode& mode : GameModeHelper::GetActualModes()) {
        Rectangle& place = AddRectangle(view.cards, core::ToText(mode.Mode), {});
        place.growth = 1;
        view.items.push_back(&place.Object().Add<GameSubModeItemView>());
        view.items.back()->button.Object().SetName("GameMode." + core::ToText(mode.Mode));
    }
}

void GameModeNeonWindowPresenter::Subscribe() {
    Extends::Subscribe();
    const auto modes = GameModeHelper::GetActualModes();
    for (size_t i = 0; i < modes.size(); ++i) {
        GameModeFace face = FaceOf(modes[i]);
        face.place = Sprite::Of(shell::PictureOfMode(modes[i].Mode));
        view.items[i]->Show(face);
        const std::string name =
            boost::to_lower_copy(core::Format("game_sub_mode_{0}", modes[i].SubMode), std::locale::classic());
        view.items[i]->button.OnClick.Subscribe(subscribed, [this, i, name] {
            reports::SendUiButtonEvent(tools.Analytics(), "game_mode", name);
            Choose(GameModeHelper::GetActualModes()[i]);
        });
    }
    Mark(std::exchange(_modeToShow, {}));
    view.battle.ShowMode(_choice);
    OnPress(view.battle.mode, "back", [this] { tools.Windows().Back(); });
    OnPress(view.battle.play, "battle", [this] { _matches.Enter(); });
}

GameModeFace GameModeNeonWindowPresenter::FaceOf(const OfferedMode& mode) const {
    namespace Texts = shell::TranslatorExtensions;
    const meta::GameModeLockData lock =
        _matches.IsWithOthers() ? meta::GameModeLockData() : _content.GetGameModeData(mode.Mode);
    return {.icon = shell::IconsDatabaseExtensions::GetGameSubModeIcon(_icons, mode.SubMode),
            .name = Texts::GetGameMode(mode.Mode),
            .goal = Texts::GetGameModeGoal(mode.Mode),
            .lock = lock.MatchesLeft > 0 ? Words("Windows/Locked.Matches", {{"count", lock.MatchesLeft}})
                    : lock.IsLocked ? Words("Windows/Locked.Level", {{"level", lock.LockedContentModel->UnlockLevel}})
                    : mode.IsThere  ? Words()
                                    : Words("Windows/Modes.Coming"),
            .isComing = !mode.IsThere};
}

void GameModeNeonWindowPresenter::Choose(const OfferedMode& mode) {
    if (const Words lock = FaceOf(mode).lock; !lock.IsEmpty()) {
        return _locked.Show(view.window, {.ContentType = *meta::GetLockedContentType(mode.Mode)}, lock);
    }
    constexpr int32_t Player = -1; // who has decided it
    _choice.SetGameMode(mode.Mode, mode.SubMode, Player);
    Mark();
    view.battle.ShowMode(_choice);
}

void GameModeNeonWindowPresenter::Mark(std::optional<EGameMode> named) {
    const auto modes = GameModeHelper::GetActualModes();
    for (size_t i = 0; i < modes.size(); ++i) {
        view.items[i]->Mark(modes[i].Mode == _choice.SelectedGameMode(), modes[i].Mode == named);
    }
}

} // namespace menu

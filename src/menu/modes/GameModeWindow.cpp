/*
 * Shows a card for each offered game mode and, beside the play button, the facts of the chosen
 * one. The constructor creates the cards in the order of GetOfferedModes, and later methods match
 * cards to modes by index, so that list must keep its length and order while the window exists.
 * ContentOf decides whether a mode is open, and an empty lock text means that it is. The choice
 * itself is held by MatchLauncher: Choose and ChooseRequested change it there, and Mark reads it
 * back to update the cards and facts.
 */
#include "menu/modes/GameModeWindow.h"

#include "shell/language/TranslatorExtensions.h"
#include "shell/resources/IconsDatabaseExtensions.h"
#include "shell/scenes/MapImages.h"

#include <boost/algorithm/string/case_conv.hpp>

namespace menu {

using namespace platform;
using game::EGameMode;
using match::GameModeHelper;
using match::PlayableMode;

void GameSubModeItemView::Show(const GameModeContent& content) {
    const bool isOpen = content.lock.IsEmpty();
    _mapImage.picture = content.image;
    _mapImage.light = isOpen ? Color{} : Color{0.38f, 0.42f, 0.5f, 1};
    _icon.sprite = content.icon;
    _icon.Area().hasShadow = true;
    _name.Set(content.name);
    _goal.Set(content.goal);
    // A mode that is still to come shows its reason without the lock picture, because the player
    // can't do anything to unlock it.
    _lock.Object().SetActive(!isOpen && !content.isComingSoon);
    _lock.Area().hasShadow = true;
    _lockReason.Object().SetActive(!isOpen);
    _lockReason.Set(content.lock);
    // A locked mode stays clickable, so that pressing it can open the panel that explains the lock
    // (see Choose).
    button.isInteractable = !content.isComingSoon;
    _sound.kind = isOpen ? shell::EUiAudioClipKind::ShortClick : shell::EUiAudioClipKind::LockClick;
}

/// Adds the panel next to the play button.
GameModeFactsView::GameModeFactsView(Rectangle& window)
    : _panel([&]() -> Stack& {
          // The panel starts 24 units from the left edge and is Beside + 24 narrower than the
          // window, so it ends Beside units before the right edge. That leaves the width of the
          // battle corner and 40 units more.
          constexpr float Beside = BattleCornerView::Width + 24 + 16;
          Rectangle& panel =
              AddPanel(window, {{0, 0}, {1, 0}, {0, 0}, {24, 24}, {-Beside - 24, BattleCornerView::Height}});
          Stack& column = panel.Object().Add<Stack>(Direction::Down, 12, 18);
          column.alignment = 0.5f;
          return column;
      }()) {}

void GameModeFactsView::Show(const GameModeContent& content, const std::vector<Fact>& facts) {
    _name.Set(content.name);
    _goal.Set(content.goal);
    _facts.Show(facts);
}

Stack& GameModeNeonWindowView::AddCards(Rectangle& window) {
    // The facts panel starts 24 units above the bottom and is as high as the battle corner, so 48
    // extra units leave a gap of 24 between it and the cards.
    constexpr float Above = BattleCornerView::Height + 48;
    Rectangle& room = AddRectangle(window, "Modes", Placement::Inside(24, TopPanelNeonView::Below, 24, Above));
    return AddWideRow(room, Placement::Fill(), 16);
}

GameModeNeonWindowPresenter::GameModeNeonWindowPresenter(shell::CanvasProvider& canvas, TopPanelNeonPresenter& top,
                                                         ITools& tools, MatchLauncher& matches,
                                                         const meta::UnlockedContentController& content,
                                                         ContentLockedPanelPresenter& locked,
                                                         const shell::IIconsDatabase& icons,
                                                         match::GameModesConfig& rules,
                                                         const meta::SourceExperienceDatabaseAsset& experience)
    : Extends(canvas, top, tools, {.name = "game_mode", .title = "Windows/Modes"}),
      _matches(matches),
      _content(content),
      _locked(locked),
      _icons(icons),
      _rules(rules),
      _experience(experience) {
    view.battle.play.isSelectedLast = true;
    for (const PlayableMode& mode : GameModeHelper::GetOfferedModes()) {
        Rectangle& area = AddRectangle(view.cards, core::ToText(mode.Mode), {});
        // Equal growth shares the row's width evenly among the cards, however many modes are
        // offered.
        area.growth = 1;
        view.items.push_back(&area.Object().Add<GameSubModeItemView>());
        view.items.back()->button.Object().SetName("GameMode." + core::ToText(mode.Mode));
    }
}

void GameModeNeonWindowPresenter::Subscribe() {
    Extends::Subscribe();
    const auto modes = GameModeHelper::GetOfferedModes();
    for (size_t i = 0; i < modes.size(); ++i) {
        view.items[i]->Show(ContentOf(modes[i]));
        const std::string name =
            boost::to_lower_copy(core::Format("game_sub_mode_{0}", modes[i].SubMode), std::locale::classic());
        // The index and name are captured by value because both are local to the loop. The mode is
        // looked up again on each press.
        view.items[i]->button.OnClick.Subscribe(subscribed, [this, i, name] {
            reports::SendUiButtonEvent(tools.Analytics(), "game_mode", name);
            Choose(GameModeHelper::GetOfferedModes()[i]);
        });
    }
    // This has to come before ShowMode, which displays the launcher's choice and would otherwise
    // miss the requested mode.
    ChooseRequested();
    view.battle.ShowMode(_matches.Choice(), tools.Pictures());
    OnPress(view.battle.mode, "back", [this] { tools.Windows().Back(); });
    OnPress(view.battle.play, "battle", [this] { _matches.Enter(); });
}

GameModeContent GameModeNeonWindowPresenter::ContentOf(const PlayableMode& mode) const {
    namespace Texts = shell::TranslatorExtensions;
    // Locks that depend on the player's progress are looked up only when offline.
    const meta::GameModeLockData lock =
        _matches.IsOnline() ? meta::GameModeLockData() : _content.GetGameModeData(mode.Mode);
    // The first reason that applies wins: matches left to play, then the level, then a mode that
    // isn't available yet. With 3 matches left, the text gives that count even if IsLocked is set
    // as well. The unlock level is read only if IsLocked is set.
    return {.image = tools.Pictures().OfMode(mode.Mode),
            .icon = shell::IconsDatabaseExtensions::GetGameSubModeIcon(_icons, mode.SubMode),
            .name = Texts::GetGameMode(mode.Mode),
            .goal = Texts::GetGameModeGoal(mode.Mode),
            .lock = lock.MatchesLeft > 0 ? LocalisedText("Windows/Locked.Matches", {{"count", lock.MatchesLeft}})
                    : lock.IsLocked
                        ? LocalisedText("Windows/Locked.Level", {{"level", lock.LockedContentModel->UnlockLevel}})
                    : mode.IsAvailable ? LocalisedText()
                                       : LocalisedText("Windows/Modes.Coming"),
            .isComingSoon = !mode.IsAvailable};
}

// Either lookup may find nothing, in which case its facts are left out, so the result can be
// empty.
std::vector<Fact> GameModeNeonWindowPresenter::FactsOf(const ChosenMode& mode) const {
    std::vector<Fact> facts;
    if (const match::CommonSettings* rules = _rules.GetGameSubModeSettings(mode.Mode, mode.SubMode)) {
        const players::PlayersTeamSettings& teams = rules->PlayersTeamSettings;
        // Fractions of a second are dropped. A match of 125 seconds is shown as 2:05, with the
        // seconds padded to two digits.
        const int seconds = static_cast<int>(_rules.GetMatchDuration(*rules));
        const bool isOwnChoice = rules->WeaponPickMode == inventory::EWeaponPickMode::Loadout;
        // With exactly two teams, the team size goes into a text about teams; with any other
        // number of teams, the size stands alone. The assignment replaces the whole list, so the
        // experience has to be added after it.
        facts = {{"Windows/Modes.Players", teams.Teams.size() == 2
                                               ? LocalisedText("Windows/Modes.Teams", {{"size", teams.TeamSize}})
                                               : Plain(std::to_string(teams.TeamSize))},
                 {"Windows/Modes.Time", Plain(core::Format("{0}:{1:D2}", seconds / 60, seconds % 60))},
                 {"Windows/Modes.Weapons", isOwnChoice ? "Windows/Modes.Weapons.Own" : "Windows/Modes.Weapons.Random"},
                 {"Windows/Modes.Cores", Plain(core::Grouped(rules->RewardSettings.Win))},
                 {"Windows/Modes.Cores.Kill", Plain(core::Format("+{0}", rules->RewardSettings.Kill))}};
    }
    if (const meta::SourceExperienceModel* win = _experience.FindEnd(mode.Mode, match::ERoundResult::Win)) {
        facts.push_back({"Windows/Modes.Experience", Plain(core::Grouped(win->Amount))});
    }
    return facts;
}

void GameModeNeonWindowPresenter::Choose(const PlayableMode& mode) {
    // The lock is worked out again at the time of the press instead of being taken from the card.
    // Any mode that can be pressed while locked needs a locked content type, because the result is
    // dereferenced unchecked.
    if (const LocalisedText lock = ContentOf(mode).lock; !lock.IsEmpty()) {
        return _locked.Show(view.window, {.ContentType = *meta::GetLockedContentType(mode.Mode)}, lock);
    }
    // The launcher has to be told first, since the two calls below read its choice back. They
    // can't assume that this mode is now chosen: online, pressing a chosen mode deselects it.
    _matches.Choose({mode.Mode, mode.SubMode});
    Mark();
    view.battle.ShowMode(_matches.Choice(), tools.Pictures());
}

void GameModeNeonWindowPresenter::ChooseRequested() {
    // Taking the request out makes it apply once, so a later visit doesn't override what the
    // player has chosen since.
    const std::optional<EGameMode> requested = std::exchange(_modeToShow, {});
    const PlayableMode* mode = requested ? GameModeHelper::Find(*requested) : nullptr;
    const std::optional<ChosenMode> choice = _matches.Choice();
    const bool isChosen = choice && choice->Mode == requested; // online, choosing it again would deselect it
    // A request for a mode that isn't offered, is already chosen or is locked leaves the choice
    // alone.
    if (mode && !isChosen && ContentOf(*mode).lock.IsEmpty()) {
        _matches.Choose({mode->Mode, mode->SubMode});
    }
    // Runs even if the request changed nothing, so a locked mode that was asked for is still
    // pointed out on its card.
    Mark(requested);
}

void GameModeNeonWindowPresenter::Mark(std::optional<EGameMode> requested) {
    const auto modes = GameModeHelper::GetOfferedModes();
    const std::optional<ChosenMode> choice = _matches.Choice();
    // Without a choice, no card below counts as chosen, so this general text stays in the panel.
    if (!choice) {
        view.facts.Show({.name = "Windows/Main.GoAlong", .goal = "Windows/Modes.GoAlong"}, {});
    }
    for (size_t i = 0; i < modes.size(); ++i) {
        const bool isChosen = choice && modes[i].Mode == choice->Mode;
        // The two flags are independent: a requested mode that is locked gets false and true. An
        // empty request equals no mode, so the second flag is then false for every card.
        view.items[i]->Mark(isChosen, modes[i].Mode == requested);
        if (isChosen) {
            view.facts.Show(ContentOf(modes[i]), FactsOf(*choice));
        }
    }
}

} // namespace menu

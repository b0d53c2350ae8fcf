#pragma once

#include "match/GameModeHelper.h"
#include "match/GameModesConfig.h"
#include "menu/BattleCorner.h"
#include "menu/Facts.h"
#include "menu/FullWindow.h"
#include "menu/WindowBackground.h"
#include "menu/modes/LockedContent.h"
#include "menu/online/MatchLauncher.h"
#include "meta/levels/UnlockedContent.h"
#include "meta/results/Experience.h"

namespace menu {

/// All that a mode's card says.
struct GameModeContent {
    shell::MapImage place; // where it is played, at its best moment
    platform::Sprite icon;
    LocalisedText name;
    LocalisedText goal;
    LocalisedText lock;    // why it can't be played; empty for what can
    bool isComing = false; // nobody can play it yet
};

/// A picture as large as the card, and what it says on it.
class GameSubModeItemView final : public platform::Component {
public:
    void Show(const GameModeContent& content);
    /// Marks what will be played, or what another window has named and is locked.
    void Mark(bool isChosen, bool isNamed) {
        _edge.Object().SetActive(isChosen || isNamed);
        _edge.tint = isChosen ? Style::Accent : Style::TextColor;
        button.isChosen = isChosen;
    }
    bool IsChosen() const { return button.isChosen; }

    Button& button = AddTouchArea(*this, Placement::Fill());

private:
    PressSound& _sound = button.Object().Add<PressSound>(shell::EUiAudioClipKind::ShortClick);
    platform::Plate& _ground = button.Object().Add<platform::Plate>(Style::Panel, Style::Edge, Style::ShadowReach);
    Photo& _place = AddPhoto(button, Placement::Fill(2));
    platform::Image& _dusk = AddImage(button, Placement::Part({0, 0}, {1, 0.62f}, 2), platform::Sprite::Plain(),
                                      {Style::Faded(Style::Backdrop, 0), Style::Faded(Style::Backdrop, 0.96f)});
    Stack& _text = AddStack(button, Placement::Bottom(0, 16, 18), platform::Direction::Down, 6);
    platform::Image& _icon = AddImage(AddRectangle(_text, "Icon", Placement::Middle({0, 44})), Placement::Left(44),
                                      platform::Sprite::Plain());
    Text& _name = AddLabel(_text, "", {.font = &platform::Font::Bold(), .size = Style::Body + 1, .wraps = true});
    Text& _goal =
        AddLabel(_text, "", {.size = Style::Small + 1, .wraps = true}, Style::Lighter(Style::FaintTextColor, 0.4f));
    Text& _why =
        AddLabel(_text, "", {.font = &platform::Font::Bold(), .size = Style::Small + 1, .wraps = true}, Style::Accent);
    platform::Image& _lock =
        AddImage(*this, Placement::At({0.5f, 0.74f}, {64, 64}), platform::Sprite::Symbol("lock"), Style::Accent);
    platform::Image& _edge =
        AddImage(*this, Placement::Fill(), platform::Sprite::Line(Style::Corner, 4), Style::Accent);
};

/// What one should know of the chosen mode.
class GameModeFactsView final {
public:
    explicit GameModeFactsView(Rectangle& window);

    void Show(const GameModeContent& content, const std::vector<Fact>& facts);

private:
    Stack& _panel;
    Text& _name = AddLabel(_panel, "", {.font = &platform::Font::Bold(), .size = Style::Heading - 2});
    Text& _goal = AddLabel(_panel, "", {.size = Style::Body, .wraps = true}, Style::FaintTextColor);
    FactRow _facts{_panel};
};

class GameModeNeonWindowView final : public shell::AWindowView {
public:
    using AWindowView::AWindowView;

    WindowBackground ground{window};
    Stack& cards = AddCards(window);
    GameModeFactsView facts{window};
    BattleCornerView battle{window};

    std::vector<GameSubModeItemView*> items; // as in the table of modes

private:
    static Stack& AddCards(Rectangle& window);
};

/// The window in which one chooses what to play. Another window can name a mode, which is chosen then.
class GameModeNeonWindowPresenter final
    : public core::Extends<ANeonWindowPresenter<GameModeNeonWindowView>, shell::IOpen<game::EGameMode>> {
public:
    GameModeNeonWindowPresenter(shell::CanvasProvider& canvas, TopPanelNeonPresenter& top, ITools& tools,
                                MatchLauncher& matches, const meta::UnlockedContentController& content,
                                ContentLockedPanelPresenter& locked, const shell::IIconsDatabase& icons,
                                match::GameModesConfig& rules, const meta::SourceExperienceDatabaseAsset& experience);

    void Open(const game::EGameMode& mode) override { _modeToShow = mode; }
    void Subscribe() override;

private:
    GameModeContent ContentOf(const match::PlayableMode& mode) const;
    std::vector<Fact> FactsOf(const ChosenMode& mode) const;
    /// Chooses a mode, or says why it can't be played yet.
    void Choose(const match::PlayableMode& mode);
    /// Who has pressed a mode in another window wants to play it. What is locked is only shown.
    void ChooseNamed();
    /// The choice, and what is to be seen beside it.
    void Mark(std::optional<game::EGameMode> named = {});

    MatchLauncher& _matches;
    const meta::UnlockedContentController& _content;
    ContentLockedPanelPresenter& _locked;
    const shell::IIconsDatabase& _icons;
    match::GameModesConfig& _rules;
    const meta::SourceExperienceDatabaseAsset& _experience;
    std::optional<game::EGameMode> _modeToShow;
};

} // namespace menu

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

/// The content of a mode's card.
struct GameModeContent {
    shell::MapImage image; // picture of a map for this mode
    platform::Sprite icon;
    LocalisedText name;
    LocalisedText goal;
    LocalisedText lock;        // why the mode is locked; empty if it can be played
    bool isComingSoon = false; // not available to any player yet
};

/// A mode's card: a picture with text over it.
class GameSubModeItemView final : public platform::Component {
public:
    void Show(const GameModeContent& content);
    /// Outlines the card if its mode is selected. If another window asked for this mode but it is locked, the outline
    /// has a different colour.
    void Mark(bool isChosen, bool isRequested) {
        _edge.Object().SetActive(isChosen || isRequested);
        _edge.tint = isChosen ? Style::Accent : Style::TextColor;
        button.isChosen = isChosen;
    }
    bool IsChosen() const { return button.isChosen; }

    Button& button = AddTouchArea(*this, Placement::Fill());

private:
    PressSound& _sound = button.Object().Add<PressSound>(shell::EUiAudioClipKind::ShortClick);
    platform::Plate& _background = button.Object().Add<platform::Plate>(Style::Panel, Style::Edge, Style::ShadowReach);
    Photo& _mapImage = AddPhoto(button, Placement::Fill(2));
    platform::Image& _dimmer = AddImage(button, Placement::Part({0, 0}, {1, 0.62f}, 2), platform::Sprite::Plain(),
                                        {Style::Faded(Style::Backdrop, 0), Style::Faded(Style::Backdrop, 0.96f)});
    Stack& _text = AddStack(button, Placement::Bottom(0, 16, 18), platform::Direction::Down, 6);
    platform::Image& _icon = AddImage(AddRectangle(_text, "Icon", Placement::Middle({0, 44})), Placement::Left(44),
                                      platform::Sprite::Plain());
    Text& _name = AddLabel(_text, "", {.font = &platform::Font::Bold(), .size = Style::Body + 1, .wraps = true});
    Text& _goal =
        AddLabel(_text, "", {.size = Style::Small + 1, .wraps = true}, Style::Lighter(Style::FaintTextColor, 0.4f));
    Text& _lockReason =
        AddLabel(_text, "", {.font = &platform::Font::Bold(), .size = Style::Small + 1, .wraps = true}, Style::Accent);
    platform::Image& _lock =
        AddImage(*this, Placement::At({0.5f, 0.74f}, {64, 64}), platform::Sprite::Symbol("lock"), Style::Accent);
    platform::Image& _edge =
        AddImage(*this, Placement::Fill(), platform::Sprite::Line(Style::Corner, 4), Style::Accent);
};

/// The details of the selected mode.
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

    WindowBackground background{window};
    Stack& cards = AddCards(window);
    GameModeFactsView facts{window};
    BattleCornerView battle{window};

    std::vector<GameSubModeItemView*> items; // in the order of GetOfferedModes

private:
    static Stack& AddCards(Rectangle& window);
};

/// The window for choosing a mode. Another window can pass it a mode to select.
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
    /// Selects a mode, or explains why it is locked.
    void Choose(const match::PlayableMode& mode);
    /// Selects the mode that another window passed to `Open`. If the mode is locked, it is only highlighted.
    void ChooseRequested();
    /// Highlights the selected mode and `requested`, and shows the details of the selected mode.
    void Mark(std::optional<game::EGameMode> requested = {});

    MatchLauncher& _matches;
    const meta::UnlockedContentController& _content;
    ContentLockedPanelPresenter& _locked;
    const shell::IIconsDatabase& _icons;
    match::GameModesConfig& _rules;
    const meta::SourceExperienceDatabaseAsset& _experience;
    std::optional<game::EGameMode> _modeToShow;
};

} // namespace menu

#pragma once

#include "match/GameModeHelper.h"
#include "menu/BattleCorner.h"
#include "menu/FullWindow.h"
#include "menu/PlaceGround.h"
#include "menu/online/MatchEntry.h"
#include "meta/levels/UnlockedContent.h"

namespace menu {

/// All that a mode's card says.
struct GameModeFace {
    platform::Sprite place; // where it is played, at its best moment
    platform::Sprite icon;
    Words name;
    Words goal;
    Words lock;            // why it can't be played; empty for what can
    bool isComing = false; // nobody can play it yet
};

class GameSubModeItemView final : public platform::Component {
public:
    void Show(const GameModeFace& face);
    /// What will be played, or only what another window has named.
    void Mark(bool isChosen, bool isNamed) {
        _edge.Object().SetActive(isChosen || isNamed);
        _edge.shades = isChosen ? Style::Accent : Style::Ink;
        _isChosen = isChosen;
    }
    bool IsChosen() const { return _isChosen; }

    Button& button = AddTouchArea(*this, Placement::Fill());

private:
    static constexpr float PictureHeight = 148;

    platform::Plate& _ground = button.Object().Add<platform::Plate>(
        platform::Shades{Style::Lighter(Style::Raised, 0.04f), Style::Panel}, Style::Edge, Style::ShadowReach);
    platform::Image& _place = AddImage(*this, Placement::Top(PictureHeight, 3, 3), platform::Sprite::Plain());
    platform::Image& _icon = AddImage(*this, Placement::At({0, 1}, {42, 42}, {12, -PictureHeight + 42}),
                                      platform::Sprite::Plain(), Style::Ink);
    Stack& _words = AddStack(button, Placement::Top(0, 14, PictureHeight + 22), platform::Direction::Down, 10);
    Text& _name = AddLabel(
        _words, "",
        {.font = &platform::Font::Bold(), .size = Style::Body + 2, .align = platform::Align::Middle, .wraps = true});
    Text& _goal =
        AddLabel(_words, "", {.size = Style::Body, .align = platform::Align::Middle, .wraps = true}, Style::FaintInk);
    Stack& _locked = AddStack(*this, Placement::Bottom(0, 10, 16), platform::Direction::Down, 4);
    platform::Image& _lock = AddImage(_locked, Placement::Middle({0, 30}), platform::Sprite::Symbol("lock"));
    Text& _why =
        AddLabel(_locked, "", {.font = &platform::Font::Bold(), .size = Style::Small, .align = platform::Align::Middle},
                 Style::Accent);
    platform::Image& _edge =
        AddImage(*this, Placement::Fill(), platform::Sprite::Line(Style::Corner, 3), Style::Accent);
    bool _isChosen = false;
};

class GameModeNeonWindowView final : public shell::AWindowView {
public:
    using AWindowView::AWindowView;

    PlaceGround ground{window};
    Stack& cards = AddCards(window);
    BattleCornerView battle{window};

    std::vector<GameSubModeItemView*> items; // as in the table of modes

private:
    static Stack& AddCards(Rectangle& window);
};

/// Where one chooses what to play. Another window can name a mode that is to be seen.
class GameModeNeonWindowPresenter final
    : public core::Extends<ANeonWindowPresenter<GameModeNeonWindowView>, shell::IOpen<game::EGameMode>> {
public:
    GameModeNeonWindowPresenter(shell::CanvasProvider& canvas, TopPanelNeonPresenter& top, ITools& tools,
                                game::IGameModeSettingsStorage& choice, MatchEntry& matches,
                                const meta::UnlockedContentController& content, const shell::IIconsDatabase& icons);

    void Open(const game::EGameMode& mode) override { _modeToShow = mode; }
    void Subscribe() override;

private:
    GameModeFace FaceOf(const match::OfferedMode& mode) const;
    void Choose(const match::OfferedMode& mode);
    /// The choice, and what is to be seen beside it.
    void Mark(std::optional<game::EGameMode> named = {});

    game::IGameModeSettingsStorage& _choice;
    MatchEntry& _matches;
    const meta::UnlockedContentController& _content;
    const shell::IIconsDatabase& _icons;
    std::optional<game::EGameMode> _modeToShow;
};

} // namespace menu

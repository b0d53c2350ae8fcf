#pragma once

#include "match/MatchStatus.h"
#include "menu/results/ResultWidgets.h"
#include "shell/windows/WindowBases.h"

namespace menu {

/// A player's or bot's result in a match.
struct PlayerTableRowRecord {
    bool IsPlayer = false; // whether this is the local player
    std::string Nickname;
    int32_t Score = 0;
    int32_t Kills = 0;
    int32_t Assists = 0;
    int32_t Deaths = 0;
    int32_t Place = 0; // starts at 1; no two players share a place
    int32_t Rank = 0;  // the place to display: 1 for all who are tied for first place, otherwise `Place`
    game::EPlayerTeam Team = game::EPlayerTeam::None;

    bool operator==(const PlayerTableRowRecord&) const = default;
};

/// All players and bots in the match, best first.
class PlayerTable final {
public:
    PlayerTable(const match::MatchStatus& matchStatus, const players::IProfileDatabase& profiles,
                const players::ILocalPlayerProvider& localPlayer)
        : _matchStatus(matchStatus), _profiles(profiles), _localPlayer(localPlayer) {}

    std::vector<PlayerTableRowRecord> Rows() const;
    /// Returns the local player's row, or nullopt for spectators.
    std::optional<PlayerTableRowRecord> Own() const;

private:
    const match::MatchStatus& _matchStatus;
    const players::IProfileDatabase& _profiles;
    const players::ILocalPlayerProvider& _localPlayer;
};

class PlayerTableRowView final : public platform::Component {
public:
    static constexpr float Height = 42;

    static constexpr float ColumnWidth = 84;

    void Fill(const PlayerTableRowRecord& record);
    /// Returns the placement of a column, counted from the left.
    static Placement PlacementOf(int column) {
        return Placement::Right(ColumnWidth, 0, 8 + static_cast<float>(3 - column) * ColumnWidth);
    }

private:
    Text& AddNumber(int column) {
        return AddText(*this, PlacementOf(column), "", TextOf(Style::Body, platform::Align::Middle));
    }

    platform::Plate& _plate = Object().Add<platform::Plate>(Style::Panel, Style::Edge);
    platform::Image& _own = AddImage(*this, Placement::Fill(), platform::Sprite::Round(Style::Corner),
                                     {Style::Lighter(Style::Accent, 0.15f), Style::Lighter(Style::Accent, -0.08f)});
    platform::Image& _medal = AddImage(*this, Placement::At({0, 0.5f}, {30, 30}, {8, 0}), platform::Sprite::Round(15));
    Text& _place = AddText(_medal, Placement::Fill(), "",
                           {.font = &platform::Font::Bold(), .size = Style::Small, .align = platform::Align::Middle});
    Text& _nickname =
        AddText(*this, Placement::Inside(54, 0, 4 * ColumnWidth + 12, 0), "", {.size = Style::Body, .shrinks = true});
    /// Kills, assists, deaths, score.
    std::array<Text*, 4> _numbers{&AddNumber(0), &AddNumber(1), &AddNumber(2), &AddNumber(3)};
};

/// The combined result of a team, shown above its players.
class TeamSumView final : public platform::Component {
public:
    static constexpr float Height = 46;

    void Show(const LocalisedText& team, const platform::Color& color, std::span<const PlayerTableRowRecord> players);

private:
    platform::Plate& _plate = Object().Add<platform::Plate>(Style::Panel, Style::Edge);
    platform::Image& _background = AddImage(*this, Placement::Fill(), platform::Sprite::Round(Style::Corner));
    Text& _team = AddText(*this, Placement::Inside(16, 0, 4 * PlayerTableRowView::ColumnWidth + 12, 0), "",
                          {.font = &platform::Font::Bold(), .size = Style::Heading - 4, .shrinks = true});
    std::vector<Text*> _sums; // kills, assists, deaths, score
};

class GameStatisticResultWindowView final : public shell::AWindowView {
public:
    using AWindowView::AWindowView;

    WindowBackground background{window};
    BattleFinishHeaderView header{window};
    Stack& middle = AddTable(0);
    Stack& left = AddTable(-1);
    Stack& right = AddTable(1);

    Button& back = AsBackButton(
        AddButton(window, Placement::At({0, 0}, {200, 60}, {ResultMargin, ResultMargin}), "Windows/Back", "left"));
    Button& next = AddNextButton(window);
    Text& clock = AddClock(next);

    /// Shows everyone in one list. If it is too long for the screen, it continues in a second column.
    void FillSingle(std::span<const PlayerTableRowRecord> all);
    void FillTeams(std::span<const PlayerTableRowRecord> own, std::span<const PlayerTableRowRecord> others);

private:
    /// Shows one row per record. Hides the table if there are none.
    static void Fill(Stack& table, std::span<const PlayerTableRowRecord> records);
    Stack& AddTable(float side);
};

/// The table of all players and bots in the match.
class GameStatisticResultWindowPresenter final
    : public core::Extends<shell::AWindowPresenter<GameStatisticResultWindowView>,
                           shell::IOpen<meta::BattleFinishModel>> {
public:
    GameStatisticResultWindowPresenter(shell::CanvasProvider& canvas, shell::WindowsController& windows,
                                       const PlayerTable& players, const match::ILocalPlayerTeamProvider& teams,
                                       ResultCountdown& countdown, const match::ICommonSettingsHelper& mode,
                                       reports::IAnalytics& analytics, MatchLocation& location)
        : Extends(canvas),
          _windows(windows),
          _players(players),
          _teams(teams),
          _countdown(countdown),
          _mode(mode),
          _analytics(analytics),
          _location(location) {}

    void Open(const meta::BattleFinishModel& model) override;
    void Subscribe() override;

private:
    shell::WindowsController& _windows;
    const PlayerTable& _players;
    const match::ILocalPlayerTeamProvider& _teams;
    ResultCountdown& _countdown;
    const match::ICommonSettingsHelper& _mode;
    reports::IAnalytics& _analytics;
    MatchLocation& _location;
    meta::GameResultModel _result;
};

} // namespace menu

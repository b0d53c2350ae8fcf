/*
 * Turns the state of a match into table rows and shows them as one list or as two teams.
 * PlayerTable builds the rows from the match status and the profiles, and the presenter passes
 * them to the view when the window opens, split by team unless the model asks for a single table.
 * The view adds, refills or hides rows, so it can be filled again. Headings, rows and team sums
 * must list kills, assists, deaths and score in the same order, because PlacementOf aligns them by
 * index only.
 */
#include "menu/results/StatisticsWindow.h"

namespace menu {

using namespace platform;

static constexpr size_t MaxRows = 10; // in a single column, at full height

// Keeps the order of the match status. Players without a profile are left out and don't advance
// the running place: if the second of three has none, the third is counted as 2.
std::vector<PlayerTableRowRecord> PlayerTable::Rows() const {
    std::vector<PlayerTableRowRecord> rows;
    for (const match::PlayerStatus& player : _matchStatus.Players) {
        if (const players::Profile* profile = _profiles.TryGet(player.Id)) {
            const int32_t place = static_cast<int32_t>(rows.size()) + 1;
            rows.push_back({.IsPlayer = _localPlayer.IsLocal(player.Id),
                            .Nickname = profile->Nickname,
                            .Score = player.Score,
                            .Kills = player.Kills,
                            .Assists = player.Assists,
                            .Deaths = player.Deaths,
                            .Place = meta::IsTiedForFirst(_matchStatus, player) ? 1 : place,
                            .Team = profile->PlayerTeam});
        }
    }
    return rows;
}

std::optional<PlayerTableRowRecord> PlayerTable::Own() const {
    const std::vector<PlayerTableRowRecord> rows = Rows();
    const auto own = std::ranges::find_if(rows, &PlayerTableRowRecord::IsPlayer);
    // Copies the row out, because rows ends with this function.
    return own == rows.end() ? std::nullopt : std::optional(*own);
}

void PlayerTableRowView::Fill(const PlayerTableRowRecord& record) {
    const std::optional<Color> medal = MedalColorOf(record.Place);
    // The medal gets a transparent tint and isn't hidden, because the place number is its child
    // and would vanish with it.
    _medal.tint = medal.value_or(Color{0, 0, 0, 0});
    _place.Set(Plain(record.Place));
    const Color ink = record.IsPlayer ? Style::DarkTextColor : Style::TextColor;
    _place.color = medal ? Style::DarkTextColor : ink;
    if (record.IsPlayer && medal) {
        // The local player's row is golden, so only the number has the medal's colour.
        _place.color = Style::Lighter(*medal, 0.3f);
        _medal.tint = Style::DarkTextColor;
    }
    _nickname.color = ink;
    _nickname.Set(Plain(record.Nickname));
    const int32_t numbers[] = {record.Kills, record.Assists, record.Deaths, record.Score};
    for (size_t i = 0; i < _numbers.size(); ++i) {
        _numbers[i]->Set(Plain(Grouped(numbers[i])));
        _numbers[i]->color = ink;
    }
    _own.Object().SetActive(record.IsPlayer);
}

void TeamSumView::Show(const LocalisedText& team, const Color& color, std::span<const PlayerTableRowRecord> players) {
    _background.tint = {Style::Faded(color, 0.75f), Style::Faded(color, 0.5f)};
    _team.Set(team);
    constexpr int32_t PlayerTableRowRecord::*columns[] = {&PlayerTableRowRecord::Kills, &PlayerTableRowRecord::Assists,
                                                          &PlayerTableRowRecord::Deaths, &PlayerTableRowRecord::Score};
    for (size_t i = 0; i < std::size(columns); ++i) {
        // The first call creates the texts, one per column. Later calls find them in _sums and
        // only change their content.
        if (i == _sums.size()) {
            _sums.push_back(&AddText(*this, PlayerTableRowView::PlacementOf(static_cast<int>(i)), "",
                                     {.font = &Font::Bold(), .size = Style::Body + 2, .align = Align::Middle}));
        }
        int32_t sum = 0;
        for (const PlayerTableRowRecord& player : players) {
            // columns[i] is a pointer to a member, so each pass of the outer loop adds up another
            // field of the same records. A team without players gets 0.
            sum += player.*columns[i];
        }
        _sums[i]->Set(Plain(Grouped(sum)));
    }
}

Stack& GameStatisticResultWindowView::AddTable(float side) {
    constexpr float Width = 560;
    constexpr float Top = 128;
    // side is -1, 0 or 1. Half the width plus a gap moves a side table clear of the middle of the
    // window, and 0 centres the table.
    Stack& table = AddStack(window, Placement::At({0.5f, 1}, {Width, 0}, {side * (Width / 2 + Style::Gap), -Top}),
                            Direction::Down, 4);
    Rectangle& heading = AddRectangle(table, "Heading", Placement::Middle({0, 22}));
    constexpr const char* Columns[] = {"Windows/Results.Kills", "Windows/Results.Assists", "Windows/Results.Deaths",
                                       "Windows/Results.Score"};
    for (int i = 0; i < static_cast<int>(std::size(Columns)); ++i) {
        AddText(heading, PlayerTableRowView::PlacementOf(i), Columns[i],
                {.size = Style::Small, .align = Align::Middle, .shrinks = true});
    }
    return table;
}

void GameStatisticResultWindowView::Fill(Stack& table, std::span<const PlayerTableRowRecord> records) {
    table.Object().SetActive(!records.empty());
    std::vector<PlayerTableRowView*> rows = table.Object().FindAllInChildren<PlayerTableRowView>();
    // Adds rows only if there are too few. The loop at the end hides the surplus: four records in
    // a table of ten rows leave six hidden.
    while (rows.size() < records.size()) {
        rows.push_back(&AddRectangle(table, "Player", Placement::Middle({0, PlayerTableRowView::Height}))
                            .Object()
                            .Add<PlayerTableRowView>());
    }
    // Row height for up to five players, so that their table isn't much smaller than others.
    constexpr float HeightOfFew = 62;
    constexpr float HeightOfMany = 38; // row height for many players; eleven rows fit above the buttons
    // Eleven records get a height of 38, nine get 42 and five get 62. The loop resizes all rows,
    // since a reused one may still have the height of an earlier call.
    const float height = records.size() > MaxRows ? HeightOfMany
                         : records.size() > 5     ? PlayerTableRowView::Height
                                                  : HeightOfFew;
    for (size_t i = 0; i < rows.size(); ++i) {
        rows[i]->Object().Get<Rectangle>().placement.size.y = height;
        rows[i]->Object().SetActive(i < records.size());
        if (i < records.size()) {
            rows[i]->Fill(records[i]);
        }
    }
}

void GameStatisticResultWindowView::FillSingle(std::span<const PlayerTableRowRecord> all) {
    if (all.size() <= MaxRows) {
        Fill(middle, all);
        // An empty fill hides the side tables, which may still show players from an earlier call.
        Fill(left, {});
        Fill(right, {});
        return;
    }
    // Rounds up, so eleven players become six on the left and five on the right.
    const size_t half = (all.size() + 1) / 2;
    Fill(middle, {});
    Fill(left, all.first(half));
    Fill(right, all.subspan(half));
}

void GameStatisticResultWindowView::FillTeams(std::span<const PlayerTableRowRecord> own,
                                              std::span<const PlayerTableRowRecord> others) {
    const struct {
        Stack& table;
        const char* name;
        Color color;
        std::span<const PlayerTableRowRecord> players;
    } teams[] = {{left, "Windows/Results.OwnTeam", Style::Armour, own},
                 {right, "Windows/Results.EnemyTeam", Style::Bad, others}};
    Fill(middle, {});
    for (const auto& team : teams) {
        auto* sum = team.table.Object().FindInChildren<TeamSumView>();
        if (!sum) {
            // Added before the players' rows, so that it appears above them.
            sum = &AddRectangle(team.table, "Team", Placement::Middle({0, TeamSumView::Height}))
                       .Object()
                       .Add<TeamSumView>();
        }
        sum->Show(team.name, team.color, team.players);
        Fill(team.table, team.players);
    }
}

void GameStatisticResultWindowPresenter::Open(const meta::BattleFinishModel& model) {
    // Subscribe hands _result to ContinueToEarnings, which copies it for the click handler, so it
    // has to be set before Subscribe runs.
    _result = model.GameResult;
    view.background.ShowImage(_location.Picture());
    view.header.Show(model, _mode, !model.SingleTable);
    const std::vector<PlayerTableRowRecord> all = _players.Rows();
    // Filters without sorting, so each team keeps the order of the whole table, and the places
    // remain those among all players.
    const auto of = [&](game::EPlayerTeam team) {
        std::vector<PlayerTableRowRecord> rows;
        std::ranges::copy_if(all, std::back_inserter(rows), [&](const auto& row) { return row.Team == team; });
        return rows;
    };
    if (model.SingleTable) {
        view.FillSingle(all);
    } else {
        // The temporary vectors live until FillTeams returns. That is long enough, because the
        // view keeps no spans.
        view.FillTeams(of(_teams.GetTeam()), of(_teams.GetEnemyTeam()));
    }
}

void GameStatisticResultWindowPresenter::Subscribe() {
    view.back.OnClick.Subscribe(subscribed, [this] {
        reports::SendUiButtonEvent(_analytics, "game_statistics", "back");
        _windows.Back();
    });
    // Goes on with the time that is left from the window before, as Start isn't called here.
    _countdown.ContinueToEarnings(subscribed, "game_statistics", view.clock, view.next, _result);
}

} // namespace menu

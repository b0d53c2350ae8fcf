#include "menu/results/StatisticsWindow.h"

#include "shell/resources/Metals.h"

namespace menu {

using namespace platform;

std::vector<PlayerTableRowRecord> PlayerTable::Rows() const {
    std::vector<PlayerTableRowRecord> rows;
    for (const match::PlayerStanding& player : _standing.Players) {
        if (const players::Profile* profile = _profiles.TryGet(player.Id)) {
            rows.push_back({.IsPlayer = _localPlayer.IsLocal(player.Id),
                            .Nickname = profile->Nickname,
                            .Score = player.Score,
                            .Kills = player.Kills,
                            .Assists = player.Assists,
                            .Deaths = player.Deaths,
                            .Place = static_cast<int32_t>(rows.size()) + 1,
                            .Team = profile->PlayerTeam});
        }
    }
    return rows;
}

void PlayerTableRowView::Fill(const PlayerTableRowRecord& record) {
    constexpr int32_t Medals = 3;
    const bool hasMedal = record.Place <= Medals;
    // Gold, silver, bronze
    _medal.shades =
        hasMedal ? shell::MetalOf(static_cast<meta::ELootBoxType>(Medals - record.Place)) : Color{0, 0, 0, 0};
    _place.Set(Plain(record.Place));
    _place.color = hasMedal ? Style::DarkInk : Style::Ink;
    _nickname.Set(Plain(record.Nickname));
    const int32_t numbers[] = {record.Kills, record.Assists, record.Deaths, record.Score};
    for (size_t i = 0; i < _numbers.size(); ++i) {
        _numbers[i]->Set(Plain(numbers[i]));
    }
    _own.Object().SetActive(record.IsPlayer);
    _ownEdge.Object().SetActive(record.IsPlayer);
}

Stack& GameStatisticResultWindowView::AddTable(float side, const Color& color) {
    constexpr float Width = 560;
    constexpr float Top = 128;
    Stack& table = AddStack(window, Placement::At({0.5f, 1}, {Width, 0}, {side * (Width / 2 + Style::Gap), -Top}),
                            Direction::Down, 4);
    Rectangle& heading = AddRectangle(table, "Heading", Placement::Middle({0, 22}));
    constexpr const char* columns[] = {"Windows/Results.Kills", "Windows/Results.Assists", "Windows/Results.Deaths",
                                       "Windows/Results.Score"};
    for (int i = 0; i < static_cast<int>(std::size(columns)); ++i) {
        AddText(heading, PlayerTableRowView::PlaceOf(i), columns[i],
                {.size = Style::Small, .align = Align::Middle, .shrinks = true}, color);
    }
    return table;
}

void GameStatisticResultWindowView::Fill(Stack& table, std::span<const PlayerTableRowRecord> records) {
    table.Object().SetActive(!records.empty());
    std::vector<PlayerTableRowView*> rows = table.Object().AllBelow<PlayerTableRowView>();
    while (rows.size() < records.size()) {
        rows.push_back(&AddRectangle(table, "Player", Placement::Middle({0, PlayerTableRowView::Height}))
                            .Object()
                            .Add<PlayerTableRowView>());
    }
    constexpr float HeightOfFew = 62; // a team's five fill the room of ten
    const float height = records.size() > 5 ? PlayerTableRowView::Height : HeightOfFew;
    for (size_t i = 0; i < rows.size(); ++i) {
        rows[i]->Object().Get<Rectangle>().place.size.y = height;
        rows[i]->Object().SetActive(i < records.size());
        if (i < records.size()) {
            rows[i]->Fill(records[i]);
        }
    }
}

void GameStatisticResultWindowPresenter::Open(const meta::BattleFinishModel& model) {
    _result = model.GameResult;
    view.ground.ShowPlace(_place.Picture());
    view.header.Show(model, _mode, !model.SingleTable);
    const std::vector<PlayerTableRowRecord> all = _players.Rows();
    const auto of = [&](game::EPlayerTeam team) {
        std::vector<PlayerTableRowRecord> rows;
        std::ranges::copy_if(all, std::back_inserter(rows), [&](const auto& row) { return row.Team == team; });
        return rows;
    };
    const std::vector<PlayerTableRowRecord> none;
    view.Fill(view.single, model.SingleTable ? all : none);
    view.Fill(view.friends, model.SingleTable ? none : of(_teams.GetTeam()));
    view.Fill(view.enemies, model.SingleTable ? none : of(_teams.GetEnemyTeam()));
}

void GameStatisticResultWindowPresenter::Subscribe() {
    view.back.OnClick.Subscribe(subscribed, [this] {
        reports::SendUiButtonEvent(_analytics, "game_statistics", "back");
        _windows.Back();
    });
    _countdown.LeadOn(subscribed, "game_statistics", view.clock, view.next, _result);
}

} // namespace menu

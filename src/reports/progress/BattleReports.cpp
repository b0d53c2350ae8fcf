/*
 * Sends events when a match starts and ends and when the player's rank rises, and tells the battle
 * statistics about the start and end. ReportStart creates the battle id, which BattleFinish sends
 * again so that the two events can be matched. Leaving a match also ends in BattleFinish, as a
 * defeat. BattleFinish works once per object, so a new match needs a new helper. The calls that
 * update the statistics stay outside TryOrLog, which wraps just the reporting.
 */
#include "reports/progress/BattleReports.h"

#include "core/logging/TryOrLog.h"
#include "storage/StoredRecords.h"

#include <boost/uuid/random_generator.hpp>
#include <boost/uuid/uuid_io.hpp>

#include <algorithm>
#include <cmath>

/// Writes all values as strings.
template <>
struct core::JsonTraits<meta::WeaponStatisticsEntry> {
    static void Write(JsonWriter& writer, const meta::WeaponStatisticsEntry& weapon) {
        writer.BeginObject();
        for (const auto& [name, value] : {std::pair("accuracy", 100 * weapon.Accuracy()),
                                          {"kills", weapon.Kills},
                                          {"hits", weapon.Hits},
                                          {"shots", weapon.Shots},
                                          {"damage", weapon.Damage}}) {
            writer.Key(name);
            // Writes no decimals: an accuracy of 0.256 becomes 25.6 and is written as "26".
            writer.Text(Format("{0:F0}", value));
        }
        writer.Key("fireMode");
        writer.Text(weapon.FireMode);
        writer.EndObject();
    }
};

namespace reports {

namespace {

// Marks the stored text as JSON, so that it is embedded in a report as an object or list instead
// of a quoted string.
template <class T>
reports::JsonText AsJson(const T& value) {
    return {storage::ToStoredText(value)};
}

} // namespace

reports::JsonText ReportOf(const meta::WeaponsStatistics& weapons) {
    return AsJson(weapons);
}
reports::JsonText ReportOf(const core::Dictionary<std::string, double>& numbers) {
    return AsJson(numbers);
}

void GameAnalyticHelper::BattleStart(game::EGameMode gameMode) {
    _statistics.OnBattleBegin();
    core::TryOrLog([&] { ReportStart(gameMode); });
}

// Returns a copy of the local player's entry, or nullopt if the list has none, e.g. when the user
// only watches.
std::optional<players::PlayerInfo> GameAnalyticHelper::Self() const {
    const std::vector<players::PlayerInfo> infos = _players.Values();
    const auto self = std::ranges::find(infos, players::EPlayerType::Local, &players::PlayerInfo::Type);
    return self == infos.end() ? std::nullopt : std::optional(*self);
}

void GameAnalyticHelper::ReportStart(game::EGameMode gameMode) {
    _battleId = to_string(boost::uuids::random_generator()());
    // Without a local player, the event is still sent, with the values of an empty PlayerInfo.
    const players::PlayerInfo self = Self().value_or(players::PlayerInfo());
    _analytics.Create("battle_start")
        .StoreAndRetrieveValue("battle_id", _battleId, "battle_id")
        .SetParameter("player_count", _mode.TeamSize())
        .SetParameter("weapon_mode", _mode.WeaponPickMode())
        .SetParameter("time_limit", static_cast<int32_t>(_mode.MatchDuration()) / 60 % 60);
    // Adds to the event opened above, so it must run between Create and Flush.
    SetLoadoutParameters(self.LoadoutInfo);
    if (gameMode == game::EGameMode::Deathmatch) {
        _analytics.SetParameter("score_limit", _deathmatch.ScoreLimit());
    } else if (gameMode == game::EGameMode::Gunfight) {
        _analytics.SetParameter("victory_condition", _gunfight.VictoryCondition());
    }
    _analytics.StoreAndRetrieveValue("battle.Mode", core::ToText(gameMode), "current_mode")
        .StoreAndRetrieveValue("player.Skin", self.Skin, "skin_spawns")
        .StoreAndRetrieveValue("map.Name", core::ToText(_match.Scene), "map")
        .SetParameter("count_battle", _statistics.GetPlayerRounds())
        .Flush(true);
}

void GameAnalyticHelper::SetLoadoutParameters(const inventory::PlayerLoadoutInfo& loadout) {
    // A null id is reported as "none". An optional ability without a value is treated as a null id
    // and gets the same text.
    const auto nameOf = [](const inventory::AbilityId& id) { return id.IsNull() ? "none" : id.ToText(); };
    const auto nameOrNone = [&](const std::optional<inventory::AbilityData>& ability) {
        return nameOf(ability ? ability->AbilityId : inventory::AbilityId());
    };
    // Puts the attachments of all weapons into one list, which doesn't tell the weapons apart.
    std::vector<std::string> attachments;
    for (const auto& [weapon, parts] : loadout.WeaponAttachments) {
        for (const inventory::AttachmentId& part : parts) {
            attachments.push_back(part.ToText());
        }
    }
    // The list of passive abilities has two entries in any case: with only the second one chosen,
    // the first is "none".
    _analytics.SetParameter("active_ability", nameOrNone(loadout.ActiveAbility))
        .SetParameter("kinetic_ability", nameOf(loadout.KineticAbility))
        .SetParameter("passive_abilities",
                      AsJson(std::vector{nameOrNone(loadout.PassiveAbility1), nameOrNone(loadout.PassiveAbility2)}))
        .SetParameter("weapon_attachments", AsJson(attachments));
}

void GameAnalyticHelper::BattleFinish(ERoundFinishReason reason, int32_t softReward, match::ERoundResult result) {
    // The first call wins. A later one, such as leaving after the result is known, changes neither
    // the statistics nor the reports.
    if (std::exchange(_isFinished, true)) {
        return;
    }
    if (_battleId.empty()) { // the match was over before it started on this device
        // Creates the id that the finish event needs, and sends a start event to go with it.
        core::TryOrLog([&] { ReportStart(_match.GameMode); });
    }
    // Read before OnBattleComplete, so that the report shows the balance from before that call.
    const auto balance = _statistics.GetPlayerBalance();
    // The report reads GetPlayerRounds after this call and subtracts one, so moving the call could
    // change "count_battle".
    const meta::IBattleStatistics::Summary summary = _statistics.OnBattleComplete(_match.GameMode, result);
    // _frames may be null; the average and the quality are then reported as zeros. Otherwise the
    // average is rounded, e.g. 59.6 to 60.
    core::TryOrLog([&] {
        _analytics.Create("battle_finish")
            .SetParameter("battle_id", _battleId)
            .SetParameter("duration", _statistics.GetRoundDuration())
            .SetParameter("finish_reason", reason)
            .SetParameter("soft_reward", softReward)
            .SetParameter("player_balance", ReportOf(balance))
            .SetParameter("average_fps", _frames ? static_cast<int32_t>(std::lround(_frames->AverageFps())) : 0)
            .SetParameter("fps_quality", (_frames ? _frames->Quality() : reports::FpsQuality()).ToJson())
            .SetParameter("count_battle", _statistics.GetPlayerRounds() - 1)
            .StoreAndRetrieveValue("battle.ResultType", core::ToText(result), "round_result")
            .StoreAndRetrieveValue("battle.Result", core::ToText(result), "player_result")
            .SetParameter("current_mode", _match.GameMode)
            .SetParameter("skin_spawns", Self().value_or(players::PlayerInfo()).Skin)
            .SetParameter("map", _match.Scene)
            .SetParameter("use_weapons", ReportOf(summary.Weapons))
            .SetParameter("use_abilities", ReportOf(summary.Abilities))
            .Flush(true);
    });
}

void GameAnalyticHelper::PlayerProgress(int32_t rankLevel) {
    core::TryOrLog([&] { _analytics.Create("player_progress").SetParameter("rank_up", rankLevel).Flush(true); });
}

void GameAnalyticHelper::OnGameLeave(const match::GameLeaveSignal&) {
    if (_match.GameMode == game::EGameMode::Tutorial) { // the tutorial can't be won or lost
        return;
    }
    // An empty id means that no start was reported here, so there is no battle to lose. If the
    // match has already finished, BattleFinish returns at once and the earlier result stands.
    if (!_battleId.empty() && Self()) { // a player who only watched hasn't lost
        BattleFinish(ERoundFinishReason::Leave, 0, match::ERoundResult::Lose);
    }
}

} // namespace reports

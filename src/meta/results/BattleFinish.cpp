#include "meta/results/BattleFinish.h"

namespace meta {

using game::EPlayerTeam;

const BattleFinishModel& BattleFinishDataBuilder::Build(match::ERoundResult result) {
    const GameResultModel* earned = _result.Get();
    BattleFinishModel& model = _model.emplace();
    model.GameResult = earned ? *earned : GameResultModel{.Result = result}; // who only watched earned nothing
    AddScores(model);
    model.BestPlayers = BestPlayers();
    return model;
}

EPlayerTeam BattleFinishDataBuilder::OwnTeam() const {
    return _team.GetTeam() == EPlayerTeam::Alpha ? EPlayerTeam::Alpha : EPlayerTeam::Bravo;
}

void BattleFinishDataBuilder::AddScores(BattleFinishModel& model) const {
    if (_soloScores && _soloLeader) {
        const match::PlayerScoreData leader = _soloLeader->Leader();
        model.SingleTable = true;
        model.RedTeamScore = _localPlayer.IsLocal(leader.Id) ? _soloLeader->SecondLeader().Score : leader.Score;
        model.BlueTeamScore = _soloScores->GetPlayerScore(_localPlayer.EntityId());
    } else {
        const EPlayerTeam own = OwnTeam();
        model.RedTeamScore = _scores.GetTeamScore(match::EnemyOf(own));
        model.BlueTeamScore = _scores.GetTeamScore(own);
    }
}

std::vector<BattleFinishPlayerData> BattleFinishDataBuilder::BestPlayers() const {
    constexpr size_t Places = 3;
    std::vector<match::PlayerScoreData> best = _scores.GetOrderedScore();
    best.resize(std::min(best.size(), Places));
    std::vector<BattleFinishPlayerData> players;
    for (const auto& [id, score] : best) {
        const players::Profile* profile = id.IsNull() ? nullptr : _profiles.TryGet(id);
        if (!profile) {
            core::Logger::LogError("Nobody has the score {0}!", score);
            continue;
        }
        const weapons::Weapon* weapon = _weapons.TryGet(id);
        players.push_back({.Profile = *profile,
                           .Score = score,
                           .WeaponInstance = weapon ? weapon->WeaponInstance : nullptr,
                           .IsFriend = _localPlayer.IsLocal(id) || profile->PlayerTeam == OwnTeam(),
                           .IsMVP = score == best.front().Score});
    }
    return players;
}

} // namespace meta

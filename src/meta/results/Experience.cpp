/*
 * Works out the EXP for the end of a match and keeps the tally of EXP by source. The giver looks
 * up amounts in the config and hands them to the tally, which lives in the match earnings. It
 * makes up for missed assists first, then adds the place and the result. It reads the tally back
 * to see which assists were already rewarded.
 */
#include "meta/results/Experience.h"

#include "core/text/StringConverter.h"
#include "meta/results/BattleFinish.h"
#include "meta/results/MatchEarnings.h"

namespace meta {

const SourceExperienceModel* SourceExperienceDatabaseAsset::FindEnd(game::EGameMode mode,
                                                                    match::ERoundResult result) const {
    const auto sourceOf = [](game::EGameMode of, match::ERoundResult end) {
        // Joins the names of the mode and the result, so the enumerators must keep this pattern:
        // Gunfight and Win give GunfightWin.
        return core::EnumFromName<ESourceExperienceType>(core::Format("{0}{1}", of, end));
    };
    // Whether a mode has its own sources is judged by its Win alone. BattleRoyale has a Win but no
    // Draw, so its draw becomes None instead of falling back to DeathmatchDraw.
    const bool hasOwn = sourceOf(mode, match::ERoundResult::Win).has_value();
    return Find(sourceOf(hasOwn ? mode : game::EGameMode::Deathmatch, result).value_or(ESourceExperienceType::None));
}

int32_t IExperienceController::GetTotalExperience() const {
    int32_t total = 0;
    for (const ResultExpModel& model : GetExpModels()) {
        total += model.TotalExp();
    }
    return total;
}

ResultExpModel* ExperienceController::Find(ESourceExperienceType type) {
    std::vector<ResultExpModel>& models = _earnings.Data().ExpModels;
    const auto found = std::ranges::find(
        models, type, [](const ResultExpModel& model) { return model.ExperienceModel.ExperienceType; });
    return found == models.end() ? nullptr : &*found;
}

void ExperienceController::ApplySourceExperience(const SourceExperienceModel& source) {
    if (ResultExpModel* model = Find(source.ExperienceType)) {
        // Only the count grows, and the amount from the first time stays: 50 EXP followed by 80
        // for the same type totals 2 x 50.
        ++model->Amount;
    } else {
        _earnings.Data().ExpModels.push_back({source, 1});
    }
    // Saved after each source, so that the tally is still there after a restart.
    _earnings.Save();
}

void ExperienceController::CheckComboKills() {
    if (ResultExpModel* combo = Find(ESourceExperienceType::KillsCombo)) {
        ++combo->Amount;
    }
}

const std::vector<ResultExpModel>& ExperienceController::GetExpModels() const {
    return _earnings.Data().ExpModels;
}

void GameOverExperienceGiver::Give(match::ERoundResult result, bool wasCut) {
    using enum ESourceExperienceType;
    GiveMissedAssists();
    const std::vector<match::PlayerScoreData> players = _scores.GetOrderedScore();
    constexpr ESourceExperienceType Places[] = {Place1, Place2, Place3};
    const auto self = std::ranges::find(players, _localPlayer.EntityId(), &match::PlayerScoreData::Id);
    if (self != players.end() && self->Score > 0) {
        const bool isTied = IsTiedForFirst(_matchStatus, _matchStatus.Of(self->Id));
        // The distance counts from 0, so the second player gets Place2 and the fourth gets
        // nothing. Tied players all get Place1.
        const auto place = isTied ? 0 : std::distance(players.begin(), self);
        if (place < std::ssize(Places)) {
            Give(_sources.Find(Places[place]));
        }
    }
    const auto ofEnd = [&](match::ERoundResult end) { return _sources.FindEnd(_mode.CurrentGameMode(), end); };
    const SourceExperienceModel* fought = ofEnd(match::ERoundResult::Lose);
    const SourceExperienceModel* own = ofEnd(result);
    const SourceExperienceModel* end = own ? own : fought; // a draw without a row of its own earns as much as a defeat
    if (end && fought && wasCut) {
        // Combines the type of a defeat with the amount of the actual result. If a win earns 100
        // and a defeat 40, a win in a cut match is listed as a defeat worth 100.
        return _tally.ApplySourceExperience({fought->ExperienceType, end->Amount});
    }
    Give(end);
}

void GameOverExperienceGiver::GiveMissedAssists() {
    const core::EntityId self = _localPlayer.EntityId();
    const match::StatisticsEntry* entry = _statistics.TryGet(self);
    int32_t rewarded = 0; // includes assists from before a restart
    for (const ResultExpModel& model : _tally.GetExpModels()) {
        using enum ESourceExperienceType;
        const ESourceExperienceType type = model.ExperienceModel.ExperienceType;
        rewarded += type == Assists || type == MajorAssist ? model.Amount : 0;
    }
    const int32_t total = _matchStatus.Of(self).Assists;
    // Takes the larger count, not the sum, because the same assist can be in both. With 2
    // rewarded, 3 counted on this device and 5 in the match status, two more are given.
    for (int32_t counted = std::max(rewarded, entry ? entry->Assists : 0); counted < total; ++counted) {
        Give(_sources.Find(ESourceExperienceType::Assists)); // it is no longer known which were major
    }
}

void GameOverExperienceGiver::Give(const SourceExperienceModel* source) {
    // Null means that the config has no row for the source, so it earns nothing.
    if (source) {
        _tally.ApplySourceExperience(*source);
    }
}

} // namespace meta

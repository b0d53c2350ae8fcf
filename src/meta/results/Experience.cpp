#include "meta/results/Experience.h"

#include "core/text/StringConverter.h"

namespace meta {

int32_t IExperienceController::GetTotalExperience() const {
    int32_t total = 0;
    for (const ResultExpModel& model : GetExpModels()) {
        total += model.TotalExp();
    }
    return total;
}

ResultExpModel* ExperienceController::Find(ESourceExperienceType type) {
    const auto found = std::ranges::find(
        _models, type, [](const ResultExpModel& model) { return model.ExperienceModel.ExperienceType; });
    return found == _models.end() ? nullptr : &*found;
}

void ExperienceController::ApplySourceExperience(const SourceExperienceModel& source) {
    if (ResultExpModel* model = Find(source.ExperienceType)) {
        ++model->Amount;
    } else {
        _models.push_back({source, 1});
    }
}

void ExperienceController::CheckComboKills() {
    if (ResultExpModel* combo = Find(ESourceExperienceType::KillsCombo)) {
        ++combo->Amount;
    }
}

void GameOverExperienceGiver::Give(match::ERoundResult result) {
    using enum ESourceExperienceType;
    const std::vector<match::PlayerScoreData> players = _scores.GetOrderedScore();
    constexpr ESourceExperienceType places[] = {Place1, Place2, Place3};
    for (size_t place = 0; place < std::min(players.size(), std::size(places)); ++place) {
        if (players[place].Score > 0 && _localPlayer.IsLocal(players[place].Id)) {
            Give(places[place]);
        }
    }
    const auto sourceOf = [](game::EGameMode mode, match::ERoundResult end) {
        return core::EnumFromName<ESourceExperienceType>(core::Format("{0}{1}", mode, end));
    };
    const game::EGameMode mode = _mode.CurrentGameMode();
    const bool hasOwn = sourceOf(mode, match::ERoundResult::Win).has_value(); // else as much as a deathmatch
    Give(sourceOf(hasOwn ? mode : game::EGameMode::Deathmatch, result).value_or(None));
}

void GameOverExperienceGiver::Give(ESourceExperienceType type) {
    if (const SourceExperienceModel* source = _sources.Find(type)) {
        _tally.ApplySourceExperience(*source);
    }
}

} // namespace meta

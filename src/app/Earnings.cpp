#include "app/Earnings.h"

#include "meta/results/GameResult.h"

#include <fmt/format.h>

namespace app {

static std::string NameOf(meta::ECurrencyType key) {
    return key == meta::ECurrencyType::GoldKey     ? "gold key"
           : key == meta::ECurrencyType::SilverKey ? "silver key"
                                                   : "bronze key";
}

std::string EarningsText(core::Container& match) {
    const meta::GameResultModel* result = match.Get<meta::IGameResult>().Get();
    if (!result) {
        return {};
    }
    std::string text = fmt::format("earned {} experience, {} Cores", result->TotalExp(), result->Cores);
    for (const auto* keys : {&result->PickedUp, &result->BattleRewards}) {
        for (const meta::BattleReward& reward : *keys) {
            text += fmt::format(", {} {}", reward.Amount, NameOf(reward.CurrencyType));
        }
    }
    const auto& level = match.Get<meta::IPlayerLevelController>();
    return text + fmt::format("; level {}, {} of {} to the next\n", level.Level(), level.Exp(), level.Model().Exp);
}

} // namespace app

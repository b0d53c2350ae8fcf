#include "inventory/Inventory.h"
#include "meta/EarningMatch.h"

#include <gmock/gmock.h>

namespace meta {

using match::ERoundResult;
using testing::ElementsAre;

namespace {

std::vector<ESourceExperienceType> Sources(const GameResultModel& result) {
    std::vector<ESourceExperienceType> sources;
    for (const ResultExpModel& model : result.ExpModels) {
        sources.push_back(model.ExperienceModel.ExperienceType);
    }
    return sources;
}

} // namespace

TEST(GameResult, IsEarnedOnceAndOutlivesTheProgram) {
    EarningMatch match;
    auto& inventory = match.Get<IInventory>();
    const int32_t cores = inventory.GetAmount(ECurrencyType::Cores);
    EXPECT_EQ(match.Get<IGameResult>().Get(), nullptr);
    match.Deeds(0).Kills = 5;
    match.Deeds(3).Kills = 5;
    match.Deeds(7).Kills = 9;
    match.game.Of<inventory::PlayerInventory>(0).Items.Set(inventory::ItemId("Currency.GoldKey"), 2);
    match.End(core::EPlayerTeam::Bravo);

    const GameResultModel result = match.Result();
    EXPECT_EQ(result.Result, ERoundResult::Lose);
    EXPECT_THAT(Sources(result), ElementsAre(ESourceExperienceType::Place2, ESourceExperienceType::DeathmatchLose));
    const auto& settings = match.Get<match::ICommonSettingsHelper>().CommonSettings().RewardSettings;
    EXPECT_EQ(result.Cores, settings.Lose + 5 * settings.Kill);
    EXPECT_EQ(result.PlayerLevelData, PlayerLevelData());
    EXPECT_THAT(result.PickedUp, ElementsAre(BattleReward{ECurrencyType::GoldKey, 2}));
    match.End(core::EPlayerTeam::Alpha); // of no consequence

    Player next(match.settings.All());
    EXPECT_EQ(next.Get<IPlayerLevelController>().Exp(), result.TotalExp());
    EXPECT_EQ(next.Get<IInventory>().GetAmount(ECurrencyType::Cores), cores + result.Cores);
    EXPECT_GE(next.Get<IInventory>().GetAmount(ECurrencyType::GoldKey), 2);
}

TEST(GameResult, IsDoubledByPremium) {
    EarningMatch match;
    match.Get<IPremiumAccountController>().AddDays(1);
    match.End(core::EPlayerTeam::Alpha);
    EXPECT_EQ(match.Result().BonusExp, match.Result().Exp);
    EXPECT_EQ(match.Result().Cores, 2 * match.Get<match::ICommonSettingsHelper>().CommonSettings().RewardSettings.Win);
}

TEST(GameResult, OfWhoFightsAloneIsThePlace) {
    EarningMatch match(core::EGameMode::SoloDeathmatch);
    match.End(core::EPlayerTeam::None);
    for (const ESourceExperienceType source : Sources(match.Result())) {
        EXPECT_LE(source, ESourceExperienceType::Place3);
    }
}

TEST(Keys, FollowTheirChances) {
    using enum inventory::ELootBoxKeyConditionType;
    struct Chances final : core::ADatabase<core::EGameMode, std::vector<inventory::LootBoxKeysChancesModel>> {
        Chances() : ADatabase("Chances") {}
    } chances;
    const auto mode = core::EGameMode::Domination;
    chances.Add(mode,
                std::make_shared<std::vector<inventory::LootBoxKeysChancesModel>>(
                    std::vector<inventory::LootBoxKeysChancesModel>{{mode, Win, ECurrencyType::GoldKey, 1, 3},
                                                                    {mode, Win, ECurrencyType::SilverKey, 0, 9},
                                                                    {mode, Lose, ECurrencyType::BronzeKey, 1, 1}}));
    EXPECT_THAT(DrawKeys(chances, ERoundResult::Win, mode), ElementsAre(BattleReward{ECurrencyType::GoldKey, 3}));
    EXPECT_THAT(DrawKeys(chances, ERoundResult::Draw, mode), ElementsAre());
    EXPECT_THAT(DrawKeys(chances, ERoundResult::Win, core::EGameMode::Camp), ElementsAre());
}

} // namespace meta

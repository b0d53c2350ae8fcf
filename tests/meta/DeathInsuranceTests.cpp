/*
 * Checks which characters hold the death insurance aura shortly after a match starts, for various
 * stored wins and streaks. Play writes these values while the container of the match is being
 * filled, runs the match briefly and reads back the auras and the stored flag. The test calls it
 * for each table row and also compares the warnings logged.
 */
#include "core/LogCapture.h"
#include "match/DebugCommandHandler.h"
#include "match/MatchHost.h"
#include "meta/DeathInsurance.h"
#include "meta/MetaInstaller.h"
#include "meta/Player.h"
#include "players/auras/CharacterAuras.h"

namespace meta {

namespace {

/// Whether the player was protected in a match, how many allies and enemies were protected, and whether the saved data
/// marks the player as being on a losing streak.
struct Helped {
    bool player = false;
    int32_t allies = 0;
    int32_t enemies = 0;
    bool isFlagStored = false;
};

Helped Play(int32_t wins, int32_t lossesInARow, int32_t winsInARow, bool isFlagStored) {
    // The container is handed out only inside the setup callback, so its address is kept for
    // reading the results while `game` exists.
    core::Container* parts = nullptr;
    match::MatchHost game({.HasLocalPlayer = true}, 1, [&](core::Container& container) {
        parts = &container;
        container.Bind<storage::MemoryDataService>();
        container.Bind<storage::StatisticsManager>();
        auto& statistics = container.Get<storage::IStatistics>();
        SetPlayerWins(statistics, wins);
        statistics.SetGlobalEntry("player.LosesInOneRow", lossesInARow);
        statistics.SetGlobalEntry("player.WinsInOneRow", winsInARow);
        // Written only when true, because the result below looks at whether the key exists and not
        // at its value.
        if (isFlagStored) {
            container.Get<storage::IDataService>().SetBool(DeathInsuranceController::LoseConditionActivatedKey, true);
        }
        container.BindInstance(std::make_unique<inventory::DeathInsuranceAuraConfig>(
            inventory::DeathInsuranceAuraConfig{.BotEntries = {{}, {}}, .ActivationModels = {{}}}));
        container.Bind<players::LocalPlayerProvider>();
        container.Bind<match::DebugCommandHandler>();
        // Bound last, so that the statistics, the flag and the config are in place whenever the
        // controller reads them.
        container.Bind<DeathInsuranceController>();
    });
    game.Play(0.2f);
    const auto isHelped = [&](size_t player) {
        return parts->Get<players::IAuraApplicator>().HasAura<players::DeathInsuranceAura>(game.Players()[player]);
    };
    Helped helped{.player = isHelped(0),
                  .isFlagStored =
                      parts->Get<storage::IDataService>().Has(DeathInsuranceController::LoseConditionActivatedKey)};
    // Starts at 1 because player 0 is the local one, reported separately; the others are sorted by
    // comparing their team with the local player's.
    for (size_t player = 1; player < game.Players().size(); ++player) {
        const bool isAlly = game.Of<players::Character>(player).Team == game.Of<players::Character>(0).Team;
        (isAlly ? helped.allies : helped.enemies) += isHelped(player);
    }
    return helped;
}

} // namespace

TEST(DeathInsurance, ProtectsNewPlayersAndThoseOnALosingStreak) {
    // In these rows a player with up to 11 wins is protected whatever the streak, and allies only
    // at 0 or 1 wins. At 12 wins one loss isn't enough, but two in a row protect the player and
    // store the flag. The stored flag alone protects at 30 wins, until a win removes it.
    const struct {
        int32_t wins, lossesInARow, winsInARow;
        bool isFlagStored;
        bool isHelped, areAlliesHelped, isFlagStoredAfter;
    } cases[] = {{0, 0, 0, false, true, true, false},    {1, 0, 1, false, true, true, false},
                 {2, 5, 0, false, true, false, false},   {11, 0, 3, false, true, false, false},
                 {12, 1, 0, false, false, false, false}, {12, 2, 0, false, true, false, true},
                 {30, 0, 0, true, true, false, true}, // protection lasts until the next win
                 {30, 0, 1, true, false, false, false}};
    for (const auto& row : cases) {
        LogCapture log;
        const Helped helped = Play(row.wins, row.lossesInARow, row.winsInARow, row.isFlagStored);
        const std::string name = core::Format("{0} wins, {1} losses", row.wins, row.lossesInARow);
        EXPECT_EQ(helped.player, row.isHelped) << name;
        EXPECT_EQ(helped.allies > 0, row.areAlliesHelped) << name;
        EXPECT_EQ(helped.enemies, 0) << name;
        EXPECT_EQ(helped.isFlagStored, row.isFlagStoredAfter) << name;
        // Expects one warning for each protected character. The bool counts as 0 or 1, so a
        // protected player with two protected allies needs three lines.
        EXPECT_EQ(std::ranges::count_if(
                      log.Take(), [](const auto& line) { return line.starts_with("[Warning] DeathInsuranceAura "); }),
                  helped.player + helped.allies)
            << name;
    }
}

} // namespace meta

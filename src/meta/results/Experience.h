#pragma once

#include "core/config/JsonRange.h"
#include "match/CommonSettings.h"
#include "match/GameplaySignals.h"
#include "match/GameplayStatistics.h"
#include "match/LocalTeam.h"
#include "match/MatchStatus.h"
#include "match/modes/PlayersScores.h"
#include "players/registry/PlayerInfo.h"

// The EXP that the local player earns in a match, by source.

namespace meta {

enum class ESourceExperienceType {
    None,
    Place1,
    Place2,
    Place3,
    MultiKillsX2,
    MultiKillsX3,
    KillPerfectHits,
    InstantlyKilled,
    KillsCombo,
    Assists,
    MajorAssist,
    GunfightWin,
    GunfightLose,
    GunfightDraw,
    DeathmatchWin,
    DeathmatchLose,
    DeathmatchDraw,
    DominationWin,
    DominationLose,
    DominationDraw,
    TutorialWin,
    SoloDeathmatchWin,
    SoloDeathmatchLose,
    BattleRoyaleWin,
    BattleRoyaleLose,
    SoloDeathmatchDraw
};
BOOST_DESCRIBE_ENUM(ESourceExperienceType, None, Place1, Place2, Place3, MultiKillsX2, MultiKillsX3, KillPerfectHits,
                    InstantlyKilled, KillsCombo, Assists, MajorAssist, GunfightWin, GunfightLose, GunfightDraw,
                    DeathmatchWin, DeathmatchLose, DeathmatchDraw, DominationWin, DominationLose, DominationDraw,
                    TutorialWin, SoloDeathmatchWin, SoloDeathmatchLose, BattleRoyaleWin, BattleRoyaleLose,
                    SoloDeathmatchDraw)

struct SourceExperienceModel {
    static constexpr std::string_view Required[] = {"ExperienceType", "Amount"};
    static constexpr core::JsonRange Ranges[] = {{"Amount", 0, 1'000'000}};

    ESourceExperienceType ExperienceType = ESourceExperienceType::None;
    int32_t Amount = 0;

    std::string ToText() const { return core::Format("Type: {0}, exp: {1}", ExperienceType, Amount); }
};
BOOST_DESCRIBE_STRUCT(SourceExperienceModel, (), (ExperienceType, Amount))

/// The config record "SourceExperience": the EXP for each source.
struct SourceExperienceDatabaseAsset {
    static constexpr const char* ConfigName = "SourceExperience";

    /// Returns the EXP for this source, or null if it earns none.
    const SourceExperienceModel* Find(ESourceExperienceType type) const {
        const auto found = std::ranges::find(Models, type, &SourceExperienceModel::ExperienceType);
        return found == Models.end() ? nullptr : &*found;
    }
    /// Returns the EXP for a match result, or null if it earns none. Modes without sources of their own use
    /// Deathmatch's.
    const SourceExperienceModel* FindEnd(game::EGameMode mode, match::ERoundResult result) const;

    std::vector<SourceExperienceModel> Models;
};
BOOST_DESCRIBE_STRUCT(SourceExperienceDatabaseAsset, (), (Models))

/// A source of EXP and how often it was earned.
struct ResultExpModel {
    SourceExperienceModel ExperienceModel; // copied when the player first earned EXP from this source
    int32_t Amount = 0;

    int32_t TotalExp() const { return ExperienceModel.Amount * Amount; }
    std::string ToText() const { return core::Format("{0} x {1}", ExperienceModel, Amount); }
};
BOOST_DESCRIBE_STRUCT(ResultExpModel, (), (ExperienceModel, Amount))

/// Counts the EXP earned in one match.
class IExperienceController {
public:
    virtual ~IExperienceController() = default;
    virtual void ApplySourceExperience(const SourceExperienceModel& source) = 0;
    /// If the player has earned EXP for kill combos, adds the EXP for one more combo. Called when the match ends.
    virtual void CheckComboKills() = 0;
    /// Returns one entry for each source of EXP, in the order in which the player first earned EXP from them.
    virtual const std::vector<ResultExpModel>& GetExpModels() const = 0;

    int32_t GetTotalExperience() const;
};

class MatchEarnings;

class ExperienceController final : public core::Implements<IExperienceController> {
public:
    explicit ExperienceController(MatchEarnings& earnings) : _earnings(earnings) {}

    void ApplySourceExperience(const SourceExperienceModel& source) override;
    void CheckComboKills() override;
    const std::vector<ResultExpModel>& GetExpModels() const override;

private:
    ResultExpModel* Find(ESourceExperienceType type);

    MatchEarnings& _earnings;
};

/// Adds the EXP for finishing a match: for a place in the top three, and for the result. In replicated matches, also
/// adds the EXP for assists that this device missed, for example those from before the program was killed.
class GameOverExperienceGiver final {
public:
    GameOverExperienceGiver(const SourceExperienceDatabaseAsset& sources, IExperienceController& tally,
                            const players::ILocalPlayerProvider& localPlayer,
                            const match::IPlayersScoreController& scores, const match::ICommonSettingsHelper& mode,
                            const match::IGameplayStatisticsDatabase& statistics, const match::MatchStatus& matchStatus)
        : _sources(sources),
          _tally(tally),
          _localPlayer(localPlayer),
          _scores(scores),
          _mode(mode),
          _statistics(statistics),
          _matchStatus(matchStatus) {}

    /// Adds the EXP. A match that was cut short has no winner: it earns the EXP for `result`, but is listed under the
    /// source for a defeat.
    void Give(match::ERoundResult result, bool wasCut);

private:
    void GiveMissedAssists();
    void Give(const SourceExperienceModel* source);

    const SourceExperienceDatabaseAsset& _sources;
    IExperienceController& _tally;
    const players::ILocalPlayerProvider& _localPlayer;
    const match::IPlayersScoreController& _scores;
    const match::ICommonSettingsHelper& _mode;
    const match::IGameplayStatisticsDatabase& _statistics;
    const match::MatchStatus& _matchStatus;
};

} // namespace meta

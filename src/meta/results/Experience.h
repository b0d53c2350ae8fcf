#pragma once

#include "match/CommonSettings.h"
#include "match/GameplaySignals.h"
#include "match/LocalTeam.h"
#include "match/modes/PlayersScores.h"

// What a match teaches, deed by deed.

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
    BattleRoyaleLose
};
BOOST_DESCRIBE_ENUM(ESourceExperienceType, None, Place1, Place2, Place3, MultiKillsX2, MultiKillsX3, KillPerfectHits,
                    InstantlyKilled, KillsCombo, Assists, MajorAssist, GunfightWin, GunfightLose, GunfightDraw,
                    DeathmatchWin, DeathmatchLose, DeathmatchDraw, DominationWin, DominationLose, DominationDraw,
                    TutorialWin, SoloDeathmatchWin, SoloDeathmatchLose, BattleRoyaleWin, BattleRoyaleLose)

struct SourceExperienceModel {
    static constexpr std::string_view Required[] = {"ExperienceType", "Amount"};

    ESourceExperienceType ExperienceType = ESourceExperienceType::None;
    int32_t Amount = 0;

    std::string ToText() const { return core::Format("Type: {0}, exp: {1}", ExperienceType, Amount); }
};
BOOST_DESCRIBE_STRUCT(SourceExperienceModel, (), (ExperienceType, Amount))

/// The record "SourceExperience".
struct SourceExperienceDatabaseAsset {
    static constexpr const char* ConfigName = "SourceExperience";

    /// What a deed is worth; null for what earns nothing.
    const SourceExperienceModel* Find(ESourceExperienceType type) const {
        const auto found = std::ranges::find(Models, type, &SourceExperienceModel::ExperienceType);
        return found == Models.end() ? nullptr : &*found;
    }
    /// What the end of a match is worth; a mode without amounts of its own is worth as much as a deathmatch.
    const SourceExperienceModel* FindEnd(game::EGameMode mode, match::ERoundResult result) const;

    std::vector<SourceExperienceModel> Models;
};
BOOST_DESCRIBE_STRUCT(SourceExperienceDatabaseAsset, (), (Models))

/// One deed, and how often it was done.
struct ResultExpModel {
    SourceExperienceModel ExperienceModel; // as it was at the first time
    int32_t Amount = 0;

    int32_t TotalExp() const { return ExperienceModel.Amount * Amount; }
    std::string ToText() const { return core::Format("{0} x {1}", ExperienceModel, Amount); }
};

/// The tally of one match.
class IExperienceController {
public:
    virtual ~IExperienceController() = default;
    virtual void ApplySourceExperience(const SourceExperienceModel& source) = 0;
    /// A combo counts once more when the match ends.
    virtual void CheckComboKills() = 0;
    /// The deeds, in the order in which they were first done.
    virtual const std::vector<ResultExpModel>& GetExpModels() const = 0;

    int32_t GetTotalExperience() const;
};

class ExperienceController final : public core::Implements<IExperienceController> {
public:
    void ApplySourceExperience(const SourceExperienceModel& source) override;
    void CheckComboKills() override;
    const std::vector<ResultExpModel>& GetExpModels() const override { return _models; }

private:
    ResultExpModel* Find(ESourceExperienceType type);

    std::vector<ResultExpModel> _models;
};

/// Counts what the end of the match itself is worth: a place among the first three, and how it went for the team.
class GameOverExperienceGiver final {
public:
    GameOverExperienceGiver(const SourceExperienceDatabaseAsset& sources, IExperienceController& tally,
                            const players::ILocalPlayerProvider& localPlayer,
                            const match::IPlayersScoreController& scores, const match::ICommonSettingsHelper& mode)
        : _sources(sources), _tally(tally), _localPlayer(localPlayer), _scores(scores), _mode(mode) {}

    /// Nobody has won a match that was cut, so it goes by the name of a fought one, whatever it is worth.
    void Give(match::ERoundResult result, bool wasCut);

private:
    void Give(const SourceExperienceModel* source);

    const SourceExperienceDatabaseAsset& _sources;
    IExperienceController& _tally;
    const players::ILocalPlayerProvider& _localPlayer;
    const match::IPlayersScoreController& _scores;
    const match::ICommonSettingsHelper& _mode;
};

} // namespace meta

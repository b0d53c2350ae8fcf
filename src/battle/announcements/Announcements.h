#pragma once

#include "battle/tutorial/Steps.h"
#include "core/runtime/Event.h"
#include "core/text/LocalisedText.h"
#include "game/modes/GameModes.h"
#include "match/GameModesConfig.h"
#include "match/GameplaySignals.h"
#include "match/modes/Scores.h"
#include "meta/results/Experience.h"
#include "shell/audio/Sounds.h"
#include "weapons/FireModes.h"

#include <functional>

// Short messages about events in a match. Each has a row in the record "Announcements".

namespace battle {

/// The kind of event that a row announces. A match has at most one controller per kind.
enum class EAnnouncementControllerKind {
    GameStart,
    GameOver,
    TeamPoints,
    Timer,
    PlayerKills,
    PlayerAssists,
    FlagCapture,
    NumberPlayers,
    TutorialTarget,
    TutorialStepEnd,
    QuestCompleted,
    DeathmatchLeaderChanged,
    FireMode
};
BOOST_DESCRIBE_ENUM(EAnnouncementControllerKind, GameStart, GameOver, TeamPoints, Timer, PlayerKills, PlayerAssists,
                    FlagCapture, NumberPlayers, TutorialTarget, TutorialStepEnd, QuestCompleted,
                    DeathmatchLeaderChanged, FireMode)

enum class EAnnouncementImportance {
    Critical,   // about the match: shown in the first line, or queued for it
    LocalPlayer // about the local player: shown in any line
};
BOOST_DESCRIBE_ENUM(EAnnouncementImportance, Critical, LocalPlayer)

enum class EGameModesSelector { Include, Exclude };
BOOST_DESCRIBE_ENUM(EGameModesSelector, Include, Exclude)

enum class EDisplayColor { Red, White, Yellow, Blue };
BOOST_DESCRIBE_ENUM(EDisplayColor, Red, White, Yellow, Blue)

struct AnnouncementDefinition {
    EAnnouncementControllerKind ControllerKind = EAnnouncementControllerKind::GameStart;
    std::string TranslationKey; // without the prefix "Windows/"
    std::string IconSprite;     // empty for none
    EDisplayColor DisplayColor = EDisplayColor::Red;
    EAnnouncementImportance Importance = EAnnouncementImportance::Critical;
    int32_t DisplayPriority = 0; // matching rows with higher values are announced first
    meta::ESourceExperienceType SourceExperienceType = meta::ESourceExperienceType::None;
    shell::AudioClipEntry AudioClipEntry;

    // The matches that the row applies to. In IncludeGameModes, Unknown means any mode; in WeaponPickMode, it means any
    // pick mode.
    EGameModesSelector GameModesSelector = EGameModesSelector::Include;
    std::vector<game::EGameMode> IncludeGameModes{game::EGameMode::Unknown};
    std::vector<game::EGameMode> ExcludeGameModes{game::EGameMode::Unknown};
    inventory::EWeaponPickMode WeaponPickMode = inventory::EWeaponPickMode::Unknown;

    // Only for GameStart and Timer rows.
    match::EVictoryCondition VictoryCondition = match::EVictoryCondition::Unknown; // Unknown means any condition
    // Only for GameStart and GameOver rows: the value of MatchInfo::IsReplicated that they apply to; nullopt means any.
    std::optional<bool> IsReplicated;
    // Only for GameStart rows.
    bool IsForVariants = false;        // only for variants of a mode; the text can contain {variant} and {about}
    bool CheckDeathmatchScore = false; // only in matches with a score limit; the text can contain it as {score}
    // Only for GameOver rows.
    match::ERoundResult RoundResult = match::ERoundResult::Win;
    match::EGameOverType GameOverType = match::EGameOverType::Timer;
    // Only for TeamPoints rows. They announce the first points, a lead of PointsGap, or that a side needs only
    // PointsToWin more points.
    match::ERoundResult CurrentResult = match::ERoundResult::Win;
    bool FirstPoints = false;
    int32_t PointsGap = -1;
    int32_t PointsToWin = -1;
    // Only for Timer rows.
    int32_t TimerSecToGameOver = 0;
    // Only for PlayerKills rows. All conditions that are set must be met.
    int32_t KillCountFrom = 0; // kills without dying; the text can contain them as {combo}
    int32_t KillCountTo = 0;
    int32_t MultiKillCountFrom = 0; // minimum number of kills in quick succession
    int32_t MultiKillCountTo = 0;
    bool NeedInstantlyKilled = false;
    int32_t NumberShotsSeries = -1; // number of recent shots that NumberHitsSeries refers to
    int32_t NumberHitsSeries = -1;  // minimum hits among the last NumberShotsSeries shots
    bool FirstBlood = false;
    // Only for PlayerAssists rows: the smallest and largest share of the damage that the player may have dealt, from 0
    // to 1.
    float FromAssistsDamagePercent = 0;
    float ToAssistsDamagePercent = 0;
    // Only for NumberPlayers rows: living players left in the team that has just lost one.
    int32_t EnemyAliveCount = 0;
    int32_t FriendlyAliveCount = 0;
    // Only for TutorialStepEnd rows: the step that begins, or nullopt to announce the end of a fight.
    std::optional<ETutorialStep> TutorialStep;
    // Only for DeathmatchLeaderChanged rows: the lowest score at which a new leader is announced.
    int32_t LeadersPoints = 0;
    // Only for FireMode rows: the newly selected mode.
    weapons::EWeaponFireMode FireMode = weapons::EWeaponFireMode::Manual;

    bool NeedGiveExperience() const { return SourceExperienceType != meta::ESourceExperienceType::None; }
    bool IsFor(const match::GameStartSignal& match) const;
};
BOOST_DESCRIBE_STRUCT(AnnouncementDefinition, (),
                      (ControllerKind, TranslationKey, IconSprite, DisplayColor, Importance, DisplayPriority,
                       SourceExperienceType, AudioClipEntry, GameModesSelector, IncludeGameModes, ExcludeGameModes,
                       WeaponPickMode, VictoryCondition, IsReplicated, IsForVariants, CheckDeathmatchScore, RoundResult,
                       GameOverType, CurrentResult, FirstPoints, PointsGap, PointsToWin, TimerSecToGameOver,
                       KillCountFrom, KillCountTo, MultiKillCountFrom, MultiKillCountTo, NeedInstantlyKilled,
                       NumberShotsSeries, NumberHitsSeries, FirstBlood, FromAssistsDamagePercent,
                       ToAssistsDamagePercent, EnemyAliveCount, FriendlyAliveCount, TutorialStep, LeadersPoints,
                       FireMode))

/// The record "Announcements": all announcements, with their conditions, texts and sounds.
struct AnnouncementDefinitionDatabase {
    static constexpr const char* ConfigName = "Announcements";

    std::vector<AnnouncementDefinition> Definitions;
};
BOOST_DESCRIBE_STRUCT(AnnouncementDefinitionDatabase, (), (Definitions))

/// When an announcement disappears: after WaitTime or, if Until is set, as soon as Until returns true.
struct AnnouncementExpireCondition {
    float WaitTime = 5; // seconds
    std::function<bool()> Until;

    /// Whether the announcement has expired. Call this once per frame; the first call starts the clock.
    bool IsComplete(float deltaTime) {
        _age = _age < 0 ? 0 : _age + deltaTime;
        return IsComplete();
    }
    /// Whether the announcement has expired, without advancing the clock.
    bool IsComplete() const { return Until ? Until() : _age > WaitTime; }

private:
    float _age = -1; // seconds; negative until the announcement is first shown
};

/// Whether an announcement applies to an event, and the resulting text.
struct AnnouncementActivationResult {
    bool Result = false;
    core::LocalisedText Text;
    AnnouncementExpireCondition ExpireCondition;

    static AnnouncementActivationResult Announce(const AnnouncementDefinition& definition,
                                                 std::initializer_list<core::LocalisedText::Insert> inserts = {}) {
        return {true, core::LocalisedText("Windows/" + definition.TranslationKey, inserts), {}};
    }
};

/// Detects one kind of event that can be announced, e.g. a kill.
class IAnnouncementController {
public:
    using Check = std::function<AnnouncementActivationResult(const AnnouncementDefinition&)>;

    virtual ~IAnnouncementController() = default;
    virtual EAnnouncementControllerKind Kind() const = 0;

    /// Raised when an event of this kind happens. Passes a function that checks whether a given row applies to the
    /// event.
    core::Event<EAnnouncementControllerKind, const Check&> OnSignal;
};

template <EAnnouncementControllerKind ControllerKind, class TSignal>
class AAnnouncementController : public core::Implements<IAnnouncementController> {
public:
    EAnnouncementControllerKind Kind() const final { return ControllerKind; }
    virtual AnnouncementActivationResult ActivationCheck(const AnnouncementDefinition& definition,
                                                         const TSignal& signal) = 0;

protected:
    void Signal(const TSignal& signal) {
        OnSignal(ControllerKind,
                 [&](const AnnouncementDefinition& definition) { return ActivationCheck(definition, signal); });
    }
};

struct Announcement {
    const AnnouncementDefinition* Definition = nullptr; // a row of the match's AnnouncementDefinitionDatabase
    core::LocalisedText Text;
    AnnouncementExpireCondition ExpireCondition;
};

class IAnnouncementService {
public:
    virtual ~IAnnouncementService() = default;
    core::Event<const Announcement&> OnActivationAnnouncement;
};

} // namespace battle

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

// The short texts that tell what has just happened in a match. Which there are is data: a row for each.

namespace battle {

/// What a row waits for. A match has one controller of a kind at most.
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
    Critical,   // of the match: has the first line, or waits for it
    LocalPlayer // one's own: takes any line, and gives way
};
BOOST_DESCRIBE_ENUM(EAnnouncementImportance, Critical, LocalPlayer)

enum class EGameModesSelector { Include, Exclude };
BOOST_DESCRIBE_ENUM(EGameModesSelector, Include, Exclude)

enum class EDisplayColor { Red, White, Yellow, Blue };
BOOST_DESCRIBE_ENUM(EDisplayColor, Red, White, Yellow, Blue)

struct AnnouncementDefinition {
    EAnnouncementControllerKind ControllerKind = EAnnouncementControllerKind::GameStart;
    std::string TranslationKey; // below "Windows/"
    std::string IconSprite;     // a symbol, or none
    EDisplayColor DisplayColor = EDisplayColor::Red;
    EAnnouncementImportance Importance = EAnnouncementImportance::Critical;
    int32_t DisplayPriority = 0; // of those that hold at once, the highest is first
    meta::ESourceExperienceType SourceExperienceType = meta::ESourceExperienceType::None;
    shell::AudioClipEntry AudioClipEntry;

    // The matches in which the row holds. Unknown stands for every mode that is asked for, and for any way to get
    // weapons.
    EGameModesSelector GameModesSelector = EGameModesSelector::Include;
    std::vector<game::EGameMode> IncludeGameModes{game::EGameMode::Unknown};
    std::vector<game::EGameMode> ExcludeGameModes{game::EGameMode::Unknown};
    inventory::EWeaponPickMode WeaponPickMode = inventory::EWeaponPickMode::Unknown;

    // GameStart and Timer
    match::EVictoryCondition VictoryCondition = match::EVictoryCondition::Unknown; // Unknown: any
    // GameStart
    bool IsForVariants = false;        // only where the mode is not played as usual; inserts "variant" and "about"
    bool CheckDeathmatchScore = false; // only where there is a limit; inserts it as "score"
    // GameOver
    match::ERoundResult RoundResult = match::ERoundResult::Win;
    match::EGameOverType GameOverType = match::EGameOverType::Timer;
    // TeamPoints: the first ones, so many between both, or so many to the limit
    match::ERoundResult CurrentResult = match::ERoundResult::Win;
    bool FirstPoints = false;
    int32_t PointsGap = -1;
    int32_t PointsToWin = -1;
    // Timer
    int32_t TimerSecToGameOver = 0;
    // PlayerKills: all that is set must hold
    int32_t KillCountFrom = 0; // without dying; inserts it as "combo"
    int32_t KillCountTo = 0;
    int32_t MultiKillCountFrom = 0; // in quick succession
    int32_t MultiKillCountTo = 0;
    bool NeedInstantlyKilled = false;
    int32_t NumberShotsSeries = -1; // of so many last shots ...
    int32_t NumberHitsSeries = -1;  // ... so many have hit
    bool FirstBlood = false;
    // PlayerAssists: one's share of the damage, from 0 to 1
    float FromAssistsDamagePercent = 0;
    float ToAssistsDamagePercent = 0;
    // NumberPlayers: who is left
    int32_t EnemyAliveCount = 0;
    int32_t FriendlyAliveCount = 0;
    // TutorialStepEnd: the step that begins; nothing for the end of a fight
    std::optional<ETutorialStep> TutorialStep;
    // DeathmatchLeaderChanged: who has fewer points isn't worth a word yet
    int32_t LeadersPoints = 0;
    // FireMode: the one that holds from now on
    weapons::EWeaponFireMode FireMode = weapons::EWeaponFireMode::Manual;

    bool NeedGiveExperience() const { return SourceExperienceType != meta::ESourceExperienceType::None; }
    bool IsFor(const match::GameStartSignal& match) const;
};
BOOST_DESCRIBE_STRUCT(AnnouncementDefinition, (),
                      (ControllerKind, TranslationKey, IconSprite, DisplayColor, Importance, DisplayPriority,
                       SourceExperienceType, AudioClipEntry, GameModesSelector, IncludeGameModes, ExcludeGameModes,
                       WeaponPickMode, VictoryCondition, IsForVariants, CheckDeathmatchScore, RoundResult, GameOverType,
                       CurrentResult, FirstPoints, PointsGap, PointsToWin, TimerSecToGameOver, KillCountFrom,
                       KillCountTo, MultiKillCountFrom, MultiKillCountTo, NeedInstantlyKilled, NumberShotsSeries,
                       NumberHitsSeries, FirstBlood, FromAssistsDamagePercent, ToAssistsDamagePercent, EnemyAliveCount,
                       FriendlyAliveCount, TutorialStep, LeadersPoints, FireMode))

/// The record "Announcements".
struct AnnouncementDefinitionDatabase {
    static constexpr const char* ConfigName = "Announcements";

    std::vector<AnnouncementDefinition> Definitions;
};
BOOST_DESCRIBE_STRUCT(AnnouncementDefinitionDatabase, (), (Definitions))

/// When an announcement has been read: after a while, or once something holds.
struct AnnouncementExpireCondition {
    float WaitTime = 5; // seconds
    std::function<bool()> Until;

    /// Whether the announcement has been read. Asked once a frame, from the first one in sight on.
    bool IsComplete(float deltaTime) {
        _age = _age < 0 ? 0 : _age + deltaTime;
        return IsComplete();
    }
    /// Whether the announcement has been read, by the time that was counted so far.
    bool IsComplete() const { return Until ? Until() : _age > WaitTime; }

private:
    float _age = -1; // seconds; not yet seen
};

/// Whether a row is meant, and what it says then.
struct AnnouncementActivationResult {
    bool Result = false;
    core::LocalisedText Text;
    AnnouncementExpireCondition ExpireCondition;

    static AnnouncementActivationResult Say(const AnnouncementDefinition& definition,
                                            std::initializer_list<core::LocalisedText::Insert> inserts = {}) {
        return {true, core::LocalisedText("Windows/" + definition.TranslationKey, inserts), {}};
    }
};

/// Watches one kind of moment.
class IAnnouncementController {
public:
    using Check = std::function<AnnouncementActivationResult(const AnnouncementDefinition&)>;

    virtual ~IAnnouncementController() = default;
    virtual EAnnouncementControllerKind Kind() const = 0;

    /// A moment of this kind has come. Asked for a row of its kind, it answers whether that is meant.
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
    const AnnouncementDefinition* Definition = nullptr; // outlives the match
    core::LocalisedText Text;
    AnnouncementExpireCondition ExpireCondition;
};

class IAnnouncementService {
public:
    virtual ~IAnnouncementService() = default;
    core::Event<const Announcement&> OnActivationAnnouncement;
};

} // namespace battle

#include "content/Announcements.h"

#include "content/GameModes.h"
#include "content/SoundTables.h"

#include <cmath>
#include <limits>

namespace content {

namespace {

using battle::AnnouncementDefinition;
using game::EGameMode;
using match::EGameOverType;
using match::ERoundResult;
using match::EVictoryCondition;
using Experience = meta::ESourceExperienceType;
using enum battle::EAnnouncementControllerKind;
using enum battle::EAnnouncementImportance;
using enum battle::EDisplayColor;
using enum battle::ETutorialStep;

constexpr int32_t Unlimited = std::numeric_limits<int32_t>::max();

/// The look and sound of an announcement. `text` is a key below "Announcement." in data/Languages.
struct Look {
    const char* text;
    const char* icon;
    battle::EDisplayColor color;
    const char* sound = nullptr;
};

AnnouncementDefinition MakeRow(const Look& look, AnnouncementDefinition row) {
    row.TranslationKey = std::string("Announcement.") + look.text;
    row.IconSprite = look.icon;
    row.DisplayColor = look.color;
    if (look.sound) {
        row.AudioClipEntry = Clip(look.sound);
    }
    return row;
}

/// Announces an achievement of the local player. Rarer achievements get a higher priority.
AnnouncementDefinition Achievement(const Look& look, int32_t priority, Experience experience,
                                   AnnouncementDefinition row) {
    row.Importance = LocalPlayer;
    row.DisplayPriority = priority;
    row.SourceExperienceType = experience;
    return MakeRow(look, std::move(row));
}

std::vector<AnnouncementDefinition> Starts() {
    std::vector<AnnouncementDefinition> rows{MakeRow(
        {"Start.Variant", "star", Yellow}, {.ControllerKind = GameStart, .DisplayPriority = 1, .IsForVariants = true})};
    for (const Mode& mode : Modes()) {
        for (const Mode::Start& start : mode.starts) {
            rows.push_back(
                MakeRow({start.text, start.icon, White}, {.ControllerKind = GameStart,
                                                          .IncludeGameModes = {mode.mode},
                                                          .VictoryCondition = start.victory,
                                                          .IsReplicated = start.isReplicated,
                                                          .CheckDeathmatchScore = mode.mode != EGameMode::Gunfight}));
        }
    }
    return rows;
}

/// Announces how a match has ended. The sound depends on the result and is chosen elsewhere.
AnnouncementDefinition End(const char* text, ERoundResult result, EGameOverType reason) {
    const bool isWon = IsWin(result);
    const bool isLost = IsLose(result);
    return MakeRow({text,
                    isWon    ? "trophy"
                    : isLost ? "skull"
                             : "time",
                    isWon    ? Yellow
                    : isLost ? Red
                             : White},
                   {.ControllerKind = GameOver, .RoundResult = result, .GameOverType = reason});
}

/// Announces a match that was cut short. The text is the same for every result, because the match wasn't decided.
AnnouncementDefinition Cut(ERoundResult result) {
    return MakeRow({"End.Cut", "info", White},
                   {.ControllerKind = GameOver, .RoundResult = result, .GameOverType = EGameOverType::Cut});
}

/// Announces a victory when time runs out, either in battle royale or in all other modes. Battle royale needs its own
/// text, because its time runs out early, once only the winner is left.
AnnouncementDefinition WonByTime(const char* text, battle::EGameModesSelector royale) {
    AnnouncementDefinition row = End(text, ERoundResult::Win, EGameOverType::Timer);
    row.GameModesSelector = royale;
    (royale == battle::EGameModesSelector::Include ? row.IncludeGameModes
                                                   : row.ExcludeGameModes) = {EGameMode::BattleRoyale};
    return row;
}

/// Announces a defeat by death. Offline, the player's own death decides the match; online, the last teammate's death.
AnnouncementDefinition LostByDeath(const char* text, bool isOnline) {
    AnnouncementDefinition row = End(text, ERoundResult::Lose, EGameOverType::Died);
    row.IsReplicated = isOnline;
    return row;
}

/// Announces how much time a match has left. Excludes standard gunfights, in which the bombs explode when the time is
/// up.
std::vector<AnnouncementDefinition> TimeLeft(const Look& look, int32_t seconds) {
    AnnouncementDefinition row = MakeRow(look, {.ControllerKind = Timer,
                                                .GameModesSelector = battle::EGameModesSelector::Exclude,
                                                .ExcludeGameModes = {EGameMode::Gunfight},
                                                .TimerSecToGameOver = seconds});
    std::vector rows{row};
    row.GameModesSelector = battle::EGameModesSelector::Include;
    std::swap(row.IncludeGameModes, row.ExcludeGameModes);
    for (const EVictoryCondition condition : {EVictoryCondition::Capture, EVictoryCondition::Destroy}) {
        row.VictoryCondition = condition;
        rows.push_back(row);
    }
    return rows;
}

AnnouncementDefinition Points(const Look& look, ERoundResult result, AnnouncementDefinition row) {
    row.ControllerKind = TeamPoints;
    row.CurrentResult = result;
    return MakeRow(look, std::move(row));
}

AnnouncementDefinition Combo(const Look& look, int32_t kills) {
    return Achievement(look, 10 + kills, Experience::KillsCombo,
                       {.ControllerKind = PlayerKills, .KillCountFrom = kills, .KillCountTo = kills});
}

AnnouncementDefinition Multi(const Look& look, Experience experience, int32_t from, int32_t to) {
    return Achievement(look, 40 + from, experience,
                       {.ControllerKind = PlayerKills, .MultiKillCountFrom = from, .MultiKillCountTo = to});
}

AnnouncementDefinition Lesson(const Look& look, std::optional<battle::ETutorialStep> step) {
    return MakeRow(look, {.ControllerKind = TutorialStepEnd, .TutorialStep = step});
}

std::vector<AnnouncementDefinition> MatchEvents() {
    using enum ERoundResult;
    return {
        End("End.Points.Won", Win, EGameOverType::Points),
        End("End.Points.Lost", Lose, EGameOverType::Points),
        End("End.Points.Drawn", Draw, EGameOverType::Points),
        WonByTime("End.Time.Won", battle::EGameModesSelector::Exclude),
        WonByTime("End.Alive.Won", battle::EGameModesSelector::Include),
        End("End.Time.Lost", Lose, EGameOverType::Timer),
        End("End.Time.Drawn", Draw, EGameOverType::Timer),
        End("End.Flag.Won", Win, EGameOverType::Flag),
        End("End.Flag.Lost", Lose, EGameOverType::Flag),
        End("End.Alive.Won", Win, EGameOverType::Died),
        LostByDeath("End.Alive.Lost", false),
        LostByDeath("End.Alive.Lost.Team", true),
        End("End.Alive.Drawn", Draw, EGameOverType::Died),
        Cut(Win),
        Cut(Lose),
        Cut(Draw),

        Points({"Points.First.Ours", "up", Blue, "PointOurs"}, Win,
               {.IncludeGameModes = {EGameMode::Deathmatch}, .FirstPoints = true}),
        Points({"Points.First.Theirs", "down", Red, "PointTheirs"}, Lose,
               {.IncludeGameModes = {EGameMode::Deathmatch}, .FirstPoints = true}),
        Points({"Points.Ahead", "up", Blue, "PointOurs"}, Win,
               {.IncludeGameModes = {EGameMode::Deathmatch}, .PointsGap = 10}),
        Points({"Points.Behind", "down", Red, "PointTheirs"}, Lose,
               {.IncludeGameModes = {EGameMode::Deathmatch}, .PointsGap = 10}),
        Points({"Points.Last.Ours", "trophy", Yellow, "MatchPointOurs"}, Win, {.PointsToWin = 1}),
        Points({"Points.Last.Theirs", "info", Red, "MatchPointTheirs"}, Lose, {.PointsToWin = 1}),
        Points({"Points.Last.Both", "info", Yellow, "MatchPointTheirs"}, Draw, {.PointsToWin = 1}),
        MakeRow({"Leader", "crown", Yellow, "Leader"}, {.ControllerKind = DeathmatchLeaderChanged, .LeadersPoints = 6}),

        MakeRow({"Time.Bombs", "bomb", Red, "TimeRunsOut"}, {.ControllerKind = Timer,
                                                             .IncludeGameModes = {EGameMode::Gunfight},
                                                             .VictoryCondition = EVictoryCondition::Dominate,
                                                             .TimerSecToGameOver = 10}),
        MakeRow({"FlagUp", "flag", Yellow, "FlagUp"}, {.ControllerKind = FlagCapture}),
        MakeRow({"LastEnemy", "target", Blue, "PointOurs"},
                {.ControllerKind = NumberPlayers, .IncludeGameModes = {EGameMode::Gunfight}, .EnemyAliveCount = 1}),
        MakeRow({"LastStanding", "shield", Red, "LastStanding"},
                {.ControllerKind = NumberPlayers, .IncludeGameModes = {EGameMode::Gunfight}, .FriendlyAliveCount = 1}),

        Achievement({"FirstBlood", "drop", Red, "FirstBlood"}, 30, Experience::None,
                    {.ControllerKind = PlayerKills, .FirstBlood = true}),
        Multi({"Kills.Double", "skull", Yellow, "KillsDouble"}, Experience::MultiKillsX2, 2, 2),
        Multi({"Kills.Triple", "skull", Yellow, "KillsTriple"}, Experience::MultiKillsX3, 3, 3),
        Multi({"Kills.Quadruple", "skull", Yellow, "KillsQuadruple"}, Experience::MultiKillsX3, 4, Unlimited),
        Combo({"Combo.Three", "fire", Yellow, "Combo"}, 3),
        Combo({"Combo.Five", "fire", Yellow, "Combo"}, 5),
        Combo({"Combo.Eight", "fire", Yellow, "Combo"}, 8),
        Achievement({"OneShot", "headshot", White, "OneShot"}, 5, Experience::InstantlyKilled,
                    {.ControllerKind = PlayerKills, .NeedInstantlyKilled = true}),
        Achievement({"Precise", "crosshair", White, "Precise"}, 8, Experience::KillPerfectHits,
                    {.ControllerKind = PlayerKills, .NumberShotsSeries = 5, .NumberHitsSeries = 5}),
        Achievement({"Assist", "plus", White, "Assist"}, 0, Experience::Assists,
                    {.ControllerKind = PlayerAssists,
                     .FromAssistsDamagePercent = 0,
                     .ToAssistsDamagePercent = std::nextafter(0.5f, 0.0f)}),
        Achievement({"Assist.Major", "plus", Blue, "Assist"}, 1, Experience::MajorAssist,
                    {.ControllerKind = PlayerAssists, .FromAssistsDamagePercent = 0.5f, .ToAssistsDamagePercent = 1}),
        Lesson({"Tutorial.Look", "eye", White}, SwipeRightLeftStep),
        Lesson({"Tutorial.Walk", "boot", White}, MoveStep),
        Lesson({"Tutorial.Blade", "katana", White}, TakeFirstWeaponStep),
        Lesson({"Tutorial.Strike", "target", White}, KillEnemyWithKatana),
        Lesson({"Tutorial.Pistol", "pistol", White}, TakeSecondWeapon),
        Lesson({"Tutorial.Draw", "pistol", White}, ChangeWeaponStep),
        Lesson({"Tutorial.Shoot", "target", White}, ShootingTargetStep),
        Lesson({"Tutorial.GoOn", "run", White}, KeepGoingStep),
        Lesson({"Tutorial.Last", "target", White}, KillAllEnemiesStep),
        Lesson({"Tutorial.Ship", "run", White}, FinishStep),
        Lesson({"Tutorial.Done", "star", Yellow, "QuestDone"}, {}),

        Achievement({"FireMode.Auto", "crosshair", White}, 0, Experience::None,
                    {.ControllerKind = FireMode, .FireMode = weapons::EWeaponFireMode::Auto}),
        Achievement({"FireMode.Manual", "crosshair", White}, 0, Experience::None,
                    {.ControllerKind = FireMode, .FireMode = weapons::EWeaponFireMode::Manual}),
        Achievement({"Quest", "medal", Yellow, "QuestDone"}, 0, Experience::None, {.ControllerKind = QuestCompleted}),
    };
}

} // namespace

battle::AnnouncementDefinitionDatabase Announcements() {
    std::vector<AnnouncementDefinition> rows = Starts();
    std::ranges::move(TimeLeft({"Time.Half", "time", White, "TimeIsShort"}, 30), std::back_inserter(rows));
    std::ranges::move(TimeLeft({"Time.Last", "time", Red, "TimeRunsOut"}, 10), std::back_inserter(rows));
    std::ranges::move(MatchEvents(), std::back_inserter(rows));
    return {std::move(rows)};
}

} // namespace content

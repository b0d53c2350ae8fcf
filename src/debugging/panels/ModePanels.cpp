/*
 * Adds at most one panel to a match, chosen by its game mode. Each panel is a callable that reads
 * the current state of the match whenever it is drawn. The domination and tutorial panels send
 * their changes as commands, while the difficulty panel just displays what it calculates.
 */
#include "battle/players/TeamStyles.h"
#include "battle/tutorial/Steps.h"
#include "bots/AiComponentHelper.h"
#include "bots/difficulty/DynamicDifficulty.h"
#include "debugging/panels/Panel.h"
#include "debugging/panels/Panels.h"
#include "debugging/panels/PlayerRows.h"
#include "match/DebugCommands.h"
#include "match/LocalTeam.h"
#include "match/modes/CapturePoints.h"
#include "match/modes/Scores.h"
#include "players/registry/PlayerInfo.h"

// Panels that only appear in one game mode.

namespace debugging {

using game::EPlayerTeam;

namespace {

/// Shows which team holds each capture point. Testers can give either team capture points, or add to its score.
struct Domination {
    // Both fields keep the tester's input between draws, which is why this panel's call operator
    // isn't const.
    int32_t score = 100;
    bool isForEnemy = false;

    void operator()(Gui& gui, core::EntitiesContext& entities, const match::ILocalPlayerTeamProvider& teams,
                    const battle::ITeamColorStyleProvider& colors, match::IDebugCommandHandler& match,
                    const players::MatchInfo& info) {
        LayOutServerHint(gui, info);
        gui.Label("Score");
        {
            // Ends with this block, so the heading and the state of the points are laid out
            // outside it. The loop opens another one around each point's buttons.
            const Gui::Group changes = Changes(gui, info);
            // Enemy is relative to the local player's team, so the same setting adds to a
            // different team's score when the player is on the other side.
            isForEnemy = gui.Toggle("Enemy", isForEnemy);
            if (gui.NumberButton("Add score", score, 100, 50)) {
                match.Do(match::AddDominationScoreCommand{isForEnemy ? teams.GetEnemyTeam() : teams.GetTeam(), score});
            }
        }
        gui.Label("<b>Points</b>");
        for (const auto [id, point] : entities.All<match::CapturePoint>()) {
            LayOutPoint(gui, id, point, colors);
            const Gui::Group changes = Changes(gui, info);
            const Gui::Group row = gui.Row();
            const bool isOurs = gui.Button("Our", 50);
            // Both buttons are laid out before either result is tested. Joining the two calls with
            // || would skip the second button in the draw in which the first is pressed.
            if (const bool isTheirs = gui.Button("Their", 50); isOurs || isTheirs) {
                match.Do(match::GivePointCommand{id, isOurs ? teams.GetTeam() : teams.GetEnemyTeam()});
            }
        }
    }

    static void LayOutPoint(Gui& gui, core::EntityId id, const match::CapturePoint& point,
                            const battle::ITeamColorStyleProvider& colors) {
        // The dominant team decides the colour, and the current team counts only while no team is
        // dominant. The text shows both, so they can differ from the colour's owner.
        const EPlayerTeam owner = point.DominantTeam != EPlayerTeam::None ? point.DominantTeam : point.CurrentTeam;
        const platform::Color color = colors.GetOwnerColor(owner, platform::Style::TextColor);
        gui.Label(core::Format("Id: {0} Name: {1}", id, point.Name), 0, color);
        gui.Label(core::Format("Team:{0}  Dominant:{1}  Timer:{2:F1}  Players:{3}", point.CurrentTeam,
                               point.DominantTeam, point.CaptureTimer, point.Players.size()),
                  0, color);
    }
};

/// Completes the current step of the tutorial, or the whole tutorial, without the player doing what it asks for.
struct Tutorial {
    void operator()(Gui& gui, const battle::ITutorialSystem& tutorial, match::IDebugCommandHandler& match,
                    const players::MatchInfo& info) const {
        {
            // Covers the two buttons but not the list of steps, which is laid out after the block
            // ends.
            const Gui::Group changes = Changes(gui, info);
            if (gui.Button("Force complete tutor")) {
                match.Do(match::CompleteLessonCommand{.IsWhole = true});
            }
            if (gui.Button(core::Format("Complete {0}", tutorial.CurrentStep()))) {
                match.Do(match::CompleteLessonCommand());
            }
        }
        gui.Label(core::Format("Current step: {0}", tutorial.CurrentStep()));
        // Goes through the enumerators that Boost.Describe knows, so a new step is listed here
        // once it is part of the enum's description.
        boost::mp11::mp_for_each<boost::describe::describe_enumerators<battle::ETutorialStep>>([&](auto step) {
            gui.Label(
                core::Format("{0} is complete: {1}", step.name, tutorial.IsComplete(step.value) ? "True" : "False"));
        });
    }
};

/// Shows how the teams' scores affect the bots' difficulty.
struct DynamicDifficulty {
    void operator()(Gui& gui, core::EntitiesContext& entities, const bots::AiSettings& settings,
                    const match::IDeathmatchSettings& rules, const match::ITeamStatistics& teams) const {
        gui.Label("<b>Dynamic Difficulty</b>");
        const core::EntityId player = bots::FindLocalPlayer(entities);
        // Has to come before the character is looked up, since there may be no local player. Both
        // cases show the same status.
        if (!settings.DynamicDifficultyEnabled || player.IsNull()) {
            return gui.Value("Status:", "Disabled");
        }
        const EPlayerTeam team = players::GetCharacter(entities, player).Team;
        // Calculated afresh from the current scores on each draw, with the score of the player's
        // own team first and the enemy's second. Swapping them would show the adjustment for the
        // opposite situation.
        const bots::AiDynamicDifficultyConfig config = bots::CalculateDifficulty(
            teams.GetTeamScore(team), teams.GetTeamScore(match::EnemyOf(team)), rules.ScorePerKill());
        gui.Value("TDM Score:", core::Format("{0} - {1}", config.ReferenceTeamScore, config.BotsTeamScore));
        gui.Value("Status:", core::Format("{0} x {1}", config.BuffType, config.ApplyCount));
    }
};

} // namespace

void AddModePanels(core::Container& match) {
    // Needs MatchInfo to be available from the container already, because the mode is read once,
    // when the panels are added.
    switch (match.Get<players::MatchInfo>().GameMode) {
    case game::EGameMode::Deathmatch:
        if (players::IsSimulated(match)) { // in a replicated match, bots have no AI on this device
            AddPanel<DynamicDifficulty>(match, "Dynamic Difficulty");
        }
        return;
    case game::EGameMode::Domination:
        return AddPanel<Domination>(match, "Domination");
    case game::EGameMode::Tutorial:
        return AddPanel<Tutorial>(match, "Tutorial", EDebugPanelType::Hot);
    // Other modes get no panel of their own, and that isn't an error.
    default:
        return;
    }
}

} // namespace debugging

/*
 * Chooses what to bind for a match from one table with a row for each supported mode. The three
 * installers look up the same row through PartsOf and call its function for objectives and sounds,
 * for panels, or for announcements. GameplayPhaseOf reads the HUD phase from that table too, so a
 * mode's phase and its bindings stay in step. Supporting another mode takes a new row, unless the
 * deathmatch fallback suits it.
 */
#include "battle/modes/ModeInstaller.h"

#include "battle/announcements/MatchAnnouncements.h"
#include "battle/announcements/PlayerAnnouncements.h"
#include "battle/announcements/ScoreAnnouncements.h"
#include "battle/map/Goals.h"
#include "battle/modes/DominationPanel.h"
#include "battle/modes/GunfightFlow.h"
#include "battle/modes/GunfightPanel.h"
#include "battle/modes/ScorePanel.h"
#include "battle/royale/RoyaleInstaller.h"
#include "battle/sounds/MatchSoundPlayers.h"
#include "battle/tutorial/StepAnnouncements.h"
#include "battle/tutorial/TutorialInstaller.h"
#include "players/registry/PlayerInfo.h"

#include <algorithm>

namespace battle {

using core::Container;
using game::EGameMode;

namespace {

// The installers call these pointers without checking them, so a part with nothing to bind needs
// an empty function, not null.
struct ModeParts {
    EGameMode mode;
    EPanelsFsmState phase; // the HUD's state during play
    void (*bind)(Container&);
    void (*bindPanels)(Container&);
    void (*bindAnnouncements)(Container&);
};

/// Binds the announcements that most modes share, and additional ones for a single mode.
template <class... TMore>
void BindAnnouncements(Container& match) {
    // These eight are bound for each mode that uses this template. The fold expression after them
    // binds the types in TMore in the order given, and does nothing for `BindAnnouncements<>`.
    match.Bind<AnnouncementControllerGameStart>();
    match.Bind<AnnouncementControllerGameOver>();
    match.Bind<AnnouncementControllerTimer>();
    match.Bind<AnnouncementControllerPlayerKills>();
    match.Bind<AnnouncementControllerQuestCompleted>();
    match.Bind<AnnouncementControllerPlayerAssists>();
    match.Bind<AnnouncementControllerNumberPlayers>();
    match.Bind<AnnouncementControllerFireMode>();
    (match.Bind<TMore>(), ...);
}

// The first two rows must stay in this order, because PartsOf falls back to them by index: 0 with
// teams, 1 without. The other rows are found by mode and can stand anywhere after them. The
// lambdas capture nothing, which lets them convert to plain function pointers.
constexpr ModeParts Modes[] = {
    {EGameMode::Deathmatch, EPanelsFsmState::Deathmatch, [](Container&) {},
     [](Container& match) { match.Bind<DeathmatchGameInfoPanelPresenter>(); },
     &BindAnnouncements<AnnouncementControllerTeamPoints>},
    {EGameMode::SoloDeathmatch, EPanelsFsmState::Deathmatch, [](Container&) {},
     [](Container& match) { match.Bind<SoloDeathmatchGameInfoPanelPresenter>(); },
     &BindAnnouncements<AnnouncementControllerSoloDeathmatchPoints, AnnouncementControllerSoloDeathmatchLeaderChanged>},
    {EGameMode::Domination, EPanelsFsmState::Domination,
     [](Container& match) {
         match.Bind<CaptureGoals>();
         match.Bind<PointSoundPlayer>();
     },
     [](Container& match) { match.Bind<DominationGameInfoPanelPresenter>(); }, &BindAnnouncements<>},
    {EGameMode::Gunfight, EPanelsFsmState::Gunfight,
     [](Container& match) {
         match.Bind<CaptureGoals>();
         match.Bind<BombGoals>();
         match.Bind<CaptureTimeSoundController>();
     },
     [](Container& match) {
         match.Bind<GunfightGameInfoPanelPresenter>();
         // Binds a match state, not a panel. Its constructor takes the PlayerControls and the
         // IRespawnPanelController, so the container has to supply both.
         match.Bind<ClientGameProcessCaptureFlagState>();
     },
     &BindAnnouncements<AnnouncementControllerFlagCapture>},
    {EGameMode::BattleRoyale, EPanelsFsmState::Deathmatch, &core::RawInstaller::Install<royale::RoyaleInstaller>,
     &core::RawInstaller::Install<royale::RoyalePanelInstaller>, &BindAnnouncements<>},
    {EGameMode::Tutorial, EPanelsFsmState::Tutorial, [](Container&) {}, &core::RawInstaller::Install<TutorialInstaller>,
     // The tutorial only announces its steps.
     [](Container& match) { match.Bind<AnnouncementControllerTutorialStep>(); }},
};

/// Returns the bindings of a mode. Modes without a row of their own use those of a deathmatch, either with or without
/// teams.
const ModeParts& PartsOf(EGameMode mode) {
    const auto* parts = std::ranges::find(Modes, mode, &ModeParts::mode);
    // The search gives the end of the array for a mode without a row; a free-for-all mode then
    // gets the SoloDeathmatch row.
    return parts == std::end(Modes) ? Modes[IsFreeForAll(mode) ? 1 : 0] : *parts;
}
// Reads the mode from the container, so MatchInfo has to be available there before any of the
// installers runs.
const ModeParts& PartsOf(Container& match) {
    return PartsOf(match.Get<players::MatchInfo>().GameMode);
}

} // namespace

// Needs only the mode, not a container, and follows the same fallback: an unlisted mode gets the
// Deathmatch phase.
EPanelsFsmState GameplayPhaseOf(EGameMode mode) {
    return PartsOf(mode).phase;
}

void ModeInstaller::InstallBindings() {
    PartsOf(Container()).bind(Container());
}

void ModePanelInstaller::InstallBindings() {
    PartsOf(Container()).bindPanels(Container());
}

void ModeAnnouncementInstaller::InstallBindings() {
    PartsOf(Container()).bindAnnouncements(Container());
}

} // namespace battle

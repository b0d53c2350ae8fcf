#pragma once

#include "core/container/Container.h"

// The panels by topic. Each function adds its panels in their order on the bar.

namespace debugging {

// Panels in the menu

/// Adds panels for levels, currencies, rewards, quests, upgrades and tooltips.
void AddProgressPanels(core::Container& menu);
void AddProfilePanel(core::Container& menu);
/// Adds panels for item tables, web services, languages and notifications.
void AddServicePanels(core::Container& menu);

/// Adds the panel that searches for online matches.
void AddNetworkGamePanel(core::Container& menu);

// Panels in online matches

/// Adds panels for the connection, the players, interpolation, and bots on the server.
void AddNetworkPanels(core::Container& match);

// Panels in local matches and replays

/// Adds panels for the players in the match and the AI of bots.
void AddBotPanels(core::Container& match);

// Panels in all matches

/// Adds panels for weapons, bullets and the limits of their effects.
void AddWeaponPanels(core::Container& match);
/// Adds panels for consumables and attachments.
void AddEquipmentPanels(core::Container& match);
/// Adds the panels for the match's game mode, if it has any.
void AddModePanels(core::Container& match);
/// Adds panels for entities, players, physics and gizmos.
void AddWorldPanels(core::Container& match);
/// Adds panels for bodies, characters and damage.
void AddCharacterPanels(core::Container& match);
void AddAimingPanels(core::Container& match);
/// Adds the panel for rendering.
void AddEnginePanels(core::Container& match);
void AddPoolPanel(core::Container& match);
/// Adds the panel that shows how fast replays run.
void AddReplaySpeedPanel(core::Container& match);

// Panels in the menu and in matches

/// Adds the panel that starts a match on a chosen map.
void AddMapsPanel(core::Container& scene);
/// Adds the panel for recorded matches.
void AddReplayPanel(core::Container& scene);
void AddConsolePanel(core::Container& scene);
/// Adds the panel that lists sounds.
void AddSoundPanel(core::Container& scene);
/// Adds panels for the program's speed and memory, and tools to test how errors are handled.
void AddProgramPanels(core::Container& scene);
/// Adds panels for statistics and analytics events.
void AddReportPanels(core::Container& scene);

} // namespace debugging

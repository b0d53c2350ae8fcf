#pragma once

#include "core/container/Container.h"

// The panels by what they are about, each group in the order of the bar.

namespace debugging {

// Panels in the menu

/// Levels, money, rewards, quests, upgrades and hints.
void AddProgressPanels(core::Container& menu);
void AddProfilePanel(core::Container& menu);
/// Tables of items, connections, languages and reminders.
void AddServicePanels(core::Container& menu);

/// The panel that looks for online matches.
void AddNetworkGamePanel(core::Container& menu);

// Panels in online matches

/// The line, who plays, how what is told becomes what is seen, and bots that the server brings.
void AddNetworkPanels(core::Container& match);

// Panels in matches of this device, and in those that are seen again

/// Who plays beside the local player, and what goes on in their heads.
void AddBotPanels(core::Container& match);

// Panels in all matches

/// What players hold, and what becomes of their shots.
void AddWeaponPanels(core::Container& match);
/// What players use, and what they fit to their weapons.
void AddEquipmentPanels(core::Container& match);
/// What only the match's mode has.
void AddModePanels(core::Container& match);
/// Entities, players and physics, and which drawings there are.
void AddWorldPanels(core::Container& match);
/// Bodies, characters and their wounds.
void AddCharacterPanels(core::Container& match);
void AddAimingPanels(core::Container& match);
/// How all is drawn.
void AddEnginePanels(core::Container& match);
void AddPoolPanel(core::Container& match);
/// How fast recorded matches are drawn.
void AddReplaySpeedPanel(core::Container& match);

// Panels in the menu and in matches

/// The panel that begins any match on any map.
void AddMapsPanel(core::Container& scene);
/// Matches that were recorded.
void AddReplayPanel(core::Container& scene);
void AddConsolePanel(core::Container& scene);
/// What is heard.
void AddSoundPanel(core::Container& scene);
/// What the running program takes, and tools to try what becomes of its errors.
void AddProgramPanels(core::Container& scene);
/// What was counted and reported.
void AddReportPanels(core::Container& scene);

} // namespace debugging

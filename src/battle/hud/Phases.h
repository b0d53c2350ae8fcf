#pragma once

#include "battle/hud/Widgets.h"
#include "game/modes/GameModes.h"

// The phases of the HUD during a match.

namespace battle {

/// A phase of the HUD. It determines which panels are visible.
enum class EPanelsFsmState {
    Initialize, // only the empty window
    SniperAiming,
    Respawn,
    Camp,
    Airport,
    Airplane,
    Airdrop,
    Gameplay,
    GameOver,
    Gunfight,
    GunfightCaptureFlag,
    Deathmatch,
    Domination,
    Tutorial
};
BOOST_DESCRIBE_ENUM(EPanelsFsmState, Initialize, SniperAiming, Respawn, Camp, Airport, Airplane, Airdrop, Gameplay,
                    GameOver, Gunfight, GunfightCaptureFlag, Deathmatch, Domination, Tutorial)

EPanelsFsmState GameplayPhaseOf(game::EGameMode mode);

/// Switches the HUD between phases. It doesn't depend on the panels, so that panels can depend on it.
class IPanelsFsm {
public:
    virtual ~IPanelsFsm() = default;
    virtual void Switch(EPanelsFsmState state) = 0;
    /// Returns to the phase before the player looked through a sniper scope. Does nothing if another phase has begun
    /// since, e.g. because the player died.
    virtual void SwitchToPreviousState() = 0;
    /// Requests the panels of the current phase again, e.g. after another window has covered the HUD.
    virtual void EnterCurrentState() = 0;

    core::Event<std::span<const EPanelType>> OnPanelsRequired;
};

/// Controls the HUD while the local player is dead.
class IRespawnPanelController {
public:
    virtual ~IRespawnPanelController() = default;
    /// Starts reacting to the local player's deaths. Shows `gameplayPhase` at once, or after the respawn if the player
    /// is dead.
    virtual void Activate(EPanelsFsmState gameplayPhase) = 0;
};

} // namespace battle

#pragma once

#include "battle/hud/Widgets.h"
#include "game/modes/GameModes.h"

// What the battle screen is for at which moment of the match.

namespace battle {

/// What the screen is for just now.
enum class EPanelsFsmState {
    Initialize, // nothing but the window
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

EPanelsFsmState PhaseOfPlay(game::EGameMode mode);

/// Leads the screen from phase to phase. It knows no panels, so that these may ask for the whole match.
class IPanelsFsm {
public:
    virtual ~IPanelsFsm() = default;
    virtual void Switch(EPanelsFsmState state) = 0;
    /// Back from a scope to where one was. Does nothing once another phase has begun meanwhile, as a death or a flag.
    virtual void SwitchToPreviousState() = 0;
    /// Asks for what the present phase needs, once more: for whoever has covered the window and had other panels there.
    virtual void EnterCurrentState() = 0;

    core::Event<std::span<const EPanelType>> OnPanelsRequired;
};

/// What the screen shows while the local player is dead.
class IRespawnPanelController {
public:
    virtual ~IRespawnPanelController() = default;
    /// Begins to heed deaths. Who lives sees the phase, and who is dead will see it with the next life.
    virtual void Activate(EPanelsFsmState phaseOfLife) = 0;
};

} // namespace battle

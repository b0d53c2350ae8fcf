#pragma once

#include "core/ids/Ids.h"
#include "core/math/Vectors.h"
#include "core/mediation/Lifecycle.h"
#include "core/mediation/Updatables.h"
#include "core/runtime/Event.h"
#include "game/modes/GameModeEvents.h"
#include "match/states/GameOver.h"
#include "players/input/PlayerInput.h"
#include "players/movement/CharacterContext.h"
#include "players/registry/LocalPlayer.h"
#include "shell/connection/MatchPause.h"
#include "weapons/FireModes.h"

#include <bitset>

// The requests of the local player, whichever input device is in use. Code for keyboard, gamepad and touch only sets
// these values and raises these events; code that reacts to input subscribes here.

namespace battle {

/// The position of a stick, from -1 to 1 on each axis.
class DoubleAxis {
public:
    void Set(core::Vector2 value) { _value = {std::clamp(value.x, -1.0f, 1.0f), std::clamp(value.y, -1.0f, 1.0f)}; }
    core::Vector2 AsVector2() const { return _value; }

private:
    core::Vector2 _value;
};

/// The buttons that are held in this frame.
struct HeldInput {
    bool Sprint = false;
    bool Fly = false;
    bool Aim = false;
};

class IPlayerControlsHelper {
public:
    virtual ~IPlayerControlsHelper() = default;
    /// Converts a movement on the look area to degrees, limited to what the character can turn in one frame.
    virtual core::Vector2 ApplySensitivityAndLimit(core::Vector2 look) const = 0;
    /// The player's sensitivity setting for the current way of aiming.
    virtual float Sensitivity() const = 0;
};

/// Controls the local player. All input goes through here, and is ignored while the player is dead or the match is
/// paused.
class PlayerControls final : public core::Implements<core::IEarlyUpdatable, core::IDisposable> {
public:
    PlayerControls(const players::ILocalPlayerProvider& localPlayer, players::IPlayerInputHandler& input,
                   const core::EntitiesContext& entities, const game::IGameplayTypeProvider& gameplay,
                   const match::IGameOverController& gameOver, const IPlayerControlsHelper& helper,
                   const shell::MatchPause& pause);

    /// Raised in each frame in which the player can be controlled, with the seconds since the last frame. Handlers set
    /// Move, Look and Held.
    core::Event<float> OnSteer;
    DoubleAxis Move; // right and forward
    DoubleAxis Look; // right and up; 1 stands for a finger movement of 80 UI units
    HeldInput Held;
    /// Turns the view by `degrees`, multiplied by the player's sensitivity setting, in addition to all other input.
    /// Only works in handlers of OnSteer.
    void Turn(core::Vector2 degrees) { _turn = _turn + degrees; }

    core::Event<> Jump;
    core::Event<> KineticAbilityActivate;
    core::Event<> KineticAbilityDeactivate;
    core::Event<> Attack; // raised in each frame while the button is held
    core::Event<> Aim;    // starts or stops aiming
    core::Event<> Reload;
    core::Event<> QuickAttack;
    core::Event<> ChangeWeapon;
    core::Event<weapons::EWeaponFireMode> SetWeaponFireMode;
    core::Event<bool> SetAimingAssist;
    core::Event<core::EntityId> LootPickUp;
    core::Event<> UseActiveAbility;
    core::Event<> UseConsumable;

    /// Returns the local player, or null if input is ignored: while the player is dead, hasn't joined yet or is away,
    /// while the match is paused, and in replays.
    const players::CharacterContext* Active() const;

    /// Forbids a command for all input devices, or allows it again.
    void Allow(players::EInputCommand command, bool isAllowed) { _forbidden.set(Index(command), !isAllowed); }
    bool IsAllowed(players::EInputCommand command) const { return !_forbidden.test(Index(command)); }
    // Whether the player can walk and fly, regardless of the allowed commands
    bool CanMove = true;
    bool CanFly = true;
    bool IsAway = false; // the keys control something else, e.g. a free camera

    /// Sends a command. Does nothing if the command is forbidden or makes no sense at the moment.
    void Send(players::EInputCommand command, std::optional<int32_t> argument = {});

    void EarlyUpdate(float deltaTime) override;
    void Dispose() override { _subscriptions.End(); }

private:
    static size_t Index(players::EInputCommand command) { return static_cast<size_t>(command); }
    bool IsApplicable(players::EInputCommand command, std::optional<int32_t> argument) const;

    const players::ILocalPlayerProvider& _localPlayer;
    players::IPlayerInputHandler& _input;
    const core::EntitiesContext& _entities;
    const game::IGameplayTypeProvider& _gameplay;
    const match::IGameOverController& _gameOver;
    const IPlayerControlsHelper& _helper;
    const shell::MatchPause& _pause;
    core::Vector2 _turn; // in this frame, in degrees
    std::bitset<32> _forbidden;
    core::Lifetime _subscriptions;
};

/// Requests that aren't commands to the player's character, so PlayerControls doesn't handle them.
struct UiControls {
    core::Event<core::EntityId> OpenLootPopUp;
    core::Event<core::EntityId> CloseLootPopUp;
    core::Event<> TakeOfferedWeapon; // the weapon on the ground that the HUD offers
    core::Event<> SwitchCamera;      // between first and third person
    core::Event<> OpenSettings;      // raised when the player opens the match menu; it doesn't open the menu itself
    core::Event<> DoAirdrop;         // jump out of the airplane
};

} // namespace battle

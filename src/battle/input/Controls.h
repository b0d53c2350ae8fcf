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

// What the person at this device asks for, by whatever means. Keys, pads and fingers only write and raise what stands
// here, so whoever wants to know of it listens here.

namespace battle {

/// Where a stick stands, from -1 to 1 on each axis.
class DoubleAxis {
public:
    void Set(core::Vector2 value) { _value = {std::clamp(value.x, -1.0f, 1.0f), std::clamp(value.y, -1.0f, 1.0f)}; }
    core::Vector2 AsVector2() const { return _value; }

private:
    core::Vector2 _value;
};

/// What is held down in this frame.
struct HeldInput {
    bool Sprint = false;
    bool Fly = false;
    bool Aim = false;
};

class IPlayerControlsHelper {
public:
    virtual ~IPlayerControlsHelper() = default;
    /// Degrees to turn for so much of the look area, at most as many as the character can in one frame.
    virtual core::Vector2 ApplySensitivityAndLimit(core::Vector2 look) const = 0;
    /// How much of each degree the player wants, by how one aims.
    virtual float Sensitivity() const = 0;
};

/// Leads the local player, and is the only one who does. Nobody hears it while that player is dead or the match waits.
class PlayerControls final : public core::Implements<core::IEarlyUpdatable, core::IDisposable> {
public:
    PlayerControls(const players::ILocalPlayerProvider& localPlayer, players::IPlayerInputHandler& input,
                   const core::EntitiesContext& entities, const game::IGameplayTypeProvider& gameplay,
                   const match::IGameOverController& gameOver, const IPlayerControlsHelper& helper,
                   const shell::MatchPause& pause);

    /// Raised in each frame in which one plays: whoever steers says now what is held and how the sticks stand. Seconds.
    core::Event<float> OnSteer;
    DoubleAxis Move; // to the right and ahead
    DoubleAxis Look; // shares of the look area, to the right and up
    HeldInput Held;
    /// Turns by so many degrees, whatever else turns.
    void Turn(core::Vector2 degrees) { _turn = _turn + degrees; }

    core::Event<> Jump;
    core::Event<> KineticAbilityActivate;
    core::Event<> KineticAbilityDeactivate;
    core::Event<> Attack; // in each frame in which the button is held
    core::Event<> Aim;    // or no longer
    core::Event<> Reload;
    core::Event<> QuickAttack;
    core::Event<> ChangeWeapon;
    core::Event<weapons::EWeaponFireMode> SetWeaponFireMode;
    core::Event<bool> SetAimingAssist;
    core::Event<core::EntityId> LootPickUp;
    core::Event<> UseActiveAbility;
    core::Event<> UseConsumable;

    /// The local player; null while it is dead or not there yet, while something lies over the match, in replays, and
    /// for who is away.
    const players::CharacterContext* Active() const;

    /// Takes something away from the player, for every device alike, or gives it back.
    void Allow(players::EInputCommand command, bool isAllowed) { _forbidden.set(Index(command), !isAllowed); }
    bool IsAllowed(players::EInputCommand command) const { return !_forbidden.test(Index(command)); }
    // Movement may be taken away, too
    bool CanMove = true;
    bool CanFly = true;
    bool IsAway = false; // the keys lead something else, as a view that flies around

    /// Sends a command. Does nothing where that makes no sense now.
    void Send(players::EInputCommand command, std::optional<int32_t> argument = {});

    void EarlyUpdate(float deltaTime) override;
    void Dispose() override { _channels.End(); }

private:
    static size_t Index(players::EInputCommand command) { return static_cast<size_t>(command); }
    bool IsTimely(players::EInputCommand command, std::optional<int32_t> argument) const;

    const players::ILocalPlayerProvider& _localPlayer;
    players::IPlayerInputHandler& _input;
    const core::EntitiesContext& _entities;
    const game::IGameplayTypeProvider& _gameplay;
    const match::IGameOverController& _gameOver;
    const IPlayerControlsHelper& _helper;
    const shell::MatchPause& _pause;
    core::Vector2 _turn; // degrees in this frame
    std::bitset<32> _forbidden;
    core::Lifetime _channels;
};

/// What a match asks of its screen.
struct UiControls {
    core::Event<core::EntityId> OpenLootPopUp;
    core::Event<core::EntityId> CloseLootPopUp;
    core::Event<> TakeOfferedWeapon; // from the ground, as the card says
    core::Event<> SwitchCamera;      // between the own eyes and the shoulder
    core::Event<> OpenSettings;      // the match's menu; it opens by itself
    core::Event<> DoAirdrop;         // out of the airplane
};

} // namespace battle

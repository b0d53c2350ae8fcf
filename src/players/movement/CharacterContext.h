#pragma once

#include "core/fsm/Fsm.h"
#include "players/bodies/Body.h"
#include "players/character/Character.h"
#include "players/input/CharacterInputSettings.h"
#include "players/input/PlayerInput.h"
#include "players/movement/MovementViews.h"
#include "players/movement/PlayerRigidbody.h"

namespace players {

enum class ECharacterState {
    None,
    OnGround,
    Falling,
    Gliding,
    Jumping,
    Sprint,
    FlyToState, // never entered, like GameOver
    GameOver,
    Water,
    JetpackFlying
};
BOOST_DESCRIBE_ENUM(ECharacterState, None, OnGround, Falling, Gliding, Jumping, Sprint, FlyToState, GameOver, Water,
                    JetpackFlying)

enum class ECharacterCommand { None, Jump, Sprint, StopSprint, StartJetpack, StopJetpack };
BOOST_DESCRIBE_ENUM(ECharacterCommand, None, Jump, Sprint, StopSprint, StartJetpack, StopJetpack)

/// Component: a player's movement state, and everything that the player's movement reads and writes.
struct CharacterContext {
    ECharacterState PreviousState = ECharacterState::None;
    ECharacterState CurrentState = ECharacterState::None;
    // Sprint, JetpackFlying or None, as received from the server; only for replicated players.
    ECharacterState ReplicatedState = ECharacterState::None;
    bool NeedToReset = false;
    bool IsEnable = false;
    float Pause = 0;                                     // seconds left in which a jump or glide ignores the ground
    float FallingSeconds = 0;                            // since the start of the fall
    ECharacterCommand Command = ECharacterCommand::None; // cleared after each update
    std::shared_ptr<players::Player> Player;
    std::shared_ptr<physics::PhysTransform> Transform;
    std::shared_ptr<players::Character> Character;
    std::shared_ptr<players::Body> Body;
    std::shared_ptr<PlayerInput> Input;
    std::shared_ptr<players::PlayerRigidbody> PlayerRigidbody;
    std::shared_ptr<AnimatorViewsCollection> Animators;

    bool IsActive() const { return IsEnable && IsAlive(*Character); }
    /// Sets the command for the next update. Players who raise their weapon stop sprinting, but that must not replace
    /// a jump, which ends the sprint anyway, or the start or end of a flight. During a sprint it comes first, because
    /// players can't fly until the sprint has ended.
    void Request(ECharacterCommand command) {
        using enum ECharacterCommand;
        const bool isSprinting = CurrentState == ECharacterState::Sprint;
        const bool isFlight = Command == StartJetpack || Command == StopJetpack;
        const bool isKept = command == StopSprint ? Command == Jump || (isFlight && !isSprinting)
                                                  : command == StartJetpack && Command == StopSprint && isSprinting;
        Command = isKept ? Command : command;
    }
};

using ICharacterContextDatabase = core::IEntityIdDatabase<CharacterContext>;
using ICharacterState = core::IFsmState<ECharacterState, CharacterContext>;
using ICharacterFsm = core::IFsm<ECharacterState, ICharacterState, CharacterContext>;

/// Whether a player is fast enough to sprint, relative to their current stats. Players who run against a wall aren't.
/// Before a sprint, `boost` is the factor by which it will raise these stats; otherwise, the sprint could end at once.
inline bool IsFastEnoughToSprint(const CharacterContext& context, const CharacterInputSettings& settings,
                                 float boost = 1) {
    const Character& character = *context.Character;
    return context.PlayerRigidbody->Velocity.length() / (character.CurrentModel.MovementSpeed * boost) >
           settings.SprintBlockVelocity / character.BaseModel.MovementSpeed;
}

class ICharacterContextHelper {
public:
    virtual ~ICharacterContextHelper() = default;
    virtual void Move(CharacterContext& context) = 0;
    virtual void Rotate(CharacterContext& context, float deltaTime) = 0;
    virtual bool IsPlayerUnderWater(const CharacterContext& context) const = 0;
    virtual bool IsMoving(const CharacterContext& context) const = 0;
    virtual core::Vector3 GetCurrentMoveImpulse(const CharacterContext& context) const = 0;
};

} // namespace players

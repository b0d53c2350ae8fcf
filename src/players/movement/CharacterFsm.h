#pragma once

#include "players/movement/CharacterContext.h"

namespace players {

/// The movement state machine, shared by all players of a match.
class CharacterFsm final : public core::Extends<core::AFsm<ECharacterState, ICharacterState, CharacterContext>> {
public:
    explicit CharacterFsm(const core::List<ICharacterState>& states) : Extends(states) {}

    /// Clears the command after each update, even if the player is inactive.
    void Update(CharacterContext& context, float deltaTime) override {
        AFsm::Update(context, deltaTime);
        context.Command = ECharacterCommand::None;
    }
};

class CharacterFsmManager final
    : public core::Extends<core::AFsmManager<ECharacterState, ICharacterState, CharacterContext>> {
public:
    CharacterFsmManager(ICharacterFsm& fsm, const ICharacterContextDatabase& contexts) : Extends(fsm, contexts) {}

protected:
    ECharacterState FirstStateId() const override { return ECharacterState::OnGround; }
};

} // namespace players

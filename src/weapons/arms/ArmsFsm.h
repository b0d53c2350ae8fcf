#pragma once

#include "match/RemoteEventsSender.h"
#include "weapons/Arms.h"

namespace weapons {

/// The state machine of players' hands, shared by all players of a match.
class ArmsFsm final : public core::Extends<core::AFsm<EArmsState, IArmsState, ArmsContext>> {
public:
    ArmsFsm(const core::List<IArmsState>& states, match::IRemoteEventsSender* remote) : Extends(states) {
        if (remote) {
            OnStateChanged().Subscribe(_subscription, [remote](ArmsContext& context) {
                remote->OnUpdateArmsContext(context.PlayerId, context);
            });
        }
    }

    /// Clears the command after each update, even if the hands are inactive. Commands that need free hands are kept
    /// until the weapon has been holstered.
    void Update(ArmsContext& context, float deltaTime) override {
        AFsm::Update(context, deltaTime);
        const bool isOnTheWay = context.IsActive() && (context.CurrentState == EArmsState::Sheathing ||
                                                       context.CurrentState == EArmsState::EmptyHands);
        if (!isOnTheWay || !NeedsFreeHands(context.Command)) {
            context.Command = EArmsCommand::None;
        }
    }

private:
    core::Lifetime _subscription;
};

class ArmsFsmManager final : public core::Extends<core::AFsmManager<EArmsState, IArmsState, ArmsContext>> {
public:
    ArmsFsmManager(IArmsFsm& fsm, const IArmsContextDatabase& contexts) : Extends(fsm, contexts) {}

protected:
    EArmsState FirstStateId() const override { return EArmsState::EmptyHands; }
};

} // namespace weapons

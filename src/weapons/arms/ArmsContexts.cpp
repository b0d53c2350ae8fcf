#include "weapons/arms/ArmsContexts.h"

#include "inventory/Inventory.h"
#include "players/character/Character.h"
#include "weapons/Weapons.h"

namespace weapons {

namespace {

int PriorityOf(EArmsCommand command) {
    using enum EArmsCommand;
    switch (command) {
    case None:
        return 0;
    case Attack: // requested in every frame while the player fires, so anything else takes precedence
        return 1;
    case Reload:
    case QuickAttack:
    case Aim:
        return 2;
    case Sheath:
    case Throw:
        return 3;
    case Ability: // takes precedence, because the charge has already been spent
    case UseConsumable:
        return 4;
    }
    return 0;
}

} // namespace

bool ArmsContext::IsUsing() const {
    const bool isRequested = Command == EArmsCommand::Ability || Command == EArmsCommand::UseConsumable;
    return isRequested ||
           (!NeedToReset && (CurrentState == EArmsState::Ability || CurrentState == EArmsState::UseConsumable));
}

bool ArmsContext::Request(EArmsCommand command) {
    if (PriorityOf(command) < std::max(PriorityOf(Command), IsUsing() ? PriorityOf(EArmsCommand::Ability) : 0)) {
        return false;
    }
    Command = command;
    return true;
}

void PlayerArmsContextFiller::OnAdded(const players::PlayerAddedSignal& signal) {
    const core::EntityId id = signal.Player.EntityId;
    auto arms = std::make_shared<ArmsContext>();
    arms->Type = _localPlayer && _localPlayer->IsLocal(id) ? EArmsType::Fps : EArmsType::Tps;
    arms->PlayerId = id;
    _entities.Require(id, arms->Body, arms->Character, arms->Weapon, arms->Inventory);
    arms->Animators = _entities.GetShared<players::AnimatorViewsCollection>(id);
    _arms.Add(id, std::move(arms));
}

void PlayerArmsContextFiller::OnRemoved(const players::PlayerRemovedSignal& signal) {
    const core::EntityId id = signal.Player.EntityId;
    _arms.Get(id)->IsEnable = false; // also stops an update that is already running
    _arms.Remove(id);
}

void PlayerArmsContextFiller::OnSkinChanged(const players::SkinChangedSignal& signal) {
    if (const auto arms = _arms.Get(signal.PlayerId)) {
        arms->Animators = _entities.GetShared<players::AnimatorViewsCollection>(signal.PlayerId);
        arms->Request(EArmsCommand::Sheath);
    }
}

void PlayerArmsContextListener::OnPlayerEnable(const players::PlayerEnableSignal& signal) {
    if (const auto arms = _arms.Get(signal.Player.EntityId)) {
        arms->IsEnable = true;
        arms->Request(EArmsCommand::Sheath);
    }
}

void PlayerArmsContextListener::OnPlayerDead(const players::PlayerDeadSignal& signal) {
    if (const auto arms = _arms.Get(signal.Player.EntityId)) {
        arms->IsEnable = false;
        arms->NeedToReset = true;
        arms->Command = EArmsCommand::None;
        _aiming.StopAiming(arms->PlayerId);
    }
}

} // namespace weapons

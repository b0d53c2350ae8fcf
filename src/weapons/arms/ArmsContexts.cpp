#include "weapons/arms/ArmsContexts.h"

#include "inventory/Inventory.h"
#include "players/character/Character.h"
#include "weapons/Weapons.h"

namespace weapons {

void PlayerArmsContextFiller::OnAdded(const players::PlayerAddedSignal& signal) {
    const core::EntityId id = signal.Player.EntityId;
    auto arms = std::make_shared<ArmsContext>();
    arms->Type = signal.Player.Type == players::EPlayerType::Local ? EArmsType::Fps : EArmsType::Tps;
    arms->PlayerId = id;
    _entities.Require(id, arms->Body, arms->Character, arms->Weapon, arms->Inventory);
    arms->Animators = _entities.GetShared<players::AnimatorViewsCollection>(id);
    _arms.Add(id, std::move(arms));
}

void PlayerArmsContextFiller::OnRemoved(const players::PlayerRemovedSignal& signal) {
    const core::EntityId id = signal.Player.EntityId;
    _arms.Get(id)->IsEnable = false; // they may be in the middle of something
    _arms.Remove(id);
}

void PlayerArmsContextFiller::OnSkinChanged(const players::SkinChangedSignal& signal) {
    if (ArmsContext* arms = _arms.Get(signal.PlayerId)) {
        arms->Animators = _entities.GetShared<players::AnimatorViewsCollection>(signal.PlayerId);
        arms->Command = EArmsCommand::Sheath;
    }
}

void PlayerArmsContextListener::OnPlayerEnable(const players::PlayerEnableSignal& signal) {
    if (ArmsContext* arms = _arms.Get(signal.Player.EntityId)) {
        arms->IsEnable = true;
        arms->Command = EArmsCommand::Sheath;
    }
}

void PlayerArmsContextListener::OnPlayerDead(const players::PlayerDeadSignal& signal) {
    if (ArmsContext* arms = _arms.Get(signal.Player.EntityId)) {
        arms->IsEnable = false;
        arms->NeedToReset = true;
        arms->TargetActivity = EArmsActivity::Empty;
        _aiming.StopAiming(arms->PlayerId);
    }
}

} // namespace weapons

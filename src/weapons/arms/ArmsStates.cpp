#include "weapons/arms/ArmsStates.h"

#include "inventory/Inventory.h"
#include "inventory/ItemsConst.h"
#include "weapons/Consumables.h"
#include "weapons/WeaponSignals.h"

#include <algorithm>

namespace weapons {

using inventory::WeaponInstance;
using players::Animate;

namespace {

/// Whether the weapon in hand is no longer in the inventory. This can happen while the hands are inactive.
bool HoldsRemovedWeapon(const ArmsContext& context) {
    const WeaponInstance* weapon = context.Weapon->WeaponInstance.get();
    return weapon && !context.Inventory->HasWeapon(weapon->TargetInstanceId);
}

bool WantsFreeHands(const ArmsContext& context) {
    return NeedsFreeHands(context.Command) || HoldsRemovedWeapon(context);
}

bool IsMagazineEmpty(const Weapon& hands) {
    return !HasAmmoInMagazine(hands.WeaponInstance.get()) || hands.HasFiredLastRound();
}

template <class TSignal>
void FireSignal(players::IPlayerBus& bus, const ArmsContext& context) {
    bus.Fire(TSignal{{context.PlayerId, context.Weapon->WeaponInstance}});
}

/// Advances the timer of a timed state. Returns whether the time is up.
bool IsPauseOver(ArmsContext& context, float deltaTime) {
    constexpr float Rounding = 1e-4f; // otherwise, a pause of six steps would often last for seven
    context.Pause -= deltaTime;
    return context.Pause <= Rounding;
}

/// Handles the commands that have the same effect while armed and while attacking. Returns the next state, or nullopt
/// for other commands.
std::optional<EArmsState> HandleCommand(ArmsContext& context, IAimingHelper& aiming,
                                        const IPlayerWeaponHelper& weapons) {
    if (WantsFreeHands(context)) {
        aiming.StopAiming(context.PlayerId);
        return EArmsState::Sheathing;
    }
    if (context.Command == EArmsCommand::Reload) {
        return weapons.CanReloadInHand(*context.Weapon) ? EArmsState::Reloading : context.CurrentState;
    }
    return {};
}

/// Returns the current state until its time is up, and then EmptyHands.
EArmsState Finish(ArmsContext& context, float deltaTime) {
    return IsPauseOver(context, deltaTime) ? EArmsState::EmptyHands : context.CurrentState;
}

} // namespace

void EmptyHandsState::Enter(ArmsContext& context) {
    context.Pause = std::min(context.Pause, 0.0f); // respawned players still have a pause from their last life
}

EArmsState EmptyHandsState::Update(ArmsContext& context, float deltaTime) {
    switch (context.Command) {
    case EArmsCommand::Ability:
        return EArmsState::Ability;
    case EArmsCommand::UseConsumable:
        return EArmsState::UseConsumable;
    default:
        return IsWaitingForServer(context, deltaTime) ? Id() : EArmsState::Unsheathing;
    }
}

bool EmptyHandsState::IsWaitingForServer(ArmsContext& context, float deltaTime) const {
    constexpr float MaxWait = 0.05f; // seconds; the server's report may arrive a few frames after the hands are empty
    const Weapon& weapon = *context.Weapon;
    if (_network.IsSimulationEnabled(context.PlayerId) || weapon.NextWeaponInstance != weapon.WeaponInstance) {
        return false;
    }
    context.Pause -= deltaTime;
    return context.Pause > -MaxWait;
}

void SheathingState::Enter(ArmsContext& context) {
    const float factor = IsHurried(context) ? _settings.BoostedSheatingMultiplier : 1;
    Animate(_animator, context, &IAnimatorController::SetSheath, 1 / factor);
    context.Pause = factor * _settings.Sheating;
}

bool SheathingState::IsHurried(const ArmsContext& context) const {
    const WeaponInstance* weapon = context.Weapon->WeaponInstance.get();
    if (!weapon || weapon->MagazineAmount == 0) {
        return true;
    }
    const auto& damage = context.Character->DamageApplied;
    return !damage.empty() && _time.Realtime() - damage.back().Timestamp < _settings.SheatingHitCooldown;
}

EArmsState SheathingState::Update(ArmsContext& context, float deltaTime) {
    if (!IsPauseOver(context, deltaTime)) {
        return Id();
    }
    return context.Command == EArmsCommand::Throw ? EArmsState::Throwing : EArmsState::EmptyHands;
}

void SheathingState::Exit(ArmsContext& context) {
    FireSignal<WeaponSheathedSignal>(_bus, context);
}

void UnsheathingState::Enter(ArmsContext& context) {
    Weapon& weapon = *context.Weapon;
    const inventory::PlayerInventory& inventory = *context.Inventory;
    if (!inventory.HasWeapon(weapon.NextWeaponId)) {
        weapon.NextWeaponId = inventory.AnyWeapon(); // the remaining weapon, if any
    }
    if (!weapon.NextWeaponId.IsNone()) {
        _weapons.SetWeapon(context.PlayerId, weapon.NextWeaponId);
    } else if (weapon.WeaponInstance) { // still in hand from the player's previous life
        _weapons.RemoveWeapon(context.PlayerId);
    }
    weapon.NextWeaponInstance = weapon.WeaponInstance;
    const int layer = weapon.WeaponInstance ? weapon.WeaponInstance->AnimatorLayer : 0;
    Animate(_animator, context, &IAnimatorController::SetLayer, layer);
    Animate(_animator, context, &IAnimatorController::PlayDraw, layer);
    Animate(_animator, context, &IAnimatorController::SetUnsheath);
    context.Pause = _settings.Sheating;
}

EArmsState UnsheathingState::Update(ArmsContext& context, float deltaTime) {
    const bool isDrawn = IsPauseOver(context, deltaTime);
    if (WantsFreeHands(context)) {
        return EArmsState::Sheathing;
    }
    if (!isDrawn) {
        return Id();
    }
    return context.Weapon->WeaponInstance ? EArmsState::Armed : EArmsState::Fists;
}

EArmsState FistsState::Update(ArmsContext& context, float) {
    return WantsFreeHands(context) || context.Inventory->HasAnyWeapon() ? EArmsState::Sheathing : Id();
}

void ArmedState::Enter(ArmsContext& context) {
    context.Pause = _settings.PauseBeforeInspecting;
}

EArmsState ArmedState::Update(ArmsContext& context, float deltaTime) {
    const bool isSprinting = _characters.Get(context.PlayerId)->CurrentState == players::ECharacterState::Sprint;
    if (isSprinting || context.Command != EArmsCommand::None) {
        Animate(_animator, context, &IAnimatorController::StopInspect);
    }
    if (const auto next = HandleCommand(context, _aiming, _weapons)) {
        return *next;
    }
    switch (context.Command) {
    case EArmsCommand::QuickAttack:
        _aiming.StopAiming(context.PlayerId);
        return EArmsState::Attack;
    case EArmsCommand::Attack:
        return _network.IsSimulationEnabled(context.PlayerId) ? ChooseAttack(context) : Id();
    case EArmsCommand::Aim:
        _aiming.ChangeAiming(context.PlayerId);
        return Id();
    default:
        return UpdateIdle(context, isSprinting, deltaTime);
    }
}

EArmsState ArmedState::UpdateIdle(ArmsContext& context, bool isSprinting, float deltaTime) {
    const bool isIdle = IsPauseOver(context, deltaTime);
    if (IsMagazineEmpty(*context.Weapon)) {
        // The server reports when replicated players reload: only after the pause that follows the last shot.
        const bool reloads =
            _network.IsSimulationEnabled(context.PlayerId) && _weapons.CanReloadInHand(*context.Weapon);
        return reloads ? EArmsState::Reloading : Id();
    }
    if (isIdle) {
        if (!isSprinting) {
            Animate(_animator, context, &IAnimatorController::StartInspect);
        }
        context.Pause = _settings.PauseBeforeInspecting;
    }
    return Id();
}

EArmsState ArmedState::ChooseAttack(const ArmsContext& context) {
    const WeaponInstance& weapon = *context.Weapon->WeaponInstance;
    if (HasAmmoInMagazine(&weapon)) {
        return EArmsState::Attack;
    }
    if (_weapons.CanReload(weapon)) {
        return EArmsState::Reloading;
    }
    if (TryToSelectOtherWeapon(context.PlayerId)) {
        _aiming.StopAiming(context.PlayerId);
        return EArmsState::Sheathing;
    }
    return EArmsState::OutOfAmmo;
}

bool ArmedState::TryToSelectOtherWeapon(core::EntityId playerId) {
    const auto weapons = _weapons.TryGetWeapons(playerId, false);
    const WeaponInstance* other = weapons ? weapons->Other.get() : nullptr;
    return other && (HasAmmoInMagazine(other) || other->MagazineStorage > 0) && _arms.TryToSelectNextWeapon(playerId);
}

void AttackState::Enter(ArmsContext& context) {
    context.IsQuickAttacking = context.Command == EArmsCommand::QuickAttack;
    FireSignal<WeaponStartAttackSignal>(_bus, context);
    if (context.IsActive()) { // false if a listener has removed the player
        context.Weapon->AttackStrategy->FirstAttack(context);
    }
}

void AttackState::Exit(ArmsContext& context) {
    context.Weapon->AttackStrategy->Stop(context);
    context.IsQuickAttacking = false;
}

// Accepts commands even during the pause after a shot.
EArmsState AttackState::Update(ArmsContext& context, float deltaTime) {
    if (const auto next = HandleCommand(context, _aiming, _weapons)) {
        return *next;
    }
    if (context.Command == EArmsCommand::QuickAttack && !IsMeleeOrFists(context.Weapon->WeaponInstance.get())) {
        const float pause = context.Pause; // a melee attack between two shots doesn't shorten the pause
        _aiming.StopAiming(context.PlayerId);
        Enter(context);
        context.Pause = std::max(context.Pause, pause);
        return Id();
    }
    if (context.Command == EArmsCommand::Aim && !context.IsQuickAttacking) {
        _aiming.ChangeAiming(context.PlayerId);
        return Id();
    }
    return ContinueAttack(context, deltaTime);
}

EArmsState AttackState::ContinueAttack(ArmsContext& context, float deltaTime) {
    if (!IsPauseOver(context, deltaTime)) {
        return Id();
    }
    if (context.IsQuickAttacking || context.PreviousState == EArmsState::Reloading) {
        return EArmsState::Armed;
    }
    const Weapon& weapon = *context.Weapon;
    if (context.Command == EArmsCommand::Attack || weapon.AttackStrategy->ShootingNeedToComplete(context)) {
        return weapon.AttackStrategy->NextAttack(context) ? Id() : context.PreviousState;
    }
    const bool mustReload = IsMagazineEmpty(weapon) && weapon.WeaponInstance->MagazineStorage > 0;
    return mustReload ? EArmsState::Reloading : context.PreviousState;
}

void OutOfAmmoState::Enter(ArmsContext& context) {
    Animate(_animator, context, &IAnimatorController::OutOfAmmo);
}

EArmsState OutOfAmmoState::Update(ArmsContext& context, float) {
    if (WantsFreeHands(context)) {
        _aiming.StopAiming(context.PlayerId);
        return EArmsState::Sheathing;
    }
    if (context.Command == EArmsCommand::QuickAttack) {
        Animate(_animator, context, &IAnimatorController::StopInspect);
        _aiming.StopAiming(context.PlayerId);
        return EArmsState::Attack;
    }
    if (context.Command == EArmsCommand::Aim) {
        _aiming.ChangeAiming(context.PlayerId);
    }
    const WeaponInstance& weapon = *context.Weapon->WeaponInstance;
    return HasAmmoInMagazine(&weapon) || _weapons.CanReload(weapon) ? EArmsState::Armed : Id();
}

// Online, attacks arrive unevenly, so the trigger only counts as released after this many seconds without one.
static constexpr float ReleaseSeconds = 0.1f;

void ReloadingState::Enter(ArmsContext& context) {
    context.Weapon->TriggerLock = context.Command == EArmsCommand::Reload ? ReleaseSeconds : 0;
    _aiming.PauseAiming(context.PlayerId);
    context.Weapon->RestShootingPause = context.PreviousState == EArmsState::Attack ? context.Pause : 0;
    context.Weapon->ReloadingStrategy->Enter(context);
    FireSignal<WeaponReloadingSignal>(_bus, context);
}

void ReloadingState::Exit(ArmsContext& context) {
    _aiming.RestoreAiming(context.PlayerId);
    context.Weapon->ReloadingStrategy->Exit(context);
    FireSignal<WeaponReloadedSignal>(_bus, context);
}

EArmsState ReloadingState::Update(ArmsContext& context, float deltaTime) {
    if (WantsFreeHands(context)) {
        context.Weapon->WasAiming = false;
        return EArmsState::Sheathing;
    }
    if (context.Command == EArmsCommand::Aim) {
        // Takes effect after the reload.
        context.Weapon->WasAiming = !context.Weapon->WasAiming;
    }
    float& lock = context.Weapon->TriggerLock;
    const bool isHeld = lock > 0 && context.Command == EArmsCommand::Attack;
    if (isHeld || context.Command == EArmsCommand::Reload) { // the reload may have begun by itself
        context.Command = EArmsCommand::None;
        lock = ReleaseSeconds;
    } else {
        lock -= deltaTime;
    }
    context.Weapon->RestShootingPause -= deltaTime;
    return context.Weapon->ReloadingStrategy->Update(context, deltaTime);
}

void ThrowingState::Enter(ArmsContext& context) {
    if (context.Inventory->HasAnyWeapon()) {
        _arms.TryToSelectWeapon(context.PlayerId, context.Inventory->AnyWeapon());
    }
    _weapons.RemoveWeapon(context.PlayerId);
}

void AbilityState::Enter(ArmsContext& context) {
    const inventory::AbilityId& id = _entities.Get<inventory::ActiveAbility>(context.PlayerId)->Id;
    const inventory::AbilityItem* firstLevel = _abilities.GetAbility(id, 1);
    context.Pause = firstLevel ? firstLevel->FsmStateTime : 0;
    Animate(_animator, context, &IAnimatorController::SetLayer, 0);
    Animate(_animator, context, &IAnimatorController::SetAbilityState, id.ToText());
}

EArmsState AbilityState::Update(ArmsContext& context, float deltaTime) {
    // Several grenades can be thrown in a row.
    if (context.Command == EArmsCommand::Ability && _entities.Has<inventory::GrenadeAbility>(context.PlayerId)) {
        Enter(context);
    }
    return Finish(context, deltaTime);
}

void ConsumableState::Enter(ArmsContext& context) {
    const inventory::ConsumableItem& item = _items.Get(_entities.Get<Consumable>(context.PlayerId)->ConsumableId);
    context.Pause = item.FsmStateTime;
    Animate(_animator, context, &IAnimatorController::SetLayer, 0);
    if (item.Type == inventory::EConsumableType::Armor && item.FsmStateTime > 0) {
        Animate(_animator, context, &IAnimatorController::SetShieldReloadingState, true, 1 / item.FsmStateTime);
    } else if (item.Type == inventory::EConsumableType::Throwable) {
        Animate(_animator, context, &IAnimatorController::SetTrigger, "AbilityGrenade");
    }
}

EArmsState ConsumableState::Update(ArmsContext& context, float deltaTime) {
    return Finish(context, deltaTime);
}

void ConsumableState::Exit(ArmsContext& context) {
    Animate(_animator, context, &IAnimatorController::SetShieldReloadingState, false, 1);
}

} // namespace weapons

#include "weapons/consumables/ConsumableSystem.h"

#include "inventory/ItemsConst.h"
#include "players/character/Character.h"

namespace weapons {

using enum EConsumableState;

ConsumableSystem::ConsumableSystem(core::EntitiesContext& entities, const inventory::IConsumableItemsDatabase& items,
                                   const core::List<IConsumableStrategy>& strategies, players::IPlayerBus& bus,
                                   const ArmsSettings& arms)
    : _entities(entities), _items(items), _bus(bus), _arms(arms) {
    for (IConsumableStrategy& strategy : strategies) {
        _strategies.Add(strategy.ConsumableId(), &strategy);
    }
}

void ConsumableSystem::UseConsumable(core::EntityId playerId) {
    auto* consumable = _entities.TryGet<Consumable>(playerId);
    ArmsContext& arms = *_entities.Get<ArmsContext>(playerId);
    if (!consumable || !arms.IsActive() || !AreHandsReady(playerId)) {
        return;
    }
    if (arms.CurrentState == EArmsState::UseConsumable && consumable->UseState != Cooldown &&
        _items.Get(consumable->ConsumableId).Cancelable) {
        constexpr float SecondsToPutAway = 0.2f;
        arms.Pause = SecondsToPutAway;
        Cancel(*consumable);
    } else if (InfiniteUseCheat ||
               (consumable->CanUse() && IsUseful(*consumable, players::GetCharacter(_entities, playerId)))) {
        consumable->UseState = Use;
    }
}

bool ConsumableSystem::AreHandsReady(core::EntityId playerId) const {
    const EArmsState hands = _entities.Get<ArmsContext>(playerId)->CurrentState;
    return hands != EArmsState::EmptyHands && hands != EArmsState::Sheathing && hands != EArmsState::Ability;
}

void ConsumableSystem::UseConsumable_Network(core::EntityId playerId, bool isInUse) {
    auto* consumable = _entities.TryGet<Consumable>(playerId);
    if (!consumable || consumable->ConsumableId.IsNull()) {
        return;
    }
    const bool isWindingUp = consumable->UseState == PreAction || consumable->UseState == Action;
    if (isInUse && !isWindingUp) {
        Start(*consumable);
        // The wind-up began when the player started to holster the weapon, but the server reports it only after the
        // holstering.
        consumable->CooldownTimer -= _arms.Sheating;
    } else if (!isInUse && isWindingUp && _items.Get(consumable->ConsumableId).Cancelable) {
        Cancel(*consumable);
    }
    ArmsContext& arms = *_entities.Get<ArmsContext>(playerId);
    if (!isInUse && arms.CurrentState == EArmsState::UseConsumable) {
        arms.Pause = 0; // on the server, the hands are already free
    }
}

bool IsUseful(const Consumable& consumable, const players::Character& user) {
    constexpr float Tolerance = 0.01f; // largest difference from the maximum that counts as full
    return consumable.ConsumableId != inventory::ItemsConst::Battery ||
           user.CurrentModel.ArmorMaximum - user.Armor > Tolerance;
}

void ConsumableSystem::Update(float deltaTime) {
    for (Consumable& consumable : _entities.Values<Consumable>()) {
        switch (consumable.UseState) {
        case Ready:
            break;
        case Use:
            Start(consumable);
            break;
        case PostAction:
        case Canceled:
            EnterNextPhase(consumable);
            break;
        case Cooldown:
        case PreAction:
        case Action:
            consumable.CooldownTimer -= deltaTime;
            if (consumable.CooldownTimer < 0) {
                EnterNextPhase(consumable);
            }
        }
    }
}

void ConsumableSystem::Start(Consumable& consumable) {
    IConsumableStrategy* const* strategy = _strategies.Find(consumable.ConsumableId);
    if (!strategy || !(consumable.IsAvailable() || InfiniteUseCheat)) {
        consumable.UseState = Ready;
        return;
    }
    (*strategy)->OnPreAction(consumable.OwnerId);
    Enter(consumable, PreAction, _items.Get(consumable.ConsumableId).PreActionTime);
}

/// Enters the phase after the current one.
void ConsumableSystem::EnterNextPhase(Consumable& consumable) {
    // Null if the item has been replaced by one that can't be used.
    const auto* known = _strategies.Find(consumable.ConsumableId);
    if (consumable.UseState == Cooldown || consumable.UseState == Canceled || !known) {
        return Enter(consumable, Ready);
    }
    const inventory::ConsumableItem& item = _items.Get(consumable.ConsumableId);
    IConsumableStrategy& strategy = **known;
    switch (consumable.UseState) {
    case PreAction:
        strategy.OnAction(consumable.OwnerId);
        return Enter(consumable, Action, item.PostActionTime);
    case Action:
        strategy.OnPostAction(consumable.OwnerId);
        return Enter(consumable, PostAction);
    default:
        consumable.ReduceQuantity(1);
        return Enter(consumable, Cooldown, item.Cooldown);
    }
}

void ConsumableSystem::OnPlayerDead(const players::PlayerDeadSignal& signal) {
    if (auto* consumable = _entities.TryGet<Consumable>(signal.Player.EntityId)) {
        Cancel(*consumable);
        consumable->ResetCurrentUses();
        FireStateChange(*consumable);
    }
}

void ConsumableSystem::Cancel(Consumable& consumable) {
    const EConsumableState state = consumable.UseState;
    const auto* known = _strategies.Find(consumable.ConsumableId);
    if (known && (state == PreAction || state == Action || state == PostAction)) {
        IConsumableStrategy& strategy = **known;
        strategy.OnCancel(consumable.OwnerId);
        if (state == PostAction || (state == Action && strategy.IsSpentByAction())) {
            consumable.ReduceQuantity(1);
        }
    }
    Enter(consumable, Ready);
}

void ConsumableSystem::Enter(Consumable& consumable, EConsumableState state, float seconds) {
    consumable.UseState = state;
    consumable.CooldownTimer = seconds;
    FireStateChange(consumable);
}

void ConsumableSystem::FireStateChange(const Consumable& consumable) {
    _bus.Fire(ConsumableStateChangedSignal{consumable.OwnerId, consumable.ConsumableId, consumable.CurrentUsesCount,
                                           consumable.UseState});
}

} // namespace weapons

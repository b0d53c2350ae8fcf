/*
 * Reacts to damage by pressing the consumable button for bots. One hit can trigger both sides: the
 * dealer may throw a grenade, depending on the distance, and the target may use a battery. Use
 * then decides whether the player is a bot that has the item ready.
 */
#pragma once

#include "core/entities/EntitiesContext.h"
#include "inventory/ItemsConst.h"
#include "physics/PhysTransform.h"
#include "players/input/PlayerInput.h"
#include "players/signals/PlayerListeners.h"
#include "weapons/Consumables.h"

namespace bots {

/// Until their trees choose when: bots throw grenades at whom they hit from afar, and mend their armour when they are
/// hit.
class ConsumableUseStandIn final : public core::Implements<players::IPlayerDamageListener> {
public:
    ConsumableUseStandIn(const core::EntitiesContext& entities, players::IPlayerInputHandler& input)
        : _entities(entities), _input(input) {}

    void OnDamageApplied(const players::PlayerDamageSignal& signal) override {
        constexpr float FromAfar = 8; // metres, outside of the blast
        constexpr float AsFarAsTheyFly = 16;
        const auto* thrower = _entities.TryGet<physics::PhysTransform>(signal.Damage.Dealer);
        const auto* target = _entities.TryGet<physics::PhysTransform>(signal.TargetId);
        // A missing transform gives distance 0, which rules out the grenade, as does a player
        // hurting themselves. Both bounds are exclusive: 12 m qualifies, 8 m and 16 m don't.
        const float distance = thrower && target ? thrower->Position().distance(target->Position()) : 0;
        if (distance > FromAfar && distance < AsFarAsTheyFly) {
            Use(signal.Damage.Dealer, inventory::ItemsConst::Grenade);
        }
        Use(signal.TargetId, inventory::ItemsConst::Battery);
    }

private:
    void Use(core::EntityId id, const inventory::ItemId& item) {
        const auto* player = _entities.TryGet<players::Player>(id);
        const auto* carried = _entities.TryGet<weapons::Consumable>(id);
        // The null checks must come before the members are read. Humans are turned away here,
        // since OnDamageApplied passes on any dealer and target.
        if (player && player->Type == players::EPlayerType::Bot && carried && carried->ConsumableId == item &&
            carried->CanUse()) {
            _input.SetInputCommand(id, players::EInputCommand::UseConsumable);
        }
    }

    const core::EntitiesContext& _entities;
    players::IPlayerInputHandler& _input;
};

} // namespace bots

#pragma once

#include "players/damage/DamageEntry.h"

#include <variant>

// Brief events in a match (attacks, damage and loot pick-ups), for devices and recordings that replicate it.

namespace match {

struct AttackData {
    bool IsMeleeAttack = false;
};

struct DamageData {
    float Amount = 0;
    core::EntityId Dealer;
    inventory::EDamageType DamageType = inventory::EDamageType::Ballistic;
    physics::EBodyLimb Limb = physics::EBodyLimb::Head;
    bool IsQuickAttack = false;
    inventory::ItemInstanceId Item; // the weapon or explosive; a null item id if there is none

    static DamageData From(const players::DamageEntry& entry) {
        return {entry.Amount, entry.Dealer, entry.DamageType, entry.Limb, entry.IsQuickAttack, entry.DamageItemId};
    }
};

struct LootPickUpData {
    core::EntityId LootId; // the player's own id if they have picked up ammunition
};

struct CommandData {
    int32_t Timestamp = 0; // milliseconds on the match clock
    int32_t Uid = 0;
    core::EntityId PlayerId; // the attacker, the victim, or the player who picks up loot
    std::variant<std::monostate, AttackData, DamageData, LootPickUpData> Data;
};

} // namespace match

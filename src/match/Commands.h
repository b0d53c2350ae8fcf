#pragma once

#include "players/damage/DamageEntry.h"

#include <variant>

// What a player did at one moment, for those who are told of the match.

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

    static DamageData From(const players::DamageEntry& entry) {
        return {entry.Amount, entry.Dealer, entry.DamageType, entry.Limb, entry.IsQuickAttack};
    }
};

struct LootPickUpData {
    core::EntityId LootId; // the player itself: it found rounds
};

struct CommandData {
    int32_t Timestamp = 0; // milliseconds of the match's clock
    int32_t Uid = 0;
    core::EntityId PlayerId; // who attacks, takes the loot, or is hurt
    std::variant<std::monostate, AttackData, DamageData, LootPickUpData> Data;
};

} // namespace match

#pragma once

#include "core/ids/Ids.h"
#include "core/text/Format.h"
#include "inventory/ItemIds.h"
#include "inventory/ItemKinds.h"
#include "physics/BodyLimb.h"

namespace players {

/// A single instance of damage. It is queued on its target first, and then kept in the target's history.
struct DamageEntry {
    core::EntityId Dealer; // null if no player dealt the damage
    inventory::ItemInstanceId DamageItemId;
    inventory::EDamageType DamageType = inventory::EDamageType::Ballistic;
    physics::EBodyLimb Limb = physics::EBodyLimb::Head;
    double Timestamp = 0; // seconds on the match clock
    float Amount = 0;     // whole hit points
    bool IsQuickAttack = false;

    std::string ToText() const {
        return core::Format("DamageEntry dealer:{0}, damageType:{1}, amount:{2}", Dealer, DamageType, Amount);
    }
};

} // namespace players

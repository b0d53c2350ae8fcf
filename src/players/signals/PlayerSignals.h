#pragma once

#include "players/auras/AuraId.h"
#include "players/damage/DamageEntry.h"
#include "players/registry/Players.h"

// What the player bus tells. References are loans for the time of the delivery.

namespace players {

class IPlayerBusSubscriber;

struct PlayerAddedSignal {
    using Subscriber = IPlayerBusSubscriber;

    players::Player& Player;
    players::Profile& Profile;
};

struct PlayerRemovedSignal {
    using Subscriber = IPlayerBusSubscriber;

    players::Player& Player;
};

/// Fired before the player counts as enabled, at the first spawn and at every return.
struct PlayerEnableSignal {
    using Subscriber = IPlayerBusSubscriber;

    players::Player& Player;
};

struct PlayerDisableSignal {
    using Subscriber = IPlayerBusSubscriber;

    players::Player& Player;
};

struct SkinChangedSignal {
    using Subscriber = IPlayerBusSubscriber;

    core::EntityId PlayerId;
    players::SkinId SkinId;
    EPlayerType PlayerType = EPlayerType::Local;
};

struct PlayerDeadSignal {
    using Subscriber = IPlayerBusSubscriber;

    players::Player& Player;
    players::Player& Killer; // of type Environment when no player did it
    DamageEntry Damage;      // the last that was applied

    /// Whether the player did it itself, as with a grenade of its own: nobody has killed it.
    bool IsSelfInflicted() const { return Killer.EntityId == Player.EntityId; }
    /// Whether another player has done it, not oneself or the world. Whoever counts, pays or praises kills asks this.
    bool IsKill() const { return Killer.Type != EPlayerType::Environment && !IsSelfInflicted(); }
    bool IsKillBy(core::EntityId player) const { return IsKill() && Killer.EntityId == player; }
};

struct PlayerDamageSignal {
    using Subscriber = IPlayerBusSubscriber;

    core::EntityId TargetId;
    DamageEntry Damage;
    bool IsArmorDamage = false; // the armour took the whole entry

    std::string ToText() const {
        return core::Format("{0}, targetId:{1}, damage:{2}", "PlayerDamageSignal", TargetId, Damage);
    }
};

struct PlayerArmorDestroyedSignal {
    using Subscriber = IPlayerBusSubscriber;

    core::EntityId ArmorOwnerId;
    core::EntityId Dealer;

    std::string ToText() const { return core::Format("{0}, targetId:{1}", "PlayerArmorDestroyedSignal", ArmorOwnerId); }
};

struct PlayerRespawnSignal {
    using Subscriber = IPlayerBusSubscriber;

    core::EntityId PlayerId;
};

/// An aura switched one of its buffs on or off.
struct AuraStateChangeSignal {
    using Subscriber = IPlayerBusSubscriber;

    core::EntityId Target;
    players::AuraId AuraId;
    bool IsActive = false;
};

struct PlayerJetpackStateChangeSignal {
    using Subscriber = IPlayerBusSubscriber;

    core::EntityId PlayerId;
    bool State = false;
};

} // namespace players

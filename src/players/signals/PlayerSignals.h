#pragma once

#include "players/auras/AuraId.h"
#include "players/damage/DamageEntry.h"
#include "players/registry/Players.h"

// Signals on the player bus. Their references are only valid while the signal is being delivered.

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

/// Sent on the first spawn and on every respawn, before Player::Enabled is set.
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
    players::Player& Killer; // of type Environment if no player caused the death
    DamageEntry Damage;      // the last damage applied

    /// Whether the player caused their own death, e.g. with a grenade. This doesn't count as a kill.
    bool IsSelfInflicted() const { return Killer.EntityId == Player.EntityId; }
    /// Whether another player caused the death. Use this wherever kills are counted or rewarded.
    bool IsKill() const { return Killer.Type != EPlayerType::Environment && !IsSelfInflicted(); }
    bool IsKillBy(core::EntityId player) const { return IsKill() && Killer.EntityId == player; }
};

struct PlayerDamageSignal {
    using Subscriber = IPlayerBusSubscriber;

    core::EntityId TargetId;
    DamageEntry Damage;
    bool IsArmorDamage = false; // the armour absorbed all of the damage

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

/// Sent by ABaseAura::AddBuff and RemoveBuff, when one of an aura's effects starts or ends. Effects that bypass these
/// functions aren't reported.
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

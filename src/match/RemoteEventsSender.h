#pragma once

#include "core/ids/Ids.h"

namespace inventory {
struct ActiveAbility;
struct PlayerInventory;
} // namespace inventory
namespace physics {
class PhysTransform;
}
namespace players {
struct Character;
}
namespace weapons {
struct ArmsContext;
struct Weapon;
} // namespace weapons

namespace match {

enum class EGameplayState;
struct CommandData;

/// Told of every change of what the devices of an online match, and its recordings, share. May be absent.
class IRemoteEventsSender {
public:
    virtual ~IRemoteEventsSender() = default;
    /// A command is told at once, as it happens; what else changes may be told once a step.
    virtual void OnAddCommand(const CommandData&) {}
    virtual void OnUpdateCharacter(core::EntityId, players::Character&) {}
    virtual void OnUpdateTransform(core::EntityId, physics::PhysTransform&) {}
    virtual void OnUpdateInventory(core::EntityId, inventory::PlayerInventory&) {}
    virtual void OnUpdateWeaponComponent(core::EntityId, weapons::Weapon&) {}
    virtual void OnUpdateArmsContext(core::EntityId, weapons::ArmsContext&) {}
    virtual void OnUpdateActiveAbility(core::EntityId, inventory::ActiveAbility&) {}
    virtual void UpdateLootState(core::EntityId, [[maybe_unused]] bool isDestroyed) {}
    virtual void UpdateMatchState(EGameplayState) {}
};

} // namespace match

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

/// Receives every change that is replicated to other devices and recordings. Optional.
class IRemoteEventsSender {
public:
    virtual ~IRemoteEventsSender() = default;
    /// Commands are sent as they happen. Other changes may be sent once per step.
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

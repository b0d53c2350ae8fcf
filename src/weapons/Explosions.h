#pragma once

#include "core/signals/SignalBus.h"
#include "core/text/Format.h"
#include "weapons/Contacts.h"

namespace weapons {

class IExplosionBus : public core::Implements<core::ISignalBus> {};
class IExplosionBusSubscriber : public core::Implements<core::ISignalBusSubscriber> {};

struct ExplosionSignal {
    using Subscriber = IExplosionBusSubscriber;

    core::EntityId OwnerId; // who gets the credit
    std::shared_ptr<inventory::ExplosiveInstance> Explosive;
    core::Vector3 Position;              // the epicentre
    core::Vector3 Normal;                // of the surface there; zero in the air
    std::optional<float> RadiusOverride; // instead of the explosive's own

    float Radius() const { return RadiusOverride.value_or(Explosive->Radius); }
    std::string ToText() const { return core::Format("ExplosionSignal OwnerId:{0}", OwnerId); }
};

class IExplosionListener {
public:
    virtual ~IExplosionListener() = default;
    virtual void OnExplosion(const ExplosionSignal& signal) = 0;
};

class IExplosionContactHandler {
public:
    virtual ~IExplosionContactHandler() = default;
    /// Called once for each player that an explosion reaches.
    virtual void OnProcessContact(const ExplosionContactData& contact) = 0;
};

/// Makes explosions. Both functions give the explosive back; once the game is over nothing explodes any more, and they
/// give null.
class IExplosionsController {
public:
    using Explosive = std::shared_ptr<inventory::ExplosiveInstance>;

    virtual ~IExplosionsController() = default;
    virtual Explosive MakeExplosion(core::EntityId ownerId, const core::Vector3& position, const core::Vector3& normal,
                                    std::optional<float> radiusOverride, Explosive explosive) = 0;
    /// The weapon is the one whose shot explodes, or null.
    virtual Explosive MakeExplosion(core::EntityId ownerId, const core::Vector3& position, const core::Vector3& normal,
                                    std::optional<float> radiusOverride, const inventory::ItemId& explosiveItemId,
                                    std::shared_ptr<inventory::WeaponInstance> weapon) = 0;
};

} // namespace weapons

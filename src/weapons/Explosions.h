#pragma once

#include "core/signals/SignalBus.h"
#include "core/text/Format.h"
#include "weapons/Contacts.h"

namespace weapons {

class IExplosionBus : public core::Implements<core::ISignalBus> {};
class IExplosionBusSubscriber : public core::Implements<core::ISignalBusSubscriber> {};

struct ExplosionSignal {
    using Subscriber = IExplosionBusSubscriber;

    core::EntityId OwnerId; // the player credited with the explosion
    std::shared_ptr<inventory::ExplosiveInstance> Explosive;
    core::Vector3 Position;              // the epicentre
    core::Vector3 Normal;                // normal of the surface at that point; zero if unknown
    std::optional<float> RadiusOverride; // replaces the explosive's own radius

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
    /// Called once for each player reached by an explosion.
    virtual void OnProcessContact(const ExplosionContactData& contact) = 0;
};

/// Creates explosions. Both functions return the explosive. Once the match is over, they do nothing and return null.
class IExplosionsController {
public:
    using Explosive = std::shared_ptr<inventory::ExplosiveInstance>;

    virtual ~IExplosionsController() = default;
    virtual Explosive MakeExplosion(core::EntityId ownerId, const core::Vector3& position, const core::Vector3& normal,
                                    std::optional<float> radiusOverride, Explosive explosive) = 0;
    /// `weapon` is the weapon that fired the explosive, or null if there was none.
    virtual Explosive MakeExplosion(core::EntityId ownerId, const core::Vector3& position, const core::Vector3& normal,
                                    std::optional<float> radiusOverride, const inventory::ItemId& explosiveItemId,
                                    std::shared_ptr<inventory::WeaponInstance> weapon) = 0;
};

} // namespace weapons

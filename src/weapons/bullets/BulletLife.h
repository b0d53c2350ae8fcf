#pragma once

#include "core/container/List.h"
#include "core/ids/IdGenerator.h"
#include "core/mediation/Updatables.h"
#include "players/signals/PlayerSignalBus.h"
#include "weapons/Bullets.h"
#include "weapons/Contacts.h"
#include "weapons/Explosions.h"

// Creates bullets, and handles their contacts and their end.

namespace weapons {

class BulletFactory final : public core::Implements<IBulletFactory> {
public:
    BulletFactory(core::IIdGenerator& ids, const core::List<IBulletCreator>& creators, const IBulletDatabase& bullets,
                  players::IPlayerBus& bus)
        : _ids(ids), _creators(creators), _bullets(bullets), _bus(bus) {}

    static bool CanCreate(inventory::EWeaponProjectile kind);
    std::pair<core::EntityId, Bullet&> Create(std::shared_ptr<inventory::WeaponInstance> weapon) override;

private:
    core::IIdGenerator& _ids;
    const core::List<IBulletCreator>& _creators;
    const IBulletDatabase& _bullets;
    players::IPlayerBus& _bus;
};

class BulletCreator final : public core::Implements<IBulletCreator> {
public:
    explicit BulletCreator(IBulletDatabase& bullets) : _bullets(bullets) {}

    void Create(core::EntityId bulletId, const std::shared_ptr<inventory::WeaponInstance>& weapon) override;

private:
    IBulletDatabase& _bullets;
};

/// Passes the contacts of all bullets to the handlers, and then removes the bullets that have ended. Must be updated
/// after the systems that move bullets.
class BulletLifetimeSystem final : public core::Implements<core::IUpdatable> {
public:
    BulletLifetimeSystem(IBulletDatabase& bullets, const core::List<IBulletContactHandler>& handlers)
        : _bullets(bullets), _handlers(handlers) {}

    void Update(float deltaTime) override;

private:
    IBulletDatabase& _bullets;
    const core::List<IBulletContactHandler>& _handlers;
    std::vector<BulletContactData> _contacts; // contacts in the current frame; a member to reuse its memory
    std::vector<core::EntityId> _dead;
};

/// Reports hits on players, including the part of the body.
class BulletHitsCharacterContactHandler final : public core::Implements<IBulletContactHandler, IBulletHitPublisher> {
public:
    void OnProcessContacts(const std::vector<BulletContactData>& contacts) override;
};

/// Makes rockets and other explosive bullets blow up at the end of their flight.
class BulletDeathExplosionHandler final : public core::Implements<IBulletDeathListener> {
public:
    explicit BulletDeathExplosionHandler(IExplosionsController& explosions) : _explosions(explosions) {}

    void OnBulletDeath(const BulletDeathSignal& signal) override;

private:
    IExplosionsController& _explosions;
};

} // namespace weapons

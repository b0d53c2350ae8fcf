#pragma once

#include "core/container/List.h"
#include "core/mediation/Lifecycle.h"
#include "inventory/Instances.h"
#include "inventory/ItemTables.h"
#include "players/registry/PlayerInfo.h"
#include "weapons/WeaponsSettings.h"

namespace inventory {

class ItemInstanceIdGenerator final : public core::Implements<IItemInstanceIdGenerator> {
public:
    /// Items that this device adds to a replicated match must not get the ids of the sender's items.
    explicit ItemInstanceIdGenerator(const players::MatchInfo& match)
        : _last(match.IsReplicated ? 1'000'000'000 : 1000) {}

    ItemInstanceId Next(const ItemId& itemId) override { return {_last++, itemId}; }

private:
    int32_t _last;
};

class WeaponInstancesDatabase final : public core::Implements<IWeaponInstancesDatabase> {
public:
    void Add(std::shared_ptr<WeaponInstance> weapon) override;
    void Remove(const ItemInstanceId& id) override { _weapons.Remove(id); }
    std::shared_ptr<WeaponInstance> TryGet(const ItemInstanceId& id) const override;
    std::shared_ptr<WeaponInstance> Get(const ItemInstanceId& id) const override { return _weapons.At(id); }

private:
    core::Dictionary<ItemInstanceId, std::shared_ptr<WeaponInstance>> _weapons;
};

class ExplosiveInstanceDatabase final : public core::Implements<IExplosiveInstanceDatabase> {
public:
    void Add(std::shared_ptr<ExplosiveInstance> explosive) override;
    void Remove(const ItemInstanceId& id) override;
    ItemInstanceId GetInstanceId(const ItemId& itemId) const override { return _latest.At(itemId); }
    std::shared_ptr<ExplosiveInstance> Get(const ItemInstanceId& id) const override { return _explosives.At(id); }

private:
    core::Dictionary<ItemInstanceId, std::shared_ptr<ExplosiveInstance>> _explosives;
    core::Dictionary<ItemId, ItemInstanceId> _latest;
};

/// Creates one kind of instance, such as a weapon or an explosive, for an item in play. Ignores items of other kinds.
class IItemBuilder {
public:
    virtual ~IItemBuilder() = default;
    virtual void Build(const ItemInstanceId& id) = 0;
    virtual void Destroy(const ItemInstanceId& id) = 0;
};

class ItemsFactory final : public core::Implements<IItemsFactory> {
public:
    ItemsFactory(const core::List<IItemBuilder>& builders, IItemInstanceIdGenerator& ids)
        : _builders(builders), _ids(ids) {}

    ItemInstanceId Create(const ItemId& itemId) override;
    void Create(const ItemInstanceId& id) override;
    void Destroy(const ItemInstanceId& id) override;

private:
    const core::List<IItemBuilder>& _builders;
    IItemInstanceIdGenerator& _ids;
};

class WeaponBuilder final : public core::Implements<IItemBuilder> {
public:
    WeaponBuilder(const IWeaponItemsDatabase& rows, const IAmmunitionItemDatabase& ammunition,
                  const weapons::WeaponsSettings& settings, IWeaponInstancesDatabase& weapons)
        : _rows(rows), _ammunition(ammunition), _settings(settings), _weapons(weapons) {}

    void Build(const ItemInstanceId& id) override;
    void Destroy(const ItemInstanceId& id) override { _weapons.Remove(id); }

private:
    const IWeaponItemsDatabase& _rows;
    const IAmmunitionItemDatabase& _ammunition;
    const weapons::WeaponsSettings& _settings;
    IWeaponInstancesDatabase& _weapons;
};

class ExplosiveBuilder final : public core::Implements<IItemBuilder> {
public:
    ExplosiveBuilder(const IExplosiveItemsDatabase& rows, IExplosiveInstanceDatabase& explosives)
        : _rows(rows), _explosives(explosives) {}

    void Build(const ItemInstanceId& id) override;
    void Destroy(const ItemInstanceId& id) override { _explosives.Remove(id); }

private:
    const IExplosiveItemsDatabase& _rows;
    IExplosiveInstanceDatabase& _explosives;
};

/// Creates one instance of every explosive item at the start of the match. All explosions of the item share it.
class DefaultExplosivesFiller final : public core::Implements<core::IContainerInitializable> {
public:
    DefaultExplosivesFiller(const IExplosiveItemsDatabase& rows, IItemsFactory& factory)
        : _rows(rows), _factory(factory) {}

    void InitializeContainer() override;

private:
    const IExplosiveItemsDatabase& _rows;
    IItemsFactory& _factory;
};

} // namespace inventory

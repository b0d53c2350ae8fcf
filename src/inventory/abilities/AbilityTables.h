#pragma once

#include "core/tables/DatabaseIdConverter.h"
#include "inventory/SharedData.h"

namespace inventory {

class AbilityItemsDatabase final : public core::Implements<IAbilityItemsDatabase> {
public:
    explicit AbilityItemsDatabase(const SharedData& data);

    const std::vector<AbilityItem>& AllItems() const override { return _items; }
    const std::vector<AbilityId>& Keys() const override { return _indexer.All(); }
    const AbilityId& GetByIndex(int32_t index) const override { return _indexer.GetByIndex(index); }
    int32_t GetIndex(const AbilityId& id) const override { return _indexer.GetIndex(id); }

private:
    const std::vector<AbilityItem>& _items;
    core::ADatabaseIndexer<AbilityId> _indexer;
};

using AbilityIdConverter = core::ADatabaseIdConverter<core::IIndexedDatabase<AbilityId>, AbilityId>;

class PassiveAbilityItemsDatabase final : public core::Implements<IPassiveAbilityItemsDatabase> {
public:
    explicit PassiveAbilityItemsDatabase(const SharedData& data);

    const std::vector<PassiveAbilityItem>& AllItems() const override { return _items; }
    const std::vector<AbilityId>& Keys() const override { return _keys; }

private:
    const std::vector<PassiveAbilityItem>& _items;
    std::vector<AbilityId> _keys;
};

} // namespace inventory

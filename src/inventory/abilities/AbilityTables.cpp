#include "inventory/abilities/AbilityTables.h"

namespace inventory {

namespace {

/// Calls `visit` once for each ability, in the order of its first row.
template <class TItem, class F>
void ForEachAbility(const std::vector<TItem>& items, F visit) {
    for (auto item = items.begin(); item != items.end(); ++item) {
        if (std::ranges::find(items.begin(), item, item->AbilityId, &TItem::AbilityId) == item) {
            visit(item->AbilityId);
        }
    }
}

} // namespace

AbilityItemsDatabase::AbilityItemsDatabase(const SharedData& data) : _items(data.AbilityItemProvider.Items) {
    ForEachAbility(_items, [&](const AbilityId& id) { _indexer.Add(id); });
}

PassiveAbilityItemsDatabase::PassiveAbilityItemsDatabase(const SharedData& data)
    : _items(data.PassiveAbilityItemProvider.Items) {
    ForEachAbility(_items, [&](const AbilityId& id) { _keys.push_back(id); });
}

} // namespace inventory

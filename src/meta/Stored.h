#pragma once

#include "core/container/Container.h"
#include "storage/StoredRecords.h"

namespace meta {

/// A record of player data, saved under its own key.
template <class T>
using Stored = storage::APlayerDataStorage<T>;

/// Binds a stored record. It is read on first use.
template <class T>
void BindStored(core::Container& container) {
    container.BindFactory<Stored<T>>(
        [](core::Container& c) { return std::make_unique<Stored<T>>(c.Get<storage::IDataService>(), T::StoreKey); });
}

} // namespace meta

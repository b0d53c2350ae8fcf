#pragma once

#include "core/collections/Pairs.h"
#include "core/entities/ComponentRef.h"
#include "core/logging/Logger.h"

#include <algorithm>
#include <memory>
#include <utility>
#include <vector>

namespace core {

/// Keeps the components of every entity, filed under the class named in the call (a `B` added as `A` is an `A`).
/// While a class is walked, its components must not be added or removed: gather the changes and apply them after.
template <class TId>
class AContext {
public:
    /// One component as inspection sees it.
    struct Component {
        TypeKey type;
        std::shared_ptr<void> object;
    };

    /// Files the component under its class and the entity; a second one of the class is an error.
    template <class T>
    void Add(TId id, std::shared_ptr<T> component) {
        if (!component) {
            throw ArgumentError("A component must be an object.", "component");
        }
        TableOf<T>().Add(id, component.get());
        _values.GetOrAdd(id).push_back({KeyOf<T>(), std::move(component)});
    }

    /// Removes the entity's component of the class, if there is one.
    template <class T>
    void Remove(TId id) {
        if (!TableOf<T>().Remove(id)) {
            return;
        }
        std::vector<Component>& components = _values.At(id);
        const auto found = std::ranges::find(components, KeyOf<T>(), &Component::type);
        const std::shared_ptr<void> last = std::move(found->object); // ends when the store is whole again
        components.erase(found);
        if (components.empty()) {
            _values.Remove(id);
        }
    }

    /// Removes every component of the entity. Typed views of the store are not told.
    void RemoveAll(TId id) {
        // Components end only when the store is whole again.
        const std::vector<Component> components = _values.Take(id).value_or(std::vector<Component>());
        for (const auto& [type, table] : _tables) {
            table->Remove(id);
        }
    }

    void Clear() {
        const Dictionary<TId, std::vector<Component>> components = std::exchange(_values, {});
        for (const auto& [type, table] : _tables) {
            table->Clear();
        }
    }

    template <class T>
    bool Has(TId id) const {
        return TryGet<T>(id) != nullptr;
    }

    /// Whether the entity has any component.
    bool HasAny(TId id) const { return _values.Has(id); }

    /// The entity's component of the class, which should be there: only the first miss in the store's life is logged,
    /// and who uses what is missing gets an error.
    template <class T>
    ComponentRef<T, TId> Get(TId id, const SourceLocation& where = SourceLocation::Current()) const {
        T* component = TryGet<T>(id);
        if (!component) [[unlikely]] {
            LogMiss<T>(id);
        }
        return {component, id, where};
    }

    /// Finds the entity's component of the class, or null, for who reckons with a miss; never logs.
    template <class T>
    T* TryGet(TId id) const {
        const Dictionary<TId, T*>* table = FindTable<T>();
        T* const* component = table ? table->Find(id) : nullptr;
        return component ? *component : nullptr;
    }

    /// The component with its ownership, for who keeps it beyond its removal; null when there is none.
    template <class T>
    std::shared_ptr<T> GetShared(TId id) const {
        if (!Has<T>(id)) {
            return nullptr;
        }
        const auto found = std::ranges::find(_values.At(id), KeyOf<T>(), &Component::type);
        return std::static_pointer_cast<T>(found->object);
    }

    /// Takes hold of several components of the entity; an absent one is an error.
    template <class... T>
    void Require(TId id, std::shared_ptr<T>&... components) const {
        const auto take = [&]<class U>(std::shared_ptr<U>& component) {
            component = GetShared<U>(id);
            if (!component) {
                throw KeyNotFoundError(Format("The entity {0} has no {1}.", id, ShortTypeName<U>()));
            }
        };
        (take(components), ...);
    }

    /// How many entities have a component of the class.
    template <class T>
    size_t Count() const {
        const Dictionary<TId, T*>* table = FindTable<T>();
        return table ? table->Count() : 0;
    }

    /// Walks the class as pairs of id and component, in the order they were added.
    template <class T>
    Pairs<TId, T*> All() {
        return Pairs<TId, T*>(TableOf<T>());
    }

    /// Walks the components of the class alone.
    template <class T>
    core::Values<TId, T*> Values() {
        return core::Values<TId, T*>(TableOf<T>());
    }

    /// Finds the only one of a class with one component in a match: the first id and component, or the null id and
    /// null.
    template <class T>
    std::pair<TId, T*> TryGetSingle() {
        for (auto [id, component] : All<T>()) {
            return {id, &component};
        }
        return {TId(), nullptr};
    }
    template <class T>
    T* TryGetSingleValue() {
        return TryGetSingle<T>().second;
    }

    /// The entity's components in the order they were added; an unknown entity gets an empty list. A loan for this
    /// call.
    const std::vector<Component>& GetValues(TId id) { return _values.GetOrAdd(id); }

    const Dictionary<TId, std::vector<Component>>& GetDebugInfo() const { return _values; }

protected:
    AContext() = default;
    ~AContext() = default;

private:
    struct ATable {
        virtual ~ATable() = default;
        virtual void Remove(TId id) = 0;
        virtual void Clear() = 0;
    };
    template <class T>
    struct Table final : ATable {
        void Remove(TId id) override { components.Remove(id); }
        void Clear() override { components.Clear(); }

        Dictionary<TId, T*> components;
    };

    template <class T>
    void LogMiss(TId id) const {
        if (!std::exchange(_notFoundFlag, true)) {
            Logger::LogError("Value '{0}' not found in context! Id: {1}", ShortTypeName<T>(), id);
        }
    }

    template <class T>
    const Dictionary<TId, T*>* FindTable() const {
        const std::unique_ptr<ATable>* table = _tables.Find(KeyOf<T>());
        return table ? &static_cast<const Table<T>&>(**table).components : nullptr;
    }

    template <class T>
    Dictionary<TId, T*>& TableOf() {
        std::unique_ptr<ATable>* table = _tables.Find(KeyOf<T>());
        if (!table) {
            table = &_tables.Add(KeyOf<T>(), std::make_unique<Table<T>>());
        }
        return static_cast<Table<T>&>(**table).components;
    }

    Dictionary<TypeKey, std::unique_ptr<ATable>> _tables;
    Dictionary<TId, std::vector<Component>> _values;
    mutable bool _notFoundFlag = false;
};

/// The entity store of a match.
class EntitiesContext final : public AContext<EntityId> {
public:
    EntitiesContext() = default; // without it, braces would reach for the base's own constructor
};

} // namespace core

#pragma once

#include "core/collections/Pairs.h"
#include "core/entities/ComponentRef.h"
#include "core/logging/Logger.h"

#include <algorithm>
#include <memory>
#include <utility>
#include <vector>

namespace core {

/// Stores the components of all entities by class. The class is the one named in the call: a `B` added as `A` counts as
/// an `A`. Don't add or remove components of a class while iterating over it; collect the changes and apply them
/// afterwards.
template <class TId>
class AContext {
public:
    /// Owns a component, without its static type.
    struct Component {
        TypeKey type;
        std::shared_ptr<void> object;
    };

    /// Adds a component; throws if the entity already has one of this class.
    template <class T>
    void Add(TId id, std::shared_ptr<T> component) {
        if (!component) {
            throw ArgumentError("A component must not be null.", "component");
        }
        TableOf<T>().Add(id, component.get());
        _values.GetOrAdd(id).push_back({KeyOf<T>(), std::move(component)});
    }

    /// Removes the entity's component of this class, if there is one.
    template <class T>
    void Remove(TId id) {
        if (!TableOf<T>().Remove(id)) {
            return;
        }
        std::vector<Component>& components = _values.At(id);
        const auto found = std::ranges::find(components, KeyOf<T>(), &Component::type);
        // Destroyed only once the store is consistent again.
        const std::shared_ptr<void> last = std::move(found->object);
        components.erase(found);
        if (components.empty()) {
            _values.Remove(id);
        }
    }

    /// Removes every component of the entity from this context. Databases (AEntityIdDatabase) aren't notified, and keep
    /// their entries.
    void RemoveAll(TId id) {
        // Destroy the components only once the store is consistent again.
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

    /// Returns a component that is expected to exist. If it doesn't, using the result throws. Only the first miss is
    /// logged.
    template <class T>
    ComponentRef<T, TId> Get(TId id, const SourceLocation& where = SourceLocation::Current()) const {
        T* component = TryGet<T>(id);
        if (!component) [[unlikely]] {
            LogMiss<T>(id);
        }
        return {component, id, where};
    }

    /// Returns null if the component is missing, and never logs. Use this if the component is optional.
    template <class T>
    T* TryGet(TId id) const {
        const Dictionary<TId, T*>* table = FindTable<T>();
        T* const* component = table ? table->Find(id) : nullptr;
        return component ? *component : nullptr;
    }

    /// Returns the component with shared ownership, so that it can outlive its removal; null if it is missing.
    template <class T>
    std::shared_ptr<T> GetShared(TId id) const {
        if (!Has<T>(id)) {
            return nullptr;
        }
        const auto found = std::ranges::find(_values.At(id), KeyOf<T>(), &Component::type);
        return std::static_pointer_cast<T>(found->object);
    }

    /// Gets several components of the entity with shared ownership; throws if one is missing.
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

    /// Returns the number of entities that have a component of this class.
    template <class T>
    size_t Count() const {
        const Dictionary<TId, T*>* table = FindTable<T>();
        return table ? table->Count() : 0;
    }

    /// Iterates over all components of a class, with the ids of their entities, in the order of a Dictionary: as added,
    /// except that a new component gets the position of the last one removed.
    template <class T>
    Pairs<TId, T*> All() {
        return Pairs<TId, T*>(TableOf<T>());
    }

    /// Iterates over all components of a class, without ids.
    template <class T>
    core::Values<TId, T*> Values() {
        return core::Values<TId, T*>(TableOf<T>());
    }

    /// Returns the first entity with a component of this class, and the component; both are null if there is none. For
    /// classes with only one component in a match.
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

    /// Returns the entity's components in insertion order. For an unknown entity, adds an empty list, and HasAny
    /// returns true from then on. Use the reference at once: it becomes invalid when the store changes.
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

/// The components of all entities in a match.
class EntitiesContext final : public AContext<EntityId> {
public:
    EntitiesContext() = default; // otherwise EntitiesContext{} wouldn't compile: the base's constructor is protected
};

} // namespace core

#pragma once

#include "core/container/Implements.h"
#include "core/entities/EntitiesContext.h"
#include "core/mediation/Lifecycle.h"

namespace core {

/// All components of one class, by entity. Modules define an alias next to the component class:
///     using ICharacterDatabase = core::IEntityIdDatabase<Character>;
template <class T>
class IEntityIdDatabase {
public:
    virtual ~IEntityIdDatabase() = default;
    virtual Pairs<EntityId, std::shared_ptr<T>> All() const = 0;
    virtual core::Values<EntityId, std::shared_ptr<T>> Values() const = 0;
    /// Returns a component that is expected to exist. If it doesn't, logs an error, and using the result throws.
    virtual ComponentRef<T> Get(EntityId id, const SourceLocation& where = SourceLocation::Current()) const = 0;
    /// Returns null if the component is missing, and never logs.
    virtual T* TryGet(EntityId id) const = 0;
    /// Returns the component with shared ownership, so that it can outlive its removal; null if it is missing.
    virtual std::shared_ptr<T> GetShared(EntityId id) const = 0;
    virtual bool Has(EntityId id) const = 0;
    virtual void Add(EntityId id, std::shared_ptr<T> target) = 0;
    /// Disposes and removes the component; throws if it is missing.
    virtual void Remove(EntityId id) = 0;
};

/// Stores the components of one class. Also adds them to the entities' context, and removes them from there. Doesn't
/// contain components that were added directly to the context.
///     using CharacterDatabase = core::AEntityIdDatabase<Character>;
template <class T>
class AEntityIdDatabase final : public Implements<IEntityIdDatabase<T>, ILateDisposable> {
public:
    explicit AEntityIdDatabase(EntitiesContext& context) : _context(context) {}

    Pairs<EntityId, std::shared_ptr<T>> All() const override {
        return Pairs<EntityId, std::shared_ptr<T>>(_components);
    }
    core::Values<EntityId, std::shared_ptr<T>> Values() const override {
        return core::Values<EntityId, std::shared_ptr<T>>(_components);
    }

    ComponentRef<T> Get(EntityId id, const SourceLocation& where = SourceLocation::Current()) const override {
        T* component = id.IsNull() ? nullptr : TryGet(id);
        if (id.IsNull()) {
            Logger::LogError("Null entity id was passed in DB {0}!", Name());
        } else if (!component) {
            Logger::LogError("Item not found in DB {0}! Id: {1}", Name(), id);
        }
        return {component, id, where};
    }

    T* TryGet(EntityId id) const override {
        const std::shared_ptr<T>* component = _components.Find(id);
        return component ? component->get() : nullptr;
    }

    std::shared_ptr<T> GetShared(EntityId id) const override {
        const std::shared_ptr<T>* component = _components.Find(id);
        return component ? *component : nullptr;
    }

    bool Has(EntityId id) const override { return _components.Has(id); }

    void Add(EntityId id, std::shared_ptr<T> target) override {
        _components.Add(id, target);
        try {
            _context.Add(id, std::move(target));
        } catch (...) {
            _components.Remove(id);
            throw;
        }
    }

    void Remove(EntityId id) override {
        const std::shared_ptr<T> component = _components.At(id);
        _components.Remove(id);
        if constexpr (std::is_polymorphic_v<T>) {
            if (auto* disposable = dynamic_cast<IDisposable*>(component.get())) {
                disposable->Dispose();
            }
        }
        _context.Remove<T>(id);
    }

    /// Empties this database only; the components stay in the context.
    void LateDispose() override { _components.Clear(); }

private:
    static std::string Name() { return TypeName<T>() + "Database"; }

    Dictionary<EntityId, std::shared_ptr<T>> _components;
    EntitiesContext& _context;
};

} // namespace core

#pragma once

#include "core/container/Implements.h"
#include "core/entities/EntitiesContext.h"
#include "core/mediation/Lifecycle.h"

namespace core {

/// The components of one class, by entity. A room names its own beside the component:
///     using ICharacterDatabase = core::IEntityIdDatabase<Character>;
template <class T>
class IEntityIdDatabase {
public:
    virtual ~IEntityIdDatabase() = default;
    virtual Pairs<EntityId, std::shared_ptr<T>> All() const = 0;
    virtual core::Values<EntityId, std::shared_ptr<T>> Values() const = 0;
    /// The component, which should be there: every miss is logged, and who uses what is missing gets an error.
    virtual ComponentRef<T> Get(EntityId id, const SourceLocation& where = SourceLocation::Current()) const = 0;
    /// Finds the component, or null, for who reckons with a miss; never logs.
    virtual T* TryGet(EntityId id) const = 0;
    /// Finds the component, or null, for who needs it beyond its removal.
    virtual std::shared_ptr<T> GetShared(EntityId id) const = 0;
    virtual bool Has(EntityId id) const = 0;
    virtual void Add(EntityId id, std::shared_ptr<T> target) = 0;
    /// Disposes what it removes; an absent entity is an error.
    virtual void Remove(EntityId id) = 0;
};

/// Keeps its own table of one component class and mirrors every change into the entity store. It knows only what was
/// added here:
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

    /// Forgets the components; they stay in the store.
    void LateDispose() override { _components.Clear(); }

private:
    static std::string Name() { return TypeName<T>() + "Database"; }

    Dictionary<EntityId, std::shared_ptr<T>> _components;
    EntitiesContext& _context;
};

} // namespace core

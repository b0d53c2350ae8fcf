#pragma once

#include "core/text/TypeName.h"
#include "players/auras/Auras.h"

#include <typeinfo>

namespace players {

/// A type of aura that is chosen at run time.
struct AuraType {
    core::TypeKey Key;
    const std::type_info& Class;

    template <class T>
    static AuraType Of() {
        return {core::KeyOf<T>(), typeid(T)};
    }
};

/// Adds auras to characters and removes them; both take effect in the next update. Types must match exactly: derived
/// classes don't count.
class IAuraApplicator {
public:
    virtual ~IAuraApplicator() = default;

    virtual IAura& Apply(core::EntityId target, core::EntityId applicator, AuraType type) = 0;
    IAura& Apply(core::EntityId target, AuraType type) { return Apply(target, target, type); }
    template <class T>
    T& Apply(core::EntityId target, core::EntityId applicator) {
        return dynamic_cast<T&>(Apply(target, applicator, AuraType::Of<T>()));
    }
    template <class T>
    T& Apply(core::EntityId target) {
        return Apply<T>(target, target);
    }

    /// Only removes active auras, not those still waiting to become active.
    virtual void Remove(core::EntityId target, AuraType type) = 0;
    template <class T>
    void Remove(core::EntityId target) {
        Remove(target, AuraType::Of<T>());
    }

    template <class T>
    bool HasAura(core::EntityId target) const {
        return FindAura(target, AuraType::Of<T>()) != nullptr;
    }
    template <class T>
    bool HasUniqueAura(core::EntityId target) const {
        const IAura* aura = FindAura(target, AuraType::Of<T>());
        return aura && aura->IsUnique();
    }

    /// Applies the aura of a passive ability at the ability's level. Logs an error and returns null if the ability has
    /// no row for this level.
    virtual IAura* ApplyPassive(core::EntityId playerId, const inventory::AbilityData& ability, AuraType type) = 0;
    template <class T>
    T* ApplyPassive(core::EntityId playerId, const inventory::AbilityData& ability) {
        return dynamic_cast<T*>(ApplyPassive(playerId, ability, AuraType::Of<T>()));
    }

protected:
    /// Returns the first active aura of exactly this class, or null.
    virtual const IAura* FindAura(core::EntityId target, AuraType type) const = 0;
};

} // namespace players

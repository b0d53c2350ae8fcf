#pragma once

#include "core/text/TypeName.h"
#include "players/auras/Auras.h"

#include <typeinfo>

namespace players {

/// A class of auras, known only at run time.
struct AuraType {
    core::TypeKey Key;
    const std::type_info& Class;

    template <class T>
    static AuraType Of() {
        return {core::KeyOf<T>(), typeid(T)};
    }
};

/// Puts auras on characters and takes them off, both with the next update. Classes are matched exactly: an aura of a
/// derived class is another aura.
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

    /// Finds active auras only, not those that wait to become active.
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

    /// The aura of a passive ability at its level; null, with a log line, when the ability has no such row.
    virtual IAura* ApplyPassive(core::EntityId playerId, const inventory::AbilityData& ability, AuraType type) = 0;
    template <class T>
    T* ApplyPassive(core::EntityId playerId, const inventory::AbilityData& ability) {
        return dynamic_cast<T*>(ApplyPassive(playerId, ability, AuraType::Of<T>()));
    }

protected:
    /// The first active aura of exactly this class, or null.
    virtual const IAura* FindAura(core::EntityId target, AuraType type) const = 0;
};

} // namespace players

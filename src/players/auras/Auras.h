#pragma once

#include "inventory/Abilities.h"
#include "players/character/CharacterModel.h"
#include "players/signals/PlayerSignals.h"
#include "weapons/WeaponSignals.h"

#include <algorithm>
#include <memory>
#include <string>
#include <vector>

namespace players {

struct Character;
class ATimedBuff;

/// Changes stats of a character while it is in the character's buff list. Compared by identity.
class IBuff {
public:
    virtual ~IBuff() = default;
    virtual const std::string& Name() const = 0;
    virtual void Apply(core::EntityId target, BuffedCharacter& character) = 0;
};

/// The source and the target of an aura.
struct AuraCore {
    core::EntityId Applicator;
    core::EntityId Target;
};

/// A lasting effect on a character, which is updated every frame and can add and remove buffs. Auras are compared by
/// identity.
class IAura {
public:
    virtual ~IAura() = default;
    virtual const AuraId& Id() const = 0;
    virtual const AuraCore& Core() const = 0;
    virtual bool IsUnique() const = 0;     // at most one active aura with this id per character
    virtual bool IsPersistent() const = 0; // survives the death of its character
    virtual void OnAdd() = 0;
    virtual void OnRefresh(float deltaTime) = 0; // called every frame while the character is alive
    virtual void OnRemove() = 0;
    /// Called first, before the aura is queued to become active.
    virtual void OnInitialize(const AuraCore& core, Character& character) = 0;
    /// Called when IAuraApplicator removes the aura, which takes effect in the next update. Not called if the aura is
    /// removed because its character has died.
    virtual void Clear() = 0;
    /// Advances a started buff's timer and removes the buff when its time is up.
    virtual void CheckTimedBuff(float deltaTime, const std::shared_ptr<ATimedBuff>& buff) = 0;
    virtual void RemoveBuff(const std::shared_ptr<IBuff>& buff) = 0;
};

/// Additional interface for auras of passive abilities: they are initialised from the ability's table row.
class IPassiveAbilityAura {
public:
    virtual ~IPassiveAbilityAura() = default;
    virtual void OnInitialize(const AuraCore& core, Character& character,
                              const inventory::PassiveAbilityItem& abilityItem) = 0;
};

// Events that auras can listen to. Each listener receives the events of all players in the match.

class IAuraPlayerDamageListener {
public:
    virtual ~IAuraPlayerDamageListener() = default;
    virtual void OnDamageApplied(const PlayerDamageSignal& signal) = 0;
};

class IAuraPlayerDeadListener {
public:
    virtual ~IAuraPlayerDeadListener() = default;
    virtual void OnPlayerDead(const PlayerDeadSignal& signal) = 0;
};

class IAuraPlayerEnableListener {
public:
    virtual ~IAuraPlayerEnableListener() = default;
    virtual void OnPlayerEnable(const PlayerEnableSignal& signal) = 0;
};

class IAuraWeaponChangedListener {
public:
    virtual ~IAuraWeaponChangedListener() = default;
    virtual void OnWeaponChanged(const weapons::WeaponChangedSignal& signal) = 0;
};

/// Active items, and those to be added or removed in the next update. Other code may only append to Added and Removed.
template <class T>
struct ModificationList {
    std::vector<std::shared_ptr<T>> List;
    std::vector<std::shared_ptr<T>> Added;
    std::vector<std::shared_ptr<T>> Removed;

    /// Applies the pending changes. Returns whether there were any.
    bool ApplyChanges() {
        if (Added.empty() && Removed.empty()) {
            return false;
        }
        std::ranges::move(std::exchange(Added, {}), std::back_inserter(List));
        for (const std::shared_ptr<T>& item : std::exchange(Removed, {})) {
            // An item can be in the list several times; each removal removes one entry.
            if (const auto found = std::ranges::find(List, item); found != List.end()) {
                List.erase(found);
            }
        }
        return true;
    }
};

struct AurasList : ModificationList<IAura> {
    std::vector<AuraId> Unique; // ids of the active unique auras
};

using BuffsList = ModificationList<IBuff>;

} // namespace players

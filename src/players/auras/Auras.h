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

/// Changes some stats of a character while it is in its list. Found by identity.
class IBuff {
public:
    virtual ~IBuff() = default;
    virtual const std::string& Name() const = 0;
    virtual void Apply(core::EntityId target, BuffedCharacter& character) = 0;
};

/// Who put an aura on whom.
struct AuraCore {
    core::EntityId Applicator;
    core::EntityId Target;
};

/// A longer-lived rule on a character, which adds and removes buffs. Found by identity.
class IAura {
public:
    virtual ~IAura() = default;
    virtual const AuraId& Id() const = 0;
    virtual const AuraCore& Core() const = 0;
    virtual bool IsUnique() const = 0;     // at most one active aura of this id on a character
    virtual bool IsPersistent() const = 0; // survives the death of its character
    virtual void OnAdd() = 0;
    virtual void OnRefresh(float deltaTime) = 0; // per frame, while the character lives
    virtual void OnRemove() = 0;
    /// The first call, before the aura waits to become active.
    virtual void OnInitialize(const AuraCore& core, Character& character) = 0;
    /// The aura was told to go; it is removed with the next update.
    virtual void Clear() = 0;
    /// Counts a started buff down and removes it when its time is over.
    virtual void CheckTimedBuff(float deltaTime, const std::shared_ptr<ATimedBuff>& buff) = 0;
    virtual void RemoveBuff(const std::shared_ptr<IBuff>& buff) = 0;
};

/// What an aura of a passive ability has besides: the ability's row.
class IPassiveAbilityAura {
public:
    virtual ~IPassiveAbilityAura() = default;
    virtual void OnInitialize(const AuraCore& core, Character& character,
                              const inventory::PassiveAbilityItem& abilityItem) = 0;
};

// What an aura may listen to. It hears of every player of the match.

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

/// What is active, and what comes and goes with the next update. Others only append to Added and Removed.
template <class T>
struct ModificationList {
    std::vector<std::shared_ptr<T>> List;
    std::vector<std::shared_ptr<T>> Added;
    std::vector<std::shared_ptr<T>> Removed;

    /// Takes in what came and went; whether anything did.
    bool TakeChanges() {
        if (Added.empty() && Removed.empty()) {
            return false;
        }
        std::ranges::move(std::exchange(Added, {}), std::back_inserter(List));
        for (const std::shared_ptr<T>& one : std::exchange(Removed, {})) {
            // One thing may be in the list more than once.
            if (const auto found = std::ranges::find(List, one); found != List.end()) {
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

#pragma once

#include "core/container/List.h"
#include "core/mediation/Updatables.h"
#include "players/character/Character.h"
#include "players/signals/PlayerListeners.h"
#include "weapons/Weapons.h"
#include "weapons/WeaponsSettings.h"

namespace players {

/// Updates the auras of living characters, applies pending additions and removals, and forwards events to auras.
class CharacterAurasObserver final
    : public core::Implements<core::IUpdatable, IPlayerDamageListener, IPlayerDeadListener, IPlayerEnableListener,
                              weapons::IWeaponChangedListener> {
public:
    explicit CharacterAurasObserver(core::EntitiesContext& entities) : _entities(entities) {}

    void Update(float deltaTime) override;
    void OnDamageApplied(const PlayerDamageSignal& signal) override;
    void OnPlayerDead(const PlayerDeadSignal& signal) override;
    void OnPlayerEnable(const PlayerEnableSignal& signal) override;
    void OnWeaponChanged(const weapons::WeaponChangedSignal& signal) override;

private:
    void Update(core::EntityId id, Character& character, float deltaTime);
    void RemovePending(core::EntityId id, AurasList& auras);
    void AddPending(core::EntityId id, AurasList& auras);
    bool IsRemoved(core::EntityId id) const { return !_entities.Has<Character>(id); }

    template <class TListener, class TSignal>
    void Notify(void (TListener::*method)(const TSignal&), const TSignal& signal);

    core::EntitiesContext& _entities;
    std::vector<std::weak_ptr<IAura>> _listeners; // the auras of all characters, in order of activation
};

/// Called after a character's current model has been rebuilt, before other code reads it.
class ICharacterModelListener {
public:
    virtual ~ICharacterModelListener() = default;
    virtual void OnCharacterModelRebuilt(core::EntityId playerId, Character& character) = 0;
};

/// Rebuilds a character's current model if buffs have changed or IsModelReset is set, e.g. after a spawn. Also adjusts
/// the weapon's range and magazine.
class CharacterBuffsObserver final : public core::Implements<core::IUpdatable> {
public:
    CharacterBuffsObserver(core::EntitiesContext& entities, const core::List<ICharacterModelListener>& modelListeners,
                           weapons::IPlayerWeaponHelper& weaponHelper, const weapons::WeaponsSettings& weaponsSettings)
        : _entities(entities),
          _modelListeners(modelListeners),
          _weaponHelper(weaponHelper),
          _weaponsSettings(weaponsSettings) {}

    void Update(float deltaTime) override;

private:
    void ResizeMagazine(core::EntityId playerId, inventory::WeaponInstance& weapon, float modifier);

    core::EntitiesContext& _entities;
    const core::List<ICharacterModelListener>& _modelListeners;
    weapons::IPlayerWeaponHelper& _weaponHelper;
    const weapons::WeaponsSettings& _weaponsSettings;
};

} // namespace players

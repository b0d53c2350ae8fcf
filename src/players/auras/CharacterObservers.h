#pragma once

#include "core/container/List.h"
#include "core/mediation/Updatables.h"
#include "players/character/Character.h"
#include "players/signals/PlayerListeners.h"
#include "weapons/Weapons.h"
#include "weapons/WeaponsSettings.h"

namespace players {

/// Refreshes the auras of the living, takes in what was added and removed since, and lets auras hear what happens.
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
    void TakeRemoved(core::EntityId id, AurasList& auras);
    void TakeAdded(core::EntityId id, AurasList& auras);
    bool HasLeft(core::EntityId id) const { return !_entities.Has<Character>(id); }

    template <class TListener, class TSignal>
    void Notify(void (TListener::*method)(const TSignal&), const TSignal& signal);

    core::EntitiesContext& _entities;
    std::vector<std::weak_ptr<IAura>> _listeners; // of all characters, in the order they became active
};

/// Told whenever buffs changed a character's current model, before any rule reads it.
class ICharacterModelListener {
public:
    virtual ~ICharacterModelListener() = default;
    virtual void OnCharacterModelRebuilt(core::EntityId playerId, Character& character) = 0;
};

/// Rebuilds the current model of every character that came to life or whose buffs changed, and fits its weapon to it.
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
    void FitMagazine(core::EntityId playerId, inventory::WeaponInstance& weapon, float modifier);

    core::EntitiesContext& _entities;
    const core::List<ICharacterModelListener>& _modelListeners;
    weapons::IPlayerWeaponHelper& _weaponHelper;
    const weapons::WeaponsSettings& _weaponsSettings;
};

} // namespace players

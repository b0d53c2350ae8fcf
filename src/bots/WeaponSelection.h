#pragma once

#include "bots/AiSettings.h"
#include "bots/WeaponsState.h"
#include "bots/senses/SensoryMemory.h"
#include "core/entities/EntitiesContext.h"
#include "core/mediation/Updatables.h"
#include "inventory/ItemTables.h"
#include "match/states/GameOver.h"
#include "players/input/PlayerInput.h"
#include "players/signals/PlayerListeners.h"
#include "weapons/Arms.h"

namespace bots {

/// Decides whether a bot should switch to its other weapon.
class WeaponDesirabilitySolver {
public:
    WeaponDesirabilitySolver(const core::EntitiesContext& entities, const ISensoryMemoryController& senses,
                             const inventory::IItemsDatabase& items)
        : _entities(entities), _senses(senses), _items(items) {}

    /// Whether the other weapon suits the current fight better, or is the only one with ammunition.
    bool IsNextWeaponDesirable(const AiComponent& bot, const WeaponsState& weapons) const;
    /// Whether the bot prefers the other weapon regardless of the fight. Only used at the start of a life.
    bool IsNextDesirableByPriority(const AiComponent& bot, const WeaponsState& weapons) const;
    /// Whether the bot should use melee attacks, because both weapons are out of ammunition.
    static bool IsQuickAttackDesirable(const WeaponsState& weapons);

private:
    /// Whether the bot may switch weapons. Returns false if a weapon is missing, if the enemy is almost dead and enough
    /// rounds are left, or if the bot's weapon still has ammunition and is of the same type as the enemy's.
    bool IsNextDesirableByRules(const AiComponent& bot, const WeaponsState& weapons) const;
    static bool IsNextDesirableByAmmo(const WeaponsState& weapons);
    bool IsNextDesirableByDistance(const AiComponent& bot, const WeaponsState& weapons) const;

    const core::EntitiesContext& _entities;
    const ISensoryMemoryController& _senses;
    const inventory::IItemsDatabase& _items;
};

/// Decides several times per second whether bots should switch weapons or use melee attacks, and makes them switch.
class WeaponSelectionController final : public core::Implements<core::IEarlyUpdatable, players::IPlayerEnableListener> {
public:
    WeaponSelectionController(core::EntitiesContext& entities, const AiSettings& settings,
                              const IAiWeaponHelper& weapons, const weapons::IPlayerArmsHelper& arms,
                              const WeaponDesirabilitySolver& solver, players::IPlayerInputHandler& input,
                              const match::IGameOverController& gameOver)
        : _entities(entities),
          _settings(settings),
          _weapons(weapons),
          _arms(arms),
          _solver(solver),
          _input(input),
          _gameOver(gameOver) {}

    void OnPlayerEnable(const players::PlayerEnableSignal& signal) override;
    void EarlyUpdate(float deltaTime) override;

private:
    void Choose(AiComponent& bot);

    core::EntitiesContext& _entities;
    const AiSettings& _settings;
    const IAiWeaponHelper& _weapons;
    const weapons::IPlayerArmsHelper& _arms;
    const WeaponDesirabilitySolver& _solver;
    players::IPlayerInputHandler& _input;
    const match::IGameOverController& _gameOver;
    float _seconds = 0; // seconds since the bots last compared their weapons
};

} // namespace bots

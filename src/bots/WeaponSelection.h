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

/// The rules by which a bot likes its other weapon better than the one in hand.
class WeaponDesirabilitySolver {
public:
    WeaponDesirabilitySolver(const core::EntitiesContext& entities, const ISensoryMemoryController& senses,
                             const inventory::IItemsDatabase& items)
        : _entities(entities), _senses(senses), _items(items) {}

    /// Whether the fight asks for the other weapon.
    bool IsNextWeaponDesirable(const AiComponent& bot, const WeaponsState& weapons) const;
    /// Whether the bot likes the other weapon better by itself, which counts at the start of a life.
    bool IsNextDesirableByPriority(const AiComponent& bot, const WeaponsState& weapons) const;
    /// Whether to strike, since there is nothing left to shoot with.
    static bool IsQuickAttackDesirable(const WeaponsState& weapons);

private:
    /// Nobody changes with the enemy almost down, nor where the weapon in hand is the enemy's match.
    bool IsNextDesirableByRules(const AiComponent& bot, const WeaponsState& weapons) const;
    static bool IsNextDesirableByAmmo(const WeaponsState& weapons);
    bool IsNextDesirableByDistance(const AiComponent& bot, const WeaponsState& weapons) const;

    const core::EntitiesContext& _entities;
    const ISensoryMemoryController& _senses;
    const inventory::IItemsDatabase& _items;
};

/// Lets all bots look some times a second whether to change weapons.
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
    float _seconds = 0; // since the last look
};

} // namespace bots

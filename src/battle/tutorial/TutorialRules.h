#pragma once

#include "battle/input/Controls.h"
#include "battle/tutorial/Steps.h"
#include "battle/weapons/QuickAttack.h"
#include "core/ids/IdGenerator.h"
#include "inventory/Inventory.h"
#include "inventory/InventorySignals.h"
#include "inventory/ItemTables.h"
#include "inventory/Loot.h"
#include "match/LocalTeam.h"
#include "match/modes/PlayersScores.h"
#include "players/auras/Buffs.h"
#include "players/damage/DamageCalculator.h"
#include "players/respawn/Respawn.h"

// The special rules of the tutorial, which prevent new players from failing.

namespace battle {

/// All items, as in other modes, except that players pick up the katana and the FX200 on contact, and
/// TutorialInventoryItemGiveHandler adds these two to the inventory.
class TutorialItems final : public core::Extends<core::ADatabase<inventory::ItemId, inventory::Item>> {
public:
    explicit TutorialItems(inventory::IItemsDatabase& all);
};

/// Gives the player the tutorial's weapons. The first replaces the fists. The second goes into the free slot, for the
/// player to draw.
class TutorialInventoryItemGiveHandler final : public core::Implements<inventory::IInventoryItemGiveHandler> {
public:
    TutorialInventoryItemGiveHandler(const core::EntitiesContext& entities, inventory::IItemInstanceIdGenerator& ids,
                                     inventory::IInventoryWeaponHelper& cells, inventory::IItemsFactory& factory,
                                     weapons::IPlayerWeaponHelper& weapons, inventory::IInventoryBus& bus)
        : _entities(entities), _ids(ids), _cells(cells), _factory(factory), _weapons(weapons), _bus(bus) {}

    inventory::EItemType ItemType() const override { return inventory::EItemType::Tutorial; }
    bool CanGive(core::EntityId, const inventory::Item&, int32_t) override { return true; }
    /// Gives a weapon. Returns false if there is no free slot; the weapon then stays where it is.
    bool TryGive(core::EntityId playerId, const inventory::Item& item, int32_t amount) override;

private:
    /// Puts the weapon into a slot. Returns the slot's index, or -1 if the weapon couldn't be stored.
    int32_t Put(core::EntityId playerId, const inventory::ItemInstanceId& weapon);

    const core::EntitiesContext& _entities;
    inventory::IItemInstanceIdGenerator& _ids;
    inventory::IInventoryWeaponHelper& _cells;
    inventory::IItemsFactory& _factory;
    weapons::IPlayerWeaponHelper& _weapons;
    inventory::IInventoryBus& _bus;
};

/// Spawns each of the tutorial's weapons at the beginning of the step in which the player has to pick it up.
class TutorialLootController final : public core::Implements<ITutorialStepChangeListener> {
public:
    TutorialLootController(const game::IGameSceneConfigDataContext& map, const core::EntitiesContext& entities,
                           const ILocalPlayerProvider& localPlayer, inventory::IItemLootSpawner& loot,
                           core::IIdGenerator& ids)
        : _map(map), _entities(entities), _localPlayer(localPlayer), _loot(loot), _ids(ids) {}

    void OnStepChanged(const TutorialStepChangeSignal& signal) override;

private:
    /// Returns the weapon's place on the map, or a point in front of the player if the map has none.
    core::Vector3 PositionOf(const inventory::ItemId& weapon) const;

    const game::IGameSceneConfigDataContext& _map;
    const core::EntitiesContext& _entities;
    const ILocalPlayerProvider& _localPlayer;
    inventory::IItemLootSpawner& _loot;
    core::IIdGenerator& _ids;
};

/// Refills the ammunition after each reload, so that nobody runs out.
class TutorialAmmunitionFiller final : public core::Implements<weapons::IWeaponReloadedListener> {
public:
    static constexpr int32_t RefillAmount = 10000;

    explicit TutorialAmmunitionFiller(weapons::IPlayerWeaponHelper& weapons) : _weapons(weapons) {}

    void OnWeaponReloaded(const weapons::WeaponReloadedSignal& signal) override;

private:
    weapons::IPlayerWeaponHelper& _weapons;
};

/// Keeps the local player from dying, strengthens their hits until the second fight is won, and makes everyone else
/// nearly harmless.
class TutorialBuffApplicator final : public core::Implements<ITutorialStepChangeListener> {
public:
    TutorialBuffApplicator(core::EntitiesContext& entities, const ILocalPlayerProvider& localPlayer,
                           players::ICharacterController& characters)
        : _entities(entities), _localPlayer(localPlayer), _characters(characters) {}

    void OnStepChanged(const TutorialStepChangeSignal& signal) override;

private:
    void SetDamage(std::optional<float> multiplier);

    core::EntitiesContext& _entities;
    const ILocalPlayerProvider& _localPlayer;
    players::ICharacterController& _characters;
    std::shared_ptr<players::IBuff> _buff; // increases the local player's damage
};

/// Disables actions that the tutorial doesn't teach, on every input device.
class TutorialRules final : public core::Implements<core::IInitializable, ITutorialStepChangeListener> {
public:
    TutorialRules(players::ISpawnPointsTeamProvider& spawnPoints, players::BaseDamageCalculator& damage,
                  IQuickAttackController& quickAttack, PlayerControls& controls)
        : _spawnPoints(spawnPoints), _damage(damage), _quickAttack(quickAttack), _controls(controls) {}

    void Initialize() override;
    /// Prevents the player from moving during the first step, which only teaches looking around, and after the last
    /// step.
    void OnStepChanged(const TutorialStepChangeSignal& signal) override {
        _controls.CanMove = signal.NewStep && signal.NewStep != ETutorialStep::SwipeRightLeftStep;
    }

private:
    players::ISpawnPointsTeamProvider& _spawnPoints;
    players::BaseDamageCalculator& _damage;
    IQuickAttackController& _quickAttack;
    PlayerControls& _controls;
};

/// The tutorial ends when the player leaves, and always counts as won.
class TutorialGameOverController final : public core::Implements<match::IGameOverController> {
public:
    explicit TutorialGameOverController(const ILocalPlayerTeamProvider& team) : _team(team) {}

    bool GameIsOver() const override { return false; }
    match::GameOverInfo GameOverInfo() const override {
        return {.GameOverType = match::EGameOverType::Points, .WinnerTeam = _team.GetTeam()};
    }

private:
    const ILocalPlayerTeamProvider& _team;
};

/// There are no scores in the tutorial.
class TutorialPlayersScoreController final : public core::Implements<match::IPlayersScoreController> {
public:
    core::Dictionary<core::EntityId, int32_t> GetAllScores() const override { return {}; }
    std::vector<match::PlayerScoreData> GetOrderedScore() const override { return {}; }
    int32_t GetTeamScore(game::EPlayerTeam) const override { return 0; }
    std::string ToText() const override { return {}; }
};

} // namespace battle

#pragma once

#include "core/ids/IdGenerator.h"
#include "core/random/RandomProvider.h"
#include "inventory/Loot.h"
#include "inventory/LootTables.h"
#include "match/CommonSettings.h"
#include "players/registry/PlayerInfo.h"
#include "players/signals/PlayerListeners.h"
#include "weapons/Weapons.h"

#include <unordered_set>

// The loot that players drop when they die.

namespace inventory {

class LootBoxKeysChancesDatabase final
    : public core::Extends<core::ADatabase<game::EGameMode, std::vector<LootBoxKeysChancesModel>>> {
public:
    explicit LootBoxKeysChancesDatabase(const LootBoxKeysChancesDatabaseAsset& asset);
};

/// The type of weapon that a dead player was holding, whatever killed them.
enum class EKillType { Melee, Ranged };
BOOST_DESCRIBE_ENUM(EKillType, Melee, Ranged)

/// Decides at random whether a dead player drops a key, and which one. Each player drops at most one per match.
class IKeyDropCalculator {
public:
    virtual ~IKeyDropCalculator() = default;
    /// Returns the key that a dead player drops, or a null id for none.
    virtual ItemId GetKeyDropFromPlayer(core::EntityId playerId, EKillType killType) = 0;
};

/// Rolls for each of the game mode's keys in turn, until one drops.
class KeyDropCalculator final : public core::Implements<IKeyDropCalculator> {
public:
    KeyDropCalculator(const ILootBoxKeysChancesDatabase& chances, const players::MatchInfo& match,
                      const core::INonSyncRandomProvider& random);

    ItemId GetKeyDropFromPlayer(core::EntityId playerId, EKillType killType) override;

private:
    struct KeyDropChance {
        inventory::ItemId ItemId;
        EKillType KillType;
        float Chance;
    };

    std::vector<KeyDropChance> _chances;
    std::unordered_set<core::EntityId> _hasDropped;
    core::RandomProvider _random; // separate, so that key drops don't affect other random numbers
};

/// Drops the loot of killed players: the weapon, sometimes a key, and after melee kills also health and ammunition.
class PlayerDeadItemLootHandler final : public core::Implements<players::IPlayerDeadListener> {
public:
    PlayerDeadItemLootHandler(const core::EntitiesContext& entities, const match::ICommonSettingsHelper& mode,
                              const weapons::IPlayerWeaponHelper& weapons, IKeyDropCalculator& keys,
                              IItemLootSpawner& spawner, core::IIdGenerator& ids, core::INonSyncRandomProvider& random)
        : _entities(entities),
          _mode(mode),
          _weapons(weapons),
          _keys(keys),
          _spawner(spawner),
          _ids(ids),
          _random(random) {}

    void OnPlayerDead(const players::PlayerDeadSignal& signal) override;

private:
    std::vector<std::pair<core::EntityId, ItemId>> SmallLoot(const players::PlayerDeadSignal& signal,
                                                             const WeaponInstance* weapon);
    /// Rounds the result at random: its fractional part is the chance of one more item.
    int32_t Multiply(int32_t count, float multiplier);

    const core::EntitiesContext& _entities;
    const match::ICommonSettingsHelper& _mode;
    const weapons::IPlayerWeaponHelper& _weapons;
    IKeyDropCalculator& _keys;
    IItemLootSpawner& _spawner;
    core::IIdGenerator& _ids;
    core::INonSyncRandomProvider& _random;
};

} // namespace inventory

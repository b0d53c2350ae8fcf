/*
 * Decides what a killed player leaves behind and passes it to the loot spawner. The key database
 * groups chance rows by game mode, and the calculator keeps those of the current mode that concern
 * melee or ranged kills. On a death, the handler collects keys, health and ammunition, spreads
 * them in a circle, and then spawns the held weapon separately with its state. The calculator
 * remembers who has dropped a key, so it must live as long as the match.
 */
#include "inventory/loot/DeathLoot.h"

#include "inventory/ItemsConst.h"
#include "inventory/items/ItemGiving.h"
#include "physics/PhysTransform.h"

#include <cmath>

namespace inventory {

namespace {

ItemId KeyOf(ECurrencyType type) {
    // Only the three key currencies pass. A chance row with another currency throws while the
    // calculator is being constructed, not at the first death.
    if (type != ECurrencyType::BronzeKey && type != ECurrencyType::SilverKey && type != ECurrencyType::GoldKey) {
        throw core::ArgumentOutOfRangeError(core::Format("Can't determine ItemId for currency type: {0}", type),
                                            "type");
    }
    return CurrencyGiveHandler::ToCurrencyItemId(type);
}

} // namespace

LootBoxKeysChancesDatabase::LootBoxKeysChancesDatabase(const LootBoxKeysChancesDatabaseAsset& asset)
    : Extends(core::TypeName<LootBoxKeysChancesDatabase>()) {
    for (const LootBoxKeysChancesModel& row : asset.Models) {
        if (!Has(row.GameMode)) {
            Add(row.GameMode, std::make_shared<std::vector<LootBoxKeysChancesModel>>());
        }
        // Keeps the asset's row order within each mode. The calculator rolls in this order, so
        // reordering rows changes the odds.
        Get(row.GameMode)->push_back(row);
    }
}

KeyDropCalculator::KeyDropCalculator(const ILootBoxKeysChancesDatabase& chances, const players::MatchInfo& match,
                                     const core::INonSyncRandomProvider& random) {
    // Starts from the shared generator's seed but advances on its own.
    _random.SetSeed(random.Seed());
    const auto* rows = chances.TryGet(match.GameMode);
    // A mode without rows gives an empty list, and so no keys. The conditional makes a temporary
    // vector, which the loop keeps alive until it ends.
    for (const LootBoxKeysChancesModel& row : rows ? *rows : std::vector<LootBoxKeysChancesModel>()) {
        const bool isMelee = row.ConditionType == ELootBoxKeyConditionType::MeleeKill;
        // Rows with other condition types are left out.
        if (isMelee || row.ConditionType == ELootBoxKeyConditionType::RangedKill) {
            _chances.push_back({KeyOf(row.KeyType), isMelee ? EKillType::Melee : EKillType::Ranged, row.Chance});
        }
    }
}

ItemId KeyDropCalculator::GetKeyDropFromPlayer(core::EntityId playerId, EKillType killType) {
    constexpr int32_t PercentFactor = 100000;
    constexpr float PercentConvert = 0.00001f;
    if (_hasDropped.contains(playerId)) {
        return {};
    }
    // Later keys get a roll only if the earlier ones fail. With two keys at a chance of 0.5 each,
    // the first drops in about 50% of cases, the second in 25%, and none in 25%.
    for (const KeyDropChance& key : _chances) {
        if (key.KillType == killType &&
            key.Chance >= static_cast<float>(_random.Next(PercentFactor)) * PercentConvert) {
            // Marked only on success, so a player who dropped nothing rolls again at the next
            // death.
            _hasDropped.insert(playerId);
            return key.ItemId;
        }
    }
    return {};
}

void PlayerDeadItemLootHandler::OnPlayerDead(const players::PlayerDeadSignal& signal) {
    if (signal.Killer.Type == players::EPlayerType::Environment ||
        _mode.CurrentGameMode() == game::EGameMode::Tutorial) {
        return;
    }
    const core::EntityId id = signal.Player.EntityId;
    const auto* body = _entities.TryGet<physics::PhysTransform>(id);
    if (!body) { // an earlier listener has removed the player
        return;
    }
    const core::Vector3 position = body->Position();
    const auto weapon = _weapons.GetWeapon(id, weapons::EWeaponRequest::Current, true);
    // SmallLoot also accepts a null weapon, so a player with empty hands can still drop a key.
    if (const auto loot = SmallLoot(signal, weapon.get()); !loot.empty()) {
        _spawner.SpawnInCircle(loot, position, id, true);
    }
    if (weapon && !IsFists(weapon.get()) && !IsSet(weapon->Flags, EWeaponFlags::NonDroppable)) {
        // Attachments, upgrade level and magazine size come from the weapon. The other fields,
        // such as the rounds left, aren't copied and keep the defaults.
        WeaponLoot state = DefaultWeaponLoot(weapon->MagazineMax);
        state.Attachments = weapon->Attachments;
        state.UpgradeLevel = weapon->UpgradeLevel;
        state.MagazineMax = weapon->MagazineMax;
        _spawner.SpawnWeaponLoot(_ids.GetEntityId(), weapon->ItemId, position, state, id, true);
    }
}

std::vector<std::pair<core::EntityId, ItemId>>
PlayerDeadItemLootHandler::SmallLoot(const players::PlayerDeadSignal& signal, const WeaponInstance* weapon) {
    std::vector<std::pair<core::EntityId, ItemId>> loot;
    const auto add = [&](const ItemId& item, int32_t count) {
        for (int32_t i = 0; i < count; ++i) {
            // Each item becomes an entity of its own, so a count of three uses up three ids.
            loot.emplace_back(_ids.GetEntityId(), item);
        }
    };
    // Depends on the dead player's weapon, not on the killer's.
    const bool isMelee = !weapon || weapon->Type == EWeaponType::Melee;
    const ItemId key =
        _keys.GetKeyDropFromPlayer(signal.Player.EntityId, isMelee ? EKillType::Melee : EKillType::Ranged);
    // A null key must not enter the list, because Spawn would log an error for it.
    add(key, key.IsNull() ? 0 : 1);
    // This depends on the damage that killed the player, unlike the key, which depends on the
    // weapon the victim held.
    if (signal.Damage.DamageType == EDamageType::Contact) {
        // Null if the killer has left.
        const auto* killer = _entities.TryGet<players::Character>(signal.Killer.EntityId);
        constexpr float MaxMultiplier = 100; // limits the effect of buffs
        const float multiplier = killer ? std::min(killer->CurrentModel.DropMultiplier, MaxMultiplier) : 1;
        const int32_t health = _random.Next(2, 6); // two to five
        const int32_t rounds = _random.Next(1, 4); // one to three
        add(ItemsConst::HealthDrop, Multiply(health, multiplier));
        add(ItemsConst::UniversalAmmunition, Multiply(rounds, multiplier));
    }
    return loot;
}

int32_t PlayerDeadItemLootHandler::Multiply(int32_t count, float multiplier) {
    const float drops = static_cast<float>(count) * multiplier;
    const float guaranteed = std::floor(drops);
    // For example, 3 * 1.5 = 4.5 gives four items and a fifth in half of the cases. A whole
    // product such as 4 * 1 skips the draw, so it doesn't advance the random numbers.
    const bool hasExtra = drops > guaranteed && _random.Value() < drops - guaranteed;
    return static_cast<int32_t>(guaranteed) + (hasExtra ? 1 : 0);
}

} // namespace inventory

/*
 * Gathers the player's progress into one PlayerData and writes such a snapshot back to the store.
 * Both directions go through ForEachRecord, so they share one list of records and keys. The
 * inventory, wins and rounds are handled separately, because they are stored in another form or
 * place.
 */
#include "shell/saves/PlayerData.h"

#include "storage/StoredRecords.h"

namespace shell {

namespace {

/// Formats a time like "2026-12-24T18:00:00Z".
std::string UtcText(core::UtcTime time) {
    std::string text = core::DateText(core::LocalTime(time.time_since_epoch()));
    std::ranges::replace(text, ' ', 'T');
    return text + "Z";
}

/// Calls `visit` with each record and its storage key. Leaves out the inventory, which is stored in a different form.
template <class Data, class F>
void ForEachRecord(Data& data, F visit) {
    // The key comes from the record's type, so it is available even if the optional is empty. A
    // record added to this list is both read and restored.
    const auto add = [&](auto& record) { visit(record, std::remove_cvref_t<decltype(*record)>::StoreKey); };
    add(data.Levels);
    add(data.LoadoutSettings);
    add(data.Quests);
    add(data.Weapons);
    add(data.WeaponUpgrades);
    add(data.AbilityUpgrades);
    add(data.LootBoxProgress);
    add(data.DailyReward);
    add(data.LooBoxAccProgress);
    add(data.Tutorial);
    add(data.Tooltips);
    add(data.NewContent);
    add(data.Profile);
    add(data.GameModeSettings);
    add(data.LimitedOffers);
    add(data.GameSettings);
    add(data.Premium);
    add(data.SeenTime);
}

PlayerInventoryData ToDictionary(const meta::InventoryData& stored) {
    PlayerInventoryData data;
    // Keys and values are paired by index, and the surplus of the longer list is ignored: 3 keys
    // with 2 values give two entries.
    for (size_t i = 0; i < std::min(stored._keys.size(), stored._values.size()); ++i) {
        data.Dictionary.Set(stored._keys[i], stored._values[i]);
    }
    return data;
}

meta::InventoryData ToLists(const PlayerInventoryData& data) {
    meta::InventoryData lists;
    for (const auto& [item, amount] : data.Dictionary) {
        lists._keys.push_back(item);
        lists._values.push_back(amount);
    }
    return lists;
}

} // namespace

std::string PlayerData::GetDescription() const {
    // Missing records count as default ones. For the nickname Ann, level 3 and 120 points, the
    // text is "Ann [3]. 120". The brackets keep it from being empty, which matters because
    // IsNewerSaveFound rejects a save with an empty description.
    const meta::PlayerLevelData level = Levels.value_or(meta::PlayerLevelData());
    return core::Format("{0} [{1}]. {2}", Profile.value_or(PlayerProfileData()).PlayerNickname, level.Level, level.Exp);
}

std::string PlayerData::ToText() const {
    return core::Format("{0}\r\n{1}", GetDescription(), DateTime);
}

PlayerData PlayerDataSynchronizer::GetPlayerData() {
    _settings.Save(); // the other records are saved on every change
    PlayerData data{.DateTime = UtcText(_clock.UtcNow())};
    ForEachRecord(data, [&]<class T>(std::optional<T>& record, const char* key) {
        // A record that isn't stored enters the snapshot with default values, so restoring the
        // snapshot elsewhere resets that record instead of leaving the old one.
        record = storage::GetObject<T>(_store, key).value_or(T());
    });
    // Must follow ForEachRecord, which would otherwise replace this value with the stored one.
    data.Weapons = _weapons.Data(); // includes a new player's starting weapons, which aren't stored yet
    data.Inventory = ToDictionary(
        storage::GetObject<meta::InventoryData>(_store, meta::InventoryData::StoreKey).value_or(meta::InventoryData()));
    data.Wins = storage::GetPlayerWins(_statistics);
    data.Rounds = storage::GetPlayerRounds(_statistics);
    return data;
}

void PlayerDataSynchronizer::Set(const PlayerData& data) {
    ForEachRecord(data, [&]<class T>(const std::optional<T>& record, const char* key) {
        // A record missing from the snapshot leaves the stored one unchanged. The same holds for
        // the inventory, wins and rounds below.
        if (record) {
            storage::SetObject(_store, key, *record);
        }
    });
    if (data.Inventory) {
        storage::SetObject(_store, meta::InventoryData::StoreKey, ToLists(*data.Inventory));
    }
    if (data.Wins) {
        storage::SetPlayerWins(_statistics, *data.Wins);
    }
    if (data.Rounds) {
        storage::SetPlayerRounds(_statistics, *data.Rounds);
    }
    _store.Finish();
}

} // namespace shell

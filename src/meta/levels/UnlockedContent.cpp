/*
 * Works out which game modes and items the player's level has unlocked, and which of them still
 * have to be announced. Level checks combine the config rows with the table of levels, while
 * Gunfight can depend on a match count instead. NewContent stores a position in the list from
 * GetUnlockedContent: a fully announced level plus a number of items after it, so the list must
 * keep the same order from call to call. Callers show what Get returns, then pass the number shown
 * to SetShown.
 */
#include "meta/levels/UnlockedContent.h"

#include "core/text/EnumName.h"

namespace meta {

using game::EGameMode;

static constexpr const char* ShownLevelKey = "NewContentPopUpDisplayController.RankLevel";
// The number of items already announced from levels above the one stored under ShownLevelKey.
static constexpr const char* ShownItemsAboveKey = "NewContentPopUpDisplayController.ToldBeyond";

// Relies on the naming of the enum: a new game mode must end in "Mode", and no other type may.
bool IsGameMode(ELockedContentType type) {
    return core::EnumName(type).ends_with("Mode");
}

std::optional<ELockedContentType> GetLockedContentType(EGameMode mode) {
    return core::EnumFromName<ELockedContentType>(core::EnumName(mode) + "Mode");
}

const LockedContentModel* UnlockedContentController::GetContentModel(ELockedContentType type) const {
    const auto found = std::ranges::find(_config.Models, type, &LockedContentModel::ContentType);
    return found == _config.Models.end() ? nullptr : &*found;
}

bool UnlockedContentController::ContentIsLocked(ELockedContentType type) const {
    if (IsUnlockedByMatches(type)) {
        return MatchesLeft() > 0;
    }
    const LockedContentModel* model = GetContentModel(type);
    // Reaching UnlockLevel is enough: with an UnlockLevel of 5, level 4 is locked and level 5
    // isn't.
    return model && _level.Level() < model->UnlockLevel;
}

GameModeLockData UnlockedContentController::GetGameModeData(EGameMode mode) const {
    const std::optional<ELockedContentType> type = GetLockedContentType(mode);
    return type ? GameModeLockData{GetContentModel(*type), ContentIsLocked(*type),
                                   IsUnlockedByMatches(*type) ? MatchesLeft() : 0}
                : GameModeLockData();
}

std::vector<LockedContentModel> UnlockedContentController::GetUnlockedContent(int32_t fromLevel,
                                                                              int32_t toLevel) const {
    std::vector<LockedContentModel> unlocked;
    // The bounds keep table lookups within 1 to LevelLimit, and a range that ends before it starts
    // gives an empty list. Within a level, config rows come first and consumables follow.
    for (int32_t level = std::max(fromLevel, 1); level <= std::min(toLevel, _level.LevelLimit); ++level) {
        std::ranges::copy_if(_config.Models, std::back_inserter(unlocked), [&](const LockedContentModel& model) {
            return model.UnlockLevel == level && !IsUnlockedByMatches(model.ContentType);
        });
        for (const std::string& item : _levels.Get(level)->Consumables) {
            unlocked.push_back({ELockedContentType::Consumable, item, level});
        }
    }
    return unlocked;
}

std::vector<ItemId> UnlockedContentController::GetUnlockedWeapons() const {
    std::vector<ItemId> weapons;
    for (int32_t level = 1; level <= _level.Level(); ++level) {
        for (const std::string& weapon : _levels.Get(level)->UnlockWeapons) {
            weapons.emplace_back(weapon);
        }
    }
    return weapons;
}

std::vector<ItemId> UnlockedContentController::GetAvailableToBuyWeapons() const {
    std::vector<ItemId> weapons;
    for (const ItemId& weapon : GetUnlockedWeapons()) {
        const bool isForSale = std::ranges::count(_weapons.GetAvailableWeapons(), weapon) > 0;
        // A weapon listed at several levels is kept once, at its earliest place.
        if (isForSale && !_weapons.HasWeapon(weapon) && std::ranges::count(weapons, weapon) == 0) {
            weapons.push_back(weapon);
        }
    }
    return weapons;
}

bool UnlockedContentController::IsAlreadyOwned(const LockedContentModel& content) const {
    // Ownership alone isn't enough: a weapon granted as a level reward is owned by the time it is
    // announced, so the level must also list it for purchase.
    return content.ContentType == ELockedContentType::Weapon && _weapons.HasWeapon(ItemId(content.ItemId)) &&
           std::ranges::count(_levels.Get(content.UnlockLevel)->UnlockWeapons, content.ItemId) > 0;
}

NewContent::NewContent(storage::IDataService& store, IPlayerLevelController& level,
                       const UnlockedContentController& content)
    : _store(store), _level(level), _content(content) {
    // Recording the level before the new one makes the new level's content count as unseen.
    // Without a record, GetUnseen would start from the current level and announce nothing.
    level.OnLevelUp.Subscribe(_lifetime, [this](int32_t next) {
        if (!_store.Has(ShownLevelKey)) { // the first match came before the first visit to the menu
            SaveShown(next - 1, 0);
        }
    });
}

int32_t NewContent::ShownLevel() const {
    return std::min(_store.GetInt(ShownLevelKey, _level.Level()), _level.Level());
}

std::vector<LockedContentModel> NewContent::Get() {
    std::vector<LockedContentModel> content = GetUnseen();
    std::erase_if(content, [this](const LockedContentModel& model) { return _content.IsAlreadyOwned(model); });
    return content;
}

std::vector<LockedContentModel> NewContent::GetUnseen() {
    const int32_t shownLevel = _store.GetInt(ShownLevelKey, -1);
    if (shownLevel == -1 || shownLevel > _level.Level()) { // first start, or the player's levels were reset
        SaveShown(_level.Level(), 0);
        return {};
    }
    std::vector<LockedContentModel> content = _content.GetUnlockedContent(shownLevel + 1, _level.Level());
    // The clamp protects the erase below if the list has become shorter than the stored count, for
    // example after a config change.
    const auto itemsAbove = std::clamp<ptrdiff_t>(_store.GetInt(ShownItemsAboveKey, 0), 0, std::ssize(content));
    content.erase(content.begin(), content.begin() + itemsAbove);
    return content;
}

void NewContent::SetShown(size_t count) {
    const std::vector<LockedContentModel> unseen = GetUnseen();
    // Finds the first item that is still to be announced. Owned weapons don't use up `count` but
    // are passed over: with an owned A, then B and C, a count of 1 stops at C, so the stored
    // position moves by 2. If nothing is left, the whole current level is recorded as announced.
    const auto next = std::ranges::find_if(
        unseen, [&](const LockedContentModel& model) { return !_content.IsAlreadyOwned(model) && count-- == 0; });
    if (next == unseen.end()) {
        SaveShown(_level.Level(), 0);
    } else {
        SaveShown(_store.GetInt(ShownLevelKey, -1),
                  _store.GetInt(ShownItemsAboveKey, 0) + static_cast<int32_t>(next - unseen.begin()));
    }
}

void NewContent::SaveShown(int32_t level, int32_t itemsAbove) {
    _store.SetInt(ShownLevelKey, level);
    _store.SetInt(ShownItemsAboveKey, itemsAbove);
    _store.Save();
}

} // namespace meta

#include "meta/levels/UnlockedContent.h"

#include "core/text/EnumName.h"

namespace meta {

using game::EGameMode;

static constexpr const char* ToldLevelKey = "NewContentPopUpDisplayController.RankLevel";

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
    if (IsOpenedByMatches(type)) {
        return MatchesLeft() > 0;
    }
    const LockedContentModel* model = GetContentModel(type);
    return model && _level.Level() < model->UnlockLevel;
}

GameModeLockData UnlockedContentController::GetGameModeData(EGameMode mode) const {
    const std::optional<ELockedContentType> type = GetLockedContentType(mode);
    return type ? GameModeLockData{GetContentModel(*type), ContentIsLocked(*type),
                                   IsOpenedByMatches(*type) ? MatchesLeft() : 0}
                : GameModeLockData();
}

std::vector<LockedContentModel> UnlockedContentController::GetUnlockedContent(int32_t fromLevel,
                                                                              int32_t toLevel) const {
    std::vector<LockedContentModel> unlocked;
    for (int32_t level = std::max(fromLevel, 1); level <= std::min(toLevel, _level.LevelLimit); ++level) {
        std::ranges::copy_if(_config.Models, std::back_inserter(unlocked), [&](const LockedContentModel& model) {
            return model.UnlockLevel == level && !IsOpenedByMatches(model.ContentType);
        });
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
        const bool isSold = std::ranges::count(_weapons.GetAvailableWeapons(), weapon) > 0;
        if (isSold && !_weapons.HasWeapon(weapon) && std::ranges::count(weapons, weapon) == 0) {
            weapons.push_back(weapon);
        }
    }
    return weapons;
}

std::vector<LockedContentModel> NewContent::Get() {
    const int32_t told = _store.GetInt(ToldLevelKey, -1);
    if (told == -1 || told > _level.Level()) { // a first visit, or the levels have begun anew
        SetTold();
        return {};
    }
    return _content.GetUnlockedContent(told + 1, _level.Level());
}

void NewContent::SetTold() {
    _store.SetInt(ToldLevelKey, _level.Level());
    _store.Save();
}

} // namespace meta

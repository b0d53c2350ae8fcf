#include "meta/rewards/LootBoxes.h"

#include <numeric>

namespace meta {

namespace {

using Candidates = std::vector<LootBoxItemModel>;

constexpr EColumnType ColumnsInOrder[] = {EColumnType::Left, EColumnType::Right, EColumnType::Center};
constexpr ELootBoxType Kinds[] = {ELootBoxType::Bronze, ELootBoxType::Silver, ELootBoxType::Gold};

bool HasAnyChance(const LootBoxItemModel& item) {
    return item.Chance > 0;
}

Candidates CandidatesOf(const LootBoxModel& box, EColumnType column) {
    Candidates candidates;
    std::ranges::copy_if(box.Items, std::back_inserter(candidates),
                         [&](const LootBoxItemModel& item) { return item.ColumnType == column; });
    return candidates;
}

Candidates Shifted(Candidates candidates, int32_t shifts) {
    for (; shifts > 0; --shifts) {
        for (LootBoxItemModel& item : candidates) {
            item.Chance += item.Shift;
        }
    }
    return candidates;
}

/// Returns the sum of all positive chances. If negative ones were included, the random number could never reach the
/// last items, which are the rarest.
float TotalChance(const Candidates& candidates) {
    return std::accumulate(candidates.begin(), candidates.end(), 0.0f,
                           [](float sum, const LootBoxItemModel& item) { return sum + std::max(item.Chance, 0.0f); });
}

/// Picks a random candidate. At least one must have a positive chance.
const LootBoxItemModel& Draw(const Candidates& candidates) {
    const float drawn = core::GlobalRandom().Value() * TotalChance(candidates);
    const LootBoxItemModel* first = nullptr;
    float start = 0;
    for (const LootBoxItemModel& item : candidates) {
        if (!HasAnyChance(item)) {
            continue;
        }
        if (start <= drawn && drawn <= start + item.Chance) {
            return item;
        }
        start += item.Chance;
        first = first ? first : &item;
    }
    return *first;
}

} // namespace

ECurrencyType LootBoxToCurrency(ELootBoxType type) {
    switch (type) {
    case ELootBoxType::None:
    case ELootBoxType::Bronze:
        return ECurrencyType::BronzeLootBox;
    case ELootBoxType::Silver:
        return ECurrencyType::SilverLootBox;
    case ELootBoxType::Gold:
        return ECurrencyType::GoldLootBox;
    }
    throw core::ArgumentOutOfRangeError("Unknown loot box type.", "lootBoxType");
}

ECurrencyType LootBoxToKeyCurrency(ELootBoxType type) {
    switch (LootBoxToCurrency(type)) {
    case ECurrencyType::SilverLootBox:
        return ECurrencyType::SilverKey;
    case ECurrencyType::GoldLootBox:
        return ECurrencyType::GoldKey;
    default:
        return ECurrencyType::BronzeKey;
    }
}

std::string LootBoxReward::ToText() const {
    return core::Format("LootBoxReward: {0}, {1}, {2}, {3}, {4}", RewardType, ColumnType, Rarity, ItemId, Amount);
}

LootBoxModelDatabase::LootBoxModelDatabase(const LootBoxesDatabaseAsset& asset, const IRewardController& rewards)
    : Extends(core::TypeName<LootBoxModelDatabase>()) {
    const auto canBeGiven = [&](const LootBoxItemModel& item) {
        try {
            rewards.CheckReward(item.RewardType, item.ItemId);
            return true;
        } catch (const core::Error&) {
            return false;
        }
    };
    for (LootBoxModel box : asset.Models) {
        std::erase_if(box.Items, std::not_fn(canBeGiven));
        for (const EColumnType column : ColumnsInOrder) {
            if (std::ranges::none_of(CandidatesOf(box, column), HasAnyChance)) {
                throw core::ArgumentError(core::Format("The column {0} contains no possible reward.", column),
                                          core::ToText(box.LootBoxType));
            }
        }
        Add(box.LootBoxType, std::make_shared<LootBoxModel>(box));
    }
    for (const ELootBoxType kind : Kinds) {
        if (!Has(kind)) {
            throw core::KeyNotFoundError(core::Format("LootBox not found! {0}", kind));
        }
    }
}

int32_t LootBoxRewardCalculator::GetShiftsAmount(ELootBoxType type, EColumnType column) const {
    for (const LootBoxColumnData& data : _progress.Get().Datas) {
        if (data.LootBoxType == type && data.ColumnType == column) {
            constexpr int32_t MaxShifts = 1000; // keeps the loop in Shifted() short; no column needs this many
            return std::clamp(data.ShiftsAmount, 0, MaxShifts);
        }
    }
    return 0;
}

LootBoxRewards LootBoxRewardCalculator::GetLootBoxRewards(ELootBoxType type) const {
    LootBoxRewards rewards;
    std::ranges::transform(ColumnsInOrder, rewards.begin(),
                           [&](EColumnType column) { return GetReward(*_boxes.Get(type), column); });
    return rewards;
}

Candidates LootBoxRewardCalculator::GetCandidates(const LootBoxModel& box, EColumnType column) const {
    const Candidates candidates = CandidatesOf(box, column);
    const Candidates shifted = Shifted(candidates, GetShiftsAmount(box.LootBoxType, column));
    // Chances shift after each common reward, and can become negative. If none of them is positive any more, the
    // original chances apply.
    return std::ranges::any_of(shifted, HasAnyChance) ? shifted : candidates;
}

Candidates LootBoxRewardCalculator::GetChances(ELootBoxType type, EColumnType column) const {
    Candidates items = GetCandidates(*_boxes.Get(type), column);
    std::erase_if(items, std::not_fn(HasAnyChance));
    const float total = TotalChance(items);
    for (LootBoxItemModel& item : items) {
        item.Chance *= 100 / total;
    }
    return items;
}

LootBoxReward LootBoxRewardCalculator::GetReward(const LootBoxModel& box, EColumnType column) const {
    const Candidates candidates = GetCandidates(box, column);
    const LootBoxItemModel& item = Draw(candidates);
    const LootBoxReward reward{
        .ItemId = item.ItemId,
        .Amount = item.Amount,
        .RewardType = item.RewardType,
        .Rarity = item.Rarity == ERarity::None ? _rarities.GetRewardRarity(item.RewardType, item.ItemId) : item.Rarity,
        .ColumnType = column,
        .Chance = item.Chance};
    core::Logger::LogWarning("LootBox {0}, {1}, Shift = {2}\r\nGot item: {3}, Chance: {4}", box.LootBoxType, column,
                             GetShiftsAmount(box.LootBoxType, column), reward, item.Chance);
    return reward;
}

void LootBoxRewardCalculator::UpdateChances(ELootBoxType type, const LootBoxRewards& rewards) {
    std::vector<LootBoxColumnData>& datas = _progress.Data().Datas;
    for (const LootBoxReward& reward : rewards) {
        const auto found = std::ranges::find_if(datas, [&](const LootBoxColumnData& data) {
            return data.LootBoxType == type && data.ColumnType == reward.ColumnType;
        });
        if (reward.Rarity == ERarity::Common) {
            found == datas.end() ? datas.push_back({type, reward.ColumnType, 1})
                                 : void(found->ShiftsAmount = GetShiftsAmount(type, reward.ColumnType) + 1);
        } else if (reward.Rarity >= ERarity::Epic && found != datas.end()) {
            datas.erase(found);
        }
    }
    _progress.Save();
}

bool LootBoxController::CanOpenLootBox(ELootBoxType type) const {
    return _inventory.GetAmount(LootBoxToCurrency(type)) > 0 && _boxes.Has(type);
}

std::optional<LootBoxRewards> LootBoxController::OpenLootBox(ELootBoxType type) {
    if (!CanOpenLootBox(type)) {
        core::Logger::LogError("Not enough currency to open the lootBox: {0}", type);
        return {};
    }
    LootBoxRewards rewards = _calculator.GetLootBoxRewards(type);
    for (const LootBoxReward& reward : rewards) {
        _rewards.CheckReward(reward.RewardType, reward.ItemId);
    }
    _inventory.Remove(LootBoxToCurrency(type), 1);
    _calculator.UpdateChances(type, rewards);
    for (LootBoxReward& reward : rewards) {
        reward.Compensation = _rewards.GiveReward(reward.RewardType, reward.ItemId, reward.Amount);
    }
    _credits.AddCredits(_boxes.Get(type)->Credits);
    OnOpenLootBox(type, rewards);
    return rewards;
}

int32_t LootBoxController::CanBuyAmount(ELootBoxType type) const {
    constexpr int32_t NoLimit = 999;
    const LootBoxModel* box = _boxes.TryGet(type);
    return !box ? 0 : box->Price == 0 ? NoLimit : _inventory.GetAmount(LootBoxToKeyCurrency(type)) / box->Price;
}

bool LootBoxController::TryBuyLootBox(ELootBoxType type) {
    if (!CanBuyLootBox(type)) {
        core::Logger::LogError("Not enough keys to buy the lootBox: {0}", type);
        return false;
    }
    if (const int32_t price = _boxes.Get(type)->Price; price > 0) {
        _inventory.Remove(LootBoxToKeyCurrency(type), price);
    }
    _inventory.Add(LootBoxToCurrency(type), 1);
    return true;
}

int32_t LootBoxController::GetTotalLootBoxesAmount() const {
    int32_t total = 0;
    for (const ELootBoxType kind : Kinds) {
        total += _inventory.GetAmount(LootBoxToCurrency(kind)) + CanBuyAmount(kind);
    }
    return total;
}

LootBoxAnalyticsController::LootBoxAnalyticsController(ILootBoxController& boxes, reports::IAnalytics& analytics,
                                                       storage::IStatistics& statistics)
    : _analytics(analytics), _statistics(statistics) {
    boxes.OnOpenLootBox.Subscribe(_subscription,
                                  [this](ELootBoxType type, const LootBoxRewards& rewards) { Send(type, rewards); });
}

void LootBoxAnalyticsController::Send(ELootBoxType type, const LootBoxRewards& rewards) {
    const auto count = [&](const char* counter) {
        _statistics.IncrementGlobalValue(counter, 1);
        return _statistics.GetGlobalEntry(counter).Count;
    };
    const int32_t id = count("LootBox.IdCounter");
    const int32_t inARow = count("LootBox.OpenInARowCounter");
    for (const LootBoxReward& reward : rewards) {
        const CompensationModel paid = reward.Compensation.value_or(CompensationModel());
        _analytics.Create("lootbox_open")
            .SetParameter("lootbox_ID", id)
            .SetParameter("item_id", reward.ItemId)
            .SetParameter("item_type", reward.RewardType)
            .SetParameter("item_rarity", reward.Rarity)
            .SetParameter("item_chance", core::Format("{0:F2}", reward.Chance))
            .SetParameter("duplicate", reward.IsDuplicate())
            .SetParameter("duplicate_currency_type", reward.IsDuplicate() ? core::ToText(paid.CurrencyType) : "")
            .SetParameter("duplicate_currency_value", paid.Amount)
            .SetParameter("lootbox_open_count", inARow)
            .SetParameter("lootBox_type", type)
            .Flush(true);
    }
}

} // namespace meta

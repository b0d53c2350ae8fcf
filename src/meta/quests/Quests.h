#pragma once

#include "core/config/JsonRange.h"
#include "core/runtime/SafeEvent.h"
#include "core/tables/Database.h"
#include "core/time/DateTime.h"
#include "game/modes/GameModes.h"
#include "inventory/ItemKinds.h"
#include "meta/rewards/Rewards.h"

// Small tasks with a reward: first one after the other for who is new, then some for each day.

namespace meta {

enum class EQuestGiverKind { Rookie, Daily };
BOOST_DESCRIBE_ENUM(EQuestGiverKind, Rookie, Daily)

/// What a quest counts: first what is done in the menu, then what is done in matches.
enum class EQuestControllerKind {
    UnlockWeapon = 0,
    CollectCurrency = 1, // anywhere
    WeaponSkinChange = 2,
    OpenLootBox = 3,
    CharacterSkinChange = 5,
    LoadoutSettings = 6, // each change to a loadout with an active ability and two perks, or that it is so already
    Kills = 1000,
    GameStart = 1001,
    GameOver = 1002,
    Assists = 1003,
    AbilityActivate = 1004,
    ItemPickUp = 1005,
    DealDamage = 1006
};
BOOST_DESCRIBE_ENUM(EQuestControllerKind, UnlockWeapon, CollectCurrency, WeaponSkinChange, OpenLootBox,
                    CharacterSkinChange, LoadoutSettings, Kills, GameStart, GameOver, Assists, AbilityActivate,
                    ItemPickUp, DealDamage)

enum class EQuestDifficulty { None, Difficulty1, Difficulty2, Difficulty3, Difficulty4, Difficulty5 };
BOOST_DESCRIBE_ENUM(EQuestDifficulty, None, Difficulty1, Difficulty2, Difficulty3, Difficulty4, Difficulty5)

struct QuestModel {
    static constexpr std::string_view Required[] = {"Goal",           "Difficulty",     "ResetPrice",
                                                    "QuestGiverKind", "ControllerKind", "RewardType"};
    static constexpr core::JsonRange Ranges[] = {{"Goal", 1}, {"ResetPrice", 0}};

    std::string Id;
    std::string LocalizationKey; // of its text; no two quests of a day have the same
    bool IsCumulative = true;    // else it begins anew after each match that didn't complete it
    int32_t Goal = 1;
    EQuestDifficulty Difficulty = EQuestDifficulty::None;
    int32_t ResetPrice = 0; // in Cores, for another one in its place
    EQuestGiverKind QuestGiverKind = EQuestGiverKind::Rookie;
    EQuestControllerKind ControllerKind = EQuestControllerKind::Kills;

    ERewardType RewardType = ERewardType::Cores;
    std::string RewardItemId;
    int32_t RewardAmount = 0;

    // What counts. Each kind reads some of these; what isn't set asks for nothing, unless a comment says otherwise.
    game::EGameMode GameMode = game::EGameMode::Unknown;
    std::vector<inventory::EDamageType> DamageTypes; // no others count
    bool IsOnlyWin = false;
    std::string ItemId;
    inventory::EItemType ItemType = inventory::EItemType::Weapon; // no other counts
    bool InstantKill = false;
    inventory::EWeaponType WeaponType = inventory::EWeaponType::Empty;
    int32_t KillStreak = 0; // exactly so many
    int32_t MultiKills = 0; // exactly so many
    ECurrencyType CurrencyType = ECurrencyType::Cores;
    std::string AbilityId;

    const std::string& RowId() const { return Id; }
    std::string Fault() const { return RewardAmount >= 1 ? "" : "RewardAmount: expected at least 1"; }
};
BOOST_DESCRIBE_STRUCT(QuestModel, (),
                      (Id, LocalizationKey, IsCumulative, Goal, Difficulty, ResetPrice, QuestGiverKind, ControllerKind,
                       RewardType, RewardItemId, RewardAmount, GameMode, DamageTypes, IsOnlyWin, ItemId, ItemType,
                       InstantKill, WeaponType, KillStreak, MultiKills, CurrencyType, AbilityId))

/// Nobody is asked to fight with a rocket launcher.
inline bool CanBeGiven(const QuestModel& model) {
    return model.WeaponType != inventory::EWeaponType::RocketLauncher;
}

/// The record "Quests".
struct QuestsDatabaseAsset {
    static constexpr const char* ConfigName = "Quests";

    std::vector<QuestModel> Models;
};
BOOST_DESCRIBE_STRUCT(QuestsDatabaseAsset, (), (Models))

/// What one of a day's quests is drawn from. A difficulty that is named twice has twice the chance.
struct QuestDifficultyBunch {
    std::vector<EQuestDifficulty> Difficulties;
};
BOOST_DESCRIBE_STRUCT(QuestDifficultyBunch, (), (Difficulties))

/// The record "DailyQuestSettings": a bunch for each quest of a day.
struct DailyQuestSettings {
    static constexpr const char* ConfigName = "DailyQuestSettings";
    static constexpr size_t Most = 3; // that windows have room for

    std::vector<QuestDifficultyBunch> _difficultiesBunches;

    std::string Fault() const {
        return _difficultiesBunches.size() <= Most
                   ? ""
                   : core::Format("_difficultiesBunches: there is room for {0} quests a day", Most);
    }
};
BOOST_DESCRIBE_STRUCT(DailyQuestSettings, (), (_difficultiesBunches))

using IQuestsDatabase = core::IDatabase<std::string, QuestModel>;

/// A quest without a goal, or with a reward that nobody can be given, is an error.
class QuestsDatabase final : public core::Extends<core::ADatabase<std::string, QuestModel>> {
public:
    QuestsDatabase(const QuestsDatabaseAsset& asset, const IRewardController& rewards);

    /// A new player's quests, in the order in which they are given.
    const std::vector<const QuestModel*>& RookieQuests() const { return _rookieQuests; }

private:
    std::vector<const QuestModel*> _rookieQuests;
};

/// A quest that the player has.
class QuestEntity final {
public:
    QuestEntity(const meta::QuestModel& model, int32_t index, int32_t progress = 0)
        : QuestModel(model), Index(index), _progress(std::clamp(progress, 0, model.Goal)) {}

    const meta::QuestModel& QuestModel;
    const int32_t Index; // in the chain, or among those of the day

    int32_t Progress() const { return _progress; }
    bool IsCompleted() const { return _progress >= QuestModel.Goal; }
    /// A completed quest doesn't rise any more, which is logged.
    void IncrementProgress(int32_t quantity);
    void ResetProgress();
    std::string ToText() const;

    bool IsSendingAnalytics = false; // the present progress is reported
    bool IsLeftOver = false;         // from a day before: the new day's quest waits until its reward is taken

private:
    int32_t _progress;
};

using QuestEntities = std::vector<std::shared_ptr<QuestEntity>>;

/// All quests that the player has, in the order in which they came.
class QuestEntityController final {
public:
    const QuestEntities& All() const { return _quests; }
    /// A list of its own, since quests come and go while one walks it.
    QuestEntities GetQuestEntities(EQuestGiverKind kind) const;
    /// Whether the player has that very quest, not one like it.
    bool Has(const QuestEntity& quest) const;

    void AddQuestEntity(std::shared_ptr<QuestEntity> quest);
    void RemoveQuestEntity(const QuestEntity& quest);
    /// Removes all quests of a kind, the last first.
    void RemoveQuestEntities(EQuestGiverKind kind);

    bool IsRookieQuestsCompleted() const { return _isRookieQuestsCompleted; }
    void SetRookieQuestsCompleted(bool isCompleted);
    core::LocalTime DailyQuestsDateReset = core::EarliestDate; // from when on there are new ones

    core::SafeEvent<bool> OnRookieQuestsCompleteChange; // also when it was so before
    core::SafeEvent<const QuestEntity&> OnAddQuestEntity;
    core::SafeEvent<const QuestEntity&> OnRemoveQuestEntity;
    core::SafeEvent<const QuestEntity&> OnQuestProgress;

private:
    QuestEntities _quests;
    bool _isRookieQuestsCompleted = false;
};

} // namespace meta

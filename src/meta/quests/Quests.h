#pragma once

#include "core/config/JsonRange.h"
#include "core/runtime/SafeEvent.h"
#include "core/tables/Database.h"
#include "core/time/DateTime.h"
#include "game/modes/GameModes.h"
#include "inventory/ItemKinds.h"
#include "meta/rewards/Rewards.h"

// Small tasks with a reward: a chain of rookie quests for new players, then new ones every day.

namespace meta {

enum class EQuestGiverKind { Rookie, Daily };
BOOST_DESCRIBE_ENUM(EQuestGiverKind, Rookie, Daily)

/// The action that a quest counts. Actions in the menu come first, then actions in matches.
enum class EQuestControllerKind {
    UnlockWeapon = 0,
    CollectCurrency = 1, // in the menu and in matches
    WeaponSkinChange = 2,
    OpenLootBox = 3,
    CharacterSkinChange = 5,
    // Changes that leave an active ability and two perks equipped. If they are already equipped when the quest begins,
    // that counts as one change.
    LoadoutSettings = 6,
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
    static constexpr core::JsonRange Ranges[] = {{"Goal", 1}, {"ResetPrice", 0}, {"RewardAmount", 0, 1'000'000}};

    std::string Id;
    std::string LocalizationKey; // of the quest's text; unique among the current daily quests
    bool IsCumulative = true;    // if false, the quest must be completed within one match
    int32_t Goal = 1;
    EQuestDifficulty Difficulty = EQuestDifficulty::None;
    int32_t ResetPrice = 0; // in Cores, to replace the quest with another
    EQuestGiverKind QuestGiverKind = EQuestGiverKind::Rookie;
    EQuestControllerKind ControllerKind = EQuestControllerKind::Kills;

    ERewardType RewardType = ERewardType::Cores;
    std::string RewardItemId;
    int32_t RewardAmount = 0;

    // Conditions for what counts. Each kind of quest checks only some of them. An unset condition allows everything,
    // unless its comment says otherwise.
    game::EGameMode GameMode = game::EGameMode::Unknown;
    std::vector<inventory::EDamageType> DamageTypes; // only damage of these types counts; if empty, no damage counts
    bool IsOnlyWin = false;
    std::string ItemId;
    inventory::EItemType ItemType = inventory::EItemType::Weapon; // only items of this type count
    bool InstantKill = false;
    inventory::EWeaponType WeaponType = inventory::EWeaponType::Empty;
    int32_t KillStreak = 0;                            // exact length of the streak; 0: any
    int32_t MultiKills = 0;                            // exact number of kills in quick succession; 0: any
    ECurrencyType CurrencyType = ECurrencyType::Cores; // only this currency counts
    std::string AbilityId;

    const std::string& RowId() const { return Id; }
    std::string Fault() const { return RewardAmount >= 1 ? "" : "RewardAmount: expected at least 1"; }
};
BOOST_DESCRIBE_STRUCT(QuestModel, (),
                      (Id, LocalizationKey, IsCumulative, Goal, Difficulty, ResetPrice, QuestGiverKind, ControllerKind,
                       RewardType, RewardItemId, RewardAmount, GameMode, DamageTypes, IsOnlyWin, ItemId, ItemType,
                       InstantKill, WeaponType, KillStreak, MultiKills, CurrencyType, AbilityId))

/// Whether the quest may be given to players. Quests that require a rocket launcher never are.
inline bool CanBeGiven(const QuestModel& model) {
    return model.WeaponType != inventory::EWeaponType::RocketLauncher;
}

/// The config record "Quests".
struct QuestsDatabaseAsset {
    static constexpr const char* ConfigName = "Quests";

    std::vector<QuestModel> Models;
};
BOOST_DESCRIBE_STRUCT(QuestsDatabaseAsset, (), (Models))

/// The difficulties that one daily quest is picked from. A difficulty that is listed twice is twice as likely.
struct QuestDifficultyBunch {
    std::vector<EQuestDifficulty> Difficulties;
};
BOOST_DESCRIBE_STRUCT(QuestDifficultyBunch, (), (Difficulties))

/// The config record "DailyQuestSettings", with the possible difficulties of each daily quest.
struct DailyQuestSettings {
    static constexpr const char* ConfigName = "DailyQuestSettings";
    static constexpr size_t MaxQuests = 3; // the menu has no room for more

    std::vector<QuestDifficultyBunch> _difficultiesBunches;

    std::string Fault() const {
        return _difficultiesBunches.size() <= MaxQuests
                   ? ""
                   : core::Format("_difficultiesBunches: expected at most {0} quests per day", MaxQuests);
    }
};
BOOST_DESCRIBE_STRUCT(DailyQuestSettings, (), (_difficultiesBunches))

using IQuestsDatabase = core::IDatabase<std::string, QuestModel>;

/// The table of quests. Throws if a quest has no goal, or a reward that can't be given.
class QuestsDatabase final : public core::Extends<core::ADatabase<std::string, QuestModel>> {
public:
    QuestsDatabase(const QuestsDatabaseAsset& asset, const IRewardController& rewards);

    /// Returns the quests for new players, in the order in which they are given.
    const std::vector<const QuestModel*>& RookieQuests() const { return _rookieQuests; }

private:
    std::vector<const QuestModel*> _rookieQuests;
};

/// One of the player's current quests, with its progress.
class QuestEntity final {
public:
    QuestEntity(const meta::QuestModel& model, int32_t index, int32_t progress = 0)
        : QuestModel(model), Index(index), _progress(std::clamp(progress, 0, model.Goal)) {}

    const meta::QuestModel& QuestModel;
    const int32_t Index; // position in the rookie chain, or slot among the daily quests

    int32_t Progress() const { return _progress; }
    bool IsCompleted() const { return _progress >= QuestModel.Goal; }
    /// Adds to the progress. Logs and ignores an attempt to advance a completed quest.
    void IncrementProgress(int32_t quantity);
    void ResetProgress();
    std::string ToText() const;

    bool IsSendingAnalytics = false; // whether the current progress has been reported
    bool IsLeftOver = false; // from an earlier day; the slot gets no new quest until this one's reward is claimed

private:
    int32_t _progress;
};

using QuestEntities = std::vector<std::shared_ptr<QuestEntity>>;

/// The player's current quests, in the order in which they were given.
class QuestEntityController final {
public:
    const QuestEntities& All() const { return _quests; }
    /// Returns a copy, so that quests can be added and removed while iterating over it.
    QuestEntities GetQuestEntities(EQuestGiverKind kind) const;
    /// Whether the player has this very object, not just the same kind of quest.
    bool Has(const QuestEntity& quest) const;

    void AddQuestEntity(std::shared_ptr<QuestEntity> quest);
    void RemoveQuestEntity(const QuestEntity& quest);
    /// Removes all quests of a kind, starting with the last.
    void RemoveQuestEntities(EQuestGiverKind kind);

    bool IsRookieQuestsCompleted() const { return _isRookieQuestsCompleted; }
    void SetRookieQuestsCompleted(bool isCompleted);
    core::LocalTime DailyQuestsDateReset = core::EarliestDate; // when the next daily quests are due

    core::SafeEvent<bool> OnRookieQuestsCompleteChange; // raised even if the value hasn't changed
    core::SafeEvent<const QuestEntity&> OnAddQuestEntity;
    core::SafeEvent<const QuestEntity&> OnRemoveQuestEntity;
    core::SafeEvent<const QuestEntity&> OnQuestProgress;

private:
    QuestEntities _quests;
    bool _isRookieQuestsCompleted = false;
};

} // namespace meta

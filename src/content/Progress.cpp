#include "content/Progress.h"

#include "content/HeadlessProfile.h"
#include "content/Quests.h"
#include "core/random/RandomProvider.h"
#include "match/GameSettings.h"
#include "match/MatchRules.h"
#include "meta/MetaInstaller.h"
#include "meta/quests/QuestGivers.h"
#include "meta/quests/QuestTracker.h"
#include "meta/results/GameResult.h"
#include "meta/rewards/DailyReward.h"
#include "meta/rewards/LootBoxes.h"
#include "meta/weapons/Upgrades.h"
#include "players/registry/PlayersInfoDatabase.h"

#include <array>
#include <cmath>
#include <fmt/format.h>

namespace content {

namespace {

using meta::ECurrencyType;
using meta::ItemId;

constexpr double MatchSeconds = 220; // average length of a team deathmatch, measured over many matches
constexpr double PauseSeconds = 60;  // until the next match
constexpr double EveningSeconds = 3600;
constexpr double DaySeconds = 24 * 3600;
constexpr int32_t Players = 10;
constexpr double MeanKills = 7;

/// Puts the simulated player in team Alpha, which is the first half of the players.
struct OwnTeam final : core::Implements<match::ILocalPlayerTeamProvider> {
    game::EPlayerTeam GetTeam() const override { return game::EPlayerTeam::Alpha; }
    game::EPlayerTeam GetEnemyTeam() const override { return game::EPlayerTeam::Bravo; }
    match::ERoundResult GetRoundResult(game::EPlayerTeam winner) const override {
        return winner == game::EPlayerTeam::None ? match::ERoundResult::Draw
               : winner == GetTeam()             ? match::ERoundResult::Win
                                                 : match::ERoundResult::Lose;
    }
};

struct Kills final : core::Implements<match::IPlayersScoreController> {
    explicit Kills(match::IGameplayStatisticsDatabase& statistics) : statistics(statistics) {}

    core::Dictionary<core::EntityId, int32_t> GetAllScores() const override { return {}; }
    std::vector<match::PlayerScoreData> GetOrderedScore() const override {
        std::vector<match::PlayerScoreData> scores;
        for (auto&& [id, entry] : statistics.All()) {
            scores.push_back({id, entry.Kills});
        }
        std::ranges::stable_sort(scores, std::greater(), &match::PlayerScoreData::Score);
        return scores;
    }
    int32_t GetTeamScore(game::EPlayerTeam) const override { return 0; }
    std::string ToText() const override { return {}; }

    match::IGameplayStatisticsDatabase& statistics;
};

class ProgressSimulation : private HeadlessProfile {
public:
    ProgressSimulation(core::IConfigReader& records, const SkillProfile& profile)
        : HeadlessProfile(records), _profile(profile) {
        Get<meta::IInventory>().OnCurrencyChange.Subscribe(
            _subscriptions, [this](const meta::InventoryCurrencyEventArgs& change) { Count(change); });
        auto& weapons = Get<meta::IPlayerWeaponsController>();
        weapons.OnWeaponAdded.Subscribe(_subscriptions, [this](const ItemId&, bool isBought) { OnWeapon(isBought); });
        weapons.OnUnlockAttachment.Subscribe(_subscriptions, [this] {
            ++_progress.skins;
            RecordNews();
        });
        Get<meta::ILootBoxController>().OnOpenLootBox.Subscribe(_subscriptions, [this] { RecordNews(); });
        Get<meta::QuestEntityController>().OnAddQuestEntity.Subscribe(
            _subscriptions, [this](const meta::QuestEntity& quest) {
                _progress.questsGiven += quest.QuestModel.QuestGiverKind == meta::EQuestGiverKind::Daily;
            });
        Get<meta::IPlayerLevelController>().OnLevelUp.Subscribe(_subscriptions, [this](int32_t level) {
            RecordNews();
            _progress.levels[level] = Hours();
        });
    }

    void PlayEvening() {
        const double start = _clock.RealSeconds();
        Get<meta::IDailyRewardController>().TakeReward();
        Get<meta::QuestActivator>().OnServerTimeReady();
        for (double left = EveningSeconds; left > 0; left -= MatchSeconds + PauseSeconds) {
            _clock.AdvancePaused(MatchSeconds);
            _playedSeconds += MatchSeconds;
            PlayMatch();
            OpenBoxes();
            while (Spend()) {
            }
            TakeQuestRewards();
            _clock.AdvancePaused(PauseSeconds);
            _playedSeconds += PauseSeconds;
        }
        _clock.AdvancePaused(DaySeconds - (_clock.RealSeconds() - start));
    }

    Progress Sum() {
        _progress.boughtAll =
            static_cast<double>(_bought) / static_cast<double>(_bought + PossiblePurchases(false).size());
        return _progress;
    }

private:
    /// An upgrade or a weapon that the player can buy.
    struct PossiblePurchase {
        int32_t price;
        std::function<bool()> buy;
    };

    double Hours() const { return _playedSeconds / 3600; }

    void RecordNews() {
        if (Get<meta::IPlayerLevelController>().Level() < meta::IPlayerLevelController::LevelLimit) {
            _progress.longestWait = std::max(_progress.longestWait, Hours() - _lastNews);
        }
        _lastNews = Hours();
    }
    void OnWeapon(bool isBought) {
        RecordNews();
        _progress.weapons += isBought ? 1 : 0;
        if (isBought && _progress.firstWeapon == 0) {
            _progress.firstWeapon = Hours();
        }
    }
    void Count(const meta::InventoryCurrencyEventArgs& change) {
        if (change.IsIncrement && change.TradeItemId == meta::ToTradeItem(ECurrencyType::Cores)) {
            _progress.cores += change.Quantity;
        }
    }

    /// Returns a random number of kills from a Poisson distribution.
    int32_t RollKills(double mean) {
        int32_t kills = 0;
        for (double left = mean;; ++kills) {
            left += std::log(1 - 0.999999 * static_cast<double>(core::GlobalRandom().Value()));
            if (left < 0) {
                return kills;
            }
        }
    }

    void PlayMatch() {
        core::Container match(&_project);
        match.BindInstance(std::make_unique<players::MatchInfo>(players::MatchInfo{.GameMode = Mode}));
        match::BindRules(match);
        match.Bind<players::PlayersInfoDatabase>();
        match.Bind<core::EntitiesContext>();
        match.Bind<core::AEntityIdDatabase<match::StatisticsEntry>>();
        match.Bind<Kills>();
        match.Bind<players::LocalPlayerProvider>();
        match.Bind<OwnTeam>();
        match.Bind<match::MatchStatus>();
        core::RawInstaller::Install<meta::BattleRewardsInstaller>(match);
        match.Get<players::ILocalPlayerSetter>().SetLocal(1, core::EntityId(1));
        int32_t ahead = 0;
        int32_t ownKills = 0;
        for (int32_t player = 1; player <= Players; ++player) {
            auto entry = std::make_shared<match::StatisticsEntry>();
            entry->Kills = RollKills(player == 1 ? MeanKills * _profile.skill : MeanKills);
            ahead += player <= Players / 2 ? entry->Kills : -entry->Kills;
            match.Get<match::IGameplayStatisticsDatabase>().Add(core::EntityId(player), entry);
            ownKills = player == 1 ? entry->Kills : ownKills;
        }
        match.Get<match::IGameOverListener>().OnGameOver({.WinnerTeam = ahead > 0   ? game::EPlayerTeam::Alpha
                                                                        : ahead < 0 ? game::EPlayerTeam::Bravo
                                                                                    : game::EPlayerTeam::None});
        PlayQuests(ownKills, ahead > 0);
    }

    /// Counts a finished match towards the quests, mostly in proportion to the player's kills. Also counts the menu
    /// actions that new players' quests ask for.
    void PlayQuests(int32_t kills, bool isWon) {
        using enum meta::EQuestControllerKind;
        auto& tracker = _menu.Get<meta::QuestTracker>();
        for (const auto kind : {Kills, Assists, AbilityActivate, ItemPickUp, DealDamage}) {
            tracker.Count(kind, [&](const meta::QuestModel& quest) {
                const bool isForNewPlayers = quest.QuestGiverKind == meta::EQuestGiverKind::Rookie;
                return isForNewPlayers ? kills : RollKills(QuestProgressInMatch(quest.Id) * kills / MeanKills);
            });
        }
        tracker.Count(GameOver, [&](const meta::QuestModel& quest) { return isWon || !quest.IsOnlyWin; });
        tracker.OnGameOver({});
        tracker.Count(WeaponSkinChange); // new players have quests for these two menu actions
        tracker.Count(LoadoutSettings);
    }

    void TakeQuestRewards() {
        for (const auto& quest : meta::QuestEntities(Get<meta::QuestEntityController>().All())) {
            const bool isDaily = quest->QuestModel.QuestGiverKind == meta::EQuestGiverKind::Daily;
            _progress.quests += Get<meta::QuestTurnInService>().TurnInQuest(*quest) && isDaily;
        }
    }

    void OpenBoxes() {
        auto& boxes = Get<meta::ILootBoxController>();
        for (const auto kind : {meta::ELootBoxType::Bronze, meta::ELootBoxType::Silver, meta::ELootBoxType::Gold}) {
            while (boxes.CanBuyLootBox(kind)) {
                boxes.TryBuyLootBox(kind);
            }
            while (boxes.CanOpenLootBox(kind)) {
                boxes.OpenLootBox(kind);
            }
        }
    }

    template <class Upgrades, class Id>
    void AddUpgrade(std::vector<PossiblePurchase>& purchases, const Id& id, bool onlyNext) {
        auto& upgrades = Get<Upgrades>();
        const auto price = upgrades.GetUpgradePrice(id);
        const int32_t steps = upgrades.GetMaxUpgradeLevel(id) - upgrades.GetUpgradeLevel(id);
        for (int32_t step = 0; price && step < (onlyNext ? 1 : steps); ++step) {
            purchases.push_back({price->Amount, [&upgrades, id] { return upgrades.TryUpgrade(id); }});
        }
    }

    std::vector<PossiblePurchase> PossiblePurchases(bool onlyNext) {
        auto& weapons = Get<meta::IPlayerWeaponsController>();
        std::vector<PossiblePurchase> purchases;
        for (const ItemId& weapon : Get<meta::UnlockedContentController>().GetAvailableToBuyWeapons()) {
            purchases.push_back({Get<inventory::IItemsDatabase>().Get(weapon)->Price,
                                 [&weapons, weapon] { return weapons.TryBuyWeapon(weapon); }});
        }
        if (onlyNext && !purchases.empty()) {
            // The player saves up for new weapons before buying upgrades.
            return purchases;
        }
        for (const std::string& weapon : weapons.Data().Weapons) {
            AddUpgrade<meta::IWeaponUpgradesController>(purchases, ItemId(weapon), onlyNext);
        }
        for (const meta::AbilityId& ability : Get<meta::UnlockedAbilitiesProvider>().GetAbilities()) {
            AddUpgrade<meta::IAbilityUpgradesController>(purchases, ability, onlyNext);
        }
        return purchases;
    }

    /// Makes the cheapest possible purchase. Returns false if there is too little money, or nothing left to buy.
    bool Spend() {
        const std::vector<PossiblePurchase> purchases = PossiblePurchases(true);
        const auto cheapest = std::ranges::min_element(purchases, {}, &PossiblePurchase::price);
        if (cheapest == purchases.end() || Get<meta::IInventory>().GetAmount(ECurrencyType::Cores) < cheapest->price ||
            !cheapest->buy()) {
            return false;
        }
        ++_bought;
        RecordNews();
        return true;
    }

    const SkillProfile& _profile;
    core::Lifetime _subscriptions;
    Progress _progress;
    double _playedSeconds = 0;
    double _lastNews = 0;
    size_t _bought = 0;
};

} // namespace

Progress Play(core::IConfigReader& records, const SkillProfile& profile, int32_t evenings) {
    core::SeedProcess(1);
    ProgressSimulation simulation(records, profile);
    for (int32_t evening = 0; evening < evenings; ++evening) {
        simulation.PlayEvening();
    }
    return simulation.Sum();
}

std::string ProgressTable(core::IConfigReader& records) {
    constexpr int32_t Evenings = 150;
    std::string table =
        fmt::format("Progress in {} evenings of an hour each. The first columns are hours: until each level and the\n"
                    "first bought weapon, and the longest wait for anything new. The last two are the share of all\n"
                    "weapons and upgrades that was bought, and of daily quests that were completed.\n",
                    Evenings);
    table += fmt::format("{:<12}{:>8}{:>8}{:>8}{:>8}{:>10}{:>10}{:>9}{:>7}{:>10}{:>8}{:>8}\n", "player", "level 5",
                         "10", "20", "50", "weapon", "wait", "weapons", "skins", "Cores/h", "bought", "quests");
    for (const SkillProfile& profile : SkillProfiles) {
        const Progress progress = Play(records, profile, Evenings);
        table += fmt::format("{:<12}", profile.name);
        for (const int32_t level : {5, 10, 20, 50}) {
            const auto found = progress.levels.find(level);
            table +=
                found == progress.levels.end() ? fmt::format("{:>8}", "-") : fmt::format("{:>8.1f}", found->second);
        }
        table += fmt::format("{:>10.1f}{:>10.1f}{:>9}{:>7}{:>10.0f}{:>6.0f} %{:>6.0f} %\n", progress.firstWeapon,
                             progress.longestWait, progress.weapons, progress.skins,
                             static_cast<double>(progress.cores) / Evenings, 100 * progress.boughtAll,
                             100.0 * progress.quests / progress.questsGiven);
    }
    return table;
}

} // namespace content

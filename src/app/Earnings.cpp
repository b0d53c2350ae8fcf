/*
 * Equips a match without the application with storage, statistics, quests and rewards, and
 * describes afterwards what its player has earned. A listener makes the first player who joins the
 * local one, to whom the earnings then belong. The text is built from the match's result, level
 * and quests, so it has to be requested while the container still exists.
 */
#include "app/Earnings.h"

#include "battle/announcements/AnnouncementInstaller.h"
#include "meta/MetaInstaller.h"
#include "meta/quests/QuestGivers.h"
#include "meta/quests/QuestInstallers.h"
#include "meta/results/GameResult.h"
#include "players/signals/PlayerListeners.h"
#include "reports/AnalyticsController.h"
#include "storage/StatisticsManager.h"
#include "weapons/AimingAssist.h"

#include <fmt/format.h>

namespace app {

namespace {

// Takes the place of a real analytics service and drops what it is sent, so that simulated matches
// report nothing.
struct NullAnalytics final : core::Implements<reports::IAnalyticsProvider> {
    void SendEvent(const std::string&, const reports::AnalyticsParameters&) override {}
};

/// Treats the first player to join as the local player, and gives them the quests that are due.
class EarningBot final : public core::Implements<players::IPlayerAddedListener, players::IPlayerEnableListener> {
public:
    EarningBot(const players::ILocalPlayerProvider& localPlayer, players::ILocalPlayerSetter& setter,
               meta::QuestActivator& quests, const core::EntitiesContext& entities)
        : _localPlayer(localPlayer), _setter(setter), _quests(quests), _entities(entities) {}

    void OnPlayerAdded(const players::PlayerAddedSignal& signal) override {
        // Only the first player finds this empty; later ones leave the choice alone. The local
        // player is set before the quests are activated, so that they find somebody to belong to.
        if (_localPlayer.EntityId().IsNull()) {
            _setter.SetLocal(signal.Player.Id, signal.Player.EntityId);
            _quests.OnServerTimeReady();
        }
    }
    /// Turns off aim assist for simulated and idle people (players of type Local). They represent people with a mouse,
    /// for whom aim assist is off by default.
    void OnPlayerEnable(const players::PlayerEnableSignal& signal) override {
        // Players without aiming zones are skipped. The type is read when the player is enabled,
        // so a bot that was turned into a Local player after joining counts as a person here.
        auto* zones = _entities.TryGet<weapons::AimingZones>(signal.Player.EntityId);
        if (zones && signal.Player.Type == players::EPlayerType::Local) {
            zones->IsAimingAssistActive = false;
        }
    }

private:
    const players::ILocalPlayerProvider& _localPlayer;
    players::ILocalPlayerSetter& _setter;
    meta::QuestActivator& _quests;
    const core::EntitiesContext& _entities;
};

// Any currency other than the gold and silver keys is called a bronze key.
std::string NameOf(meta::ECurrencyType key) {
    return key == meta::ECurrencyType::GoldKey     ? "gold key"
           : key == meta::ECurrencyType::SilverKey ? "silver key"
                                                   : "bronze key";
}

} // namespace

// The order matters: the date provider is bound before its date is set, and the storage before the
// statistics and the meta services.
void AddEarningPlayer(core::Container& match, const PersistentProfile* profile) {
    match.Bind<core::ServerDateTimeProvider>();
    if (profile) {
        // Binds the caller's store instead of a new one, so that this match continues from the
        // progress in it.
        match.BindInstance(profile->store);
        match.Get<core::IDateTimeProvider>().SetServerDate(profile->now);
    } else {
        match.Bind<storage::MemoryDataService>();
    }
    match.Bind<storage::StatisticsManager>();
    match.Bind<NullAnalytics>();
    match.Bind<reports::AnalyticsController>();
    core::RawInstaller::Install<meta::MetaInstaller>(match);
    match.Bind<players::LocalPlayerProvider>();
    match.Bind<match::LocalPlayerTeamProvider>();
    match.Bind<EarningBot>();
    // Rewards and quest tracking are installed only where the match lets players earn; the
    // services above are there in either case.
    if (meta::IsEarning(match)) {
        core::RawInstaller::Install<meta::BattleRewardsInstaller>(match);
        core::RawInstaller::Install<meta::QuestGameInstaller>(match);
    }
    core::RawInstaller::Install<battle::AnnouncementInstaller>(match);
}

std::string EarningsText(core::Container& match) {
    // Both a missing result service and a result that isn't there yet lead to the empty string.
    const auto* results = match.Find<meta::IGameResult>(); // null in replays
    const meta::GameResultModel* result = results ? results->Get() : nullptr;
    if (!result) {
        return {};
    }
    std::string text = fmt::format("earned {} experience, {} Cores", result->TotalExp(), result->Cores);
    // Both lists are appended one after the other without merging, so the same kind of key can
    // appear twice, as in ", 1 gold key, 2 gold key".
    for (const auto* keys : {&result->PickedUp, &result->BattleRewards}) {
        for (const meta::BattleReward& reward : *keys) {
            text += fmt::format(", {} {}", reward.Amount, NameOf(reward.CurrencyType));
        }
    }
    const auto& level = match.Get<meta::IPlayerLevelController>();
    text += fmt::format("; level {}, {} of {} to the next\n", level.Level(), level.Exp(), level.Model().Exp);
    // One line for each quest, such as "quest 7: 3 of 10", with ", done" added once it is
    // completed.
    for (const auto& quest : match.Get<meta::QuestEntityController>().All()) {
        text += fmt::format("quest {}: {} of {}{}\n", quest->QuestModel.Id, quest->Progress(), quest->QuestModel.Goal,
                            quest->IsCompleted() ? ", done" : "");
    }
    return text;
}

} // namespace app

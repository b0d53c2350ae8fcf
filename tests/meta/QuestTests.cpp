/*
 * Checks that quests count the right actions, survive restarts, pay their rewards once and are
 * replaced on a new day. A menu player or a running match is set up first, then the tests add
 * quests, cause actions through the real services or by raising events, and compare the progress.
 * A restart is simulated by building a second player from the settings that the first one left
 * behind, which requires a frame to end first, because only that copies changed settings to the
 * simulated disk. Random draws are seeded from the day, so runs are repeatable. Several tests
 * first remove the rookie quests, since daily quests only appear once that chain is done.
 */
#include "core/LogCapture.h"
#include "inventory/Inventory.h"
#include "inventory/ItemsConst.h"
#include "meta/EarningMatch.h"
#include "meta/quests/QuestGivers.h"
#include "meta/quests/QuestRewardHint.h"
#include "meta/quests/QuestRules.h"

#include <gmock/gmock.h>

#include <set>

namespace meta {

using testing::ElementsAre;
using testing::IsEmpty;
using namespace std::chrono_literals;
using enum EQuestControllerKind;
namespace ItemsConst = inventory::ItemsConst;

namespace {

/// A player in the menu, after the program has started.
struct QuestPlayer : Player {
    // The base class loads the kept data at a fixed start date, and only then does `later` move
    // the clock, so `later` counts from that date and not from the previous player's time. The
    // menu has to be built before the server time is announced, so that its objects exist when
    // quests are handed out.
    explicit QuestPlayer(const StoredValues& kept = {}, std::chrono::days later = {}) : Player(kept) {
        Pass(later);
        core::SeedProcess(static_cast<int32_t>(later.count()) + 1); // different random numbers each day
        core::RawInstaller::Install<QuestMainMenuInstaller>(menu);
        menu.Build();
        Get<core::IServerTimeInitializable>().OnServerTimeReady();
    }

    // These members are initialized after the base class has built the project container and
    // before the constructor's body runs, so the body can already use them.
    QuestEntityController& quests = Get<QuestEntityController>();
    IInventory& inventory = Get<IInventory>();
    // A child of the project container. As the last member it is destroyed first, while its parent
    // still exists.
    core::Container menu{&container};

    int32_t Cores() { return inventory.GetAmount(ECurrencyType::Cores); }
    // Keeps the order of the controller's list, which tests rely on when they compare with
    // ElementsAre.
    std::vector<std::string> Ids() {
        std::vector<std::string> ids;
        for (const auto& quest : quests.All()) {
            ids.push_back(quest->QuestModel.Id);
        }
        return ids;
    }
    // Adds exactly what is left: with a goal of 5 and a progress of 2 it adds 3, and for a quest
    // that stands at its goal it adds 0.
    void Finish(QuestEntity& quest) { quest.IncrementProgress(quest.QuestModel.Goal - quest.Progress()); }
    // An empty result means that nothing was paid, for example because the quest isn't completed
    // or was already claimed.
    bool TakeReward(QuestEntity& quest) { return Get<QuestTurnInService>().TurnInQuest(quest).has_value(); }
    // Puts the player past the rookie chain. Tests read three daily quests right after this call,
    // without announcing the server time again.
    void BecomeExperienced() {
        quests.RemoveQuestEntities(EQuestGiverKind::Rookie);
        quests.SetRookieQuestsCompleted(true);
    }
};

/// Gives the player a quest whose goal is too high to reach, so that it stays open.
std::shared_ptr<QuestEntity> Give(core::Container& scene, const QuestModel& model) {
    // Callers mostly pass temporary models, so each one is copied and kept until the process ends.
    // The pointers keep the address of every copy stable when the vector grows, so references to
    // earlier models stay valid.
    static std::vector<std::unique_ptr<QuestModel>> models;
    QuestModel& own = *models.emplace_back(std::make_unique<QuestModel>(model));
    // Raises smaller goals, so even `.Goal = 1` becomes 1000. The amounts used in these tests,
    // such as 550 Cores or 510 damage, then can't complete the quest, and progress can be compared
    // exactly.
    own.Goal = std::max(own.Goal, 1000);
    const auto quest = std::make_shared<QuestEntity>(own, 0);
    // The scene may be the menu's or the match's container. The quest must be added before the
    // action that it should count.
    scene.Get<QuestEntityController>().AddQuestEntity(quest);
    return quest;
}

/// Gives the player one quest of each kind: those that progress in matches if `isMatch` is true, otherwise those that
/// progress in the menu. Quests about damage count only energy damage, and quests about items count only consumables.
QuestEntities GiveEachKind(core::Container& scene, bool isMatch) {
    QuestEntities quests;
    // Walks the enumeration itself, so a newly added kind is tested without changing this
    // function. The split relies on the order of the enumerators: menu kinds come before `Kills`,
    // and match kinds start with it.
    boost::mp11::mp_for_each<boost::describe::describe_enumerators<EQuestControllerKind>>([&](auto kind) {
        if (isMatch == (kind.value >= Kills)) {
            quests.push_back(Give(scene, {.ControllerKind = kind.value,
                                          .DamageTypes = {inventory::EDamageType::Energy},
                                          .ItemType = inventory::EItemType::Consumable}));
        }
    });
    return quests;
}

/// Expects progress in all quests. Call it after doing everything that a quest can ask for.
void ExpectAllMoved(const QuestEntities& quests) {
    for (const auto& quest : quests) {
        // An EXPECT and not an ASSERT, so that one run lists every kind that didn't move.
        EXPECT_GT(quest->Progress(), 0) << "nothing counts " << core::EnumName(quest->QuestModel.ControllerKind)
                                        << ": add its rule to meta/quests/QuestRules.cpp, or the action to this test";
    }
}

// Returns copies of the ids, so a caller can remove rows from the table while walking through the
// result.
std::vector<std::string> DailyIds(const QuestsDatabase& table) {
    std::vector<std::string> ids;
    for (const QuestModel& model : table.Values()) {
        if (model.QuestGiverKind == EQuestGiverKind::Daily) {
            ids.push_back(model.Id);
        }
    }
    return ids;
}

} // namespace

// The quests in `all` are given first and collect progress from everything done below. The other
// quests are given just before their own action, so that their exact counts aren't affected by
// earlier steps.
TEST(Quests, CountActionsInTheMenu) {
    QuestPlayer player;
    const auto give = [&](const QuestModel& model) { return Give(player.menu, model); };
    const QuestEntities all = GiveEachKind(player.menu, false);
    const auto cores = give({.ControllerKind = CollectCurrency, .CurrencyType = ECurrencyType::Cores});
    const auto keys = give({.ControllerKind = CollectCurrency, .CurrencyType = ECurrencyType::GoldKey});
    const auto adverts = give({.ControllerKind = CollectCurrency, .CurrencyType = ECurrencyType::Ads});
    player.inventory.Add(ECurrencyType::Cores, 550);
    player.inventory.Remove(ECurrencyType::Cores, 50);
    // Spending doesn't take progress back: 550 added and 50 removed still count as 550. The other
    // two quests name different currencies and stay at 0.
    EXPECT_THAT((std::array{cores->Progress(), keys->Progress(), adverts->Progress()}), ElementsAre(550, 0, 0));

    const auto weapons = give({.ControllerKind = UnlockWeapon});
    player.Get<IPlayerWeaponsController>().AddWeapon(ItemsConst::Strip); // a gift, not a purchase
    player.Get<IPlayerWeaponsController>().TryBuyWeapon(ItemsConst::A45);
    EXPECT_EQ(weapons->Progress(), 1);

    const auto boxes = give({.ControllerKind = OpenLootBox});
    player.inventory.Add(ECurrencyType::BronzeLootBox, 1);
    player.Get<ILootBoxController>().OpenLootBox(ELootBoxType::Bronze);
    EXPECT_EQ(boxes->Progress(), 1);

    const auto skins = give({.ControllerKind = WeaponSkinChange});
    auto& attachments = player.Get<ILoadoutWeaponAttachmentStorage>();
    // A muzzle attachment is set before the skin to show that only the skin counts. Both calls
    // together give 1.
    attachments.SetAttachment(ItemsConst::Spearhead, AttachmentId("Spearhead.Muzzle.Brake"));
    attachments.SetAttachment(ItemsConst::Spearhead, AttachmentId("Spearhead.Skin.Ember"));
    EXPECT_EQ(skins->Progress(), 1);

    const auto places = give({.ControllerKind = LoadoutSettings});
    auto& loadout = player.Get<ILoadoutSettingsProvider>();
    // Fills the loadout in two steps. With one of the two passive places still empty nothing
    // counts, and filling the last one gives 1.
    LoadoutSettingsData chosen = loadout.Get();
    chosen.ActiveAbility = inventory::AbilityId("Hunt");
    chosen.PassiveAbility1 = inventory::AbilityId("Passive.Technician");
    loadout.Set(chosen);
    EXPECT_EQ(places->Progress(), 0);
    chosen.PassiveAbility2 = inventory::AbilityId("Passive.Agility");
    loadout.Set(chosen);
    EXPECT_EQ(places->Progress(), 1);
    // A quest given while the loadout is already full starts with 1, since the player couldn't
    // fill it again. The older quest must not receive that credit a second time.
    EXPECT_EQ(give({.ControllerKind = LoadoutSettings})->Progress(), 1) << "the loadout was already full";
    EXPECT_EQ(places->Progress(), 1) << "only new quests get credit for a full loadout";
    // Constructing the table is the check: it must accept a loadout quest with a goal above 1,
    // here 3.
    EXPECT_NO_THROW(QuestsDatabase({{{.Id = "Often", .Goal = 3, .ControllerKind = LoadoutSettings}}},
                                   player.Get<IRewardController>()));

    // The rule takes its event as an argument, so the test supplies one and raises it by hand. The
    // event is declared before the rule and therefore outlives it. This has to happen before the
    // check of `all`, which expects progress in each menu kind.
    core::Event<const std::string&> onChangeSkin;
    const SkinQuestRule rule(player.menu.Get<QuestTracker>(), onChangeSkin);
    onChangeSkin("Scout");
    ExpectAllMoved(all);
}

// Runs a table of cases against one match. The models leave out the kind, whose default counts
// kills, as the case "any kill" shows. Each row then adds one condition, mostly in pairs where one
// kill meets it and another doesn't.
TEST(Quests, CountOnlyKillsThatMeetTheirConditions) {
    using inventory::EDamageType;
    using inventory::EWeaponType;
    EarningMatch match;
    const auto& slots = match.game.Of<inventory::PlayerInventory>(0).Weapons;
    // The expected type comes from the weapon in the player's first slot, so the cases don't
    // depend on which weapon that is.
    const auto weapons = match.Get<inventory::IWeaponInstancesDatabase>().Get(slots[0]);
    const auto self = match.Get<players::ILocalPlayerProvider>().EntityId();
    using Kill = match::PlayerKillsEventArgs;
    const Kill plain{.PlayerId = self, .KillStreak = 1, .MultiKills = 1, .MurderWeapon = slots[0]};
    // Copies the plain kill and changes only the named fields, so a different result can only come
    // from those fields.
    const auto with = [&](auto change) {
        Kill kill = plain;
        change(kill);
        return kill;
    };
    // The murder weapon is still the one in the first slot. The cases expect the blow to count as
    // melee and not for that weapon's type.
    const Kill blow = with([](Kill& kill) {
        kill.DamageType = EDamageType::Contact;
        kill.IsQuickAttack = true;
    });
    // This instance number isn't taken from a weapon slot, so the type has to be found through the
    // item. The kill counts for rocket launchers and for this item, but not for rifles.
    const Kill rocket = with([](Kill& kill) { kill.MurderWeapon = {12345, ItemsConst::CavalierExplosive}; });
    // Sets both counters to 3. Together with the kill below it shows that these conditions ask for
    // an exact value: a quest for 3 counts the third kill, but the fourth gives nothing, although
    // 4 is more than 3.
    const Kill third = with([](Kill& kill) { kill.KillStreak = kill.MultiKills = 3; });
    const Kill fourth = with([](Kill& kill) { kill.KillStreak = kill.MultiKills = 4; });
    const Kill atOnce = with([](Kill& kill) { kill.InstantlyKilled = true; });
    // An empty player id stands for somebody other than the local player.
    const Kill others = with([](Kill& kill) { kill.PlayerId = {}; });
    const struct {
        const char* name;
        QuestModel quest;
        Kill kill;
        int32_t counted;
    } cases[] = {
        {"any kill", {}, plain, 1},
        {"another player's kill", {}, others, 0},
        {"in this mode", {.GameMode = game::EGameMode::Deathmatch}, plain, 1},
        {"in another mode", {.GameMode = game::EGameMode::Domination}, plain, 0},
        {"the right type of weapon", {.WeaponType = weapons->Type}, plain, 1},
        {"another type of weapon", {.WeaponType = EWeaponType::SniperRifle}, plain, 0},
        {"a melee hit with the right type of weapon", {.WeaponType = weapons->Type}, blow, 0},
        {"a melee hit for a melee quest", {.WeaponType = EWeaponType::Melee}, blow, 1},
        {"a shot for a melee quest", {.WeaponType = EWeaponType::Melee}, plain, 0},
        {"a rocket's explosion", {.WeaponType = EWeaponType::RocketLauncher}, rocket, 1},
        {"a weapon that no longer exists", {.WeaponType = EWeaponType::Rifle}, rocket, 0},
        {"the right weapon", {.ItemId = "Weapon.CavalierExplosive"}, rocket, 1},
        {"another weapon", {.ItemId = "Weapon.CavalierExplosive"}, plain, 0},
        {"a one-hit kill", {.InstantKill = true}, atOnce, 1},
        {"several hits for a one-hit quest", {.InstantKill = true}, plain, 0},
        {"the third kill of a streak", {.KillStreak = 3}, third, 1},
        {"the fourth kill of a streak", {.KillStreak = 3}, fourth, 0},
        {"a triple kill", {.MultiKills = 3}, third, 1},
        {"a quadruple kill", {.MultiKills = 3}, fourth, 0},
    };
    for (const auto& [name, model, kill, counted] : cases) {
        // Each case gets its own quest, which starts at 0 and is removed afterwards, so that later
        // kills don't reach it.
        const auto quest = Give(match.game.Container(), model);
        Raise(match.Get<match::IGameplayStatisticsPlayerTracker>().OnPlayerKillsUpdate(), kill);
        EXPECT_EQ(quest->Progress(), counted) << name;
        match.Get<QuestEntityController>().RemoveQuestEntity(*quest);
    }
}

// Runs in several modes, because their matches raise the events in different ways.
TEST(Quests, CountActionsInAMatch) {
    using enum game::EGameMode;
    for (const game::EGameMode mode : {Deathmatch, SoloDeathmatch, Domination, Gunfight}) {
        // Names the mode in each failure message, as the same checks run once per mode.
        SCOPED_TRACE(core::ToText(mode));
        EarningMatch match(mode);
        const auto give = [&](const QuestModel& model) { return Give(match.game.Container(), model); };
        const auto kills = give({.ControllerKind = Kills, .GameMode = mode});
        const auto damage = give({.ControllerKind = DealDamage, .DamageTypes = {inventory::EDamageType::Energy}});
        const auto noDamage = give({.ControllerKind = DealDamage});
        const auto abilities = give({.ControllerKind = AbilityActivate, .AbilityId = "Hunt"});
        const auto health = give({.ControllerKind = ItemPickUp, .ItemType = inventory::EItemType::Consumable});
        const auto ends = give({.ControllerKind = GameOver, .GameMode = mode});
        const auto wins = give({.ControllerKind = GameOver, .IsOnlyWin = true});
        // `Give` raises the goal to 1000, so the match reward can't complete this quest. It
        // therefore must be back at 0 after the match, whatever was earned.
        const auto cores = give({.IsCumulative = false, .Goal = 1, .ControllerKind = CollectCurrency});
        const auto atOnce = give({.IsCumulative = false, .ControllerKind = Kills});
        const QuestEntities all = GiveEachKind(match.game.Container(), true);
        const core::EntityId self = match.Get<players::ILocalPlayerProvider>().EntityId();
        auto& bus = match.Get<players::IPlayerBus>();

        match.game.Play(4); // until spawn protection has ended
        const size_t last = match.game.Players().size() - 1;
        // The player deals 10 and somebody else the remaining 500, so this death must not count as
        // the player's kill. It gives the quests about assists something to count.
        match.game.Of<players::Character>(last - 1).DamageReceived = {
            {.Dealer = self, .DamageType = inventory::EDamageType::Energy, .Amount = 10},
            {.Dealer = match.game.Players()[1], .DamageType = inventory::EDamageType::Energy, .Amount = 500}};
        match.game.Play(0.1f);
        // Here the player deals all the damage, which makes this the one kill that `kills` and
        // `atOnce` expect.
        match.game.Of<players::Character>(last).DamageReceived.push_back(
            {.Dealer = self, .DamageType = inventory::EDamageType::Energy, .Amount = 500});
        match.game.Play(0.1f);
        EXPECT_EQ(kills->Progress(), 1);
        EXPECT_EQ(atOnce->Progress(), 1);
        // Only a lower limit: of the 510 damage that the player dealt, at least 100 must count.
        EXPECT_GT(damage->Progress(), 99);
        EXPECT_EQ(noDamage->Progress(), 0) << "the quest lists no damage types, so no damage counts";

        // Fires four signals, of which the quest for "Hunt" may count only one. Both "Shield"
        // signals name another ability, and the two "Hunt" signals differ only in the ability
        // type.
        for (const auto type : {inventory::EAbilityType::Active, inventory::EAbilityType::Kinetic}) {
            for (const char* ability : {"Hunt", "Shield"}) {
                bus.Fire(inventory::AbilityStateChangedSignal{.OwnerId = self,
                                                              .AbilityId = inventory::AbilityId(ability),
                                                              .AbilityType = type,
                                                              .State = inventory::EAbilityState::Active});
            }
        }
        // The quest asks for consumables, so the ammunition picked up next must leave its progress
        // at 1.
        bus.Fire(inventory::ItemLootPickUpSignal{.PlayerId = self, .Type = inventory::EItemType::Consumable});
        bus.Fire(inventory::ItemLootPickUpSignal{.PlayerId = self, .Type = inventory::EItemType::Ammunition});
        EXPECT_EQ(abilities->Progress(), 1);
        EXPECT_EQ(health->Progress(), 1);

        // Until now the player and the other attacker have one kill each. One more makes it 2 to
        // 1, so the match is won even though it ends without a winning team.
        if (mode == SoloDeathmatch) { // without this kill, the player would only share first place
            bus.Fire(
                players::PlayerDeadSignal{match.game.Of<players::Player>(last), match.game.Of<players::Player>(0), {}});
        }
        // Ends the match without a winning team, which is a draw in the team modes. The reset of
        // single-match quests happens during this call, so their progress had to be checked before
        // it.
        match.End(game::EPlayerTeam::None);
        EXPECT_EQ(ends->Progress(), 1);
        EXPECT_EQ(wins->Progress(), mode == SoloDeathmatch ? 1 : 0) << "a draw isn't a win";
        EXPECT_EQ(atOnce->Progress(), 0) << "single-match progress is reset";
        EXPECT_EQ(cores->Progress(), 0);
        // The quests were given to a match that already existed, so the test raises the start
        // signal itself. It must come before the last check, which covers all match kinds.
        match.Get<match::IGameplayBus>().Fire(match::GameStartSignal());
        ExpectAllMoved(all);
    }
}

// Progress made by finishing the match still counts. Single-match quests are only reset afterwards.
TEST(Quests, CountTheEndOfAMatchBeforeBeingReset) {
    EarningMatch match;
    QuestModel once{.Id = "Once", .IsCumulative = false, .ControllerKind = GameOver};
    // Nothing is collected during the match, so only the currency paid at its end can bring this
    // quest to 5.
    QuestModel earned{.Id = "Earned", .IsCumulative = false, .Goal = 5, .ControllerKind = CollectCurrency};
    auto& quests = match.Get<QuestEntityController>();
    // Leaves only the two quests added below, so that they are at positions 0 and 1.
    quests.RemoveQuestEntities(EQuestGiverKind::Rookie);
    for (const QuestModel* model : {&once, &earned}) {
        quests.AddQuestEntity(std::make_shared<QuestEntity>(*model, 0));
    }
    std::vector<std::string> completed;
    // Declared after `completed`, so the subscription ends before the vector that its callback
    // writes to is destroyed.
    core::Lifetime subscriptions;
    match.Get<IQuestTracker>().OnQuestCompleted.Subscribe(subscriptions,
                                                          [&](const std::string& id) { completed.push_back(id); });
    match.End(game::EPlayerTeam::Alpha);
    // A second end must neither report the quests again nor reset them. The comparison below fails
    // on a repeated id, and completed quests have to stay completed.
    match.End(game::EPlayerTeam::Alpha);
    EXPECT_THAT(completed, testing::UnorderedElementsAre("Once", "Earned"));
    EXPECT_TRUE(quests.All().at(0)->IsCompleted() && quests.All().at(1)->IsCompleted());
}

// No match end is raised here, so the progress must have been saved while the match was still
// running.
TEST(Quests, KeepKillsAndAssistsIfTheProgramIsKilledDuringTheMatch) {
    EarningMatch match;
    auto& quests = match.Get<QuestEntityController>();
    quests.RemoveQuestEntities(EQuestGiverKind::Rookie);
    for (const char* id : {"Rookie3.Kills", "Daily.Assists"}) {
        quests.AddQuestEntity(std::make_shared<QuestEntity>(*match.Get<QuestsDatabase>().Get(id), 0));
    }
    const auto self = match.Get<players::ILocalPlayerProvider>().EntityId();
    const auto& tracker = match.Get<match::IGameplayStatisticsPlayerTracker>();
    const auto progressAfterARestart = [&] {
        // One frame is enough time for pending data to be written. The match then goes on, and the
        // next player starts from a copy of its settings.
        match.game.scheduler.Advance(1.0f / 60);
        QuestPlayer next(match.settings.All());
        std::vector<int32_t> progress;
        for (const auto& quest : next.quests.All()) {
            progress.push_back(quest->Progress());
        }
        return progress;
    };
    Raise(tracker.OnPlayerKillsUpdate(), match::PlayerKillsEventArgs{.PlayerId = self});
    EXPECT_THAT(progressAfterARestart(), ElementsAre(1, 0));
    Raise(tracker.OnPlayerAssistUpdate(), match::PlayerAssistsEventArgs{.PlayerId = self});
    // The kill from the first step must still be there, so saving the assist must not overwrite
    // it.
    EXPECT_THAT(progressAfterARestart(), ElementsAre(1, 1));
}

TEST(Quests, CountTheFirstWinOfPlayersWhoStartWithAMatch) {
    EarningMatch match; // the player has never been in the menu
    match.End(game::EPlayerTeam::Alpha);
    const QuestEntities quests = match.Get<QuestEntityController>().All();
    // Stops the test if the list is empty, because calling `front` on an empty vector is
    // undefined.
    ASSERT_EQ(quests.size(), 1u);
    EXPECT_EQ(quests.front()->QuestModel.Id, "Rookie1.FirstWin");
    EXPECT_TRUE(quests.front()->IsCompleted());
}

// Follows one reward through the chain: the first quest pays a bronze loot box, and opening that
// box completes the second quest. The restart at the end shows that completion is saved too.
TEST(Quests, PayTheirRewardOnlyOnce) {
    QuestPlayer player;
    EXPECT_THAT(player.Ids(), ElementsAre("Rookie1.FirstWin"));
    // Holds its own pointer, so the quest can be claimed a second time after it has left the
    // player's list.
    const auto first = player.quests.All().at(0);
    EXPECT_FALSE(player.TakeReward(*first)) << "not completed yet";
    player.Finish(*first);
    EXPECT_TRUE(player.TakeReward(*first));
    EXPECT_FALSE(player.TakeReward(*first)) << "already claimed";
    EXPECT_EQ(player.inventory.GetAmount(ECurrencyType::BronzeLootBox), 1);
    EXPECT_THAT(player.Ids(), ElementsAre("Rookie2.OpenLootBox"));

    player.Get<ILootBoxController>().OpenLootBox(ELootBoxType::Bronze);
    // `Disk` only changes when a frame ends. Without this call the next player would start without
    // the latest changes.
    player.EndFrame();
    QuestPlayer next(player.Disk());
    EXPECT_THAT(next.Ids(), ElementsAre("Rookie2.OpenLootBox"));
    EXPECT_TRUE(next.quests.All().at(0)->IsCompleted());
}

// Two quests count the same action, and removing one must stop the counting for that one only.
TEST(Quests, KeepCountingAfterAnotherOfTheirKindIsRemoved) {
    QuestPlayer player;
    const auto gone = Give(player.menu, {.ControllerKind = OpenLootBox});
    const auto left = Give(player.menu, {.ControllerKind = OpenLootBox});
    player.quests.RemoveQuestEntity(*gone);
    player.inventory.Add(ECurrencyType::BronzeLootBox, 1);
    player.Get<ILootBoxController>().OpenLootBox(ELootBoxType::Bronze);
    EXPECT_EQ(left->Progress(), 1);
    EXPECT_EQ(gone->Progress(), 0);
}

TEST(Quests, CreditNewPlayersForEarlierActions) {
    QuestPlayer player;
    // Owning and wearing a skin and having played a round happen before the matching quests are
    // given. Those quests must then be completed as soon as they appear.
    const AttachmentId ember("Spearhead.Skin.Ember");
    player.Get<IPlayerWeaponsController>().AddAttachment(ember);
    player.Get<ILoadoutWeaponAttachmentStorage>().SetAttachment(ItemsConst::Spearhead, ember);
    player.Get<storage::IStatistics>().IncrementGlobalValue("player.Domination.Rounds", 1);
    std::vector<std::string> done;
    while (!player.quests.IsRookieQuestsCompleted()) {
        const auto quest = player.quests.All().at(0);
        // Checked before `Finish`, so only quests that were completed on arrival are noted. The
        // others are finished by hand to reach the next one.
        if (quest->IsCompleted()) {
            done.push_back(quest->QuestModel.Id);
        }
        player.Finish(*quest);
        // Claiming is what moves the chain on. If it fails, the ASSERT leaves the test, as the
        // loop would otherwise never end.
        ASSERT_TRUE(player.TakeReward(*quest));
    }
    EXPECT_THAT(done, ElementsAre("Rookie5.WeaponSkinChange", "Rookie6.Domination"));
}

// Each rookie quest can be completed with the rewards of the earlier ones, at a level that players reach within an
// hour.
TEST(Quests, CanAllBeCompletedInOrderByNewPlayers) {
    QuestPlayer player;
    auto& tracker = player.menu.Get<QuestTracker>();
    auto& weapons = player.Get<IPlayerWeaponsController>();
    auto& loadout = player.Get<ILoadoutSettingsProvider>();
    // Small steps of experience let the level stop soon after it reaches 6, so later unlocks don't
    // hide a quest that comes too early.
    while (player.Get<IPlayerLevelController>().Level() < 6) {
        player.Get<IPlayerLevelController>().AddExp(50);
    }
    // Menu kinds are done through the real services, so they fail if the player lacks the level,
    // the Cores or the items. Kinds that aren't listed here belong to matches and are counted
    // directly in the loop below.
    const std::map<EQuestControllerKind, std::function<void()>> actions{
        {OpenLootBox, [&] { EXPECT_TRUE(player.Get<ILootBoxController>().OpenLootBox(ELootBoxType::Bronze)); }},
        {UnlockWeapon,
         [&] {
             const auto offers = player.Get<UnlockedContentController>().GetAvailableToBuyWeapons();
             // `any_of` stops at the first weapon that can be bought, so only one purchase is
             // made. With no offers, or none that can be paid for, it returns false and the test
             // fails.
             EXPECT_TRUE(std::ranges::any_of(offers, [&](const ItemId& id) { return weapons.TryBuyWeapon(id); }));
         }},
        {WeaponSkinChange,
         [&] {
             const std::vector<AttachmentId> won = weapons.GetNonDefaultAttachments();
             // This only leaves the lambda. The test itself then stops at the reward below,
             // because the quest isn't completed.
             ASSERT_FALSE(won.empty());
             player.Get<ILoadoutWeaponAttachmentStorage>().SetAttachment(ItemsConst::Fx200, won.back());
         }},
        {LoadoutSettings, [&] {
             LoadoutSettingsData chosen = loadout.Get();
             for (const AbilityId& id : player.Get<UnlockedAbilitiesProvider>().GetAbilities()) {
                 // The nested condition selects the place to write to. Starting from empty places,
                 // the ids "Hunt", "Passive.Agility" and "Passive.Technician" fill the active
                 // place, the first and the second passive place. Each further passive ability
                 // overwrites the second one.
                 const bool isPassive = id.ToText().starts_with("Passive.");
                 (!isPassive                        ? chosen.ActiveAbility
                  : chosen.PassiveAbility1.IsNull() ? chosen.PassiveAbility1
                                                    : chosen.PassiveAbility2) = id;
             }
             loadout.Set(chosen);
         }}};
    while (!player.quests.IsRookieQuestsCompleted()) {
        const auto quest = player.quests.All().at(0);
        const auto action = actions.find(quest->QuestModel.ControllerKind);
        // The loop only runs for kinds without an action, and then once for each step of the goal.
        // A goal of 3 gives three calls.
        for (int32_t i = 0; action == actions.end() && i < quest->QuestModel.Goal; ++i) {
            tracker.Count(quest->QuestModel.ControllerKind); // as if done in a match
        }
        if (action != actions.end()) {
            action->second();
        }
        // `Finish` is deliberately not used here: the reward can only be taken if the actions
        // really completed the quest.
        ASSERT_TRUE(player.TakeReward(*quest))
            << "New players can't complete the quest " << quest->QuestModel.Id << ". By level "
            << player.Get<IPlayerLevelController>().Level()
            << ", they need an ability, two perks and a weapon to buy (Abilities and UnlockWeapons in "
               "LevelModels.json) and, with the rewards of the earlier quests (Quests.json), enough Cores for the "
               "weapon (Price in InventoryDatabase_Default.json, Items).";
    }
    EXPECT_EQ(player.quests.GetQuestEntities(EQuestGiverKind::Daily).size(), 3u);
    EXPECT_THAT(player.quests.GetQuestEntities(EQuestGiverKind::Rookie), IsEmpty());
}

// Plays 30 days in a row. Each day one quest is claimed, the program restarts on the same day,
// where the list must be unchanged, and then restarts on the following day.
TEST(DailyQuests, AreReplacedEveryDay) {
    auto player = std::make_unique<QuestPlayer>();
    player->BecomeExperienced();
    std::set<std::string> seen;
    int32_t sameAsTheDayBefore = 0;
    for (int day = 0; day < 30; ++day) {
        const std::vector<std::string> today = player->Ids();
        ASSERT_EQ(today.size(), 3u);
        for (const auto& quest : player->quests.All()) {
            EXPECT_EQ(quest->QuestModel.QuestGiverKind, EQuestGiverKind::Daily);
            EXPECT_FALSE(quest->IsCompleted());
        }
        seen.insert(today.begin(), today.end());

        // Claims a different place each day: 0, 1, 2 and then 0 again.
        const auto paid = player->quests.All().at(static_cast<size_t>(day % 3));
        player->Finish(*paid);
        const int32_t before = player->Cores();
        EXPECT_TRUE(player->TakeReward(*paid));
        // Not every reward has to be in Cores, so the amount may also stay the same.
        EXPECT_GE(player->Cores(), before);
        player->EndFrame();

        const std::vector<std::string> left = player->Ids();
        // The new player is fully built from the old one's data before the assignment destroys the
        // old one.
        player = std::make_unique<QuestPlayer>(player->Disk(), std::chrono::days(day)); // restart on the same day
        EXPECT_EQ(player->Ids(), left);
        player->EndFrame();
        player = std::make_unique<QuestPlayer>(player->Disk(), std::chrono::days(day + 1));
        // Adds 1 if the same ids appear in the same order. Draws are random, so up to two such
        // days in 30 are accepted.
        sameAsTheDayBefore += player->Ids() == today;
    }
    EXPECT_LT(sameAsTheDayBefore, 3);
    // Guards against a draw that keeps choosing from a few quests: at least 21 different ones must
    // appear.
    EXPECT_GT(seen.size(), 20u);
}

TEST(DailyQuests, AreReplacedOnEnteringTheMenuAfterMidnight) {
    QuestPlayer player;
    player.BecomeExperienced();
    const QuestEntities before = player.quests.All();
    player.Pass(24h);
    // Compares pointers, so equality means that these are the same quest objects and not merely
    // quests with equal ids.
    EXPECT_EQ(player.quests.All(), before) << "not replaced during a match";
    player.Get<core::IServerTimeInitializable>().OnServerTimeReady();
    for (const auto& quest : before) {
        EXPECT_FALSE(player.quests.Has(*quest));
    }
    EXPECT_EQ(player.quests.All().size(), 3u);
}

// Here nobody announces the server time after midnight. The open menu has to notice the new day
// itself when the next frame ends.
TEST(DailyQuests, StayAfterCompletionUntilTheirRewardIsClaimed) {
    QuestPlayer player;
    player.BecomeExperienced();
    // The constructor made this call on the project container, while this one goes through the
    // menu's container.
    player.menu.Get<core::IServerTimeInitializable>().OnServerTimeReady();
    const auto passMidnight = [&] {
        player.EndFrame();
        player.Pass(24h);
        player.EndFrame();
    };
    const auto before = player.quests.All().at(0);
    passMidnight();
    EXPECT_FALSE(player.quests.Has(*before)) << "uncompleted quests are replaced";
    // Chosen after the first midnight, as the quests from before it are gone. It then has to
    // outlast two more.
    const auto done = player.quests.All().at(1);
    player.Finish(*done);
    passMidnight();
    passMidnight();
    EXPECT_TRUE(player.quests.Has(*done));
    EXPECT_EQ(player.quests.All().size(), 3u);

    player.EndFrame();
    // Three midnights have passed for the first player, so three days after the start date is the
    // same day and the restart itself replaces nothing.
    QuestPlayer next(player.Disk(), std::chrono::days(3));
    const QuestEntities all = next.quests.All();
    const auto waiting = std::ranges::find_if(
        all, &QuestEntity::IsCompleted, [](const auto& quest) -> const auto& { return *quest; });
    // The iterator is dereferenced below, so the test must stop if no completed quest was found.
    ASSERT_NE(waiting, all.end());
    EXPECT_TRUE(next.TakeReward(**waiting));
    std::set<int32_t> places;
    for (const auto& quest : next.quests.All()) {
        EXPECT_FALSE(quest->IsCompleted());
        places.insert(quest->Index);
    }
    EXPECT_EQ(places.size(), 3u) << "claiming the reward gives its slot a new quest";
}

TEST(DailyQuests, RecoverFromADateSetByAWrongClock) {
    QuestPlayer player;
    player.BecomeExperienced();
    const QuestEntities before = player.quests.All();
    // A date this far ahead would block new quests for a year. The first call must keep today's
    // quests but correct the date, so that one day later they are replaced as usual.
    player.quests.DailyQuestsDateReset += std::chrono::days(365); // set while the clock was a year ahead
    player.Get<core::IServerTimeInitializable>().OnServerTimeReady();
    EXPECT_EQ(player.quests.All(), before);
    player.Pass(24h);
    player.Get<core::IServerTimeInitializable>().OnServerTimeReady();
    EXPECT_NE(player.quests.All(), before);
}

TEST(DailyQuests, StayTheSameWhenTheClockIsChanged) {
    QuestPlayer player;
    player.BecomeExperienced();
    const QuestEntities before = player.quests.All();
    auto& clock = player.Get<core::IDateTimeProvider>();
    // Each change is applied to the clock as the previous one left it. Starting on 24 December,
    // the steps lead to the 24th, the 23rd, the 24th, 18:00 on the 22nd and back to the 24th.
    for (const auto change : {0h, -24h, 24h, -30h, 30h}) {
        clock.SetServerDate(clock.UtcNow() + change);
        // The guard runs before the activator, so that it can deal with the changed clock before
        // the activator decides whether a new day has begun.
        player.Get<ClockTamperGuard>().OnServerTimeReady();
        player.Get<QuestActivator>().OnServerTimeReady();
        EXPECT_EQ(player.quests.All(), before) << change.count();
    }
}

// If the program ends during a match, there is no game-over event to reset the quests.
TEST(Quests, LoseSingleMatchProgressWhenTheProgramEndsDuringAMatch) {
    QuestPlayer player;
    player.BecomeExperienced();
    player.quests.RemoveQuestEntities(EQuestGiverKind::Daily);
    for (const char* id : {"Daily.MatchKills", "Daily.Kills", "Daily.MatchAssists"}) {
        // The last argument is the progress that the quest starts with, here 5.
        player.quests.AddQuestEntity(std::make_shared<QuestEntity>(*player.Get<QuestsDatabase>().Get(id), 0, 5));
    }
    // Covers the exception: a single-match quest that is already completed keeps its progress.
    // After the restart only the first quest falls to 0, while the cumulative second one stays at
    // 5.
    player.Finish(*player.quests.All().at(2));
    player.Get<QuestDataStorage>().SaveProgress(false);
    player.EndFrame();
    const QuestPlayer next(player.Disk());
    EXPECT_EQ(next.quests.All().at(0)->Progress(), 0);
    EXPECT_EQ(next.quests.All().at(1)->Progress(), 5);
    EXPECT_TRUE(next.quests.All().at(2)->IsCompleted());
}

TEST(DailyQuests, NeverAskForTheSameActionTwiceInADay) {
    QuestPlayer player;
    player.BecomeExperienced();
    for (int day = 0; day < 300; ++day) {
        // Draws a new set without waiting for a new day, so 300 draws take little time.
        player.Get<DailyQuestGiver>().ResetQuestsCheat();
        const std::vector<std::string> ids = player.Ids();
        // Writing the first element as `std::pair` fixes the element type, so the others can be
        // plain braces.
        for (const auto& [one, other] : {std::pair("Daily.Melee", "Daily.Blows"),
                                         {"Daily.Kills", "Daily.MatchKills"},
                                         {"Daily.Assists", "Daily.MatchAssists"}}) {
            ASSERT_FALSE(std::ranges::count(ids, one) > 0 && std::ranges::count(ids, other) > 0)
                << "progress in " << one << " also counts for " << other;
        }
    }
}

TEST(DailyQuests, CanBeReplacedForCoresIfAnotherIsAvailable) {
    QuestPlayer player;
    player.BecomeExperienced();
    auto& service = player.Get<DailyQuestResetService>();
    const auto replaced = player.quests.All().at(1);
    const int32_t price = replaced->QuestModel.ResetPrice;
    // Sets the balance to one Core less than needed, which tests the exact limit.
    player.inventory.Set(ToTradeItem(ECurrencyType::Cores), price - 1);
    service.ResetQuest(*replaced);
    EXPECT_TRUE(player.quests.Has(*replaced)) << "not enough Cores";

    player.inventory.Set(ToTradeItem(ECurrencyType::Cores), 10 * price);
    service.ResetQuest(*replaced);
    // The quest has already left the list, so this call must not charge again: from 10 times the
    // price, 9 times remain.
    service.ResetQuest(*replaced); // a second click in the same frame
    EXPECT_EQ(player.Cores(), 9 * price);
    // The new quest is added at the end of the list but takes over the place number of the
    // replaced one. List order and `Index` are therefore different things.
    const auto fresh = player.quests.All().back();
    EXPECT_EQ(fresh->Index, 1);
    // Compares the text key and not the id, so that the player also sees a different task.
    EXPECT_NE(fresh->QuestModel.LocalizationKey, replaced->QuestModel.LocalizationKey);

    player.Finish(*fresh);
    service.ResetQuest(*fresh);
    EXPECT_TRUE(player.quests.Has(*fresh)) << "completed quests can't be replaced";

    auto& table = player.Get<QuestsDatabase>();
    const auto last = player.quests.All().at(0);
    const std::vector<std::string> present = player.Ids();
    // Removes every daily quest that the player doesn't currently have, so no candidate is left
    // for a replacement. The request must then change nothing and cost nothing.
    for (const std::string& id : DailyIds(table)) {
        if (std::ranges::count(present, id) == 0) {
            table.Remove(id);
        }
    }
    service.ResetQuest(*last);
    EXPECT_TRUE(player.quests.Has(*last)) << "no other quest is left";
    EXPECT_EQ(player.Cores(), 9 * price);
}

// Covers old quest data inside the data store, directly in the settings, and next to newer data.
// Ids are translated to their current names, and an entry whose quest no longer exists is dropped.
TEST(Quests, ImportProgressFromEarlierVersions) {
    LogCapture log;
    const char* old = R"({"Quests":[{"_index":3,"_questGiverKind":0,"_questDefinitionId":"RookieQuest7_AbilityActivate",
                          "_progress":2},{"_index":1,"_questDefinitionId":"RookieQuest2_Forgotten","_progress":1}],
                          "IsRookieQuestsCompleted":false,"DailyQuestsDateReset":""})";
    QuestPlayer player(With({}, "Quests", old));
    EXPECT_THAT(player.Ids(), ElementsAre("Rookie7.AbilityActivate"));
    EXPECT_EQ(player.quests.All().at(0)->Progress(), 2);
    const auto& chain = player.Get<QuestsDatabase>().RookieQuests();
    // The old data says position 3, but the position must be the one that the quest has in the
    // current chain.
    EXPECT_EQ(chain.at(player.quests.All().at(0)->Index)->Id, "Rookie7.AbilityActivate")
        << "corrected to its current position in the chain";
    // Saves an empty quest list in the current format. If the old data were read again, the next
    // start would bring back the seventh quest instead of the first.
    player.quests.RemoveQuestEntities(EQuestGiverKind::Rookie);
    player.Get<QuestDataStorage>().SaveProgress(false);
    player.EndFrame();
    EXPECT_THAT(QuestPlayer(player.Disk()).Ids(), ElementsAre("Rookie1.FirstWin")) << "old data is imported only once";

    const char* done = R"({"Quests":[{"_index":0,"_questDefinitionId":"DailyQuest1_Kills","_progress":2}],
                           "IsRookieQuestsCompleted":true,"DailyQuestsDateReset":"12/23/2026 11:00:00 AM"})";
    EXPECT_EQ(QuestPlayer(With({}, "Quests", done)).Ids().size(), 3u);

    // Creates a data store without quests and then puts the old text beside it, directly in the
    // settings. After the import that entry must be gone from there.
    StoredValues outside = With({}, "Other", "");
    outside.Set("Quests", old);
    QuestPlayer second(outside);
    EXPECT_THAT(second.Ids(), ElementsAre("Rookie7.AbilityActivate")) << "from outside the data store";
    EXPECT_FALSE(second.Disk().Has("Quests"));
    // Now both exist: quests in the current format and the old entry beside them. The old entry
    // must be ignored and still be removed.
    StoredValues newer = player.Disk();
    newer.Set("Quests", old);
    QuestPlayer third(newer);
    EXPECT_THAT(third.Ids(), ElementsAre("Rookie1.FirstWin")) << "newer quests are kept";
    EXPECT_FALSE(third.Disk().Has("Quests"));
}

TEST(Quests, StillPayEarnedRewardsAfterAnUpdateChangesOrRemovesTheQuests) {
    // Builds the stored form of one quest at position 2 with a progress of 1. The argument
    // supplies the id and, for a completed quest, the reward.
    const auto with = [](const std::string& quest) {
        return With({}, PlayerQuestsData::StoreKey, R"({"Quests":[{"Index":2,"Progress":1,)" + quest + "}]}");
    };
    // A stored reward marks the quest as completed when it was saved, whatever the current table
    // asks for.
    const std::string reward = R"("Reward":{"Type":0,"ItemId":"","Amount":77})";
    QuestPlayer harder(with(R"("QuestId":"Rookie3.Kills",)" + reward));
    EXPECT_TRUE(harder.quests.All().at(0)->IsCompleted()) << "completed when it asked for only one kill";
    const int32_t cores = harder.Cores();

    QuestPlayer gone(with(R"("QuestId":"Rookie3.Gone",)" + reward));
    // The quest can't be shown any more, so its 77 Cores are paid at the start. The other player's
    // balance is the reference, as both start with the same amount.
    EXPECT_EQ(gone.Cores(), cores + 77);
    ASSERT_EQ(gone.quests.All().size(), 1u);
    EXPECT_EQ(gone.quests.All().at(0)->Index, 2) << "the chain continues from the same position";
    EXPECT_EQ(QuestPlayer(with(R"("QuestId":"Rookie3.Gone")")).Cores(), cores) << "an uncompleted quest pays nothing";
}

TEST(Quests, RemindPlayersWhoLeaveARewardUnclaimedForSeveralMatches) {
    QuestPlayer player;
    auto& hint = player.Get<QuestRewardAvailabilityProvider>();
    // Each question to the hint stands for one match, and only the answer to the last one is
    // returned.
    const auto askAfterMatches = [&](int matches) {
        bool isDue = false;
        for (int i = 0; i < matches; ++i) {
            isDue = hint.IsRookieQuestRewardAvailable();
        }
        return isDue;
    };
    const int matches = player.Get<QuestRewardHintConfig>().QuestRewardTooltipFightsAmount;
    // Matches without a waiting reward must not be counted, otherwise the reminder would come too
    // early once a quest is completed.
    EXPECT_FALSE(askAfterMatches(2 * matches)) << "no reward is waiting";
    player.Finish(*player.quests.All().at(0));
    EXPECT_FALSE(askAfterMatches(matches - 1));
    EXPECT_FALSE(hint.IsDailyQuestRewardAvailable());
    // One question fewer gave false just before, so this is exactly the configured number of
    // matches.
    EXPECT_TRUE(askAfterMatches(1));

    player.EndFrame();
    QuestPlayer next(player.Disk());
    // That the reminder was given is stored, so it is still known after a restart.
    EXPECT_THAT(next.Get<Stored<PlayerTooltipsData>>().Get().SkippedGroups,
                ElementsAre(EHangarTooltipGroup::TakeFirstRookieQuestReward));
    EXPECT_FALSE(next.Get<QuestRewardAvailabilityProvider>().IsRookieQuestRewardAvailable())
        << "entering the menu has reset the count";
}

// Saving twice without new progress in between must give a single report. It carries the quest's
// reward and a progress of 100 for a finished quest.
TEST(Quests, ReportEachChangeInProgressOnce) {
    QuestPlayer player;
    auto& reports = player.Get<ReportCapture>();
    player.Finish(*player.quests.All().at(0));
    player.menu.Get<QuestTracker>().Save();
    player.menu.Get<QuestTracker>().Save();
    EXPECT_THAT(reports.Take(), ElementsAre("quest_progress place=Rookie id=Rookie1.FirstWin name=Rookie1.FirstWin "
                                            "rewards=[\"LootBox\",\"BLootBox\",\"1\"] progress=100"));
}

} // namespace meta

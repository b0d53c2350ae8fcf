/*
 * Checks which HUD panels are attached while the player aims, dies, respawns or enters another
 * phase, and which of them stay subscribed while the game is hidden. Witness objects take the
 * place of real panels and write to one shared Log; Changes returns its entries and empties it, so
 * an expectation covers only what happened since the previous call. The remaining tests check the
 * layer that holds the markers and the end of a replay.
 */
#include "battle/ReadMatch.h"
#include "battle/hud/Panels.h"
#include "battle/hud/markers/WorldPositionToScreen.h"
#include "meta/levels/Levels.h"
#include "players/damage/DamageServices.h"
#include "shell/scenes/GameModeExitMediator.h"
#include "weapons/Arms.h"
#include "weapons/Weapons.h"

#include <gtest/gtest.h>

namespace battle {

namespace {

using Log = std::vector<std::string>;

/// A panel that records when it is attached and detached. It replaces the real panel of its type.
template <EPanelType PanelType>
struct Witness final : core::Implements<IHudPanelPresenter> {
    // All witnesses get the same Log from the container, so it also records the order of events
    // between different panels.
    explicit Witness(Log& log) : log(log) {}

    EPanelType Type() const override { return PanelType; }
    // Notes where the panel was put by its latest Attach. Index 0 makes it the first child, which
    // is drawn before its siblings and therefore behind them.
    void Attach(platform::Parent parent, int index) override {
        log.push_back("+" + core::ToText(PanelType));
        isInWholeScreen = parent.object.Name() == "WholeScreen";
        isBehindAll = isInWholeScreen && index == 0;
    }
    void Detach() override { log.push_back("-" + core::ToText(PanelType)); }
    // Adds up, whereas Unsubscribe resets to zero: a second Subscribe without an Unsubscribe
    // between them shows as 2, but a repeated Unsubscribe does no harm.
    void Subscribe() override { ++subscriptions; }
    void Unsubscribe() override { subscriptions = 0; }

    Log& log;
    int subscriptions = 0;
    bool isInWholeScreen = false;
    bool isBehindAll = false;
};

struct WitnessedMatch : ShownMatch {
    WitnessedMatch()
        : ShownMatch(60, [](core::Container& container) {
              using enum EPanelType;
              container.Bind<Log>().AndSelf();
              container.Bind<Witness<MainPanel>>().AndSelf();
              container.Bind<Witness<WeaponPanel>>().AndSelf();
              container.Bind<Witness<SniperPanel>>().AndSelf();
              container.Bind<Witness<RespawnPanel>>().AndSelf();
              container.Bind<Witness<CrosshairPanel>>().AndSelf();
              container.Bind<Witness<ConsumablePanel>>().AndSelf();
              ReadMatch::AddHud(container);
          }) {}

    /// Returns the panels that were attached and detached since the last call.
    Log Changes() { return std::exchange(Get<Log>(), {}); }
};

} // namespace

TEST(Hud, ShowsDifferentPanelsWhileThePlayerIsDeadOrUsingAScope) {
    WitnessedMatch match;
    match.Play(3); // until spawn protection has ended
    EXPECT_EQ(match.Changes(), (Log{"+MainPanel", "+WeaponPanel", "+CrosshairPanel", "+ConsumablePanel"}));

    // Plays no time, so the checks after it require the panels to change within the call itself.
    const auto aim = [&](bool isAiming) {
        auto& hands = match.Get<weapons::IAimingHelper>();
        isAiming ? hands.StartAiming(match.self) : hands.StopAiming(match.self);
    };
    const auto die = [&] {
        match.Get<players::IDamageController>().AddDamage(match.self, {.Dealer = match.enemy, .Amount = 9999});
        match.Play(0.1);
    };
    // WeaponPanel and CrosshairPanel are in neither list: they must stay attached when the scope
    // goes up or down, not be removed and added again.
    const Log scope{"-MainPanel", "-ConsumablePanel", "+SniperPanel"};
    const Log back{"-SniperPanel", "+MainPanel", "+ConsumablePanel"};

    aim(true);
    EXPECT_EQ(match.Changes(), Log()) << "normal sights don't change the panels";
    aim(false);
    // Changes the type of the weapon in the player's hands, as only a sniper rifle brings up the
    // scope panel here.
    match.Of<weapons::Weapon>(match.self).WeaponInstance->Type = inventory::EWeaponType::SniperRifle;
    aim(true);
    EXPECT_EQ(match.Changes(), scope);
    aim(false);
    EXPECT_EQ(match.Changes(), back);
    aim(true);
    match.Get<IPanelsFsm>().Switch(EPanelsFsmState::GunfightCaptureFlag);
    // Discards the changes made by the switch itself, so that the next check sees only the effect
    // of lowering the scope.
    match.Changes();
    aim(false);
    EXPECT_EQ(match.Changes(), Log()) << "lowering the scope must not end the new phase";

    die();
    // MainPanel isn't listed because it stays attached through death. For the same reason it is
    // absent from the list for the respawn below.
    EXPECT_EQ(match.Changes(), (Log{"-WeaponPanel", "-CrosshairPanel", "-ConsumablePanel", "+RespawnPanel"}));
    // Requests the phase while the player is dead. The respawn panel has to stay until the 9 s
    // below have brought the player back.
    match.Get<IRespawnPanelController>().Activate(EPanelsFsmState::GunfightCaptureFlag);
    EXPECT_EQ(match.Changes(), Log()) << "the flag phase must wait for the respawn";
    EXPECT_TRUE(match.Get<Witness<EPanelType::RespawnPanel>>().isBehindAll);
    EXPECT_TRUE(match.Get<Witness<EPanelType::CrosshairPanel>>().isInWholeScreen)
        << "otherwise a cut-out in the screen would shift the crosshair";
    match.Play(9);
    const Log life{"-RespawnPanel", "+WeaponPanel", "+CrosshairPanel", "+ConsumablePanel"};
    EXPECT_EQ(match.Changes(), life);

    // Waits for the end of spawn protection again, since die() relies on damage.
    match.Play(3);
    match.Of<weapons::Weapon>(match.self).WeaponInstance->Type = inventory::EWeaponType::SniperRifle;
    aim(true);
    EXPECT_EQ(match.Changes(), scope);
    die();
    // Keeps the entries in a variable because Changes empties the log, and both the start and the
    // end of this one list are checked.
    const Log both = match.Changes();
    EXPECT_EQ(Log(both.begin(), both.begin() + 3), back) << "the scope is lowered first";
    EXPECT_EQ(both.back(), "+RespawnPanel");
    aim(false);
    EXPECT_EQ(match.Changes(), Log()) << "lowering the scope after death changes nothing";
    match.Play(9);
    EXPECT_EQ(match.Changes(), life);
}

TEST(Hud, DrawsMarkersBehindText) {
    ReadMatch match;
    match.Play(1);
    const MainWindowView& window = match.Get<MainWindowPresenter>().view;
    // Looks in both layers, since finding the markers in one wouldn't rule out a second copy in
    // the other.
    EXPECT_FALSE(window.marks.Object().FindAllInChildren<MarkersPanelView>().empty());
    EXPECT_TRUE(window.safeArea.Object().FindAllInChildren<MarkersPanelView>().empty());
}

TEST(Hud, DisablesTheButtonsWhileTheGameIsHidden) {
    WitnessedMatch match;
    match.Play(1);
    // The weapon panel must lose its subscription while the game is hidden, but the crosshair must
    // keep its own.
    const auto& buttons = match.Get<Witness<EPanelType::WeaponPanel>>();
    const auto& crosshair = match.Get<Witness<EPanelType::CrosshairPanel>>();
    match.host.SetHidden(true);
    EXPECT_EQ(buttons.subscriptions, 0);
    EXPECT_EQ(crosshair.subscriptions, 1);
    match.host.SetHidden(false);
    EXPECT_EQ(buttons.subscriptions, 1);
    // The panel is detached and attached again while the game is hidden. It must end with exactly
    // one subscription: 2 would mean that both attaching and showing the game had subscribed it.
    match.host.SetHidden(true);
    match.Get<IPanelsFsm>().Switch(EPanelsFsmState::Respawn);
    match.Get<IPanelsFsm>().Switch(EPanelsFsmState::Deathmatch); // the player has died and respawned
    match.host.SetHidden(false);
    EXPECT_EQ(buttons.subscriptions, 1);
    // Detaches the weapon panel before hiding and showing the game, which must subscribe only
    // panels that are attached.
    match.Get<IPanelsFsm>().Switch(EPanelsFsmState::Respawn);
    match.host.SetHidden(true);
    match.host.SetHidden(false);
    EXPECT_EQ(buttons.subscriptions, 0) << "the panel isn't attached";
    // This state machine has no panels to offer for Camp, so the switch must throw instead of
    // leaving the screen in an unknown state.
    EXPECT_THROW(match.Get<IPanelsFsm>().Switch(EPanelsFsmState::Camp), core::Error);
}

TEST(Replays, ExitAtTheEndWithoutGivingRewards) {
    // Replaces the real exit with a counter. A count of 1 shows that the replay left by itself and
    // did so only once.
    struct Door final : core::Implements<shell::IGameModeExitMediator> {
        void Exit() override { ++count; }
        int count = 0;
    };
    ShownMatch watched(
        60,
        [](core::Container& container) {
            ReadMatch::AddHud(container);
            container.Bind<Door>().AndSelf();
        },
        game::EGameplayType::Replay);
    watched.Play(3);
    // Gives the watched player a kill, so that the zeros below aren't merely the result of a round
    // in which nothing happened.
    watched.Get<players::IDamageController>().AddDamage(watched.enemy, {.Dealer = watched.self, .Amount = 1000});
    watched.Play(0.1);
    watched.Get<match::IGameplayFsm>().Switch(match::EGameplayState::GameOver);
    // Nobody presses a button here: the exit has to come from the passing of time after GameOver.
    watched.Play(3);
    EXPECT_EQ(watched.Get<Door>().count, 1);
    EXPECT_EQ(watched.project.Get<meta::IPlayerLevelController>().Exp(), 0);
    EXPECT_EQ(storage::GetPlayerRounds(watched.project.Get<storage::IStatistics>()), 0);
}

} // namespace battle

/*
 * Plays two-player matches over delayed links and checks that a player's weapons and ability read
 * the same in each copy of the match. The fixture turns one player's items in one match into a
 * line of text, so two copies are compared as strings, and it plays on until they agree or time
 * runs out. Random presses come from a frame callback, while the other tests hold chosen keys.
 * Input takes effect only while the match plays, so some playing time has to come before a
 * comparison.
 */
#include "app/wire/ConnectedGame.h"
#include "bots/AiController.h"
#include "core/random/Random.h"
#include "core/text/StringExtensions.h"
#include "inventory/ActiveAbilities.h"
#include "inventory/Inventory.h"
#include "meta/loadout/LoadoutSettings.h"
#include "players/signals/PlayerSignalBus.h"

#include <gmock/gmock.h>

// Compares players' weapons and abilities on their own screens, on the server and on the other players' screens.
// `ITEM_ROUNDS=100` plays for longer.

namespace app {

namespace {

using platform::Key;

void ChooseLoadout(core::Container& project) {
    auto& settings = project.Get<meta::ILoadoutSettingsProvider>();
    meta::LoadoutSettingsData loadout = settings.Get();
    loadout.PrimaryWeapon = inventory::ItemId("Weapon.Spearhead");
    loadout.SecondaryWeapon = inventory::ItemId("Weapon.A45");
    // The attachments are filed under the weapon ids set just above. Filled in earlier, they would
    // belong to whatever weapons the stored settings held.
    loadout.Attachments = {
        {loadout.PrimaryWeapon,
         {inventory::AttachmentId("Spearhead.Ammunition.Drum"), inventory::AttachmentId("Spearhead.Muzzle.Brake")}},
        {loadout.SecondaryWeapon, {inventory::AttachmentId("A45.Muzzle.Long")}}};
    loadout.ActiveAbility = inventory::AbilityId("Hunt");
    settings.Set(loadout);
}

/// Two teammates with attachments and abilities. All others are inactive.
class Teammates : public OnlineMatchup {
public:
    Teammates()
        : OnlineMatchup(game::EGameMode::Deathmatch, std::vector(2, LinkFaults{.delaySeconds = 0.03}), true, 1.003 / 60,
                        game::EScene::DeathmatchDay, ChooseLoadout) {
        Server().Get<bots::IAiController>().SetLocalIsEnabled(false);
        for (const auto& player : players) {
            player->game.Host().Input().CaptureMouse(true);
        }
        Play(3);
    }

    // Presses a key for the first player only and takes a second longer than asked: half a second
    // of Digit3 uses 1.5 s of play. The extra second lets the effects cross the 30 ms link.
    void Hold(Key key, double seconds) {
        players.front()->game.Host().Input().SetKey(key, true);
        Play(seconds);
        players.front()->game.Host().Input().SetKey(key, false);
        Play(1);
    }
    void Charge(core::EntityId player) {
        Server().Get<players::ICharacterController>().AddAbilityCharge(player, 100, true);
    }

    /// Describes a player's weapons and ability in one of the matches.
    static std::string Describe(core::Container& match, core::EntityId player) {
        // The player must already have all these components in the match. Only the weapon in the
        // hands may be missing, and then reads as "nothing" with no attachments and zero rounds.
        const auto& entities = match.Get<core::EntitiesContext>();
        const auto& gun = entities.Get<weapons::Weapon>(player)->WeaponInstance;
        const auto& weapons = entities.Get<inventory::PlayerInventory>(player)->Weapons;
        const auto& ability = *entities.Get<inventory::ActiveAbility>(player);
        return core::Format("{0} with {1}, {2} of {3} rounds and {4} in reserve; {5} and {6}; {7} with a charge of {8}",
                            gun ? gun->TargetInstanceId.ToText() : "nothing", gun ? core::JoinC(gun->Attachments) : "",
                            gun ? gun->MagazineAmount : 0, gun ? gun->MagazineMax : 0, gun ? gun->MagazineStorage : 0,
                            weapons[0], weapons[1], ability.State,
                            entities.Get<players::Character>(player)->AbilityCharge);
    }
    /// Expects everyone to see the same items within a few seconds.
    void ExpectSameItems() {
        // Two players make four comparisons, since players also watch themselves. Until's result
        // is ignored on purpose: the texts are built afresh and compared, so a timeout prints
        // both.
        for (const auto& player : players) {
            const auto there = [&] { return Describe(Server().Container(), player->self); };
            for (const auto& watcher : players) {
                const auto here = [&] { return Describe(watcher->Match(), player->self); };
                Until([&] { return here() == there(); }, 5);
                EXPECT_EQ(here(), there()) << (watcher == player ? "on their own screen" : "on another screen");
            }
        }
    }
};

/// A person who presses random keys, sometimes two at once.
class KeyMasher {
public:
    // The callback holds this object's address, so it has to stay in place for as long as the
    // match plays.
    KeyMasher(OnlinePlayer& player, int32_t seed) : _player(player), _random(seed) {
        player.onFrame = [this] { Frame(); };
    }

    bool isActive = false;

private:
    struct Action {
        Key key;
        double seconds; // for which the key is held
    };
    static constexpr Action Actions[] = {
        {Key::Digit1, 0.1},    {Key::Digit2, 0.1},     {Key::Digit3, 0.5}, {Key::Digit4, 0.5}, {Key::E, 0.1},
        {Key::MouseLeft, 0.4}, {Key::MouseRight, 0.7}, {Key::R, 0.1},      {Key::C, 0.1},      {Key::Q, 0.1}};

    void Frame() {
        const double now = _player.lastFrame;
        platform::Input& input = _player.game.Host().Input();
        // Releases also happen while inactive, so keys that are still down when the pressing stops
        // go up during the pause. Entries are kept, and pressing a key again just moves its end.
        for (auto& [key, end] : _held) {
            if (now > end) {
                input.SetKey(key, false);
            }
        }
        if (isActive && now > _nextAction) {
            const Action& action = Actions[_random.Next(std::size(Actions))];
            input.SetKey(action.key, true);
            _held[action.key] = now + action.seconds;
            // The next press comes up to 0.8 s later. If MouseRight goes down at 10.0 s and 0.5 is
            // drawn, another key may follow from 10.4 s, before MouseRight goes up at 10.7 s.
            _nextAction = now + 0.8 * _random.NextDouble();
        }
    }

    OnlinePlayer& _player;
    core::Random _random;
    std::map<Key, double> _held; // when each key is released
    double _nextAction = 0;
};

} // namespace

TEST(Wire, EveryoneSeesTheSameItemsWhateverPlayersPress) {
    const char* wish = std::getenv("ITEM_ROUNDS");
    const int rounds = wish ? std::atoi(wish) : 10;
    Teammates match;
    KeyMasher people[] = {{*match.players[0], 1}, {*match.players[1], 2}};
    for (int round = 0; round < rounds && !testing::Test::HasFailure(); ++round) {
        SCOPED_TRACE(core::Format("round {0}", round));
        // Four seconds of pressing, then two of rest in which held keys go up and the last changes
        // reach everyone.
        for (const bool isActive : {true, false}) {
            for (KeyMasher& person : people) {
                person.isActive = isActive;
            }
            match.Play(isActive ? 4 : 2);
        }
        match.ExpectSameItems();
        // Round 0 charges the first player, round 1 the second, and so on. The charge can then be
        // spent in the next round.
        match.Charge(match.players[static_cast<size_t>(round) % 2]->self);
    }
}

TEST(Wire, EveryoneSeesThePistolBeforeAndAfterTheFists) {
    Teammates match;
    match.Hold(Key::Digit3, 0.5); // drops the rifle
    match.ExpectSameItems();
    match.Hold(Key::Digit4, 0.5); // raises the fists
    match.Hold(Key::Digit2, 0.1);
    match.ExpectSameItems();
    // The texts could also agree on a wrong weapon, so this names the one that the teammate has to
    // see.
    EXPECT_THAT(match.Describe(match.players.back()->Match(), match.players.front()->self),
                testing::StartsWith("InstanceOf(Weapon.A45)"));
}

TEST(Wire, PlayersAimOnTheServerAfterChangingWeaponsRightAfterPickingOneUp) {
    Teammates match;
    OnlinePlayer& player = *match.players.front();
    const auto& here = *player.Match().Get<core::EntitiesContext>().Get<weapons::Weapon>(player.self);
    const auto& there = match.There<weapons::Weapon>(player.self);
    platform::Input& keys = player.game.Host().Input();
    for (const double seconds : {0.4, 0.44}) { // the server has begun to draw the weapon, but not the player
        match.Hold(Key::Digit1, 0.1);
        match.Hold(Key::Digit3, 0.5); // drops the rifle
        keys.SetKey(Key::E, true);
        match.Play(seconds);
        keys.SetKey(Key::Digit2, true);
        keys.SetKey(Key::MouseRight, true);
        // The player's own game has to aim first. The server then gets 0.15 s, five times the
        // one-way delay.
        ASSERT_TRUE(match.Until([&] { return here.WasAiming; }, 2));
        match.Play(0.15);
        EXPECT_TRUE(there.WasAiming) << "after " << seconds << " s";
        keys.ReleaseAll();
        match.Play(1);
    }
}

TEST(Wire, AbilitiesUsedAtTheMomentOfDeathAreReadyAfterwards) {
    Teammates match;
    const core::EntityId self = match.players.front()->self;
    match.Charge(self);
    match.Play(1);
    match.Server().Get<players::ICharacterController>().SetHealth(self, 0);
    // The server already counts the player as dead, but their own game hears of it about 30 ms
    // later, so the key goes down while it still shows them alive.
    match.Hold(Key::Q, 0.1);
    const auto& entities = match.players.front()->Match().Get<core::EntitiesContext>();
    // Hold has played for 1.1 s, so the news of the death has arrived and this waits for the
    // respawn instead of succeeding at once.
    match.Until([&] { return players::IsAlive(*entities.Get<players::Character>(self)); });
    match.ExpectSameItems();
}

} // namespace app

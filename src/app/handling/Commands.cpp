/*
 * Measures how faithfully a server repeats what players do on their own screens. Four simulated
 * people play over links with a delay, and each has two logs: one is filled from the person's own
 * match in each frame, the other from the server's match in each step. CountFaults then walks
 * through both logs of an action side by side and counts what has no counterpart in time.
 * PrintCommands repeats this for a plain link, for lost packets and for hiccups, and prints a row
 * for each.
 */
#include "app/handling/KeyboardPlayer.h"
#include "app/handling/Trials.h"
#include "app/wire/ConnectedGame.h"
#include "core/random/Random.h"
#include "inventory/ActiveAbilities.h"
#include "inventory/Inventory.h"
#include "match/DebugCommandHandler.h"
#include "players/movement/CharacterContext.h"
#include "weapons/Arms.h"

#include <array>
#include <cmath>
#include <cstdio>

namespace app {

namespace {

using platform::Key;

// ValuesOf must return its values in this order, because the index is all that links a name to its
// log. For example, index 3 is "reload" here and the Reloading state there.
constexpr const char* Actions[] = {"jump", "sprint", "fly",     "reload", "weapon",
                                   "aim",  "melee",  "ability", "drop",   "camera"};
constexpr size_t ActionCount = std::size(Actions);

/// When a player's actions begin and end, on their own screen or on the server.
class ActionLog {
public:
    struct Action {
        double begin; // in seconds, like the following time
        double end;
    };

    /// Must be called in each frame.
    void Look(core::Container& match, core::EntityId player, double now) {
        const std::array<int32_t, ActionCount> values = ValuesOf(match.Get<core::EntitiesContext>(), player);
        for (size_t i = 0; i < ActionCount; ++i) {
            // Stores the new value in any case, but begins an action only if it has changed to
            // something other than 0. The weapon values 0, 2, 2, 3, 0 thus give two actions, which
            // begin at the first 2 and at the 3.
            if (std::exchange(_values[i], values[i]) != values[i] && values[i] != 0) {
                all[i].push_back({now, now});
            }
            // Moves the end along while the action lasts. One that is seen in a single frame keeps
            // a length of 0.
            if (values[i] != 0 && !all[i].empty()) {
                all[i].back().end = now;
            }
        }
    }

    std::array<std::vector<Action>, ActionCount> all;

private:
    /// Returns a value for each action that differs from 0 while the player does it, and changes when it begins again.
    static std::array<int32_t, ActionCount> ValuesOf(const core::EntitiesContext& entities, core::EntityId player) {
        using enum players::ECharacterState;
        const auto& movement = *entities.Get<players::CharacterContext>(player);
        const auto& arms = *entities.Get<weapons::ArmsContext>(player);
        const auto* ability = entities.TryGet<inventory::ActiveAbility>(player);
        const inventory::PlayerInventory& inventory = *arms.Inventory;
        const bool isAbilityInUse = ability && (ability->State == inventory::EAbilityState::PreActive ||
                                                ability->State == inventory::EAbilityState::Active);
        // The states become 0 or 1. Indices are raised by 1, so the weapon at index 0 isn't
        // mistaken for no action, and an index of -1 becomes 0.
        return {movement.CurrentState == Jumping,
                movement.CurrentState == Sprint,
                movement.CurrentState == JetpackFlying,
                arms.CurrentState == weapons::EArmsState::Reloading,
                inventory.FindIndexOfWeapon(arms.Weapon->NextWeaponId) + 1,
                arms.Weapon->WasAiming,
                arms.IsQuickAttacking,
                isAbilityInUse,
                inventory.FindIndexOfEmptyWeapon() + 1,
                movement.Body->ViewOffset != core::Vector2()};
    }

    std::array<int32_t, ActionCount> _values{};
};

/// Returns how many actions only happen on one side, or on the server more than 0.3 seconds after the delay.
int CountFaults(const std::vector<ActionLog::Action>& here, const std::vector<ActionLog::Action>& there, double delay) {
    constexpr double MaxLateness = 0.3;
    constexpr double MaxLead = 0.3;   // some actions, like picking up a weapon, begin on the server
    constexpr double Shortest = 0.15; // shorter ones may fall between two steps of the server
    int faults = 0;
    auto a = here.begin();
    auto b = there.begin();
    while (a != here.end() || b != there.end()) {
        // Infinity stands in for a list that has come to its end, so the rest of the other list
        // counts as one-sided. With a delay of 0.05, actions that begin at 10.0 here and 10.1
        // there have a lateness of 0.05 and form a pair.
        const double lateness = a == here.end() ? -INFINITY : b == there.end() ? INFINITY : b->begin - a->begin - delay;
        const bool isOnlyHere = lateness > MaxLateness;
        const bool isOnlyThere = lateness < -MaxLead;
        const ActionLog::Action& action = isOnlyThere ? *b : *a;
        faults += (isOnlyHere || isOnlyThere) && action.end - action.begin > Shortest;
        // A pair moves both iterators, a one-sided action just its own, so each pass makes
        // progress. An action that comes too late isn't paired: it is passed over here first and
        // then there, and can count twice.
        a += !isOnlyThere;
        b += !isOnlyHere;
    }
    return faults;
}

/// A person who fights online and uses all keys, often several at once.
class BusyPlayer {
public:
    BusyPlayer(OnlinePlayer& player, int32_t seed, bool hasHiccups)
        : _player(player),
          _person(player.game, seed, static_cast<float>(player.frameSeconds)),
          _random(seed),
          _hasHiccups(hasHiccups) {
        // The hook keeps a pointer to this object, so it must not move. That's why PrintCommands
        // holds each person by unique_ptr.
        player.onFrame = [this] { Frame(); };
    }

    void Stop() {
        // Goes on logging without pressing anything, so actions that are still under way get their
        // proper end.
        _player.onFrame = [this] { here.Look(_player.Match(), _player.self, _player.lastFrame); };
        _player.game.Host().Input().ReleaseAll();
    }

    ActionLog here;
    ActionLog there;

private:
    struct Finger {
        Key key;
        double meanPause; // seconds, like all others
        double shortest;
        double longest;
        double next = 0; // when the finger moves
        bool isDown = false;
    };

    void Frame() {
        constexpr double SecondsBetweenHiccups = 3;
        const double now = _player.lastFrame;
        here.Look(_player.Match(), _player.self, now);
        _person.Play();
        for (Finger& finger : _fingers) {
            if (now >= finger.next) {
                // In the first frame, next is 0 and the finger stays up, which gives it a random
                // first pause. After that, it alternates between down and up.
                finger.isDown = finger.next > 0 && !finger.isDown;
                // Holds are spread evenly between the limits, while pauses vary around their mean
                // without a fixed limit. A random value of 0.5 with a mean of 2.5 gives a pause of
                // about 1.7 seconds. Subtracting from 1 keeps a random 0 away from the logarithm.
                finger.next = now + (finger.isDown ? std::lerp(finger.shortest, finger.longest, _random.NextDouble())
                                                   : -finger.meanPause * std::log(1 - _random.NextDouble()));
            }
            if (finger.isDown || finger.key != Key::Space) { // the person also jumps on the way
                _player.game.Host().Input().SetKey(finger.key, finger.isDown);
            }
        }
        // Scales the chance with the length of a frame, which makes hiccups about equally frequent
        // at any frame rate, once in three seconds on average.
        if (_hasHiccups && _random.NextDouble() * SecondsBetweenHiccups < _player.frameSeconds) {
            const double seconds = 0.1 + 0.1 * _random.NextDouble();
            if (_random.Next(2) == 0) {
                _player.link.Hang(seconds);
            } else {
                _player.nextFrame += seconds;
            }
        }
    }

    OnlinePlayer& _player;
    KeyboardPlayer _person;
    core::Random _random;
    bool _hasHiccups;
    Finger _fingers[12] = {{Key::Space, 2.5, 0.05, 0.2}, {Key::Shift, 1, 0.3, 3},         {Key::F, 5, 0.1, 1},
                           {Key::R, 4, 0.05, 0.15},      {Key::Digit1, 5, 0.05, 0.15},    {Key::Digit2, 5, 0.05, 0.15},
                           {Key::C, 4, 0.05, 0.15},      {Key::MouseRight, 2, 0.15, 1.5}, {Key::Q, 6, 0.05, 0.15},
                           {Key::E, 4, 0.05, 0.15},      {Key::Digit3, 25, 0.45, 0.6},    {Key::V, 10, 0.05, 0.15}};
};

} // namespace

void PrintCommands(int32_t framesPerSecond, double pingSeconds) {
    constexpr size_t People = 4;
    constexpr double Seconds = 120;
    constexpr const char* Abilities[People] = {"Hunt", "Shield", "Discharge", "Hunt"};
    std::printf("actions that differ on the server, or begin over 0.3 s late:\n%-15s", "");
    for (const char* action : Actions) {
        std::printf("%10s", action);
    }
    for (const auto& [name, loss, hasHiccups] :
         {std::tuple{"", 0.0, false}, {"with 2 % loss", 0.02, false}, {"after hiccups", 0.0, true}}) {
        const LinkFaults faults{.loss = loss, .delaySeconds = pingSeconds / 2, .jitterSeconds = 0.002};
        // Frames are 0.3 % longer than the nominal rate asks for, so they slowly drift against a
        // clock that keeps to it exactly.
        OnlineMatchup match(game::EGameMode::SoloDeathmatch, std::vector(People, faults), true,
                            1.003 / framesPerSecond);
        std::vector<std::unique_ptr<BusyPlayer>> people;
        for (const auto& player : match.players) {
            const match::GiveActiveAbilityCommand give{player->self, inventory::AbilityId(Abilities[people.size()]), 1};
            // Both sides get the ability, the server's match as well as the player's own. The
            // number of people so far selects the name.
            match::DebugCommandHandler(match.Server().Container()).Do(give);
            match::DebugCommandHandler(player->Match()).Do(give);
            people.push_back(
                std::make_unique<BusyPlayer>(*player, static_cast<int32_t>(people.size()) + 1, hasHiccups));
        }
        match.onStep = [&] {
            for (const core::EntityId player : match.Server().Players()) {
                match.Server().Get<players::ICharacterController>().SetHealth(player, 1000);
            }
            // Supplies are renewed in each step, so a lack of ammunition or charge doesn't keep an
            // action from happening. The server's log is taken afterwards, with times that
            // CountFaults compares directly to those of the frames.
            for (size_t i = 0; i < People; ++i) {
                OnlinePlayer& player = *match.players[i];
                match.Refill(player);
                match::DebugCommandHandler(match.Server().Container()).Do(match::FullAbilityChargeCommand{player.self});
                people[i]->there.Look(match.Server().Container(), player.self, match.Now());
            }
        };
        match.Play(Seconds);
        for (const auto& person : people) {
            person->Stop();
        }
        match.Play(1); // until the last commands have been executed
        std::printf("\n%-15s", name);
        for (size_t i = 0; i < ActionCount; ++i) {
            int wrong = 0;
            size_t count = 0;
            for (const auto& person : people) {
                // Faults include actions that happened on the server alone, while count covers the
                // player's own screen. The first number can therefore exceed the second.
                wrong += CountFaults(person->here.all[i], person->there.all[i], pingSeconds / 2);
                count += person->here.all[i].size();
            }
            std::printf("%4d/%-5zu", wrong, count);
        }
    }
    std::printf("\n");
}

} // namespace app

/*
 * Plays headless matches in two modes with a simulated player in the person's place, and prints
 * one line per mode about blocked bullets and the bots' turns. In each match a new Watch counts
 * bullets through two subscriptions, and compares each bot's direction with the previous frame
 * when Frame is called after the match has advanced. The counts go into one TeammateStats that
 * lasts for all matches of a mode. At the end, PrintPersonalSpace runs with the same number of
 * matches.
 */
#include "app/handling/TeammateStats.h"

#include "app/MatchPlan.h"
#include "app/SimulatedPlayer.h"
#include "app/handling/PersonalSpaceStats.h"
#include "bots/AiComponent.h"
#include "bots/HeadlessMatch.h"
#include "core/math/Angles.h"
#include "core/random/RandomProvider.h"
#include "physics/PhysTransform.h"
#include "players/character/Character.h"
#include "players/signals/PlayerSignalBus.h"
#include "weapons/Contacts.h"
#include "weapons/WeaponSignals.h"
#include "weapons/Weapons.h"

#include <algorithm>
#include <cmath>
#include <cstdio>

namespace app {

namespace {

/// The totals for all matches in a mode.
struct TeammateStats {
    int bullets = 0; // fired by people
    int stopped = 0; // bullets blocked by teammates
    int frames = 0;  // summed over all living bots
    int jerks = 0;   // frames in which a turn began or ended abruptly
    int still = 0;   // frames without turning
    // The longest unbroken time without a turn, in seconds, of any single bot in any match.
    float longestStill = 0;
};

class Watch {
public:
    Watch(match::StandaloneMatch& match, TeammateStats& sum) : _match(match), _sum(sum) {
        _match.Get<players::IPlayerBusSubscriber>().Subscribe<weapons::WeaponAttackSignal>(
            _lifetime, [this](const weapons::WeaponAttackSignal& signal) {
                const auto& gun = Of<weapons::Weapon>(signal.PlayerId).WeaponInstance;
                if (!signal.IsMeleeAttack && gun && IsPerson(signal.PlayerId)) {
                    // Counts bullets and not shots, to match the hits below: a gun with 8 bullets
                    // in its spread adds 8 for one attack.
                    _sum.bullets += gun->BulletsInSpread;
                }
            });
        _match.Get<weapons::IBulletHitPublisher>().OnBulletHit.Subscribe(
            _lifetime, [this](const weapons::BulletHitData& hit) {
                const bool isShot = hit.Weapon->Type != inventory::EWeaponType::Melee &&
                                    hit.Weapon->Type != inventory::EWeaponType::Fists;
                _sum.stopped += isShot && IsPerson(hit.DealerId) &&
                                IsFriend(Of<players::Character>(hit.DealerId), Of<players::Character>(hit.TargetId));
            });
    }

    void Frame(float seconds) {
        // The smallest change of a bot's turning speed from one frame to the next that counts as a jerk, in degrees per
        // second.
        constexpr float MinJerk = 90;
        constexpr float Still = 0.01f;
        for (const bots::AiComponent& bot : _match.Get<core::EntitiesContext>().Values<bots::AiComponent>()) {
            const core::EntityId id = bot.EntityId;
            Turn& turn = _turns.GetOrAdd(id);
            const float yaw = Of<physics::PhysTransform>(id).RotationEuler().y();
            // The exchange stores the new direction before dead players are skipped, so the next
            // frame has a fresh one to compare with. DeltaAngle takes the short way round: from
            // 359 to 2 degrees is 3, not -357.
            const float way = core::DeltaAngle(std::exchange(turn.yaw, yaw), yaw);
            const float speed = way / seconds;
            const float change = std::abs(speed - std::exchange(turn.speed, speed));
            // Skip dead players, and the sudden change of direction when they respawn.
            if (!IsAlive(Of<players::Character>(id)) || std::abs(way) > 30) {
                turn.still = 0;
                continue;
            }
            const bool isStill = std::abs(way) < Still;
            turn.still = isStill ? turn.still + seconds : 0;
            _sum.longestStill = std::max(_sum.longestStill, turn.still);
            _sum.still += isStill;
            // With frames of 1/60 s, a bot that stood still and then turns 2 degrees in one frame
            // goes from 0 to 120 degrees per second, which counts. A steady turn does not, however
            // fast it is.
            _sum.jerks += change > MinJerk;
            ++_sum.frames;
        }
    }

private:
    struct Turn {
        float yaw = 0;
        float speed = 0;
        float still = 0; // seconds since the bot last turned
    };

    template <class T>
    const T& Of(core::EntityId player) {
        return *_match.Get<core::EntitiesContext>().Get<T>(player);
    }
    bool IsPerson(core::EntityId player) { return Of<players::Player>(player).Type == players::EPlayerType::Local; }

    match::StandaloneMatch& _match;
    TeammateStats& _sum;
    core::Dictionary<core::EntityId, Turn> _turns;
    // Both handlers capture this object. The lifetime is the last member and therefore destroyed
    // first, while the members that the handlers use still exist.
    core::Lifetime _lifetime;
};

} // namespace

void PrintTeammateStats(int32_t matches) {
    constexpr int32_t Wins = 20; // the person's wins; enough that the game no longer helps them
    for (const game::EGameMode mode : {game::EGameMode::Deathmatch, game::EGameMode::Domination}) {
        TeammateStats sum;
        double worst = 0;
        for (int32_t seed = 1; seed <= matches; ++seed) {
            // Seeds the process before the match is built, so that a run can be repeated; both
            // modes use the same seeds from 1 upwards.
            core::SeedProcess(seed);
            bots::HeadlessMatch match(PlanMatch({mode, "", "", seed}), {}, [](core::Container& container) {
                AddSimulatedPlayer(container, {.wins = Wins});
            });
            const TeammateStats before = sum;
            // Declared after the match, so that it is gone before the match it refers to.
            Watch watch(match, sum);
            while (!match.IsOver()) {
                match.Frame();
                watch.Frame(match.FrameSeconds);
            }
            // The totals run on over all matches, so the difference gives this match alone: from
            // 20 of 1000 to 25 of 1100 bullets is 5 of 100, or 5 %. A match without a bullet is
            // divided by 1.
            worst = std::max(worst, 100.0 * (sum.stopped - before.stopped) / std::max(sum.bullets - before.bullets, 1));
        }
        // These are seconds of bot life, not of play: eight bots that live for 10 s give 80 s. The
        // jerks are thus per bot and second.
        const double seconds = sum.frames / static_cast<double>(match::StandaloneMatch::FramesPerSecond);
        std::printf("%s: teammates block %.1f %% of the player's %d bullets (%.1f %% in the worst match); bots make "
                    "%.1f jerky turns per second and stand still %.0f %% of the time (at most %.1f s)\n",
                    core::ToText(mode).c_str(), 100.0 * sum.stopped / sum.bullets, sum.bullets, worst,
                    sum.jerks / seconds, 100.0 * sum.still / sum.frames, sum.longestStill);
        // Shows the line while the next mode is still being played, even if the output goes to a
        // file.
        std::fflush(stdout);
    }
    PrintPersonalSpace(matches);
}

} // namespace app

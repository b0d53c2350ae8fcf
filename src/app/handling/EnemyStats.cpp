/*
 * Plays headless matches between bots and a simulated player in several modes, and prints how
 * often the bots do things that give them away as machines. After each frame of a match, a
 * BotWatch reads the state of the living bots and compares it with what it remembers about them,
 * while attacks reach it through a signal during the match's own frame. Whatever lasts too long or
 * turns too far becomes a Case in the BotStats of the mode. The jumps are compared only when the
 * watch is destroyed, so that has to happen before the totals are printed.
 */
#include "app/handling/EnemyStats.h"

#include "app/MatchPlan.h"
#include "app/SimulatedPlayer.h"
#include "bots/AiComponent.h"
#include "bots/HeadlessMatch.h"
#include "bots/roles/SniperHelper.h"
#include "core/math/Angles.h"
#include "core/random/RandomProvider.h"
#include "core/text/Format.h"
#include "match/modes/CapturePoints.h"
#include "physics/PhysTransform.h"
#include "players/bodies/Body.h"
#include "players/movement/CharacterContext.h"
#include "players/signals/PlayerSignalBus.h"
#include "weapons/Vision.h"
#include "weapons/WeaponSignals.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <cstdio>
#include <deque>
#include <optional>

namespace app {

namespace {

using players::BodyConst::HeadOffset;

// The values are indices into Names and into BotStats::cases, so the order here must match the
// order of the names.
enum class EHabit { TurnsInAFrame, SwingsView, FollowsHidden, ShootsAtHidden, RunsInCircles, PushesWall, StandsStill };
constexpr const char* Names[] = {"turns in a frame",         "swings its view", "follows hidden players",
                                 "shoots at hidden players", "runs in circles", "pushes against walls",
                                 "stands in the open"};
// This is also the size of the array of cases. A new habit without a name would make Add write
// past its end.
constexpr size_t Habits = std::size(Names);

struct Case {
    double size = 0; // in seconds, metres or degrees, depending on the habit
    int32_t seed = 0;
    double until = 0; // game time
    core::EntityId bot;
};

/// The totals for all matches in a mode.
struct BotStats {
    double botSeconds = 0; // summed over all living bots
    int shots = 0;
    int jumpsTogether = 0; // pairs of jumps within a tenth of a second
    int jumpsByChance = 0; // the same, if half of the jumps had come a second later
    std::array<std::vector<Case>, Habits> cases;
};

/// Looks for habits that would make players think of a machine.
class BotWatch {
public:
    BotWatch(match::StandaloneMatch& match, BotStats& sum, int32_t seed) : _match(match), _sum(sum), _seed(seed) {
        _match.Get<players::IPlayerBusSubscriber>().Subscribe<weapons::WeaponAttackSignal>(
            _lifetime, [this](const weapons::WeaponAttackSignal& signal) { OnAttack(signal); });
    }
    ~BotWatch() {
        // Both windows are a tenth of a second wide, so the second number shows how many pairs to
        // expect without any link between the bots. Jumps at 5.0 and 5.05 seconds count as
        // together, jumps at 5.0 and 6.05 as chance. Because `one` must be the earlier jump, a
        // pair is not counted twice.
        for (const double one : _jumps) {
            for (const double other : _jumps) {
                _sum.jumpsTogether += one < other && other < one + 0.1;
                _sum.jumpsByChance += one + 1 < other && other < one + 1.1;
            }
        }
    }

    void Frame(float seconds) {
        constexpr int FramesBetweenLooks = 3;
        _now += seconds;
        ++_frame;
        for (const bots::AiComponent& bot : Entities().Values<bots::AiComponent>()) {
            const core::EntityId id = bot.EntityId;
            Row& row = _rows.GetOrAdd(id);
            if (!IsAlive(Of<players::Character>(id)) || !bot.IsEnabled) {
                // Death forgets everything about the bot, including a push or a pause that was
                // still going on, so nothing is measured across a respawn.
                row = {};
                continue;
            }
            _sum.botSeconds += seconds;
            // The first frame of a life only stores the yaw. Compared with the default of 0, a bot
            // that appears facing 90 degrees would seem to have turned by 90 degrees in a frame.
            if (!row.isKnown) {
                row.isKnown = true;
                row.yaw = Yaw(id);
                continue;
            }
            WatchTurn(id, row);
            // Lines of sight are tested in one frame out of three, so the times in Foe can be two
            // frames old. This comes before WatchMoves, which needs the fresh `lastEnemy`.
            if (_frame % FramesBetweenLooks == 0) {
                WatchEnemies(id, row);
            }
            WatchMoves(bot, row, seconds);
        }
    }

private:
    // Far enough in the past that any time since then exceeds the limits used here, yet finite, so
    // that it can be subtracted. Its negative, 1000 seconds, stands for "not seen at all".
    static constexpr double Never = -1000;

    struct Foe {
        double clearAt = Never;            // last time with a clear line of sight
        std::optional<double> pointedAtAt; // since when the bot has looked at the hidden player
        float bearing = 0;                 // direction to the player at that time, in degrees
    };
    struct Row {
        bool isKnown = false; // since the bot's last death
        float yaw = 0;
        float swing = 0;           // degrees turned since the last change of direction
        std::deque<double> swings; // ends of the last large swings without small ones in between
        core::Dictionary<core::EntityId, Foe> foes;
        double lastEnemy = Never;         // last time with an enemy in view
        std::deque<core::Vector3> places; // every quarter of a second
        double nextPlace = 0;
        double pushing = 0; // seconds spent pushing against something
        double still = 0;   // seconds spent standing still
        bool wasJumping = false;
    };

    core::EntitiesContext& Entities() { return _match.Get<core::EntitiesContext>(); }
    template <class T>
    const T& Of(core::EntityId player) {
        return *Entities().Get<T>(player);
    }
    float Yaw(core::EntityId id) { return Of<players::Body>(id).Look.x; }
    core::Vector3 Feet(core::EntityId id) { return Of<physics::PhysTransform>(id).Position(); }

    void Add(EHabit habit, core::EntityId bot, double size) {
        _sum.cases[static_cast<size_t>(habit)].push_back({size, _seed, _now, bot});
    }

    // Adds up turns in one direction until the direction changes, which ends a swing. Three large
    // swings in a row whose ends lie within a second are a case: ends at 10.0, 10.3 and 10.7 give
    // 0.7 seconds. With ends at 10.0, 10.6 and 11.2, the first is dropped and the other two wait
    // for the next swing.
    void WatchTurn(core::EntityId id, Row& row) {
        constexpr float MinSwing = 12; // degrees
        constexpr size_t Swings = 3;
        constexpr float Sudden = 20; // degrees
        const float yaw = Yaw(id);
        const float way = core::DeltaAngle(std::exchange(row.yaw, yaw), yaw);
        if (std::abs(way) > Sudden) {
            Add(EHabit::TurnsInAFrame, id, std::abs(way));
        }
        // A frame without a turn makes the product 0, so a pause does not end a swing.
        if (way * row.swing < 0) {
            // A small correction of the aim breaks the series, so that ordinary aiming between
            // large turns is not taken for swinging.
            if (std::abs(row.swing) < MinSwing) {
                row.swings.clear();
            } else {
                row.swings.push_back(_now);
            }
            row.swing = 0;
        }
        row.swing += way;
        if (row.swings.size() < Swings) {
            return;
        }
        if (_now - row.swings.front() < 1) {
            Add(EHabit::SwingsView, id, _now - row.swings.front());
            row.swings.clear();
        } else {
            row.swings.pop_front();
        }
    }

    // Seeing either the head or a point 0.8 metres above the feet is enough, so a player who is
    // half behind cover still counts as visible.
    bool IsClear(core::EntityId from, core::EntityId to) {
        const auto& line = _match.Get<weapons::IVisionLineRayCast>();
        const core::Vector3 eyes = Feet(from) + HeadOffset;
        return line.IsUnobstructed(eyes, Feet(to) + HeadOffset) ||
               line.IsUnobstructed(eyes, Feet(to) + core::Vector3(0, 0.8f, 0));
    }
    // Measured like the yaw, from the z axis towards the x axis, and without regard to height: an
    // offset of 5 metres along both axes gives 45 degrees.
    float Bearing(core::EntityId from, core::EntityId to) {
        const core::Vector3 offset = Feet(to) - Feet(from);
        return std::atan2(offset.x(), offset.z()) * core::DegreesPerRadian;
    }

    // Finds bots whose view stays on an enemy they could not know about. Pointing at a hidden
    // player may be chance, so the direction to that player must also have changed by more than 12
    // degrees by the time it ends. If it was 30 degrees at first and is 45 at the end, the time in
    // between becomes a case; at 38 degrees it is ignored.
    void WatchEnemies(core::EntityId id, Row& row) {
        constexpr float View = 60;    // degrees to each side
        constexpr float Sight = 35;   // metres
        constexpr float LookedAt = 4; // degrees
        constexpr float MinTurn = 12; // degrees
        constexpr double Memory = 1;  // seconds for which people would guess where an enemy is
        const players::Character& self = Of<players::Character>(id);
        for (const auto& [other, character] : Entities().All<players::Character>()) {
            if (other == id || !IsAlive(character) || IsFriend(self, character)) {
                row.foes.Remove(other);
                continue;
            }
            Foe& foe = row.foes.GetOrAdd(other);
            const float bearing = Bearing(id, other);
            const float aside = std::abs(core::DeltaAngle(Yaw(id), bearing));
            if (IsClear(id, other)) {
                foe.clearAt = _now;
                // An enemy counts for `lastEnemy` only if near and in front, whereas `clearAt`
                // ignores the bot's view. This keeps a bot from being blamed for knowing an enemy
                // who stands in the open behind it.
                row.lastEnemy = aside < View && Feet(id).distance(Feet(other)) < Sight ? _now : row.lastEnemy;
            }
            const double* shot = _shots.Find(other);
            // A shot gives a player's position away as well as being seen does, so the later of
            // the two times decides.
            const bool isKnown = _now - std::max(foe.clearAt, shot ? *shot : Never) < Memory;
            if (!isKnown && aside < LookedAt) {
                if (!foe.pointedAtAt) {
                    foe.pointedAtAt = _now;
                    foe.bearing = bearing;
                }
            } else if (foe.pointedAtAt) {
                if (std::abs(core::DeltaAngle(foe.bearing, bearing)) > MinTurn) {
                    Add(EHabit::FollowsHidden, id, _now - *foe.pointedAtAt);
                }
                foe.pointedAtAt.reset();
            }
        }
    }

    void WatchMoves(const bots::AiComponent& bot, Row& row, float seconds) {
        const core::EntityId id = bot.EntityId;
        const auto& body = Of<players::PlayerRigidbody>(id);
        const float speed = std::hypot(body.Velocity.x(), body.Velocity.z());
        const bool isJumping = Of<players::CharacterContext>(id).CurrentState == players::ECharacterState::Jumping;
        if (isJumping && !row.wasJumping) {
            _jumps.push_back(_now);
        }
        row.wasJumping = isJumping;

        // The bot wants to move but hardly does. The time is recorded once the push ends, so one
        // long push is one case and not one for each frame.
        if (body.MoveImpulse.length() > 0.1f && speed < 0.8f) {
            row.pushing += seconds;
        } else {
            if (row.pushing > 0.7) {
                Add(EHabit::PushesWall, id, row.pushing);
            }
            row.pushing = 0;
        }
        // Standing still is fine for a bot that saw an enemy in the last 1.5 seconds or that holds
        // a post. If an enemy appears after 2.5 seconds of standing, those 2.5 seconds are still
        // recorded.
        const bool isResting = _now - row.lastEnemy < 1.5 || IsAtPost(id);
        if (speed < 0.3f && !isResting) {
            row.still += seconds;
        } else {
            if (row.still > 2) {
                Add(EHabit::StandsStill, id, row.still);
            }
            row.still = 0;
        }
        // Starts the trail afresh, so that dodging in a fight or moving about at a post is not
        // taken for running in circles.
        if (isResting) {
            row.places.clear();
        }
        if (_now >= row.nextPlace) {
            row.nextPlace = _now + 0.25;
            WatchPlaces(id, row);
        }
    }

    // Compares the length of the trail with the space it covers. A bot that runs at 4 metres per
    // second around a circle with a radius of 2 metres covers about 31 metres in the 31 steps and
    // is a case, whereas a straight run of that length has a radius of over 15 metres.
    void WatchPlaces(core::EntityId id, Row& row) {
        constexpr size_t Count = 32; // eight seconds
        row.places.push_back(Feet(id));
        if (row.places.size() <= Count) {
            return;
        }
        row.places.pop_front();
        float way = 0;
        core::Vector3 middle(0, 0, 0);
        for (size_t i = 1; i < Count; ++i) {
            way += row.places[i].distance(row.places[i - 1]);
            // The loop adds 31 places, without the oldest one, hence the division by Count - 1.
            middle += row.places[i] / static_cast<float>(Count - 1);
        }
        float radius = 0;
        for (const core::Vector3& place : row.places) {
            radius = std::max(radius, place.distance(middle));
        }
        if (way > 16 && radius < 3.5f) {
            Add(EHabit::RunsInCircles, id, way);
            // A new case needs a whole new trail. Otherwise the same circling would be reported
            // again every quarter of a second.
            row.places.clear();
        }
    }

    bool IsAtPost(core::EntityId id) {
        for (const match::CapturePoint& point : Entities().Values<match::CapturePoint>()) {
            if (std::ranges::find(point.Players, id) != point.Players.end()) {
                return true;
            }
        }
        const auto* perch = _match.Get<bots::ISniperAiHelper>().PerchOf(id);
        return perch && perch->Position().distance(Feet(id)) < 2;
    }

    void OnAttack(const weapons::WeaponAttackSignal& signal) {
        // This has to come before the return below, because WatchEnemies also needs the shots of
        // players who are not bots, and melee attacks too.
        _shots.Set(signal.PlayerId, _now);
        const core::EntityId id = signal.PlayerId;
        if (signal.IsMeleeAttack || !Entities().Has<bots::AiComponent>(id)) {
            return;
        }
        ++_sum.shots;
        Row& row = _rows.GetOrAdd(id);
        const players::Character& self = Of<players::Character>(id);
        double hidden = -Never; // seconds since an enemy ahead was in the open
        for (const auto& [other, character] : Entities().All<players::Character>()) {
            const float aside = std::abs(core::DeltaAngle(Yaw(id), Bearing(id, other)));
            if (other != id && !IsFriend(self, character) && aside < 20) {
                const bool isClear = IsAlive(character) && IsClear(id, other);
                const Foe* foe = row.foes.Find(other);
                // The enemy seen most recently decides. With one hidden for 2 seconds and another
                // in the open, the result is 0 and the shot is fine; if the other was last visible
                // 0.5 seconds ago, the shot is a case of 0.5 seconds.
                hidden = std::min(hidden, isClear ? 0 : foe ? _now - foe->clearAt : -Never);
            }
        }
        if (hidden > 0.35) {
            Add(EHabit::ShootsAtHidden, id, hidden);
        }
    }

    match::StandaloneMatch& _match;
    BotStats& _sum;
    int32_t _seed;
    double _now = 0;
    int _frame = 0;
    core::Dictionary<core::EntityId, Row> _rows;
    core::Dictionary<core::EntityId, double> _shots;
    std::vector<double> _jumps;
    // As the last member it is destroyed first, while the maps that OnAttack uses still exist.
    core::Lifetime _lifetime;
};

} // namespace

void PrintBotHabits(int32_t matches) {
    using enum game::EGameMode;
    constexpr int32_t Wins = 10; // the person's wins
    for (const game::EGameMode mode : {Deathmatch, SoloDeathmatch, Domination, Gunfight, BattleRoyale}) {
        BotStats sum;
        for (int32_t seed = 1; seed <= matches; ++seed) {
            core::SeedProcess(seed);
            bots::HeadlessMatch match(PlanMatch({mode, "", "", seed}), {}, [](core::Container& container) {
                AddSimulatedPlayer(container, {.wins = Wins});
            });
            // Declared after the match, which it refers to, so it is destroyed first. Its
            // destructor then adds the jumps of this match to `sum`.
            BotWatch watch(match, sum, seed);
            while (!match.IsOver()) {
                match.Frame();
                watch.Frame(match.FrameSeconds);
            }
        }
        const double minutes = sum.botSeconds / 60;
        std::printf("\n%s: %.0f bot-minutes, %d shots, %d jumps at the same time (%d by chance)\n",
                    core::ToText(mode).c_str(), minutes, sum.shots, sum.jumpsTogether, sum.jumpsByChance);
        for (size_t habit = 0; habit < Habits; ++habit) {
            std::vector<Case>& cases = sum.cases[habit];
            // Puts the largest cases first, since only five are printed, while the rate covers all
            // of them. The seed, the time and the bot tell where to look for a case.
            std::ranges::sort(cases, std::greater(), &Case::size);
            std::printf("  %-26s%6.2f per minute ", Names[habit], static_cast<double>(cases.size()) / minutes);
            for (size_t i = 0; i < std::min<size_t>(cases.size(), 5); ++i) {
                std::printf("  %.1f (seed %d, %.1f s, bot %u)", cases[i].size, cases[i].seed, cases[i].until,
                            cases[i].bot.Value);
            }
            std::printf("\n");
        }
        // Shows the results of a mode before the matches of the next one begin, even if the output
        // goes to a file.
        std::fflush(stdout);
    }
}

} // namespace app

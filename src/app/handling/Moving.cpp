#include "app/handling/Trials.h"
#include "physics/queries/IPhysAPI.h"
#include "physics/queries/LayerMasks.h"
#include "players/movement/CharacterContext.h"
#include "players/movement/GroundTester.h"

#include <cmath>
#include <cstdio>
#include <set>

namespace app {

namespace {

using core::Vector3;
using platform::Key;
using players::ECharacterState;

const Vector3 Yard(0, 0.1f, -31.5f); // behind Alpha's base, with free space on all sides

const Vector3& Position(Range& range) {
    return range.Of<physics::PhysTransform>(range.self).Position();
}

ECharacterState State(Range& range) {
    return range.Of<players::CharacterContext>(range.self).CurrentState;
}

/// Releases all keys, moves the player, and waits until they stand there with a ready weapon.
void Stand(Range& range, const Vector3& place, float yaw) {
    range.Input().ReleaseAll();
    if (range.IsOnline()) {
        range.Play(0.3); // otherwise, earlier input would still reach the server, and move the player from the place
    }
    range.Place(range.self, place, yaw);
    range.Play(range.IsOnline() ? 0.6 : 0.3); // the server must answer first
    range.Until([&] { return State(range) == ECharacterState::OnGround && range.IsWeaponReady(); });
}

/// Runs back and forth with two opposite keys, and returns the player's final offset in metres. Each key is released
/// this long after the next one has been pressed.
Vector3 StepBackAndForth(Range& range, Key first, Key second, double overlapSeconds) {
    constexpr double StepSeconds = 0.3;
    constexpr int Steps = 6;
    Stand(range, Yard, 0);
    const Vector3 start = Position(range);
    const double overlap = range.FramesIn(overlapSeconds) * range.frameSeconds;
    for (int step = 0; step < Steps; ++step) {
        range.Hold(step % 2 == 0 ? first : second, true);
        range.Play(overlap);
        range.Hold(step % 2 == 0 ? second : first, false);
        range.Play(StepSeconds - overlap);
    }
    range.Input().ReleaseAll();
    range.Play(0.8);
    return Position(range) - start;
}

void PrintQuickSteps(Range& range) {
    constexpr double Overlap = 0.08; // seconds
    float distance = 0;
    float difference = 0;
    for (const auto& [first, second] :
         {std::pair{Key::D, Key::A}, {Key::A, Key::D}, {Key::W, Key::S}, {Key::S, Key::W}}) {
        const Vector3 offset = StepBackAndForth(range, first, second, Overlap);
        distance = std::max(distance, std::abs(offset.x()));
        difference = std::max(difference, offset.distance(StepBackAndForth(range, first, second, 0)));
    }
    std::printf("quick steps left and right end %.1f m from the start; overlapping keys make %.1f m of difference\n",
                distance, difference);
}

/// A place to stand, and the direction of a low wall or an edge in front of it.
struct Place {
    Vector3 feet;
    float yaw;
};

constexpr float Reach = 1.2f; // metres from a place to the wall or edge

/// Finds places in front of walls that are just too high or just low enough to jump over, and places in front of edges.
std::pair<std::vector<Place>, std::vector<Place>> FindWallsAndEdges(Range& range) {
    constexpr float Spacing = 1.5f;
    auto& physics = range.Get<physics::IPhysAPI>();
    const int32_t map = physics::LayerMasks::Map();
    physics::RaycastHitResult hit;
    const auto heightAt = [&](const Vector3& above) {
        return physics.Raycast(above, {0, -1, 0}, hit, 20, map) ? hit.point.y() : -20;
    };
    std::vector<Place> walls;
    std::vector<Place> edges;
    for (const float level : {2.0f, 5.0f}) {
        for (float x = -23; x < 23; x += Spacing) {
            for (float z = -26; z < 26; z += Spacing) {
                const Vector3 feet(x, heightAt({x, level, z}), z);
                const bool isFree = !physics.SphereCast(feet + Vector3(0, 0.6f, 0), 0.5f, {0, 1, 0}, hit, 0.9f, map);
                for (const float yaw : {0.0f, 90.0f, 180.0f, 270.0f}) {
                    const Vector3 ahead = core::QuaternionUtility::Rotate(
                        core::QuaternionUtility::RotationAxisDeg({0, 1, 0}, yaw), {0, 0, 1});
                    const float step = heightAt(feet + ahead * Reach + Vector3(0, 1.5f, 0)) - feet.y();
                    const bool isBlocked = physics.Raycast(feet + Vector3(0, 1.5f, 0), ahead, hit, Reach, map);
                    if (isFree && !isBlocked && feet.y() > -1 && std::abs(step) > 0.8f) {
                        (step > 0 ? walls : edges).push_back({feet + Vector3(0, 0.02f, 0), yaw});
                    }
                }
            }
        }
    }
    return {walls, edges};
}

/// Whether the player has come to rest in the air, e.g. at the side of an edge.
bool IsHanging(Range& range) {
    constexpr float FootReach = 0.35f; // metres from the middle of the body
    constexpr float MinGap = 0.15f;
    physics::RaycastHitResult ground;
    range.Get<physics::IPhysAPI>().SphereCast(Position(range) + Vector3(0, 1, 0), FootReach, {0, -1, 0}, ground, 100,
                                              physics::LayerMasks::Map());
    return Position(range).y() - ground.point.y() > MinGap;
}

void PrintWallsAndEdges(Range& range) {
    const auto [walls, edges] = FindWallsAndEdges(range);
    const size_t share = range.IsOnline() ? 12 : 1; // only tries every 12th place in real time
    constexpr double HoldSeconds[] = {0.15, 0.3, 0.5, 1.5};
    constexpr float Angles[] = {0, 25, -40};
    int hanging = 0;
    int tries = 0;
    int over = 0;
    int held = 0;
    for (size_t i = 0; i < walls.size(); i += share) {
        const double seconds = HoldSeconds[i / share % 4];
        Stand(range, walls[i].feet, walls[i].yaw + Angles[i / share % 3]);
        range.Hold(Key::W, true);
        range.Play(0.05);
        range.Press(Key::Space);
        range.Play(seconds);
        held += seconds > 1;
        over += seconds > 1 && Position(range).distance(walls[i].feet) > Reach;
        range.Hold(Key::W, false);
        range.Play(1.2);
        hanging += IsHanging(range);
        ++tries;
    }
    std::printf("hops at low walls          %4d of %d leave the player hanging; with W held, %d of %d get up\n",
                hanging, tries, over, held);
    hanging = tries = 0;
    for (size_t i = 0; i < edges.size(); i += share) {
        Stand(range, edges[i].feet, edges[i].yaw + Angles[i / share % 3]);
        range.Hold(Key::W, true);
        range.Play(0.1 + 0.02 * static_cast<double>(i / share % 10));
        range.Hold(Key::W, false);
        range.Play(1.5);
        hanging += IsHanging(range);
        ++tries;
    }
    std::printf("stops at edges             %4d of %d leave the player hanging\n", hanging, tries);
}

/// Waits until the player's feet are less than this far above the ground, after a jump or flight.
void FallTo(Range& range, double metres) {
    const auto& body = range.Of<players::PlayerRigidbody>(range.self);
    range.Until([&] { return body.Velocity.y() < 0 && body.GroundTester->Clearance(body.GroundDistance) < metres; });
}

/// Presses Space, and returns whether the player jumps.
bool Jumps(Range& range) {
    constexpr float JumpSpeed = 4; // metres per second; on stairs and ramps, players rise more slowly
    constexpr double Patience = 0.35;
    range.Hold(Key::Space, false);
    range.Press(Key::Space);
    const auto& body = range.Of<players::PlayerRigidbody>(range.self);
    return range.Until([&] { return body.Velocity.y() > JumpSpeed; }, Patience).has_value();
}

void PrintJumps(Range& range) {
    const auto run = [&](const Vector3& from, float yaw, double seconds) {
        Stand(range, from, yaw);
        range.Hold(Key::W, true);
        range.Hold(Key::Shift, true);
        range.Play(seconds);
    };
    const auto runAndPress = [&](Key key) {
        return [&range, run, key](double share) {
            run(Yard, 90, 0.3 + 0.2 * share);
            range.Hold(key, true);
            range.Play(0.08 * share);
        };
    };
    // Actions before the jump. Their timing depends on `share`, which grows from 0 to 1 from one try to the next.
    const std::pair<const char*, std::function<void(double share)>> trials[] = {
        {"when a wall ends a sprint",
         [&](double share) {
             run({0, 0.1f, -32}, 0, 0.4 + 0.5 * share);
         }},
        {"at an edge",
         [&](double share) {
             run({-21, 5, -15.2f}, 180, 0.2 + 0.25 * share);
         }},
        {"before landing",
         [&](double share) {
             Stand(range, Yard, 0);
             range.Press(Key::Space);
             FallTo(range, 0.5 * share);
         }},
        {"after landing on a ramp",
         [&](double share) {
             run({-16, 0.1f, -23.5f}, 0, 0.9);
             range.Press(Key::Space);
             range.Play(0.3 + 0.2 * share);
         }},
        {"after a flight",
         [&](double share) {
             Stand(range, Yard, 0);
             range.Hold(Key::F, true);
             range.Play(0.3);
             range.Hold(Key::F, false);
             FallTo(range, 0.5 * share);
         }},
        {"with a shot", runAndPress(Key::MouseLeft)},
        {"with a reload", runAndPress(Key::R)},
        {"with a change of weapon", runAndPress(Key::Digit2)}};
    const int tries = range.IsOnline() ? 4 : 15;
    int lost = 0;
    std::string details;
    for (const auto& [when, prepare] : trials) {
        int lostHere = 0;
        for (int i = 0; i < tries; ++i) {
            range.Load(20);
            prepare(static_cast<double>(i) / tries);
            lostHere += !Jumps(range);
        }
        lost += lostHere;
        details += lostHere > 0 ? core::Format(", {0} {1}", lostHere, when) : "";
    }
    range.Input().ReleaseAll();
    std::printf("jumps                      %4d of %zu are lost%s\n", lost, tries * std::size(trials), details.c_str());
}

/// Adds the sounds that a sprint begins with, if any are playing.
void FindSprintSounds(Range& range, std::set<std::pair<size_t, uint32_t>>& found) {
    const auto voices = range.Game().Host().AudioMixer().ActiveVoices();
    for (size_t i = 0; i < voices.size(); ++i) {
        if (voices[i].clip && *voices[i].clip && (*voices[i].clip)->name.starts_with("Dash")) {
            found.insert({i, voices[i].generation});
        }
    }
}

void PrintSprints(Range& range) {
    struct Row {
        const char* where;
        Vector3 from;
        std::vector<float> yaws;
    };
    const Row rows[] = {{"from standing", {-20, 0.1f, -33.5f}, {90}},
                        {"along a wall", {-20, 0.1f, -35.4f}, {115, 120, 125, 126, 127, 128, 129, 130, 135}},
                        {"into a wall", {0, 0.1f, -33}, {0}}};
    range.Game().Host().AudioMixer().Connect(platform::SoundDevice::Kind::Memory);
    std::printf("sprint starts and sounds   ");
    for (const auto& [where, from, yaws] : rows) {
        int mostStarts = 0;
        size_t mostSounds = 0;
        for (const float yaw : yaws) {
            Stand(range, from, yaw);
            std::set<std::pair<size_t, uint32_t>> sounds;
            FindSprintSounds(range, sounds);
            const size_t soundsBefore = sounds.size();
            range.Hold(Key::W, true);
            range.Hold(Key::Shift, true);
            int starts = 0;
            ECharacterState last{};
            range.Play(1.5, [&] {
                const ECharacterState now = State(range);
                starts += std::exchange(last, now) != now && now == ECharacterState::Sprint;
                FindSprintSounds(range, sounds);
            });
            mostStarts = std::max(mostStarts, starts);
            mostSounds = std::max(mostSounds, sounds.size() - soundsBefore);
        }
        std::printf("%s%d and %zu %s", where == rows[0].where ? "" : ", ", mostStarts, mostSounds, where);
    }
    std::printf("\n");
    range.Input().ReleaseAll();
}

} // namespace

void PrintMoving(Range& range) {
    PrintQuickSteps(range);
    PrintWallsAndEdges(range);
    PrintJumps(range);
    PrintSprints(range);
}

} // namespace app

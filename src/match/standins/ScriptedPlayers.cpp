/*
 * Leads bots along fixed routes over the map, using the same look, move and command inputs as a
 * player. OnPlayerEnable gives a bot its route and the kinetic ability for it; EarlyUpdate then
 * has Lead steer each living walker to its next point, and Do carry out the deed that belongs to
 * the point just reached. A Walker keeps the progress between updates: the step, the time spent on
 * it, the deed and whether its command has been sent.
 */
#include "match/standins/ScriptedPlayers.h"

#include "core/math/Angles.h"
#include "physics/PhysTransform.h"
#include "players/movement/CharacterContext.h"

#include <algorithm>
#include <cmath>

namespace match {

using players::ECharacterState;
using players::EInputCommand;

// The points are written for a start on the side of negative z; Lead mirrors them for the other
// side. The arrays are static because walkers keep pointers to their ways.
std::span<const ScriptedPlayers::Way> ScriptedPlayers::Ways() {
    using enum Deed;
    // Up the ramp, over the bridge, down into the pit and up its stairs.
    static constexpr Step bridge[] = {{-7.5f, -29},    {-7.5f, -25.7f}, {-16, -25.5f},   {-16, -21},     {-16, -11},
                                      {-16, 0.75f},    {-4, 0.75f},     {-1, 0.75f},     {0.9f, -0.75f}, {3.8f, -0.8f},
                                      {3.8f, -3.2f},   {3.4f, -2},      {6.25f, -2},     {6.25f, -9.3f}, {2.45f, -10},
                                      {2.45f, -13.7f}, {-2.5f, -14},    {-2.5f, -21.5f}, {-7.5f, -21.5f}};
    // Over the pool in two leaps, with a foot on its plank.
    static constexpr Step leaps[] = {{-7.5f, -29},         {-7.5f, -25.7f}, {-7.5f, -20.9f}, {0.9f, -20.9f, Jump},
                                     {6.2f, -20.9f, Jump}, {12.5f, -20.9f}, {12.5f, -24.5f}, {8, -25.7f}};
    // Into the water.
    static constexpr Step swim[] = {{7.5f, -29},  {7.5f, -25.7f},  {3.7f, -24},  {3.7f, -20.5f},
                                    {2.45f, -10}, {2.45f, -13.7f}, {-2.5f, -14}, {-2.5f, -21.5f}};
    // By jetpack onto the perch, down its stairs, and off the gallery.
    static constexpr Step flight[] = {{-21.5f, -29},    {-21.5f, -25.5f}, {-21.5f, -22.5f, Fly}, {-21.5f, -16.8f, Land},
                                      {-22.5f, -13.5f}, {-22.5f, -5},     {-17, -6.2f},          {-11.2f, -6.2f},
                                      {-13.2f, -4},     {-13.2f, -6.5f},  {-13.2f, -20.7f},      {-15, -23},
                                      {-15, -25.5f}};
    // Up the stairs, along the whole gallery at a run, down the far ramp, and back.
    static constexpr Step run[] = {{7.5f, -29}, {7.5f, -25.7f}, {16, -25},        {16, -21}, {16, -10, Sprint},
                                   {16, 10},    {16, 21.5f},    {16, 10, Sprint}, {16, -10}};
    // The number is the step at which a finished way goes on, which leaves out the part that leads
    // away from the start. The run has steps 0 to 8 and returns from 8 to 3.
    static constexpr Way ways[] = {{bridge, 1}, {leaps, 1}, {swim, 2}, {flight, 1}, {run, 3}};
    return ways;
}

void ScriptedPlayers::OnPlayerEnable(const players::PlayerEnableSignal& signal) {
    const players::Player& player = signal.Player;
    const auto* transform = _entities.Get<physics::PhysTransform>(player.EntityId);
    if (player.Type != players::EPlayerType::Bot || !transform) {
        return;
    }
    const std::span<const Way> ways = Ways();
    // Bots 1 to 5 get one way each, and bot 6 starts over with the bridge.
    const Way& way = ways[static_cast<size_t>(player.Id.Value - 1) % ways.size()];
    // Whoever starts at positive z gets side -1, which negates both coordinates, a half turn about
    // the middle of the map: (-7.5, -29) becomes (7.5, 29).
    _walkers.Set(player.EntityId, {
                                      .way = &way,
                                      .step = 0,
                                      .side = transform->Position().z() > 0 ? -1.0f : 1.0f,
                                  });
    // The comparison is by position in the list: the flight must stay at index 3, or its walkers
    // would lack the jetpack.
    _kineticAbilities.SelectAbility(player.EntityId, inventory::AbilityId(&way == &ways[3] ? "Jetpack" : "Sprint"));
}

void ScriptedPlayers::EarlyUpdate(float deltaTime) {
    for (auto& [id, walker] : _walkers) {
        const auto* character = _entities.Get<players::Character>(id);
        // The dead keep their place on the way, and their clock stands still.
        if (character && IsAlive(*character)) {
            Lead(id, walker, deltaTime);
        }
    }
}

void ScriptedPlayers::Lead(core::EntityId id, Walker& walker, float deltaTime) {
    constexpr float Near = 0.7f;         // metres
    constexpr float TurnPerSecond = 480; // degrees
    constexpr float PatienceSeconds = 4;
    constexpr float WidestAngleToWalk = 25; // degrees

    const core::Vector3& position = _entities.Get<physics::PhysTransform>(id)->Position();
    // Reads the step anew at each call: first to see whether the point is reached, then, after a
    // possible change of step, for the direction.
    const auto toGoal = [&] {
        const Step& goal = walker.way->steps[walker.step];
        return core::Vector2{goal.x * walker.side - position.x(), goal.z * walker.side - position.z()};
    };
    const bool isThere = toGoal().Length() < Near;
    walker.seconds += deltaTime;
    if (isThere || walker.seconds > PatienceSeconds) { // something is in the way: perhaps not in the next one's
        // A deed starts on arrival at its point and is done on the way to the next. After a
        // timeout the point was not reached, so its deed is dropped.
        walker.deed = isThere ? walker.way->steps[walker.step].deed : Deed::Go;
        walker.step = walker.step + 1 < walker.way->steps.size() ? walker.step + 1 : walker.way->again;
        walker.seconds = 0;
        // Otherwise a command sent for the former deed would count for the new one.
        walker.isPressed = false;
    }
    const core::Vector2 way = toGoal();
    const float look = _entities.Get<players::Body>(id)->Look.x;
    // The short way round, between -180 and 180: from a look of 170 to a direction of -170 it is
    // 20, not -340.
    const float turn = std::remainder(core::trig::Atan2(way.x, way.y) * core::DegreesPerRadian - look, 360.0f);
    if (std::abs(turn) > 0.01f) {
        const float most = TurnPerSecond * deltaTime;
        _input.SetLookInput(id, {std::clamp(turn, -most, most), 0}, deltaTime);
    }
    // With more to turn than this, the bot turns on the spot, so that it doesn't walk in a wide
    // arc off a narrow path.
    if (std::abs(turn) < WidestAngleToWalk) {
        const float speed = _entities.Get<players::PlayerRigidbody>(id)->Velocity.length();
        // The half second gives a bot time to gain speed after a new step before it counts as held
        // up.
        const bool isHeld = speed < 1.5f && walker.seconds > 0.5f; // two who meet both step to their right
        _input.SetMoveInput(id, {isHeld ? 1.0f : 0.0f, 1}, deltaTime);
    }
    Do(id, walker);
}

void ScriptedPlayers::Do(core::EntityId id, Walker& walker) {
    const ECharacterState state = _entities.Get<players::CharacterContext>(id)->CurrentState;
    // Pressed until it has worked. In the middle of a leap, the next one waits for the ground.
    const auto press = [&](EInputCommand command, bool isDone) {
        // A state that already holds proves nothing until the command has been sent. A second jump
        // asked for while still Jumping is neither sent nor finished; after the landing it is
        // sent, and the next Jumping ends the deed.
        if (!isDone) {
            _input.SetInputCommand(id, command);
            walker.isPressed = true;
        } else if (walker.isPressed) {
            walker.deed = Deed::Go;
        }
    };
    switch (walker.deed) {
    case Deed::Go:
        return;
    case Deed::Jump:
        return press(EInputCommand::Jump, state == ECharacterState::Jumping);
    case Deed::Sprint:
        return press(EInputCommand::KineticAbilityActivate, state == ECharacterState::Sprint);
    case Deed::Fly:
        return press(EInputCommand::KineticAbilityActivate, state == ECharacterState::JetpackFlying);
    case Deed::Land:
        // Done in any state but flight. If the bot is down before the command was sent, nothing is
        // sent, and the deed stays until the next step replaces it.
        return press(EInputCommand::KineticAbilityDeactivate, state != ECharacterState::JetpackFlying);
    }
}

} // namespace match

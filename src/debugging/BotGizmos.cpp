/*
 * Draws what bots sense, plan and do as lines and labels in the world. The loop in
 * ABotGizmo::OnGizmo passes each chosen bot to the Draw of the concrete gizmo, which reads the
 * bot's components and draws through a GroundPen. GroundPen builds its shapes from lines, partly
 * with BUtility, and lifts the flat ones off the floor. Drawing has side effects in two places:
 * the aiming and path gizmos clear the debug value they have just shown. GroundDebugGizmo draws
 * the navigation mesh instead of bots.
 */
#include "debugging/BotGizmos.h"

#include "bots/aiming/AiAiming.h"
#include "bots/aiming/Viewpoint.h"
#include "bots/navigation/PathFollowing.h"
#include "bots/senses/LootMemory.h"
#include "bots/steering/BodyRotation.h"
#include "bots/steering/Steering.h"
#include "debugging/GizmoColors.h"
#include "physics/binding/BUtility.h"
#include "physics/queries/LayerMasks.h"
#include "trees/Tree.h"

#include <numbers>

namespace debugging {

using namespace GizmoColors;
using bots::AiComponent;
using core::Vector3;
using platform::Color;

namespace {

constexpr float AlwaysSensedDistance = 2;

const Vector3 AboveGround(0, 0.06f, 0); // so that the floor doesn't hide the lines
const Vector3 Up(0, 1, 0);

// Takes degrees and turns around the vertical axis unless told otherwise. Wedge passes another
// axis to stand upright.
Vector3 Turned(const Vector3& direction, float degrees, const Vector3& axis = Up) {
    return core::QuaternionUtility::Rotate(core::QuaternionUtility::RotationAxisDeg(axis, degrees), direction);
}

/// Returns the horizontal direction as a unit vector.
Vector3 Level(const Vector3& direction) {
    const Vector3 level(direction.x(), 0, direction.z());
    // A vertical or zero direction has no horizontal part, and normalising it would divide by
    // zero. Any fixed direction will do then, so that callers get a unit vector in every case.
    return level.fuzzyZero() ? Vector3(0, 0, 1) : Vector3(level.normalized());
}

} // namespace

void GroundPen::Line(const Vector3& from, const Vector3& to, const Color& color, float seconds) {
    _lines.AddLine(from + AboveGround, to + AboveGround, color, seconds);
}

void GroundPen::Rope(const Vector3& from, const Vector3& to, const Color& color) {
    // The cast drops the fraction: 5.7 m gives 5 and passes 4 on. Below 1 m the result would be
    // -1, hence the limit at 0.
    const auto metres = static_cast<int>(from.distance(to));
    physics::BUtility(_lines, color).DebugDrawRope({AboveGround}, from, to, std::max(0, metres - 1));
}

void GroundPen::Arrow(const Vector3& from, const Vector3& to, const Color& color, float seconds) {
    constexpr float BarbLength = 0.4f;
    Line(from, to, color, seconds);
    // Points back along the shaft. The barbs are this vector turned by 25 degrees to either side,
    // and they stay horizontal even if the arrow slopes.
    const Vector3 back = Level(from - to) * BarbLength;
    for (const float degrees : {-25.0f, 25.0f}) {
        Line(to, to + Turned(back, degrees), color, seconds);
    }
}

void GroundPen::Circle(const Vector3& center, float radius, const Color& color) {
    physics::BUtility(_lines, color)
        .DebugDrawArc(center + AboveGround, Up, {1, 0, 0}, radius, radius, 0, 2 * std::numbers::pi_v<float>, false);
}

// Moves the tip back and lengthens the sides by the same amount, so the far end stays put. With 1
// behind and a length of 20, the wedge starts 1 m behind the point, is 21 m long and still ends 20
// m ahead.
void GroundPen::Cone(const Vector3& point, const Vector3& forward, float degrees, float behind, float length,
                     const Color& color) {
    const Vector3 ahead = Level(forward);
    Wedge({point - ahead * behind, ahead}, Up, degrees, length + behind, color);
}

// Draws two sides and an arc between them, in the plane at right angles to the axis. The direction
// must be a unit vector, because it is scaled by the length.
void GroundPen::Wedge(const core::Ray& middle, const Vector3& axis, float degrees, float length, const Color& color) {
    constexpr float Step = 6;
    const float half = std::min(degrees, 360.0f) / 2;
    const auto end = [&](float angle) {
        return Vector3(middle.Origin + Turned(middle.Direction, angle, axis) * length);
    };
    Line(middle.Origin, end(-half), color);
    Line(middle.Origin, end(half), color);
    // The arc consists of chords of 6 degrees, and the last is cut off at the edge. For 20 degrees
    // they start at -10, -4, 2 and 8, and the last one covers only 2 degrees.
    for (float angle = -half; angle < half; angle += Step) {
        Line(end(angle), end(std::min(angle + Step, half)), color);
    }
}

void GroundPen::Sphere(const Vector3& center, float radius, const Color& color, float seconds) {
    // The shape goes into a temporary list first, so that each of its lines can be added again
    // with the duration.
    platform::DebugLines shape;
    physics::BUtility(shape, color).DebugDrawSphere({center}, radius);
    for (const platform::DebugLines::Line& line : shape.Lines()) {
        _lines.AddLine(line.from, line.to, color, seconds);
    }
}

void GroundPen::Beam(const core::Ray& ray, float degrees, float length, const Color& color) {
    constexpr int Sides = 16;
    const Vector3 along = ray.Direction.normalized();
    // The cross product with Up vanishes for a vertical beam, so a steep one uses the x axis
    // instead.
    const Vector3 aside = along.cross(std::abs(along.y()) > 0.9f ? Vector3(1, 0, 0) : Up).normalized();
    // The tangent grows without limit towards a half angle of 90 degrees, so the full angle stops
    // at 170. At 90 degrees, the radius equals the length.
    const float radius = std::tan(std::min(degrees, 170.0f) / 2 * core::RadiansPerDegree) * length;
    const Vector3 middle = ray.Origin + along * length;
    Vector3 last = middle + aside * radius;
    for (int side = 1; side <= Sides; ++side) {
        const core::Quaternion turn = core::QuaternionUtility::RotationAxisDeg(along, 360.0f * side / Sides);
        const Vector3 next = middle + core::QuaternionUtility::Rotate(turn, aside) * radius;
        _lines.AddLine(last, next, color);
        // Of the 16 sides, every fourth gets a line to the origin, which makes four edges around
        // the cone.
        if (side % 4 == 0) {
            _lines.AddLine(ray.Origin, next, color);
        }
        last = next;
    }
}

void GroundPen::Capsule(const Vector3& feet, float radius, const Color& color) {
    constexpr float HalfHeight = players::BodyConst::PlayerHeight / 2;
    // The rounded ends add a radius each, so the straight part is shortened by that much. Raising
    // the centre by half the height puts the bottom at the feet.
    physics::BUtility(_lines, color).DebugDrawCapsule({feet + Up * HalfHeight}, radius, HalfHeight - radius, 1);
}

void ABotGizmo::OnGizmo() {
    for (AiComponent* bot : GetDebugEntities<AiComponent>(_players, _entities, DrawAllPlayers)) {
        Draw(*bot);
    }
}

// The entity must have a PhysTransform, as the result isn't checked. Test this first for ids from
// memory, whose players may have left.
const Vector3& ABotGizmo::PositionOf(core::EntityId id) const {
    return _entities.Get<physics::PhysTransform>(id)->Position();
}

std::string CurrentActionsOf(const AiComponent& bot) {
    std::string doing;
    for (const trees::Tree::NamedNode& node : bot.BehaviourTree->Nodes()) {
        const bool isWait = node.Name.starts_with("Wait");
        // Composite nodes are also running while one of their children is, so only actions count.
        // Waiting is left out, and a bot that does nothing else gives an empty text.
        if (!isWait && node.Node->Status() == trees::EStatus::Running && dynamic_cast<trees::AAction*>(node.Node)) {
            doing.append(doing.empty() ? "" : ", ").append(node.Name);
        }
    }
    return doing;
}

void AiDebugGizmo::Draw(AiComponent& bot) {
    if (!IsActive(bot)) {
        return;
    }
    std::string doing = CurrentActionsOf(bot);
    const auto& path = *_entities.Get<bots::PathFollowingComponent>(bot.EntityId);
    if (!path.CurrentPath.empty()) {
        doing += core::Format(" ({0:F0} m to go)", path.RemainingDistance);
        _pen.Arrow(bot.Transform->Position(), path.Destination, Yellow);
    }
    const std::string name = _entities.Get<players::Profile>(bot.EntityId)->Nickname;
    // "waits" appears only if the bot has neither a running action nor a path, because the
    // remaining distance is added to the same text.
    _pen.Label(bot.Transform->Position() + Up * 2.9f,
               core::Format("{0}: {1}\n{2}\n{3}", name, bot.Role, doing.empty() ? "waits" : doing, Knowledge(bot)),
               Yellow);
}

std::string AiDebugGizmo::Knowledge(const AiComponent& bot) const {
    const core::EntityId enemy = bot.SensoryMemory->CurrentEnemyTarget;
    // Without a current enemy or its profile, this is null and the text stays at "no known enemy".
    const auto* profile = _entities.TryGet<players::Profile>(enemy);
    std::string text = "no known enemy";
    if (profile) {
        const bool isSeen = _senses.IsOpponentVisible(*bot.SensoryMemory, enemy);
        // The senses return the squared distance, so 144 is shown as 12 m.
        text = core::Format("{0} {1}, {2:F0} m", isSeen ? "sees" : "remembers", profile->Nickname,
                            std::sqrt(_senses.GetSqrDistanceToOpponent(*bot.SensoryMemory, enemy)));
    }
    const size_t loot = bot.LootMemory->VisibleLoot.Count();
    return loot == 0 ? text : text + core::Format(", loot {0}", loot);
}

void AISensorsVisionDebugGizmo::Draw(AiComponent& bot) {
    const bots::AiProperties& properties = bot.CurrentProperties;
    const core::Ray facing = bots::FacingOf(*bot.Transform);
    _pen.Circle(facing.Origin, AlwaysSensedDistance, White);
    _pen.Circle(facing.Origin, properties.VisionAroundDistance, White);
    _pen.Cone(facing.Origin, facing.Direction, properties.VisionFovAngle, 1, properties.VisionFovDistance, White);
    const Vector3 eye = bots::AimingMuzzleOf(*bot.Transform, _bodies);
    const core::Ray look{eye, facing.Direction};
    // The axis points sideways, so this wedge stands upright and shows the same angle vertically,
    // from the eye.
    _pen.Wedge(look, look.Direction.cross(Up), properties.VisionFovAngle, properties.VisionFovDistance, White);
    const weapons::VerticalVisionCone level(properties.VisionFovDistance, properties.VisionFovAngle, look);
    for (const auto [id, character] : _entities.All<players::Character>()) {
        if (id == bot.EntityId || !IsAlive(character)) {
            continue;
        }
        const Vector3 point = bots::AimPointOver(PositionOf(id), _bodies);
        physics::RaycastHitResult hit;
        const bool isBlocked = _physics.Linecast(eye, point, hit, physics::LayerMasks::SightBlockers());
        // A red line ends where the view is blocked. A free line reaches the character, in green
        // if it is inside the vertical cone and in yellow if it is outside.
        const Color free = level.IsInCone(point) ? Green : Yellow;
        _pen.Line(eye, isBlocked ? hit.point : point, isBlocked ? Red : free);
    }
}

void AISensorsHearingDebugGizmo::Draw(AiComponent& bot) {
    _pen.Circle(bot.Transform->Position(), bot.CurrentProperties.HearingDistance, Yellow);
}

void AISensorsLootDebugGizmo::Draw(AiComponent& bot) {
    _pen.Circle(bot.Transform->Position(), bot.CurrentProperties.LootVisionDistance, White);
    for (const auto& [id, seen] : bot.LootMemory->VisibleLoot) {
        _pen.Circle(PositionOf(id), 0.4f, White);
    }
}

void AISensorsMemoryDebugGizmo::Draw(AiComponent& bot) {
    const bots::SensoryMemory& memory = *bot.SensoryMemory;
    std::vector<core::EntityId> sensed;
    // An infinite time span also includes opponents sensed long ago.
    _senses.FillListOfRecentlySensedOpponents(memory, sensed, std::numeric_limits<float>::infinity());
    for (const core::EntityId player : sensed) {
        if (_entities.Has<physics::PhysTransform>(player)) { // the player may have left
            _pen.Circle(PositionOf(player), 0.5f, _senses.IsOpponentVisible(memory, player) ? Yellow : White);
        }
    }
    const core::EntityId enemy = memory.CurrentEnemyTarget;
    // Cyan marks where the bot last recorded its enemy, and red below marks where the enemy really
    // is. The gap between them shows how outdated the memory is.
    if (const auto place = _senses.TryGetLastRecordedPositionOfOpponent(memory, enemy)) {
        _pen.Circle(*place, 0.2f, Cyan);
    }
    if (_entities.Has<physics::PhysTransform>(enemy)) {
        _pen.Circle(PositionOf(enemy), 0.5f, Red);
    }
}

void SteeringDebugGizmo::Draw(AiComponent& bot) {
    constexpr float ArrowLength = 2;
    if (!IsActive(bot)) {
        return;
    }
    const Vector3& goal = bot.Steering->Destination;
    // A zero vector stands for no destination, and likewise for no rotation target below.
    if (goal != Vector3() && !_steering.IsDestinationReached(bot.EntityId)) {
        _pen.Capsule(goal, 0.5f, Green);
    }
    const Vector3& target = bot.BodyRotation->Target;
    if (target != Vector3() && !bot.BodyRotation->IsRotationComplete) {
        const Vector3& feet = bot.Transform->Position();
        _pen.Arrow(feet, feet + Level(target - feet) * ArrowLength, Cyan);
    }
}

void AimingDebugGizmo::Draw(AiComponent& bot) {
    constexpr float Length = 20;
    // Showing the aim uses up the flag, so it must be set again for the next drawing. An inactive
    // bot keeps its flag, because the exchange isn't reached.
    if (!IsActive(bot) || !std::exchange(bot.Aiming->DrawDebugInfo, false)) {
        return;
    }
    const auto& body = *_entities.Get<players::Body>(bot.EntityId);
    const Vector3 look = GetLookDirection(body);
    _pen.Line(body.MuzzlePosition, body.MuzzlePosition + bot.Aiming->DirectionToTarget * Length, Cyan);
    // Without a look direction, Cone falls back to a fixed one, and white shows that it isn't a
    // real aim.
    _pen.Cone(bot.Transform->Position(), look, bot.Aiming->AimingFov, 1, Length, look.fuzzyZero() ? White : Red);
}

void PathDebugGizmo::Draw(AiComponent& bot) {
    constexpr float Marker = 0.3f;
    constexpr float ErrorSeconds = 10;
    auto& path = *_entities.Get<bots::PathFollowingComponent>(bot.EntityId);
    for (size_t i = 0; i < path.CurrentPath.size(); ++i) {
        const Vector3& point = path.CurrentPath[i];
        if (i > 0) {
            _pen.Rope(path.CurrentPath[i - 1], point, White);
        }
        _pen.Sphere(point, Marker / 2, i == path.CurrentWaypoint ? Yellow : White);
    }
    // Taking the value out draws each failed destination once. The lines then remain for
    // ErrorSeconds, as a single frame would be too short to notice.
    if (const auto lost = std::exchange(path.DebugLastErrorDestination, std::nullopt)) {
        _pen.Arrow(bot.Transform->Position(), *lost, Red, ErrorSeconds);
        _pen.Sphere(*lost, 0.4f, Red, ErrorSeconds);
    }
}

void GroundDebugGizmo::OnGizmo() {
    using enum bots::NavMesh::EEdge;
    const bots::NavMesh* mesh = _map.Find();
    if (!mesh) {
        return;
    }
    for (const bots::NavMesh::Edge& edge : mesh->Edges()) {
        // Borders are solid blue and links pink. The remaining edges are a faint blue, so that
        // they don't hide the outline.
        const Color color = edge.Kind == Border ? Color{0.1f, 0.5f, 1}
                            : edge.Kind == Link ? Color{1, 0.3f, 1}
                                                : Color{0.1f, 0.5f, 1, 0.3f};
        _pen.Line(edge.From, edge.To, color);
    }
}

} // namespace debugging

#include "content/maps/Pieces.h"

#include "content/maps/Layers.h"
#include "core/math/Angles.h"
#include "core/math/QuaternionUtility.h"
#include "core/text/EnumName.h"
#include "physics/binding/PhysEngineSceneParser.h"
#include "physics/binding/PhysSerializedSceneBehaviour.h"
#include "platform/scene/SceneTree.h"

#include <cmath>

namespace content {

namespace {

// The rounded bottom of a running player's body slides over low edges, but each extra centimetre slows it down.
constexpr float MaxStepHeight = 0.1f;
constexpr float SlabThickness = 0.4f;
constexpr float HalfWall = 0.2f;

int32_t LayerOf(Surface kind) {
    switch (kind) {
    case Surface::Water:
    case Surface::Lamp:
        return Layer::IgnoreRaycast;
    case Surface::Barrier:
        return Layer::InvisibleObstacle;
    default:
        return Layer::ServerColliders;
    }
}

} // namespace

void PieceList::Add(Surface kind, const std::string& name, const core::Vector3& from, const core::Vector3& to) {
    _pieces.push_back({name, kind, (from + to) * 0.5f, to - from});
}

void PieceList::Wall(const std::string& name, int axis, float place, Span run, Span height,
                     std::initializer_list<Span> doors) {
    const auto add = [&](Surface kind, const std::string& part, Span along, Span up) {
        if (up.to - up.from < 0.01f) {
            return;
        }
        core::Vector3 low(place - HalfWall, up.from, place - HalfWall);
        core::Vector3 high(place + HalfWall, up.to, place + HalfWall);
        low[axis] = along.from;
        high[axis] = along.to;
        Add(kind, part, low, high);
    };
    float end = run.from;
    int number = 1;
    for (const Span& door : doors) {
        add(Surface::Wall, name + " " + std::to_string(number), {end, door.from}, height);
        add(Surface::Beam, name + " Lintel " + std::to_string(number++), door, {height.from + Door, height.to});
        end = door.to;
    }
    add(Surface::Wall, name + " " + std::to_string(number), {end, run.to}, height);
}

void PieceList::Ramp(const std::string& name, const core::Vector3& low, const core::Vector3& high) {
    const float run = high.z() - low.z();
    const float rise = high.y() - low.y();
    const float length = std::hypot(run, rise);
    const float angle = core::trig::Atan2(rise, std::abs(run));
    // The line from `low` to `high` runs along the top of the slab, not through its centre.
    const core::Vector3 up(0, core::trig::Cos(angle), (run > 0 ? -1.0f : 1.0f) * core::trig::Sin(angle));
    _pieces.push_back({name, Surface::Ramp, (low + high) * 0.5f - up * (SlabThickness / 2),
                       core::Vector3(std::abs(high.x() - low.x()), SlabThickness, length),
                       (run > 0 ? -1.0f : 1.0f) * angle * core::DegreesPerRadian});

    constexpr int Supports = 6;
    for (int i = 1; i < Supports; ++i) {
        const float top = rise * static_cast<float>(i) / Supports - SlabThickness / core::trig::Cos(angle);
        if (top <= 0) {
            continue;
        }
        const float near = low.z() + run * static_cast<float>(i) / Supports;
        const float far = near + run / Supports;
        Add(Surface::Wall, name + " Support " + std::to_string(i), {low.x(), low.y(), std::min(near, far)},
            {high.x(), low.y() + top, std::max(near, far)});
    }
}

void PieceList::Stairs(const std::string& name, const core::Vector3& low, const core::Vector3& high) {
    const float rise = high.y() - low.y();
    const int steps = static_cast<int>(std::ceil(rise / MaxStepHeight - 0.001f));
    const float depth = (high.z() - low.z()) / static_cast<float>(steps);
    for (int i = 0; i < steps; ++i) {
        const float near = low.z() + depth * static_cast<float>(i);
        const float far = near + depth;
        const float top = low.y() + rise * static_cast<float>(i + 1) / static_cast<float>(steps);
        Add(Surface::Stairs, name + " Step " + std::to_string(i + 1), {low.x(), low.y(), std::min(near, far)},
            {high.x(), top, std::max(near, far)});
    }
}

void PieceList::Append(const std::string& owner, const std::vector<Piece>& pieces) {
    for (Piece piece : pieces) {
        piece.Name = owner + " " + piece.Name;
        _pieces.push_back(std::move(piece));
    }
}

std::vector<Piece> PieceList::Rotated() const {
    std::vector<Piece> rotated = _pieces;
    for (Piece& piece : rotated) {
        piece.Center = {-piece.Center.x(), piece.Center.y(), -piece.Center.z()};
        piece.PitchDeg = -piece.PitchDeg;
    }
    return rotated;
}

std::string ToWalls(const std::vector<Piece>& pieces) {
    // The physics engine multiplies the bounciness of both objects, so with 1 only the falling object's value counts.
    const physics::PhysMatInfo stone{.Name = "Stone", .StaticFriction = 0.6f, .DynamicFriction = 0.6f, .Bounciness = 1};
    platform::SceneTree tree;
    platform::SceneObject& map = tree.Add("Map");
    for (const Piece& piece : pieces) {
        platform::SceneObject& object = map.AddChild(piece.Name);
        object.SetTag(core::EnumName(piece.Kind));
        object.SetLayer(LayerOf(piece.Kind));
        object.SetLocalPosition(piece.Center);
        object.SetLocalRotation(core::QuaternionUtility::RotationYawPitchRollDeg({piece.PitchDeg, 0, 0}));
        object.Add<physics::ServerCollider>();
        object.Add<physics::StaticFlag>();
        object.Add<physics::SceneCollider>(physics::PhysColliderBoxInfo{{}, piece.Size},
                                           object.Layer() == Layer::IgnoreRaycast, stone);
    }
    return physics::PhysEngineSceneParser::Parse(map.FindAllInChildren<physics::SceneCollider>(), {},
                                                 map.Add<physics::PhysSerializedSceneBehaviour>().Transforms);
}

std::vector<Piece> ToPieces(const physics::PhysSceneInfo& scene) {
    std::vector<Piece> pieces;
    for (const physics::PhysColliderInfo& collider : scene.Colliders) {
        const auto place =
            std::ranges::find(scene.Transforms, collider.TransformId, &physics::PhysTransformInfo::InsideId);
        const auto* box = std::get_if<physics::PhysColliderBoxInfo>(&collider.Shape);
        const auto kind = core::EnumFromName<Surface>(place == scene.Transforms.end() ? "" : place->Tag);
        if (box && kind) {
            pieces.push_back({place->Name, *kind, place->Position + box->Center * place->Scale,
                              box->Size * place->Scale, place->Rotation.x()});
        }
    }
    return pieces;
}

} // namespace content

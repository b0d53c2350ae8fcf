#include "content/Templates.h"

#include "content/maps/Layers.h"
#include "content/maps/Maps.h"
#include "core/text/Format.h"
#include "match/modes/Dominance.h"
#include "physics/binding/PhysEngineSceneParser.h"
#include "physics/binding/PhysViewPool.h"
#include "physics/scene/BinaryWriterEngineExt.h"
#include "physics/scene/SceneText.h"
#include "platform/scene/SceneTree.h"

namespace content {

namespace {

using physics::PhysColliderBoxInfo;
using physics::PhysColliderCapsuleInfo;
using physics::PhysColliderInfo;
using physics::PhysColliderSphereInfo;

constexpr float BodyRadius = 0.5f; // of the capsule that players move with

/// An object of a template: the first is the root, the others are its children.
struct Part {
    std::string Name;
    int32_t Layer = Layer::Default;
    core::Vector3 Position;
    PhysColliderInfo::Kinds Shape;
    std::optional<physics::EBodyLimb> Limb;
    bool IsTrigger = false;
    float Mass = 0; // above 0 for rigid bodies, which move by themselves
};

physics::PhysSerializedTemplate Template(const std::string& name, const physics::PhysMatInfo& material,
                                         const std::vector<Part>& parts) {
    platform::SceneTree tree;
    platform::SceneObject& root = tree.Add(parts.front().Name);
    root.SetTag(root.Name()); // the same for all skins, because shots recognise players by this tag
    for (const Part& part : parts) {
        platform::SceneObject& object = &part == &parts.front() ? root : root.AddChild(part.Name);
        object.SetLayer(part.Layer);
        object.SetLocalPosition(part.Position);
        object.Add<physics::ServerCollider>();
        object.Add<physics::SceneCollider>(part.Shape, part.IsTrigger, material);
        if (part.Limb) {
            object.Add<physics::BodyLimbBehaviour>().Limb = *part.Limb;
        }
        if (part.Mass > 0) {
            // Despite its name, UseGravity turns off the world's gravity. The code that creates the body sets another.
            object.Add<physics::SceneRigidbody>().Body = {.Mass = part.Mass, .UseGravity = true};
        }
    }
    const std::string scene = physics::PhysEngineSceneParser::Parse(root.FindAllInChildren<physics::SceneCollider>(),
                                                                    root.FindAllInChildren<physics::SceneRigidbody>(),
                                                                    root.Add<physics::PhysTemplateInfo>().Transforms);
    return {name, physics::BinaryWriterEngineExt::ToBytes(physics::SceneText::Read(scene))};
}

physics::PhysSerializedTemplate PlayerBody(const char* skin = "Player") {
    // The body has no friction: only the movement step slows it down, and it doesn't stick to walls.
    return Template(skin, {.Name = "Body"},
                    {{.Name = "Player",
                      .Layer = Layer::Player,
                      .Shape = PhysColliderCapsuleInfo{{0, 1, 0}, BodyRadius, 2, 1},
                      .Mass = 80},
                     {.Name = "Head",
                      .Layer = Layer::BodyHitboxes,
                      .Position = {0, 1.62f, 0.07f},
                      .Shape = PhysColliderCapsuleInfo{{}, 0.27f, 0.64f, 1},
                      .Limb = physics::EBodyLimb::Head},
                     {.Name = "Torso",
                      .Layer = Layer::BodyHitboxes,
                      // The torso reaches into the head, so that there is no gap between them for a level shot to pass
                      // through.
                      .Position = {0, 0.74f, 0},
                      .Shape = PhysColliderCapsuleInfo{{}, 0.35f, 1.44f, 1},
                      .Limb = physics::EBodyLimb::Body}});
}

/// Creates a template that only detects players. It isn't static, because static objects wouldn't detect them.
physics::PhysSerializedTemplate Trigger(const std::string& name, int32_t layer, const core::Vector3& size) {
    return Template(
        name, {.Name = "Air"},
        {{.Name = name, .Layer = layer, .Shape = PhysColliderBoxInfo{{0, size.y() / 2, 0}, size}, .IsTrigger = true}});
}

/// Creates the trigger of an area that teams hold. It is as high as players can jump, but ends below those who fly over
/// it or stand on the floor above.
physics::PhysSerializedTemplate CaptureArea(const std::string& name) {
    constexpr float Height = 1.5f;
    constexpr float Side = 2 * (match::AreaReach - BodyRadius); // bodies that only touch the trigger are inside
    return Trigger(name, Layer::IgnoreRaycast, {Side, Height, Side});
}

physics::PhysSerializedTemplate Grenade() {
    return Template("Grenade", {.Name = "Casing", .StaticFriction = 0.6f, .DynamicFriction = 0.6f, .Bounciness = 0.4f},
                    {{.Name = "Grenade", .Shape = PhysColliderSphereInfo{{}, 0.1f}, .Mass = 0.5f}});
}

/// Creates the template of a barrier, whose size is set by its scale. It stops bodies, shots and sight.
physics::PhysSerializedTemplate Barrier() {
    return Template(
        "Barrier", {.Name = "Steel"},
        {{.Name = "Barrier", .Layer = Layer::ServerColliders, .Shape = PhysColliderBoxInfo{{}, {1, 1, 1}}}});
}

/// Returns a row for each layer with the layers that it collides with. No row may be empty, because rays never hit a
/// layer that collides with nothing.
std::vector<int32_t> CollisionRows() {
    using namespace Layer;
    const auto bits = [](std::initializer_list<int32_t> layers) {
        int32_t row = 0;
        for (const int32_t layer : layers) {
            row |= 1 << layer;
        }
        return row;
    };
    constexpr int32_t All = (1 << Count) - 1;

    std::vector<int32_t> rows(Count, All);
    rows[Default] = All & ~bits({IgnoreRaycast, Interactable, BodyHitboxes});
    rows[Player] = All & ~bits({BodyHitboxes});
    rows[BodyHitboxes] = bits({ServerColliders, Obstacle}); // otherwise melee attacks wouldn't find the hit boxes
    // Triggers only detect players. Otherwise the floor would set them off.
    rows[IgnoreRaycast] = bits({Player});
    rows[Interactable] = bits({Player});
    rows[InvisibleObstacle] = bits({Default, Player});
    rows[Obstacle] = rows[ServerColliders] = All & ~bits({IgnoreRaycast, Interactable, BodyHitboxes});
    return rows;
}

} // namespace

std::vector<physics::PhysSerializedTemplate> Templates() {
    std::vector<physics::PhysSerializedTemplate> templates;
    std::ranges::transform(Skins, std::back_inserter(templates), PlayerBody);
    templates.insert(templates.end(), {Grenade(), Barrier(), Trigger("Loot", Layer::Interactable, {0.8f, 0.8f, 0.8f}),
                                       Trigger("Bomb", Layer::Interactable, {1, 1, 1}), CaptureArea("CapturePoint"),
                                       CaptureArea("Flag"), Trigger("Waypoint", Layer::IgnoreRaycast, {3, 3, 3})});
    return templates;
}

physics::RawPhysSettings PhysSettings() {
    physics::RawPhysSettings settings;
    settings._physEngineType = physics::PhysEngineType::Bullet;
    settings._gravity = {0, -9.8f, 0};
    settings._layers = CollisionRows();
    settings._serializedTemplates = Templates();
    // The bodies of players are named after their skins. A skin without its own template gets the default body.
    settings._defaultPhysObject = PlayerBody();
    for (const Map& map : Maps()) {
        settings._serializedScenes.push_back({map.Name, core::Format("PhysScenes/{0}.bytes", map.Name)});
    }
    return settings;
}

} // namespace content

/*
 * Builds a treasure chest from simple shapes, and opens and lights it. BuildChest makes the body
 * and lid meshes of a kind once, from its ChestSpec, and adds them to the object as the children
 * "Body" and "Lid", together with two invisible boxes, "Joint" and "Inside". OpenChest and
 * LightChest look these children up by name, so they need an object that BuildChest has filled,
 * and the names must match. The body is modelled around the object's origin, but the lid around
 * its hinge, so that turning the child is enough to open it.
 */
#include "platform/animation/Chest.h"

#include "core/math/Angles.h"
#include "core/math/QuaternionUtility.h"
#include "platform/drawing/MeshBuilder.h"
#include "platform/drawing/Views.h"

#include <array>
#include <numbers>

namespace platform {

namespace {

constexpr float Width = 1;
constexpr float Height = 0.46f; // without the lid
constexpr float Depth = 0.66f;
constexpr float Wall = 0.06f;
constexpr float Radius = Depth / 2; // the lid is a half cylinder

struct ChestSpec {
    Color boards;
    Color metal;
    float shine;               // applies to the metal only
    std::vector<float> straps; // positions, from the middle of the chest
    float strapWidth;
    bool isPrecious; // adds feet, and gems on the straps
};

// The kind's value is the index, so the rows must stay in the order of ChestKind. The table is
// static because Builder keeps a reference to its row.
const ChestSpec& SpecOf(ChestKind kind) {
    static const ChestSpec specs[] = {
        {{0.40f, 0.27f, 0.19f}, {0.74f, 0.34f, 0.19f}, 0.12f, {-0.3f, 0.3f}, 0.1f, false},
        {{0.26f, 0.33f, 0.47f}, {0.86f, 0.90f, 0.95f}, 0.22f, {-0.34f, 0, 0.34f}, 0.09f, false},
        {{0.62f, 0.10f, 0.20f}, {0.96f, 0.54f, 0.11f}, 0.42f, {-0.36f, -0.13f, 0.13f, 0.36f}, 0.1f, true},
    };
    return specs[static_cast<size_t>(kind)];
}

// Collects the shapes of one mesh. Paint and SetFrame apply to the shapes that follow, so each
// colour is set before its shapes, and methods that set a frame reset it when they are done.
class Builder {
public:
    explicit Builder(const ChestSpec& spec) : _spec(spec) {}

    std::shared_ptr<const Mesh> Body() {
        _mesh.Paint(_spec.boards, 0.05f);
        for (const float side : {-1.0f, 1.0f}) {
            // Walls are moved inwards by half their thickness, which keeps the outer faces on the
            // nominal size: the front wall is centred at z = 0.30 and ends at 0.33, or Depth / 2.
            Block({0, Height / 2, side * (Depth - Wall) / 2}, {Width, Height, Wall});
            Block({side * (Width - Wall) / 2, Height / 2, 0}, {Wall, Height, Depth});
        }
        Block({0, Wall / 2, 0}, {Width, Wall, Depth});
        PaintMetal();
        for (const float side : {-1.0f, 1.0f}) {
            for (const float height : {Wall / 2, Height - Wall / 2}) {
                Block({0, height, side * Depth / 2}, {Width + 0.05f, Wall + 0.02f, 0.04f});
                Block({side * Width / 2, height, 0}, {0.04f, Wall + 0.02f, Depth + 0.05f});
            }
            for (const float strap : _spec.straps) {
                Block({strap, Height / 2, side * Depth / 2}, {_spec.strapWidth, Height, 0.05f});
            }
            for (const float front : {-1.0f, 1.0f}) {
                Block({side * Width / 2, Height / 2, front * Depth / 2}, {0.09f, Height, 0.09f});
                if (_spec.isPrecious) {
                    // The feet reach from 0.02 down to -0.1, so a precious chest extends below the
                    // object's origin.
                    Block({side * Width / 2, -0.04f, front * Depth / 2}, {0.15f, 0.12f, 0.15f});
                }
            }
        }
        AddLock();
        return _mesh.TakePlain();
    }

    /// Builds the lid with its hinge at the origin.
    std::shared_ptr<const Mesh> Lid() {
        _mesh.Paint(_spec.boards, 0.05f);
        AddArch(0, Width - 0.04f, Radius - 0.01f, 0.05f);
        for (const float side : {-1.0f, 1.0f}) {
            AddEnd(side * (Width / 2 - 0.06f));
        }
        PaintMetal();
        for (const float strap : _spec.straps) {
            AddArch(strap, _spec.strapWidth, Radius + 0.02f, 0.05f);
        }
        for (const float side : {-1.0f, 1.0f}) {
            AddArch(side * (Width / 2 - 0.01f), 0.07f, Radius + 0.025f, 0.07f);
        }
        Block({0, 0.03f, Depth}, {Width + 0.05f, 0.06f, 0.05f});
        // This clasp hangs 0.08 below the lid's edge. On a closed chest it covers the top 0.04 of
        // the lock plate and stands 0.005 in front of it.
        Block({0, 0, Depth + 0.04f}, {0.13f, 0.16f, 0.05f});
        if (_spec.isPrecious) {
            AddStones();
        }
        return _mesh.TakePlain();
    }

private:
    void PaintMetal() { _mesh.Paint(_spec.metal, _spec.shine); }
    void Block(const core::Vector3& center, const core::Vector3& size) { _mesh.AddBlock(center, size, 0.012f); }

    /// Adds boards that form a half cylinder.
    void AddArch(float x, float width, float radius, float thickness) {
        constexpr int Boards = 9;
        constexpr float Step = std::numbers::pi_v<float> / Boards;
        for (int i = 0; i < Boards; ++i) {
            // Each board spans 20 degrees, and the angles of their middles run from -80 at the
            // back through 0 at the top to 80 at the front.
            _mesh.SetFrame(Around((static_cast<float>(i) + 0.5f) * Step - std::numbers::pi_v<float> / 2));
            // This is the length of a tangent across one step, so that neighbouring boards meet at
            // their outer edges. For a radius of 0.32 it is about 0.113.
            Block({x, radius - thickness / 2, 0}, {width, thickness, 2 * radius * std::tan(Step / 2)});
        }
        _mesh.SetFrame(btTransform::getIdentity());
    }
    // Turns around the axis of the half cylinder, which lies Radius in front of the hinge.
    // Positive angles lean towards the front.
    static btTransform Around(float angle) {
        return btTransform(btQuaternion(btVector3(1, 0, 0), angle), btVector3(0, 0, Radius));
    }

    // Closes one end of the lid with a half disc. Its radius of 0.30 keeps it below the outer
    // surface of the boards.
    void AddEnd(float x) {
        std::vector<core::Vector2> half;
        constexpr int Steps = 12;
        for (int i = 0; i <= Steps; ++i) {
            const float angle = std::numbers::pi_v<float> * static_cast<float>(i) / Steps;
            half.push_back({(Radius - 0.03f) * std::cos(angle), (Radius - 0.03f) * std::sin(angle)});
        }
        // The outline is drawn in x and y and extruded along z. A quarter turn around y makes the
        // extrusion run along the chest's width.
        _mesh.SetFrame(
            btTransform(btQuaternion(btVector3(0, 1, 0), std::numbers::pi_v<float> / 2), btVector3(x, 0, Radius)));
        _mesh.AddExtruded(half, -0.025f, 0.025f);
        _mesh.SetFrame(btTransform::getIdentity());
    }

    void AddLock() {
        const float front = Depth / 2;
        Block({0, Height - 0.15f, front + 0.03f}, {0.2f, 0.22f, 0.06f});
        _mesh.Paint({0.06f, 0.05f, 0.06f});
        const MeshBuilder::Ring hole[] = {{0, 0.032f}, {0.004f, 0.032f}, {0.004f, 0}};
        // Turns the axis of the revolved shape from y to z, so that the keyhole faces forwards on
        // the surface of the lock plate.
        _mesh.SetFrame(btTransform(btQuaternion(btVector3(1, 0, 0), std::numbers::pi_v<float> / 2),
                                   btVector3(0, Height - 0.15f, front + 0.06f)));
        _mesh.AddRevolved({}, hole);
        _mesh.SetFrame(btTransform::getIdentity());
        _mesh.AddBox({0, Height - 0.2f, front + 0.062f}, {0.024f, 0.07f, 0.004f});
    }

    void AddStones() {
        constexpr Color Stones[] = {{0.25f, 0.85f, 1.0f}, {0.40f, 0.95f, 0.55f}};
        for (size_t i = 0; i < _spec.straps.size(); ++i) {
            _mesh.Paint(Stones[i % 2], 0.8f);
            // Both angles, about 20 and 54 degrees, are on the front half of the lid. The stones
            // start 0.005 below the surface of the strap, so that no gap shows under them.
            for (const float angle : {0.35f, 0.95f}) {
                _mesh.SetFrame(Around(angle));
                const MeshBuilder::Ring stone[] = {{0, 0.035f}, {0.025f, 0.02f}, {0.025f, 0}};
                _mesh.AddRevolved({_spec.straps[i], Radius + 0.015f, 0}, stone, 6);
            }
        }
        _mesh.SetFrame(btTransform::getIdentity());
    }

    const ChestSpec& _spec;
    MeshBuilder _mesh;
};

// Adds a box that stays invisible until LightChest raises its opacity.
SceneObject& AddLight(SceneObject& chest, const char* name, float height, const core::Vector3& size) {
    SceneObject& light = chest.AddChild(name);
    light.SetLocalPosition({0, height, 0});
    light.SetLocalScale(size);
    light.Add<MeshView>(Meshes::Box(), Material{}).opacity = 0;
    return light;
}

} // namespace

void BuildChest(SceneObject& chest, ChestKind kind) {
    // Hides platform::Meshes inside this function.
    struct Meshes {
        std::shared_ptr<const Mesh> body, lid;
    };
    // Shared by all chests of a kind. Both meshes are assigned together, so checking the body is
    // enough.
    static std::array<Meshes, 3> made;
    Meshes& meshes = made.at(static_cast<size_t>(kind));
    if (!meshes.body) {
        meshes = {Builder(SpecOf(kind)).Body(), Builder(SpecOf(kind)).Lid()};
    }
    chest.AddChild("Body").Add<MeshView>(meshes.body, Material{});
    SceneObject& lid = chest.AddChild("Lid");
    // Puts the hinge on the upper back edge of the body.
    lid.SetLocalPosition({0, Height, -Depth / 2});
    lid.Add<MeshView>(meshes.lid, Material{});
    // Slightly larger than the metal rims, so that a thin line of light shows around the closed
    // chest.
    AddLight(chest, "Joint", Height, {Width + 0.06f, 0.034f, Depth + 0.06f});
    // Wider than the opening between the walls, so that its edges are hidden inside them.
    AddLight(chest, "Inside", Height - 0.08f, {Width - Wall, 0.01f, Depth - Wall});
}

void OpenChest(const SceneObject& chest, float share) {
    constexpr float OpenDegrees = 105;
    // The angle is absolute and doesn't add up over calls. A negative turn lifts the front edge: a
    // share of 0.5 gives -52.5 degrees, and 1.1 gives -115.5.
    chest.FindInChildren("Lid")->SetLocalRotation(
        core::QuaternionUtility::RotationAxisDeg({1, 0, 0}, -OpenDegrees * share));
}

void LightChest(const SceneObject& chest, const Color& color, float strength) {
    for (const char* name : {"Joint", "Inside"}) {
        MeshView& light = chest.FindInChildren(name)->Get<MeshView>();
        light.material.color = color;
        light.material.glow = 1;
        // Strength only changes the opacity; the glow stays at 1.
        light.opacity = strength;
    }
}

} // namespace platform

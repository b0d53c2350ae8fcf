/*
 * Builds two pages set in the same yard. One shows wireframe shapes, which a component submits
 * anew in every update. The other shows the images of two extra cameras on cards: each camera
 * draws to a texture, and the card's image displays that texture. A separate layer keeps the
 * object made for the close-up out of the main view.
 */
#include "gallery/WorldPages.h"

#include "gallery/Yard.h"
#include "physics/binding/BUtility.h"
#include "platform/ui/Build.h"
#include "shell/windows/Animations.h"

namespace gallery {

using namespace platform;

namespace {

constexpr int ShownLayer = 20; // visible only to the cameras that render to textures

/// Draws all kinds of wireframe shapes. They only last one frame, so they are drawn again every frame.
class Wires final : public Component {
public:
    explicit Wires(DebugLines& lines) : _lines(lines) {}

    void OnUpdate(float deltaSeconds) override {
        // One radian per second, so a shape turns once in about 6.3 seconds.
        _angle += deltaSeconds;
        using physics::BUtility;
        BUtility pen(_lines, {0.10f, 0.16f, 0.30f});
        const core::Vector3 x(1, 0, 0), y(0, 1, 0), z(0, 0, 1);
        // Places a shape in the plane z = 0 and turns it around a slightly tilted axis. The shapes
        // form two rows at heights 4 and 1.4, with columns 3 metres apart.
        const auto at = [this](float across, float up) {
            return BUtility::Pose{{across, up, 0}, btQuaternion(btVector3(0.2f, 1, 0).normalized(), _angle)};
        };
        pen.DebugDrawBox(at(-4.5f, 4), {0.7f, 0.9f, 0.7f});
        pen.DebugDrawSphere(at(-1.5f, 4), 0.9f);
        pen.DebugDrawCapsule(at(1.5f, 4), 0.5f, 0.5f, 1);
        pen.DebugDrawCylinder(at(4.5f, 4), 0.6f, 0.9f, 1);
        pen.DebugDrawCone(at(-4.5f, 1.4f), 0.8f, 1.8f, 1);
        // The last corner is moved along z, out of the plane of the other three, so the patch is
        // curved and not flat.
        pen.DebugDrawPatch(at(-1.5f, 1.4f), -x - y * 0.7f, -x + y * 0.7f, x - y * 0.7f, x + y * 0.7f + z, 6, 6);
        pen.DebugDrawRope(at(1.5f, 1.4f), -x - y * 0.8f, x + y * 0.8f, 5);
        // The arc takes a centre and directions instead of a pose, so it is the one shape that
        // doesn't turn.
        pen.DebugDrawArc({4.5f, 1.4f, 0}, z, x, 0.9f, 0.9f, 0.3f, 5, true);
    }

private:
    DebugLines& _lines;
    float _angle = 0.4f;
};

} // namespace

void BuildWires(Host& host) {
    AddYard(host.Tree());
    AddCamera(host.Tree(), {0, 3.4f, -9}, {5, 0, 0});
    host.Tree().Add("Wires").Add<Wires>(host.Lines());
}

void BuildPictures(Host& host) {
    AddYard(host.Tree());
    // Hides the turntable from the main camera and leaves its other layers as they were.
    AddCamera(host.Tree(), {0, 5, -10}, {18, 0, 0}).layers &= ~(1u << ShownLayer);
    Rectangle& canvas = AddCanvas(host.Tree(), host.Interface());
    Stack& row = AddStack(canvas, Placement::Middle({0, 430}), Direction::Right, 26);

    const auto addPicture = [&](const char* caption, Vector2 size, Camera& camera) {
        // The texture has the proportions of the image, so nothing is stretched. It must be set
        // before the sprite below is made from it. A picture of 330 by 340 gets a card 362 wide,
        // which leaves 16 on each side.
        camera.target = std::make_shared<Texture>(
            Texture{static_cast<int>(size.x), static_cast<int>(size.y), Texture::Kind::Camera});
        Rectangle& card = AddPanel(row, Placement::Middle({size.x + 32, 430}));
        AddImage(card, Placement::At({0.5f, 1}, size, {0, -16}), Sprite::Of(camera.target), Color{});
        AddText(card, Placement::Bottom(54), Plain(caption), TextOf(Style::Body, Align::Middle));
    };

    SceneObject& table = host.Tree().Add("Turntable");
    table.SetPosition({0, 100, 0});
    // Must come before the shapes are added, since they take over the layer that their parent has
    // at that moment.
    table.SetLayer(ShownLayer);
    table.Add<shell::ObjectRotator>();
    AddShape(table, Meshes::Box(), {0, 0, 0}, {1.1f, 1.1f, 1.1f}, {{0.95f, 0.62f, 0.15f}});
    AddShape(table, Meshes::Sphere(), {0, 0.95f, 0}, {0.42f, 0.42f, 0.42f}, {{0.25f, 0.55f, 0.95f}});
    Camera& closeUp = AddCamera(host.Tree(), {0, 101.6f, -3.6f}, {20, 0, 0});
    // Sees this layer alone, so the yard can't appear behind the object.
    closeUp.layers = 1u << ShownLayer;
    closeUp.hasSky = false;
    closeUp.fieldOfView = 45;
    addPicture("A single object", {330, 340}, closeUp);
    // Looks straight down from a height of 34, so the turntable at height 100 is behind it.
    addPicture("The yard from above", {460, 340}, AddCamera(host.Tree(), {0, 34, 14}, {90, 0, 0}));
}

} // namespace gallery

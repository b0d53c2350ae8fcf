/*
 * Sets up a small place high above the scene, where a turntable and a camera share one room
 * object, and draws it into a texture. The room starts inactive, and SetActive turns it towards
 * the sunlight as it goes on. Measure finds an object's extent in the turntable's space, FitObject
 * backs the camera away to suit that extent, and SetVisibleWidth then narrows or widens the view
 * from the distance FitObject has left. A target must be set before either of them or
 * RedrawIfChanged runs, since all three read its size. RedrawIfChanged belongs after them, because
 * its hash includes the field of view.
 */
#include "platform/ui/widgets/PreviewScene.h"

#include "core/math/Angles.h"
#include "core/math/QuaternionUtility.h"
#include "platform/effects/ParticleSystem.h"
#include "platform/scene/SceneTree.h"

#include <bit>

namespace platform {

namespace QuaternionUtility = core::QuaternionUtility;

namespace {

constexpr float FieldOfView = 24;
constexpr float Tilt = 8; // degrees by which the camera looks down
constexpr float Margin = 1.06f;

/// Returns a place for a new preview, out of sight of all other cameras. After 20 previews, the places are reused.
core::Vector3 NextPosition() {
    constexpr float Height = 2000;
    constexpr float Spacing = 100;
    static int count = 0;
    // x runs from 0 to 1900 and then starts again. The spacing is twice the camera's `farthest` of
    // 50, so neighbouring previews stay out of each other's pictures.
    return {Spacing * static_cast<float>(count++ % 20), Height, 0};
}

/// Returns the yaw at which the sun shines over the camera's shoulder.
float YawOfLight(const Scene& scene) {
    // Degrees added to the heading of the light, so that it falls slightly from the side. Light
    // along (1, -1, 1) has a heading of 45 degrees, which gives a yaw of 80.
    constexpr float Aside = 35;
    core::Vector3 light = SunLight().direction;
    for (const auto& root : scene.Roots()) {
        if (const Sun* sun = root->FindInChildren<Sun>()) {
            light = sun->Object().Forward();
            break;
        }
    }
    return std::atan2(light.x(), light.z()) / core::RadiansPerDegree + Aside;
}

// Climbs from the view to `root` and stops early at an inactive object. The active state of `root`
// itself isn't tested, so a hidden object can still be measured. The view must belong to `root` or
// a descendant, or the climb would run past the top of the tree.
bool IsSeen(const MeshView& view, const SceneObject& root) {
    const SceneObject* object = &view.Object();
    while (object != &root && object->IsSelfActive()) {
        object = object->Parent();
    }
    return object == &root && view.IsEnabled() && view.opacity > 0;
}

/// A hash of a series of numbers.
class Sum {
public:
    void Add(std::initializer_list<float> numbers) {
        constexpr uint64_t Prime = 0x100000001b3;
        for (const float number : numbers) {
            // Multiplying after each number makes the order count: the same values in another
            // order give another hash.
            _sum = (_sum ^ std::bit_cast<uint32_t>(number)) * Prime;
        }
    }
    uint64_t Get() const { return _sum; }

private:
    uint64_t _sum = 0;
};

/// Adds the appearance of an object and its descendants to a hash. Returns false if particles change it constantly.
bool AddAppearance(Sum& sum, const SceneObject& object) {
    // An inactive object adds nothing and hides its whole branch, including any particles in it.
    if (!object.IsSelfActive()) {
        return true;
    }
    const core::Vector3& position = object.LocalPosition();
    const core::Quaternion& turn = object.LocalRotation();
    const core::Vector3& scale = object.LocalScale();
    sum.Add({static_cast<float>(position.x()), static_cast<float>(position.y()), static_cast<float>(position.z()),
             static_cast<float>(turn.x()), static_cast<float>(turn.y()), static_cast<float>(turn.z()),
             static_cast<float>(scale.x()), static_cast<float>(scale.y()), static_cast<float>(scale.z())});
    object.ForEachOwn<MeshView>([&sum](const MeshView& view) {
        const Material& material = view.material;
        // A property that should cause a redraw when it changes has to be part of this list.
        // Overlay materials enter by their number.
        sum.Add({material.color.r, material.color.g, material.color.b, material.color.a, material.glow,
                 material.dissolved, view.opacity, static_cast<float>(view.overlayMaterials.size())});
    });
    const ParticleSystem* particles = object.Find<ParticleSystem>();
    // The search ends at the first living particle system, which leaves the sum incomplete. That
    // does no harm, because the caller then ignores the sum.
    return !(particles && particles->IsAlive()) &&
           std::ranges::all_of(object.Children(), [&](const auto& child) { return AddAppearance(sum, *child); });
}

// Half of the visible height per metre of distance. For 24 degrees it is tan(12°), about 0.213.
float Slope(float fieldOfView) {
    return std::tan(fieldOfView / 2 * core::RadiansPerDegree);
}

} // namespace

PreviewScene::PreviewScene(Scene& scene) {
    SceneObject& room = scene.Add("Exhibit");
    room.SetActive(false);
    room.SetPosition(NextPosition());
    DragTargetBehaviour& turner = room.AddChild("Turntable").Add<DragTargetBehaviour>();
    turner.autoRotationSpeed = 0;
    SceneObject& eye = room.AddChild("Camera");
    // The vector holds pitch in x and yaw in y, unlike the order in the function's name. FitObject
    // later reads this rotation to find the direction in which to back away.
    eye.SetLocalRotation(QuaternionUtility::RotationYawPitchRollDeg({Tilt, 0, 0}));
    Camera& camera = eye.Add<Camera>();
    camera.hasSky = false;
    camera.farthest = 50;
    _scene = room;
    _turner = turner;
    _camera = camera;
}

PreviewScene::~PreviewScene() {
    if (_scene) {
        _scene->Destroy();
    }
}

void PreviewScene::SetActive(bool isOn) const {
    // The yaw is worked out just when the room goes from off to on. A sun that moves in the
    // meantime has no effect until the next time.
    if (!_scene || _scene->IsSelfActive() == isOn) {
        return;
    }
    if (isOn) {
        // Turns the camera and the turntable together, so the picture keeps its composition and
        // only the direction of the light in it changes.
        _scene->SetLocalRotation(QuaternionUtility::RotationYawPitchRollDeg({0, YawOfLight(_scene->OwningScene()), 0}));
    }
    _scene->SetActive(isOn);
}

void PreviewScene::SetYaw(float degrees) const {
    Turntable().SetLocalRotation(QuaternionUtility::RotationYawPitchRollDeg({0, degrees, 0}));
}

std::optional<PreviewScene::Space> PreviewScene::Measure(const SceneObject& object) const {
    constexpr float Infinite = std::numeric_limits<float>::infinity();
    // An inverted, empty box: the first vertex replaces both corners. If no vertex is seen, it
    // stays inverted, which the test after the loop detects.
    core::Vector3 min(Infinite, Infinite, Infinite);
    core::Vector3 max = -min;
    for (const MeshView* view : object.FindAllInChildren<MeshView>()) {
        if (!IsSeen(*view, object)) {
            continue;
        }
        const auto transformed = [&](const core::Vector3& point) {
            return Turntable().ToLocal(view->Object().ToWorld(point));
        };
        // The transform is affine, so its effect on the origin and the three axes is enough to
        // place any vertex. This avoids two conversions through the object tree per vertex.
        const core::Vector3 origin = transformed({0, 0, 0});
        const core::Vector3 axes[] = {transformed({1, 0, 0}) - origin, transformed({0, 1, 0}) - origin,
                                      transformed({0, 0, 1}) - origin};
        for (const Vertex& vertex : view->Shape().vertices) {
            const auto& [x, y, z] = vertex.position;
            const core::Vector3 point = origin + axes[0] * x + axes[1] * y + axes[2] * z;
            min.setMin(point);
            max.setMax(point);
        }
    }
    if (min.x() > max.x()) {
        return {};
    }
    const core::Vector3 half = (max - min) / 2;
    // `reach` is half the diagonal of the footprint. A box of 6 by 8 metres gets hypot(3, 4) = 5,
    // and its corners stay within that radius at any yaw.
    return Space{min + half, std::hypot(half.x(), half.z()), half.y() * 2};
}

float PreviewScene::FitObject(const Space& space) const {
    const Vector2 size = _camera->target->Size();
    const float up = Slope(FieldOfView);
    const float aside = up * size.x / size.y;
    // The larger of the distances needed for height and for reach wins. Half the reach is added
    // because the near side is closer to the camera than the middle. With a square picture, height
    // 2 and reach 1, this is 1.06 * (4.70 + 0.5), about 5.5 metres.
    const float distance = Margin * (std::max(space.height / 2 / up, space.reach / aside) + space.reach / 2);
    SceneObject& eye = _camera->Object();
    // Moves back along the camera's own tilted axis, so the camera still points at the origin of
    // the room.
    eye.SetLocalPosition(quatRotate(eye.LocalRotation(), btVector3(0, 0, -distance)));
    _camera->fieldOfView = FieldOfView;
    return 2 * distance * aside;
}

void PreviewScene::RedrawIfChanged() const {
    _camera->SetEnabled(_camera->target->width > 1); // the picture may not have been laid out yet
    Sum sum;
    sum.Add({_camera->fieldOfView});
    // While particles are alive, the hash is 0 instead of the incomplete sum.
    _camera->contentHash = AddAppearance(sum, *_scene) ? sum.Get() : 0;
}

void PreviewScene::SetVisibleWidth(float width) const {
    const Vector2 size = _camera->target->Size();
    const float distance = _camera->Object().LocalPosition().length();
    // Reverses the calculation in FitObject: passing the width it returned gives 24 degrees again.
    // The field of view is vertical, hence the conversion by the picture's proportions. The
    // distance must not be 0, so FitObject has to come first.
    _camera->fieldOfView = 2 * std::atan(width / 2 / distance * size.y / size.x) / core::RadiansPerDegree;
}

} // namespace platform

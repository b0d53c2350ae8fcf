/*
 * Shows a thing in a small room of its own, which a camera draws into the texture behind the
 * stage's picture. Show builds a thing below the turntable or brings back one built earlier, and
 * Place measures and centres it. Those measurements then tell OnUpdate how far back the camera
 * must stand, while zoom only narrows its view. FitTexture has to run before HasChanged, because
 * the texture's revision is part of the sum by which HasChanged decides whether the camera draws
 * at all.
 */
#include "platform/ui/Stage.h"

#include "core/math/Angles.h"
#include "core/math/QuaternionUtility.h"
#include "platform/effects/ParticleSystem.h"
#include "platform/scene/SceneTree.h"
#include "platform/ui/Interface.h"

#include <bit>

namespace platform {

namespace QuaternionUtility = core::QuaternionUtility;

namespace {

constexpr float FieldOfView = 24;
constexpr float Tilt = 8; // degrees that one looks down
constexpr float Margin = 1.06f;

/// Out of the reach of all other cameras, and of each other.
core::Vector3 NextPlace() {
    constexpr float Height = 2000;
    // Twice as far as the camera of a stage can see, which is 50.
    constexpr float Spacing = 100;
    static int count = 0;
    return {Spacing * static_cast<float>(count++ % 10), Height, 0};
}

/// Where the camera must look for the sun to shine over its shoulder.
float YawOfLight(const Scene& scene) {
    constexpr float Aside = 35;
    // Used only if no root of the scene has a Sun below it; otherwise the first one found decides.
    core::Vector3 light = SunLight().direction;
    for (const auto& root : scene.Roots()) {
        if (const Sun* sun = root->FindBelow<Sun>()) {
            light = sun->Object().Forward();
            break;
        }
    }
    // Light that travels along the x axis has a yaw of 90 degrees, so this returns 125. The 35
    // degrees let it fall in from the side instead of straight along the view.
    return std::atan2(light.x(), light.z()) / core::RadiansPerDegree + Aside;
}

/// Sums up how a thing and all its parts stand and are coloured.
class Looks {
public:
    void Add(const SceneObject& object) {
        // Skips the children too, so hidden models don't count, and switching from one model to
        // another changes the sum.
        if (!object.IsSelfActive()) {
            return;
        }
        Add(object.LocalPosition());
        Add(object.LocalScale());
        const core::Quaternion turn = object.LocalRotation();
        Add({turn.x(), turn.y(), turn.z()});
        if (const MeshView* view = object.Find<MeshView>()) {
            const Color& color = view->material.color;
            Add({color.r, color.g, color.b});
            Add({color.a, view->opacity, static_cast<float>(view->coats.size())});
        }
        const ParticleSystem* particles = object.Find<ParticleSystem>();
        isAlive |= particles && particles->IsAlive();
        for (const auto& child : object.Children()) {
            Add(*child);
        }
    }

    uint64_t sum = 0;
    bool isAlive = false; // changes all the time

private:
    void Add(const core::Vector3& numbers) {
        constexpr uint64_t Prime = 0x100000001b3;
        for (int i = 0; i < 3; ++i) {
            // Takes the exact bits, so even the smallest movement counts. The multiplication makes
            // the order matter: the same numbers in other places give another sum.
            sum = (sum ^ std::bit_cast<uint32_t>(static_cast<float>(numbers[i]))) * Prime;
        }
    }
};

} // namespace

Stage& AddStage(Parent parent, const Placement& place) {
    Rectangle& area = AddRectangle(parent, "Stage", place);
    area.isTouchable = true;
    return area.Object().Add<Stage>();
}

Stage::Stage() {
    SceneObject& room = Object().HomeScene().Add("Stage");
    // Stays inactive until OnEnabled. It belongs to the scene rather than to this object, which is
    // why OnDestroyed has to remove it.
    room.SetActive(false);
    room.SetPosition(NextPlace());
    SceneObject& turntable = room.AddChild("Turntable");
    DragTargetBehaviour& turner = turntable.Add<DragTargetBehaviour>();
    turner.autoRotationSpeed = 0;
    Init(turner);
    // A sibling of the turntable, so turning the thing leaves the camera where it is.
    SceneObject& eye = room.AddChild("Camera");
    eye.SetLocalRotation(QuaternionUtility::RotationYawPitchRollDeg({Tilt, 0, 0}));
    Camera& camera = eye.Add<Camera>();
    camera.hasSky = false;
    camera.farthest = 50;
    camera.target = _texture;
    _room = room;
    _turner = turner;
    _camera = camera;
}

void Stage::OnDestroyed() {
    if (_room) {
        _room->SetActive(false);
        _room->Destroy();
    }
}

void Stage::OnEnabled() {
    // Makes the next HasChanged report a change. The room's own rotation, set below, isn't in the
    // sum, which begins at the turntable, so a new direction of the light would otherwise go
    // unnoticed.
    _lastLooks = 0;
    _room->SetLocalRotation(QuaternionUtility::RotationYawPitchRollDeg({0, YawOfLight(Object().HomeScene()), 0}));
    _room->SetActive(true);
}

void Stage::OnDisabled() {
    if (_room) {
        _room->SetActive(false);
    }
}

SceneObject& Stage::Show(const std::string& name, const std::function<void(SceneObject&)>& build) {
    HideCurrentObject();
    Model& model = _models[name];
    // Also true if an object built earlier is gone; it is then built again. For a name that still
    // has its object, build isn't called.
    if (!model.object) {
        SceneObject& object = _turner->Object().AddChild(name);
        model.object = object;
        build(object);
        Place(model);
    }
    model.object->SetActive(true);
    _turner->Object().SetLocalRotation(QuaternionUtility::RotationYawPitchRollDeg({0, startYaw, 0}));
    // Stays valid when more models are added, because a std::map doesn't move its elements.
    _current = &model;
    zoom = 1;
    return *model.object;
}

void Stage::HideCurrentObject() {
    if (_current && _current->object) {
        _current->object->SetActive(false);
    }
    _current = nullptr;
}

/// Its middle comes to the turntable's.
void Stage::Place(Model& model) const {
    constexpr float Infinite = std::numeric_limits<float>::infinity();
    core::Vector3 least(Infinite, Infinite, Infinite);
    core::Vector3 most = -least;
    const SceneObject& turntable = _turner->Object();
    for (const MeshView* view : model.object->AllBelow<MeshView>()) {
        for (const Vertex& vertex : view->Shape().vertices) {
            const auto& [x, y, z] = vertex.position;
            // Measured in the turntable's space, so it doesn't matter how far the previous thing
            // was turned.
            const core::Vector3 point = turntable.ToLocal(view->Object().ToWorld({x, y, z}));
            least.setMin(point);
            most.setMax(point);
        }
    }
    // Without any vertex, the infinities are still in place. The model then keeps its position and
    // its default reach and height of 1.
    if (least.x() > most.x()) { // nothing to be seen yet
        return;
    }
    const core::Vector3 half = (most - least) / 2;
    // The radius of the circle that the corners of the box describe when turned, so the thing fits
    // at every angle. A box 2 wide and 2 deep has a reach of about 1.41.
    model.reach = std::hypot(half.x(), half.z());
    model.height = half.y() * 2;
    // The sum of least and half is the middle of the box. The object is a direct child of the
    // turntable, so both positions are in the same space.
    model.object->SetLocalPosition(model.object->LocalPosition() - (least + half));
}

void Stage::FitTexture() {
    // From units of the canvas to pixels: 300 units at a scale of 1.5 need 450 pixels. At least 1
    // is kept, because OnUpdate divides by the height.
    const Vector2 size = Object().Get<Rectangle>().Size() * Object().FindAbove<Canvas>()->Scale();
    const int width = std::max(1, static_cast<int>(std::lround(size.x)));
    const int height = std::max(1, static_cast<int>(std::lround(size.y)));
    if (width != _texture->width || height != _texture->height) {
        _texture->width = width;
        _texture->height = height;
        ++_texture->revision;
    }
}

// Each call replaces the remembered sum, so a second call in the same update would miss the
// change.
bool Stage::HasChanged() {
    Looks looks;
    looks.Add(_turner->Object());
    looks.sum ^= std::bit_cast<uint32_t>(zoom) + static_cast<uint64_t>(_texture->revision);
    looks.sum += looks.isAlive; // what has just gone must vanish from the picture
    return std::exchange(_lastLooks, looks.sum) != looks.sum || looks.isAlive;
}

void Stage::OnUpdate(float) {
    FitTexture();
    // Comes before the return below, so that the picture is also drawn once more, now empty, after
    // HideCurrentObject.
    _camera->SetEnabled(HasChanged());
    if (!_current) {
        return;
    }
    const float up = std::tan(FieldOfView / 2 * core::RadiansPerDegree);
    const float aside = up * static_cast<float>(_texture->width) / static_cast<float>(_texture->height);
    // A thing of height 2 and reach 1 in a square picture needs 1 / 0.2126 = 4.70 for either
    // direction. Half the reach is added for the parts that come towards the camera, and the
    // margin makes it about 5.52.
    const float distance =
        Margin * (std::max(_current->height / 2 / up, _current->reach / aside) + _current->reach / 2);
    SceneObject& eye = _camera->Object();
    // Moves back along its own line of sight, which keeps the middle of the turntable in the
    // middle of the picture.
    eye.SetLocalPosition(quatRotate(eye.LocalRotation(), btVector3(0, 0, -distance)));
    // A zoom of 2 narrows the view from 24 to about 12.1 degrees. The camera itself stays put, so
    // it can't get into the thing.
    _camera->fieldOfView = 2 * std::atan(up / zoom) / core::RadiansPerDegree;
}

void Stage::OnPointerDrag(const PointerEvent& event) {
    DragHandlerComponent::OnPointerDrag(event);
    const auto& pointers = Object().FindAbove<Canvas>()->Owner().Pointers();
    if (pointers.size() == 2) {
        const Vector2 other = pointers[pointers[0].id == event.id ? 1 : 0].position;
        // The distance before this finger moved. If the fingers go from 100 to 150 apart, the zoom
        // grows by half; the lower limit of 1 avoids a division by zero when they meet.
        const float before = (event.position - event.move - other).Length();
        SetZoom(zoom * (event.position - other).Length() / std::max(before, 1.0f));
    }
}

bool Stage::OnWheel(float notches) {
    constexpr float Notch = 1.15f;
    SetZoom(zoom * std::pow(Notch, notches));
    return true;
}

bool Stage::OnStep(Vector2 way) {
    constexpr float Degrees = 15;
    _turner->Turn(-Degrees * way.x);
    return way.x != 0;
}

} // namespace platform

/*
 * Keeps scene objects at the poses of their physics transforms. Connections are stored by
 * transform id for lookups, and those that move are also listed for Update, which calls Sync for
 * each live one. Removing a connection only marks it in that list, and the next Update erases it.
 * Replicated samples feed a smoother per connection and one clock shared by all, which Update
 * advances before it moves the views.
 */
#include "physics/binding/PhysViewSync.h"

#include "core/logging/Logger.h"
#include "core/math/QuaternionUtility.h"
#include "physics/PhysCollisionObject.h"
#include "physics/binding/PhysCollisionObjectDrawer.h"

#include <algorithm>
#include <cmath>

namespace physics {

// Kinematic bodies don't count, because Bullet leaves moving them to the program. Neither does a
// transform without a collision object.
static bool IsSimulated(const PhysTransform& transform) {
    const auto& object = transform.CollisionObject();
    return object && object->Kind == PhysObjectKind::Rigidbody && !object->NativeCollisionObject().isKinematicObject();
}

PhysViewSync::PhysViewSync(PhysEngine& physEngine, const Settings& settings, const core::HostClock& clock,
                           btIDebugDraw* debugDraw)
    : _settings(settings), _clock(clock), _debugDraw(debugDraw) {
    physEngine.OnPreDispose.Subscribe(_engineEnd, [this] { Dispose(); });
}

void PhysViewSync::Add(std::span<const std::shared_ptr<PhysTransform>> transforms, const ViewTransforms& views,
                       bool isStatic) {
    for (size_t i = 0; i < transforms.size(); ++i) {
        // Pairs before the missing view stay connected when this throws. Surplus views are
        // ignored, and empty handles leave their transform without a view.
        if (i >= views.size()) {
            throw core::ArgumentOutOfRangeError("There are fewer views than physics transforms", "views");
        }
        if (views[i]) {
            Add(transforms[i], *views[i], isStatic);
        }
    }
}

void PhysViewSync::Add(const std::shared_ptr<PhysTransform>& transform, platform::SceneObject& object, bool isStatic) {
    PhysView* view = object.Find<PhysView>();
    Add(transform, view ? *view : object.Add<PhysView>(), isStatic);
}

void PhysViewSync::Add(const std::shared_ptr<PhysTransform>& transform, PhysView& view, bool isStatic) {
    const auto refuse = [&](const char* reason) {
        const platform::SceneObject* parent = view.Object().Parent();
        core::Logger::LogError("{0} Name = {1} Parent = {2}", reason, view.Object().Name(),
                               parent ? parent->Name() : std::string());
    };
    // Both checks come before Init, so a refused view keeps its current subscription and id.
    if (HasConnection(transform->OutsideID)) {
        refuse("Trying to add existing ViewSync connection.");
        return;
    }
    if (!view.IsRunning()) {
        refuse("Trying to add disabled view to ViewSync.");
        return;
    }
    view.Init(*transform);
    auto connection = std::make_shared<ViewConnection>();
    connection->phys = transform;
    connection->view = view;
    // A raw pointer is enough, because the connection holds both the transform and the lifetime of
    // this subscription.
    view.OnDrawGizmosRequest.Subscribe(connection->gizmos, [this, phys = transform.get()] {
        if (_debugDraw && phys->CollisionObject()) {
            PhysCollisionObjectDrawer::DrawGizmos(*phys->CollisionObject(), *_debugDraw);
        }
    });
    _views.Add(transform->OutsideID, connection);
    // Static connections are only in the table: they can be looked up and drawn, but Update never
    // sees them.
    if (!isStatic) {
        _viewsToSync.push_back(std::move(connection));
    }
}

std::shared_ptr<PhysTransform> PhysViewSync::FindConnectionPair(const PhysView& view) const {
    return _views.At(view.OutsideID())->phys;
}

PhysView& PhysViewSync::FindConnectionPair(const PhysTransform& transform) const {
    if (PhysView* view = _views.At(transform.OutsideID)->view.Get()) {
        return *view;
    }
    throw core::KeyNotFoundError("The view of " + transform.ToText() + " is destroyed");
}

void PhysViewSync::RemoveConnection(const PhysTransform& transform) {
    RemoveConnection(transform.OutsideID);
}

// Leaves `_viewsToSync` alone, since Update calls this while looping over that list. An unknown id
// is ignored.
void PhysViewSync::RemoveConnection(PhysTransformID id) {
    if (const auto* connection = _views.Find(id)) {
        (*connection)->isRemoved = true;
        (*connection)->gizmos.End();
        _views.Remove(id);
    }
}

void PhysViewSync::AddSample(const PhysTransform& body, const PoseSample& pose) {
    // Samples for a body without a view are dropped. The first sample creates the smoother, which
    // switches Sync to replicated poses.
    if (const auto* connection = _views.Find(body.OutsideID)) {
        auto& smoother = (*connection)->smoother;
        (smoother ? *smoother : smoother.emplace()).AddSample(pose);
        _replica.OnSample(pose.Moment, _clock.GameSeconds());
    }
}

std::optional<PoseSample> PhysViewSync::DisplayedPose(const PhysTransform& body) const {
    const auto* connection = _views.Find(body.OutsideID);
    // Only a live view that follows replicated samples has a displayed pose to report.
    if (!connection || !(*connection)->smoother || IsSimulated(body) || !(*connection)->IsAlive()) {
        return {};
    }
    const platform::SceneObject& view = (*connection)->view->Object();
    return PoseSample{_clock.GameSeconds(), view.Position(), view.Rotation()};
}

void PhysViewSync::Update(float deltaTime) {
    bool hasRemoved = false;
    // ForceSync passes 0, which must not advance the replica clock.
    if (deltaTime > 0) {
        _replica.Update(_clock.GameSeconds(), deltaTime);
    }
    for (size_t i = 0; i < _viewsToSync.size(); ++i) {
        const std::shared_ptr<ViewConnection>& connection = _viewsToSync[i];
        if (connection->IsAlive()) {
            Sync(*connection, deltaTime);
        } else {
            hasRemoved = true;
            // The view was destroyed or the transform disposed without a call to RemoveConnection,
            // so the table entry is removed here, which frees the id for a new view.
            if (!connection->isRemoved) {
                RemoveConnection(connection->phys->OutsideID);
            }
        }
    }
    if (hasRemoved) {
        std::erase_if(_viewsToSync, [](const auto& connection) { return !connection->IsAlive(); });
    }
}

void PhysViewSync::Sync(ViewConnection& connection, float deltaTime) const {
    PhysTransform& phys = *connection.phys;
    platform::SceneObject& view = connection.view->Object();
    const core::Vector3& shown = view.Position();
    if (phys.ExternalSync) {
        phys.SetPositionAndRotation(shown, view.Rotation());
        return;
    }
    // The physics pose is the default. It is used unchanged after a teleport, or when the view is
    // too far away to glide.
    core::Vector3 position = phys.Position();
    core::Quaternion rotation = phys.Rotation();
    if (IsSimulated(phys) && _settings.Interpolation) {
        // The rotation needs no interpolation: physics never rotates bodies, only the game does, and it does so every
        // frame.
        position = phys.DisplayedPosition();
    } else if (connection.smoother && !phys.Teleported) {
        const PoseSample pose = connection.smoother->NextPose(_replica.Moment(), deltaTime);
        position = pose.Position;
        rotation = pose.Rotation.value_or(rotation);
    } else if (!phys.Teleported && shown.distance2(position) <= _settings.SqrDistanceWhenUseTeleport()) {
        // Scaling the exponent by time makes the motion independent of the frame rate. With a
        // LerpPower of 0.5, a frame of 1/30 s keeps 0.5^2 = 0.25 of the distance, as two frames of
        // 1/60 s would. A time of 0 keeps all of it.
        const float kept = std::pow(_settings.LerpPower, deltaTime * 60);
        position += (shown - position) * kept;
        rotation = core::QuaternionUtility::Lerp(rotation, view.Rotation(), kept);
    }
    view.SetPositionAndRotation(position, rotation);
    // The mark lasts for one sync, so smoothing resumes in the next frame.
    phys.Teleported = false;
}

void PhysViewSync::Dispose() {
    _engineEnd.End();
    for (const auto& [id, connection] : _views) {
        connection->isRemoved = true;
    }
    _views = {};
    _viewsToSync.clear();
}

} // namespace physics

#pragma once

#include "core/collections/Dictionary.h"
#include "core/container/Implements.h"
#include "core/mediation/Updatables.h"
#include "core/time/HostClock.h"
#include "physics/MotionSmoother.h"
#include "physics/PhysEngine.h"
#include "physics/binding/PhysView.h"

#include <optional>
#include <span>

namespace physics {

/// The scene objects of a view, in the order of the physics transforms they display.
using ViewTransforms = std::vector<platform::Handle<platform::SceneObject>>;

/// Connects physics transforms with the scene objects that display them.
class IPhysViewSync {
public:
    virtual ~IPhysViewSync() = default;
    /// Connects each transform with the view at the same position in the list. The views of static transforms are never
    /// moved.
    virtual void Add(std::span<const std::shared_ptr<PhysTransform>> transforms, const ViewTransforms& views,
                     bool isStatic) = 0;
    /// Return the transform that a view displays, or the view that displays a transform. Throw if there is none.
    virtual std::shared_ptr<PhysTransform> FindConnectionPair(const PhysView& view) const = 0;
    virtual PhysView& FindConnectionPair(const PhysTransform& transform) const = 0;
    /// Removes the transform's connection, if there is one.
    virtual void RemoveConnection(const PhysTransform& transform) = 0;
    /// Updates all views now instead of in the next frame, but without letting time pass: views that are moving
    /// smoothly towards their transforms stay where they are.
    virtual void ForceSync() = 0;
};

/// Moves each view once per frame. Bodies that are simulated here are at their `DisplayedPosition`, between two physics
/// steps. Bodies that are simulated elsewhere follow their replicated poses. Other views move smoothly towards their
/// transforms, except with `ExternalSync`, where the transform follows the view.
class PhysViewSync final
    : public core::Implements<IPhysViewSync, IReplicatedPoses, core::IUpdatable, core::IDisposable> {
public:
    struct Settings {
        static constexpr const char* ConfigName = "PhysViewSync";
        static constexpr double MinValue = 0;

        // Whether views of simulated bodies interpolate between physics steps; otherwise, they move smoothly towards
        // their transforms.
        bool Interpolation = true;
        float LerpPower = 0.5f; // fraction of its distance to the transform that a view keeps after a 60th of a second
        // Metres; views that are farther from their transform are moved to it at once.
        float DistanceWhenUseTeleport2 = 1.0f;

        std::string Fault() const { return LerpPower < 1 ? "" : "LerpPower: expected less than 1"; }
        float SqrDistanceWhenUseTeleport() const { return DistanceWhenUseTeleport2 * DistanceWhenUseTeleport2; }

        BOOST_DESCRIBE_CLASS(Settings, (), (Interpolation, LerpPower, DistanceWhenUseTeleport2), (), ())
    };

    PhysViewSync(PhysEngine& physEngine, const Settings& settings, const core::HostClock& clock,
                 btIDebugDraw* debugDraw);

    void Add(std::span<const std::shared_ptr<PhysTransform>> transforms, const ViewTransforms& views,
             bool isStatic) override;
    void Add(const std::shared_ptr<PhysTransform>& transform, platform::SceneObject& object, bool isStatic);
    /// Logs an error and does nothing if the transform already has a view, or if the view isn't running.
    void Add(const std::shared_ptr<PhysTransform>& transform, PhysView& view, bool isStatic);

    bool HasConnection(PhysTransformID id) const { return _views.Has(id); }
    std::shared_ptr<PhysTransform> FindConnectionPair(const PhysView& view) const override;
    PhysView& FindConnectionPair(const PhysTransform& transform) const override;
    void RemoveConnection(const PhysTransform& transform) override;

    void AddSample(const PhysTransform& body, const PoseSample& pose) override;
    std::optional<PoseSample> DisplayedPose(const PhysTransform& body) const override;
    double DisplayedMoment() const override { return _replica.DisplayedMoment(); }
    double ExpectedMoment() const override { return _replica.Moment(); }
    void Update(float deltaTime) override;
    void ForceSync() override { Update(0); }
    void Dispose() override;

    size_t CountViews() const { return _views.Count(); }
    size_t CountViewsToSync() const { return _viewsToSync.size(); }

private:
    struct ViewConnection {
        std::shared_ptr<PhysTransform> phys;
        platform::Handle<PhysView> view;
        core::Lifetime gizmos;
        std::optional<MotionSmoother> smoother; // only for bodies simulated elsewhere
        bool isRemoved = false;

        bool IsAlive() const { return !isRemoved && view && !phys->IsDisposed(); }
    };

    void Sync(ViewConnection& connection, float deltaTime) const;
    void RemoveConnection(PhysTransformID id);

    const Settings& _settings;
    const core::HostClock& _clock;
    btIDebugDraw* _debugDraw;
    core::Dictionary<PhysTransformID, std::shared_ptr<ViewConnection>> _views;
    std::vector<std::shared_ptr<ViewConnection>> _viewsToSync;
    ReplicaClock _replica;
    core::Lifetime _engineEnd;
};

} // namespace physics

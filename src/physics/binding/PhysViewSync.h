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

/// The scene objects of a view, in the order of the physics transforms they show.
using ViewTransforms = std::vector<platform::Handle<platform::SceneObject>>;

/// Pairs physics transforms with the scene objects that show them.
class IPhysViewSync {
public:
    virtual ~IPhysViewSync() = default;
    /// Pairs transforms and views one by one. A static pair can be found but is never moved.
    virtual void Add(std::span<const std::shared_ptr<PhysTransform>> transforms, const ViewTransforms& views,
                     bool isStatic) = 0;
    /// A transform or view without a pair is an error.
    virtual std::shared_ptr<PhysTransform> FindConnectionPair(const PhysView& view) const = 0;
    virtual PhysView& FindConnectionPair(const PhysTransform& transform) const = 0;
    /// Removes the transform's pair, if there is one.
    virtual void RemoveConnection(const PhysTransform& transform) = 0;
    /// Brings the views to where this frame shows them now, not only with the next one.
    virtual void ForceSync() = 0;
};

/// Moves each view once per frame. What the world simulates moves in steps, and frames fall between them: its view
/// shows the way of the last step as far as it has come in time. What somebody else simulates goes the way that was
/// told. Other views go towards their transforms smoothly; those of transforms that are driven from outside lead
/// instead.
class PhysViewSync final
    : public core::Implements<IPhysViewSync, IReplicatedPoses, core::IUpdatable, core::IDisposable> {
public:
    struct Settings {
        static constexpr const char* ConfigName = "PhysViewSync";
        static constexpr double LeastValue = 0;

        bool Interpolation = true;             // without it simulated bodies are shown as other transforms are
        float LerpPower = 0.5f;                // the share of its offset that a view keeps in a 60th of a second
        float DistanceWhenUseTeleport2 = 1.0f; // metres from which a view jumps

        std::string Fault() const { return LerpPower < 1 ? "" : "LerpPower: expected less than 1"; }
        float SqrDistanceWhenUseTeleport() const { return DistanceWhenUseTeleport2 * DistanceWhenUseTeleport2; }

        BOOST_DESCRIBE_CLASS(Settings, (), (Interpolation, LerpPower, DistanceWhenUseTeleport2), (), ())
    };

    PhysViewSync(PhysEngine& physEngine, const Settings& settings, const core::HostClock& clock,
                 btIDebugDraw* debugDraw);

    void Add(std::span<const std::shared_ptr<PhysTransform>> transforms, const ViewTransforms& views,
             bool isStatic) override;
    void Add(const std::shared_ptr<PhysTransform>& transform, platform::SceneObject& object, bool isStatic);
    /// A second pair for a transform and a view that isn't running are refused with an error in the log.
    void Add(const std::shared_ptr<PhysTransform>& transform, PhysView& view, bool isStatic);

    bool HasConnection(PhysTransformID id) const { return _views.Has(id); }
    std::shared_ptr<PhysTransform> FindConnectionPair(const PhysView& view) const override;
    PhysView& FindConnectionPair(const PhysTransform& transform) const override;
    void RemoveConnection(const PhysTransform& transform) override;

    void AddSample(const PhysTransform& body, const PoseSample& place) override;
    std::optional<PoseSample> Seen(const PhysTransform& body) const override;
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
        std::optional<core::Vector3> beforeStep; // of a simulated body
        std::optional<MotionSmoother> smoother;  // of one that is told
        bool isRemoved = false;

        bool IsAlive() const { return !isRemoved && view && !phys->IsDisposed(); }
    };

    void RememberBodies();
    void Sync(ViewConnection& connection, float deltaTime) const;
    /// The place where the body is between two steps.
    core::Vector3 PlaceNow(const ViewConnection& connection) const;
    void RemoveConnection(PhysTransformID id);

    const Settings& _settings;
    const core::HostClock& _clock;
    btIDebugDraw* _debugDraw;
    core::Dictionary<PhysTransformID, std::shared_ptr<ViewConnection>> _views;
    std::vector<std::shared_ptr<ViewConnection>> _viewsToSync;
    double _stepTime = 0;
    core::Lifetime _engineEnd;
};

} // namespace physics

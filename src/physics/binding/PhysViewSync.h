#pragma once

#include "core/collections/Dictionary.h"
#include "core/container/Implements.h"
#include "core/mediation/Updatables.h"
#include "physics/PhysEngine.h"
#include "physics/binding/PhysView.h"

#include <span>

namespace physics {

/// The scene objects of a view, in the order of the physics transforms they show.
using ViewTransforms = std::vector<platform::Handle<platform::SceneObject>>;

/// Pairs physics transforms with the scene objects that show them.
class IPhysViewSync {
public:
    virtual ~IPhysViewSync() = default;
    /// One by one. A static pair can be found but is never moved.
    virtual void Add(std::span<const std::shared_ptr<PhysTransform>> transforms, const ViewTransforms& views,
                     bool isStatic) = 0;
    /// A transform or view without a pair is an error.
    virtual std::shared_ptr<PhysTransform> FindConnectionPair(const PhysView& view) const = 0;
    virtual PhysView& FindConnectionPair(const PhysTransform& transform) const = 0;
    /// Nothing when there is no pair.
    virtual void RemoveConnection(const PhysTransform& transform) = 0;
    /// Moves the views now and not only with the next frame.
    virtual void ForceSync() = 0;
};

/// Moves each view towards its transform once per frame. Views of transforms that are driven from outside lead instead.
class PhysViewSync final : public core::Implements<IPhysViewSync, core::IUpdatable, core::IDisposable> {
public:
    struct Settings {
        bool Interpolation = true;             // not read by anything yet
        float LerpPower = 0.5f;                // the share of its offset that a view keeps each frame
        float DistanceWhenUseTeleport2 = 1.0f; // metres from which a view jumps

        float SqrDistanceWhenUseTeleport() const { return DistanceWhenUseTeleport2 * DistanceWhenUseTeleport2; }
    };

    PhysViewSync(PhysEngine& physEngine, const Settings& settings, btIDebugDraw* debugDraw);

    void Add(std::span<const std::shared_ptr<PhysTransform>> transforms, const ViewTransforms& views,
             bool isStatic) override;
    void Add(const std::shared_ptr<PhysTransform>& transform, platform::SceneObject& object, bool isStatic);
    /// A second pair for a transform and a view that isn't running are refused with an error in the log.
    void Add(const std::shared_ptr<PhysTransform>& transform, PhysView& view, bool isStatic);

    bool HasConnection(PhysTransformID id) const { return _views.Has(id); }
    std::shared_ptr<PhysTransform> FindConnectionPair(const PhysView& view) const override;
    PhysView& FindConnectionPair(const PhysTransform& transform) const override;
    void RemoveConnection(const PhysTransform& transform) override;

    void Update(float) override { ForceSync(); }
    void ForceSync() override;
    void Dispose() override;

    size_t CountViews() const { return _views.Count(); }
    size_t CountViewsToSync() const { return _viewsToSync.size(); }

private:
    struct ViewConnection {
        std::shared_ptr<PhysTransform> phys;
        platform::Handle<PhysView> view;
        core::Lifetime gizmos;
        bool isRemoved = false;

        bool IsAlive() const { return !isRemoved && view && !phys->IsDisposed(); }
    };

    void Sync(PhysTransform& phys, platform::SceneObject& view) const;
    void RemoveConnection(PhysTransformID id);

    const Settings& _settings;
    btIDebugDraw* _debugDraw;
    core::Dictionary<PhysTransformID, std::shared_ptr<ViewConnection>> _views;
    std::vector<std::shared_ptr<ViewConnection>> _viewsToSync;
    core::Lifetime _engineEnd;
};

} // namespace physics

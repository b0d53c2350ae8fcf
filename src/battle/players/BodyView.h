#pragma once

#include "core/entities/EntityIdDatabase.h"
#include "platform/animation/Ragdoll.h"
#include "platform/drawing/Views.h"

#include <boost/describe.hpp>

namespace battle {

class TPSCharacterIK;

/// The attachment points of a body.
enum class EAttachPointKeys {
    WeaponFps, // at the eyes, for the first-person arms
    WeaponTps,
    DefaultCamera, // at the eyes
    AirdropCamera,
    Head,
    BodyCenter,
    ShakeCamera,
    Battery
};
BOOST_DESCRIBE_ENUM(EAttachPointKeys, WeaponFps, WeaponTps, DefaultCamera, AirdropCamera, Head, BodyCenter, ShakeCamera,
                    Battery)

/// The points on a body where cameras, weapons and effects are attached.
class IPlayerAttachPointsView {
public:
    virtual ~IPlayerAttachPointsView() = default;
    /// Returns an attachment point, or null if the body doesn't have it.
    virtual platform::SceneObject* GetTransform(EAttachPointKeys key) const = 0;
    /// Attaches an object to a point. Logs an error and leaves the object where it is if the point is missing.
    virtual void Attach(platform::SceneObject& target, EAttachPointKeys key, bool isPutToZero) = 0;
};

/// Component: the scene objects that represent a player.
struct BodyView {
    platform::Handle<platform::SceneObject> BodyObject;
    platform::Handle<platform::SceneObject> HandsObject; // the local player's first-person arms; empty for others
    platform::Handle<platform::SceneObject> FpsWeapon;   // in the first-person arms
    platform::Handle<platform::SceneObject> TpsWeapon;   // in the body's hands
    IPlayerAttachPointsView* AttachPointsView = nullptr; // owned by the body
    // The meshes of the body and the first-person arms, without weapons.
    std::vector<platform::Handle<platform::MeshView>> Renderers;
    platform::Handle<battle::TPSCharacterIK> TpsCharacterIK;
    platform::Handle<platform::Ragdoll> Ragdoll;
    bool RagdollEnabled = false;
};

using IBodyViewDatabase = core::IEntityIdDatabase<BodyView>;
using BodyViewDatabase = core::AEntityIdDatabase<BodyView>;

/// Identifies the player that a body belongs to.
class PlayerIdView final : public platform::Component {
public:
    core::EntityId PlayerId;
};

} // namespace battle

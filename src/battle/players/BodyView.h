#pragma once

#include "core/entities/EntityIdDatabase.h"
#include "platform/animation/Ragdoll.h"
#include "platform/drawing/Views.h"

#include <boost/describe.hpp>

namespace battle {

class TPSCharacterIK;

/// The places of a body that carry something.
enum class EAttachPointKeys {
    WeaponFps, // before the eyes, where the own arms are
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

/// The places on a body where cameras, weapons and effects are put.
class IPlayerAttachPointsView {
public:
    virtual ~IPlayerAttachPointsView() = default;
    /// A place on the body; null when there is no such one.
    virtual platform::SceneObject* GetTransform(EAttachPointKeys key) const = 0;
    /// A missing place is logged, and the target stays where it is.
    virtual void Attach(platform::SceneObject& target, EAttachPointKeys key, bool isPutToZero) = 0;
};

/// Component: all that shows one player.
struct BodyView {
    platform::Handle<platform::SceneObject> BodyObject;
    platform::Handle<platform::SceneObject> HandsObject;         // the local player's own arms; empty for others
    platform::Handle<platform::SceneObject> FpsWeapon;           // the weapon in these
    platform::Handle<platform::SceneObject> TpsWeapon;           // the weapon in the body's hands
    IPlayerAttachPointsView* AttachPointsView = nullptr;         // goes with the body
    std::vector<platform::Handle<platform::MeshView>> Renderers; // of the body and the own arms, without weapons
    platform::Handle<battle::TPSCharacterIK> TpsCharacterIK;
    platform::Handle<platform::Ragdoll> Ragdoll;
    bool RagdollEnabled = false;
};

using IBodyViewDatabase = core::IEntityIdDatabase<BodyView>;
using BodyViewDatabase = core::AEntityIdDatabase<BodyView>;

/// Tells whose body it is on.
class PlayerIdView final : public platform::Component {
public:
    core::EntityId PlayerId;
};

} // namespace battle

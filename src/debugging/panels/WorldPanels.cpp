/*
 * Draws debug panels for gizmos, entities, players and the physics world, and has an editor for
 * single physics objects. Most panels only read the world and format it, but the editor has a
 * cycle: choosing an object stores pointers to it, reading copies its values, typing alters the
 * copies, and applying sends them as a command. A static object's current transform can also be
 * written back to the map's wall file. The gizmo panel loads saved switches when it is constructed
 * and saves them again as they change.
 */
#include "debugging/panels/WorldPanels.h"

#include "battle/players/BodyView.h"
#include "battle/players/LocalPlayer.h"
#include "core/ids/IdGenerator.h"
#include "core/math/LayerMaskApi.h"
#include "debugging/panels/Panel.h"
#include "debugging/panels/Panels.h"
#include "debugging/panels/PlayerRows.h"
#include "game/scenes/GameSceneConfigData.h"
#include "match/DebugCommands.h"
#include "match/GameplayStatistics.h"
#include "physics/IPhysCreator.h"
#include "physics/PhysDebugInfo.h"
#include "physics/PhysEngine.h"
#include "physics/binding/PhysViewSync.h"
#include "physics/scene/SceneText.h"
#include "platform/ui/Style.h"
#include "players/character/Character.h"

#include <btBulletDynamicsCommon.h>

namespace debugging {

using battle::CameraIds::Fps;
using battle::CameraIds::Tps;

// Loads the stored state of each gizmo, so saved switches are restored when the panel is
// constructed and not just when it is first drawn.
GizmosDebugPanel::GizmosDebugPanel(const core::List<IDebugGizmo>& gizmos, GizmoSerializer& serializer)
    : _gizmos(gizmos), _serializer(serializer) {
    for (IDebugGizmo& gizmo : _gizmos) {
        _serializer.LoadGizmo(gizmo);
    }
}

void GizmosDebugPanel::OnGui(Gui& gui) {
    constexpr float SwitchWidth = 70;
    for (IDebugGizmo& gizmo : _gizmos) {
        const Gui::Group row = gui.Row();
        // The name gets what the two switches leave over, less 10: with a PanelWidth of 400 that
        // would be 400 - 140 - 10 = 250.
        gui.Label(gizmo.Name(), PanelWidth - 2 * SwitchWidth - 10);
        const bool isEnabled = gui.ButtonToggle("Drawn", gizmo.Enabled, SwitchWidth);
        const bool isForAll = gui.ButtonToggle("For all", gizmo.DrawAllPlayers, SwitchWidth);
        // Without this comparison, each gizmo would be saved again at each drawing.
        if (isEnabled != gizmo.Enabled || isForAll != gizmo.DrawAllPlayers) {
            gizmo.Enabled = isEnabled;
            gizmo.DrawAllPlayers = isForAll;
            _serializer.SaveGizmo(gizmo);
        }
    }
}

// Makes the third-person camera follow a player. If the player has no BodyView, or its object is
// missing, the current camera stays as it is.
void ViewByCamera(const core::EntitiesContext& entities, core::EntityId player, battle::TpsCameraController& shoulder,
                  battle::ICameraSwitchController& cameras) {
    if (const auto* body = entities.TryGet<battle::BodyView>(player); body && body->BodyObject) {
        // Attached before the switch, so that the camera already has its target when it becomes
        // active.
        shoulder.Attach(*body->BodyObject);
        cameras.SetCamera(Tps, false);
    }
}

namespace {

/// Lists all entities with the types of their components.
struct Entities {
    void operator()(Gui& gui, const core::EntitiesContext& context) const {
        const auto& entities = context.GetDebugInfo();
        gui.Label(core::Format("<b>Entities ({0})</b>", entities.Count()));
        for (const auto& [id, components] : entities) {
            // Holds two columns for one entity: its id and number of components on the left, the
            // type names on the right.
            const Gui::Group row = gui.Row();
            {
                // The inner braces close this column before the next one opens. Otherwise the
                // names would be laid out inside it instead of beside it.
                const Gui::Group column = gui.Column(100);
                gui.Label(id.ToText(), 100);
                gui.Label(core::Format("{0} components", components.size()), 100);
            }
            const Gui::Group names = gui.Column(0);
            for (const auto& component : components) {
                gui.Label(core::TypeName(component.type));
            }
        }
    }
};

/// Shows the state of all players. Clicking a player makes the camera follow them.
struct Players {
    void operator()(Gui& gui, core::EntitiesContext& entities, const battle::ILocalPlayerProvider& localPlayer,
                    const battle::ILocalPlayerTeamProvider& team, battle::ICameraSwitchController& cameras,
                    battle::TpsCameraController& shoulder) const {
        if (gui.Button("Back to FPS")) {
            cameras.SetCamera(Fps, false);
        }
        const game::EPlayerTeam ownTeam = team.GetTeam();
        for (const auto [id, entry] : entities.All<match::StatisticsEntry>()) {
            // Statistics may belong to an entity without a Character. It is skipped, because its
            // team, status, health and armor couldn't be shown.
            const auto* character = entities.TryGet<players::Character>(id);
            if (!character) {
                continue;
            }
            const bool isLocal = localPlayer.IsLocal(id);
            // Without the check for None, everyone without a team would count as a mate whenever
            // the local player has no team either.
            const bool isMate = ownTeam != game::EPlayerTeam::None && character->Team == ownTeam;
            // The local player is tested first, because they share their own team and would
            // otherwise be tinted as a mate. The tint ends with this pass of the loop.
            const Gui::Group tint = gui.Tint(isLocal  ? platform::Style::Raised
                                             : isMate ? platform::Color{0.1f, 0.25f, 0.6f}
                                                      : platform::Color{0.5f, 0.12f, 0.1f});
            // "P" marks the local player and "B" anyone else. Health and armor have no decimals,
            // so 75 and 50 appear as 75/50.
            if (gui.Button(core::Format("{0}: {1} {2:F0}/{3:F0} K: {4} D: {5} A: {6}", isLocal ? "P" : "B",
                                        character->Status, character->Health, character->Armor, entry.Kills,
                                        entry.Deaths, entry.Assists))) {
                ViewByCamera(entities, id, shoulder, cameras);
            }
        }
    }
};

/// Shows statistics and settings of the physics world.
struct Physics {
    void operator()(Gui& gui, physics::PhysEngine& engine, const physics::PhysViewSync& views) const {
        const btDynamicsWorld& world = engine.World().NativeWorld();
        // The cast is used for reading only, and the result is bound to a const reference, so the
        // panel can't change the settings by accident.
        const btDispatcherInfo& dispatch = const_cast<btDynamicsWorld&>(world).getDispatchInfo();
        const auto show = [&](const char* title, const auto& value) {
            gui.Label(core::Format("{0}: {1}", title, value));
        };
        show("NumCollisionObjects", world.getNumCollisionObjects());
        show("CountViews", views.CountViews());
        show("CountViewsToSync", views.CountViewsToSync());
        // The same number as CountViews, because there is only one table of views.
        show("CountViewsInDictionary", views.CountViews());
        show("NumManifolds", world.getDispatcher()->getNumManifolds());
        show("NumOverlappingPairs", const_cast<btDynamicsWorld&>(world).getPairCache()->getNumOverlappingPairs());
        show("NumConstraints", world.getNumConstraints());
        // Any other value of m_dispatchFunc is shown as "Discrete".
        show("DispatchFunc",
             dispatch.m_dispatchFunc == btDispatcherInfo::DISPATCH_CONTINUOUS ? "Continuous" : "Discrete");
        show("EnableSpu", dispatch.m_enableSPU);
        show("StepCount", dispatch.m_stepCount);
        show("TimeStep", dispatch.m_timeStep);
        show("UseContinuous", dispatch.m_useContinuous);
        show("UseEpa", dispatch.m_useEpa);
        show("AllowedCcdPenetration", dispatch.m_allowedCcdPenetration);
        show("EnableSatConvex", dispatch.m_enableSatConvex);
        show("TimeOfImpact", dispatch.m_timeOfImpact);
        show("ConvexConservativeDistanceThreshold", dispatch.m_convexConservativeDistanceThreshold);
        show("UseConvexConservativeDistanceUtil", dispatch.m_useConvexConservativeDistanceUtil);
    }
};

/// Saves the position, rotation and scale of a piece of the map in data/Configs/Walls, from which fracas-content builds
/// the map.
void SaveWall(const std::string& map, const physics::PhysTransform& wall) {
    const std::string file = core::Format("Configs/Walls/{0}.json", map);
    physics::PhysSceneInfo scene = physics::SceneText::Read(core::ReadDataFile(file), file);
    // Written from the parsed scene instead of keeping the file's raw text. Both versions passed
    // to ChangeConfig thus have the same formatting and differ only by the moved piece.
    const std::string before = physics::SceneText::Write(scene);
    const auto piece = std::ranges::find_if(scene.Transforms, [&](const physics::PhysTransformInfo& info) {
        // Neither is enough on its own: names repeat, and ids are only unique within a scene.
        return info.InsideId == wall.InsideID && info.Name == wall.Name;
    });
    // Thrown before anything is changed, so an unknown wall leaves the file untouched.
    if (piece == scene.Transforms.end()) {
        throw core::KeyNotFoundError(core::Format("{0} has no wall '{1}'", file, wall.Name));
    }
    piece->Position = wall.Position();
    piece->Rotation = wall.RotationEuler();
    piece->Scale = wall.Scale();
    core::ConfigFileSaver(core::DataPath("Configs"))
        .ChangeConfig({before, "Walls", map}, {physics::SceneText::Write(scene), "Walls", map}, "moved in a match",
                      physics::SceneText::LineDepth);
}

/// Edits a physics object, chosen by looking at it or by its name. "Apply" makes the typed values take effect.
struct PhysicalThing {
    void operator()(Gui& gui, const physics::IPhysAPI& physics, const core::EntitiesContext& entities,
                    const battle::IMainCameraProvider& camera, const battle::ILocalPlayerProvider& localPlayer,
                    physics::PhysEngine& engine, physics::IPhysCreator& creator, core::IClientEntityIdGenerator& ids,
                    const game::IGameSceneConfigDataContext& map, match::IDebugCommandHandler& match,
                    const players::MatchInfo& info) {
        if (gui.Button("Select the object under the crosshair")) {
            // May be null if the local player has no transform. Seen then has nothing to leave
            // out.
            const auto* self = entities.TryGet<physics::PhysTransform>(localPlayer.EntityId());
            Choose(Seen(physics, camera.Get().Object(), self));
        }
        {
            const Gui::Group row = gui.Row();
            if (gui.Button("Select by name", 190)) {
                const auto piece = engine.World().FindTransformByName(_name);
                // A transform without an entity id is attached under a new one. This comes before
                // Choose, because Choose looks up the collision object and would otherwise miss
                // one that the attachment brings.
                if (!piece || piece->GetId().IsNull()) {
                    creator.AttachToExistingTransform(ids.GetEntityId(), _name);
                }
                Choose(piece);
            }
            gui.Field(_name, 180);
        }
        // The shared pointer keeps the object's memory alive but doesn't stop the world from
        // disposing of it, so this is checked at each drawing.
        if (!_object || _object->IsDisposed()) {
            return gui.Label("No object selected.");
        }
        // Until something is typed, the values are read afresh at each drawing and follow the
        // moving object. After the first edit this must stop, or it would overwrite what was
        // typed.
        if (!_isEdited) {
            Read();
        }
        gui.Label(core::Format("<b>{0}</b>", *_transform));
        gui.Value("Tag:", _place->Tag);
        gui.Value("Layer:", core::ToText(_place->Layer));
        gui.Value("Children:", core::ToText(_place->ChildrenNum));
        gui.Value("Colliders:", core::ToText(_place->CollidersNum));
        // Only a parent with a collision object is offered, because the panel can't show or edit
        // one without it.
        if (const auto parent = _transform->Parent();
            parent && parent->CollisionObject() && gui.Button("Select its parent: " + _place->Parent)) {
            // Returns at once, because _place and the other copies still describe the old object.
            // The next drawing reads the parent's values.
            return Choose(parent);
        }
        Edit(gui, "Position", _place->Position);
        Edit(gui, "Rotation", _place->Rotation);
        Edit(gui, "Scale", _place->Scale);
        // Read fills exactly one of the two, so _collider is set whenever _body is empty.
        _body ? LayOut(gui, *_body) : LayOut(gui, *_collider);
        const bool isOfMap = _transform->IsStatic;
        // Hidden while there are unapplied edits, because SaveWall takes the values from the
        // transform itself and the typed ones would be left out.
        if (isOfMap && !_isEdited && gui.Button("Save")) {
            SaveWall(map.GetContextConfigData()->Id, *_transform);
        }

        const Gui::Group changes = Changes(gui, info);
        // Evaluated after the fields above, so the buttons become usable in the same drawing in
        // which the first edit is made.
        const Gui::Group disabled = gui.Disabled(!_isEdited);
        const Gui::Group row = gui.Row();
        if (gui.Button("Apply")) {
            match.Do(_body ? CommandOf(*_body) : CommandOf(*_collider));
            // Clearing the flag makes the next drawing read the object again, so the panel shows
            // what the command really achieved.
            _isEdited = false;
        }
        if (gui.Button("Discard")) {
            // Nothing has to be restored, because the edits exist only in the copies, which the
            // next Read replaces.
            _isEdited = false;
        }
    }

private:
    /// Returns the object that the camera looks at, including triggers and anything else that shots and players pass
    /// through.
    static std::shared_ptr<physics::PhysTransform>
    Seen(const physics::IPhysAPI& physics, const platform::SceneObject& camera, const physics::PhysTransform* self) {
        // Collision objects of the player who looks. The ray starts at the camera, so it could
        // otherwise hit the player's own body first.
        std::vector<const btCollisionObject*> own;
        const auto ignore = [&](const physics::PhysTransform& part) {
            // Some parts may have no collision object, and those can't be hit anyway.
            if (part.CollisionObject()) {
                own.push_back(&part.CollisionObject()->NativeCollisionObject());
            }
        };
        if (self) {
            ignore(*self);
            for (const auto& part : self->Children()) {
                ignore(*part);
            }
        }
        physics::RaycastHitResult hit;
        physics.Raycast(camera.Position(), camera.Forward(), hit, physics::IPhysAPI::DefaultDistance,
                        physics::IPhysAPI::AllLayers, true, own);
        if (!hit.collider) {
            // Use a wider cast, because rails and wires are too thin to aim at.
            constexpr float Width = 0.3f;
            // Runs only if the thin ray has hit nothing. It gets no list of objects to ignore.
            // Instead the inverted mask leaves out the two player layers, so players can be
            // selected by the ray but not by this cast. If it misses as well, the result is null
            // and Choose clears the selection.
            physics.BoxCast(camera.Position(), {Width, Width, Width}, camera.Forward(), hit,
                            physics::IPhysAPI::DefaultDistance,
                            ~core::LayerMaskApi::GetMask({"Player", "Body Hitboxes"}));
        }
        return hit.collider;
    }

    // Passing null deselects. Resetting _isEdited drops edits meant for the previous object and
    // lets Read fill in the values of the new one.
    void Choose(const std::shared_ptr<physics::PhysTransform>& transform) {
        _transform = transform;
        _object = transform ? transform->CollisionObject() : nullptr;
        _isEdited = false;
    }

    // Copies the state of the selected object. It needs _transform and _object to be set, which
    // the call operator checks beforehand.
    void Read() {
        _place.emplace(*_transform);
        // Both are cleared first, because the previous object may have been of the other kind and
        // two filled copies would make the choice between them wrong.
        _body.reset();
        _collider.reset();
        if (const auto body = _transform->Rigidbody()) {
            _body.emplace(*body);
        } else {
            _collider.emplace(*_object);
        }
    }

    // Velocity is shown but can't be edited, and CommandOf doesn't send it.
    void LayOut(Gui& gui, physics::RigidbodyObjectDebugInfo& body) {
        const core::Vector3& speed = body.LinearVelocity;
        gui.Value("Velocity:", core::Format("({0:F1}, {1:F1}, {2:F1})", speed.x(), speed.y(), speed.z()));
        Edit(gui, "Mass", body.Mass);
        Edit(gui, "Damping", body.LinearDamping);
        Edit(gui, "Kinematic", body.IsKinematic);
        Edit(gui, "Override gravity", body.OverrideGravity);
        LayOutSurface(gui, body);
    }

    // Trigger, limb and material are for reading only. "Enabled" is the one property here that a
    // rigid body's layout doesn't have.
    void LayOut(Gui& gui, physics::CollisionObjectDebugInfo& collider) {
        gui.Value("Trigger:", collider.IsTrigger ? "True" : "False");
        gui.Value("Limb:", core::ToText(collider.EBodyLimb));
        gui.Value("Material:", collider.PhysMatName);
        Edit(gui, "Enabled", collider.IsEnabled);
        LayOutSurface(gui, collider);
    }

    // Builds the command from the edited copies, not from the live object. The place and the
    // surface values are sent for both kinds, including the ones that weren't edited.
    template <class T>
    match::ChangeThingCommand CommandOf(const T& object) const {
        match::ChangeThingCommand command{.ThingId = _transform->OutsideID,
                                          .Position = _place->Position,
                                          .Rotation = _place->Rotation,
                                          .Scale = _place->Scale,
                                          .Friction = object.Friction,
                                          .RollingFriction = object.RollingFriction,
                                          .Restitution = object.Restitution};
        // Decided at compile time by whether T has a Mass, which tells a rigid body from a plain
        // collider. The members of the other kind are not assigned, so they keep the command's
        // defaults.
        if constexpr (requires { object.Mass; }) {
            command.Mass = object.Mass;
            command.LinearDamping = object.LinearDamping;
            command.IsKinematic = object.IsKinematic;
            command.OverrideGravity = object.OverrideGravity;
        } else {
            command.IsEnabled = object.IsEnabled;
        }
        return command;
    }

    // A template, because the two kinds of copies are separate types that happen to share these
    // member names.
    template <class T>
    void LayOutSurface(Gui& gui, T& object) {
        Edit(gui, "Friction", object.Friction);
        Edit(gui, "Rolling friction", object.RollingFriction);
        Edit(gui, "Restitution", object.Restitution);
        for (const physics::ShapeDebugInfo& shape : object.CollisionShapeInfos) {
            gui.Value("Shape:", shape.ToText());
        }
    }

    void Edit(Gui& gui, const char* title, core::Vector3& vector) {
        const Gui::Group row = gui.Row();
        gui.Label(title, TitleWidth);
        for (int axis = 0; axis < 3; ++axis) {
            // The flag is combined and not assigned, or an untouched z would erase an edit to x.
            // Unlike ||, this operator doesn't skip its right side, so the remaining boxes are
            // still drawn after an edit.
            _isEdited |= gui.Number(vector[axis], NumberWidth);
        }
    }
    void Edit(Gui& gui, const char* title, float& number) {
        const Gui::Group row = gui.Row();
        gui.Label(title, TitleWidth);
        _isEdited |= gui.Number(number, NumberWidth);
    }
    void Edit(Gui& gui, const char* title, bool& flag) {
        const bool isOn = gui.Toggle(title, flag);
        // exchange stores the new state and returns the old one. Switching from false to true
        // compares true with false, which marks the object as edited.
        _isEdited |= isOn != std::exchange(flag, isOn);
    }

    // A vector takes the title and three number boxes: 90 + 3 * 68 = 294, before any spacing.
    static constexpr float TitleWidth = 90;
    static constexpr float NumberWidth = 68;

    std::string _name;
    std::shared_ptr<physics::PhysTransform> _transform;
    std::shared_ptr<physics::APhysCollisionObject> _object;
    // Copies of the object's state that the fields edit. The world doesn't see them until "Apply"
    // sends them.
    std::optional<physics::TransformDebugInfo> _place;
    std::optional<physics::RigidbodyObjectDebugInfo> _body; // set for rigid bodies; otherwise _collider is set
    std::optional<physics::CollisionObjectDebugInfo> _collider;
    // True while the copies hold typed values that were neither applied nor discarded. It stops
    // Read, hides "Save" and enables the last two buttons.
    bool _isEdited = false;
};

} // namespace

void AddWorldPanels(core::Container& match) {
    AddPanel<Entities>(match, "Entities");
    AddPanel<Players>(match, "Players");
    // Bound directly, because this panel is a complete class with its own constructor and not a
    // struct with a call operator like the others.
    match.Bind<GizmosDebugPanel>();
    AddPanel<Physics>(match, "Physics");
    // Provides the ids that PhysicalThing needs when it attaches an object selected by name.
    match.Bind<core::ClientEntityIdGenerator>();
    AddPanel<PhysicalThing>(match, "Physical thing");
}

} // namespace debugging

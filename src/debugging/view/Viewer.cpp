/*
 * Chooses from which position a match is seen, and installs the developer tools that go with it.
 * Update picks the followed player each frame: for the local one it uses the player's own cameras,
 * for others it ties the free camera to their body. The free camera then calls back after
 * following, and there the shoulder arm is applied and the body faded. Update, the callback and
 * FollowOtherPlayer all go by _view, which Fly changes. InstallViewer binds these parts into the
 * container of a match.
 */
#include "debugging/view/Viewer.h"

#include "core/math/QuaternionUtility.h"
#include "debugging/view/AirplaneSpawnerDrawer.h"
#include "debugging/view/Tools.h"
#include "players/bodies/Body.h"

namespace debugging {

using battle::CameraIds::Tps;

namespace {

/// Holds the scene object to which all developer tools are attached. It lasts as long as the match.
class MatchTools final : public core::Implements<core::IDisposable> {
public:
    explicit MatchTools(platform::SceneTree& tree) : object(tree.Add("DeveloperTools")) {}

    // Leaves the tree alone if the handle no longer refers to an object.
    void Dispose() override {
        if (object) {
            object->Destroy();
        }
    }

    platform::Handle<platform::SceneObject> object;
};

} // namespace

Viewer::Viewer(platform::Host& host, const ViewSettings& settings, battle::SceneCameraController& freeCamera,
               const battle::CameraLenses& lenses, const physics::IPhysAPI& physics,
               battle::ICameraSwitchController& cameras, shell::ICameraSettings& cameraSettings,
               core::EntitiesContext& entities, const players::ILocalPlayerProvider& localPlayer,
               battle::PlayerControls& controls)
    : _host(host),
      _view(settings.view),
      _hasKeys(settings.hasKeys),
      _number(settings.player),
      _freeCamera(freeCamera),
      _cameras(cameras),
      _cameraSettings(cameraSettings),
      _entities(entities),
      _localPlayer(localPlayer),
      _controls(controls),
      _shoulder(lenses.Of(Tps).Arm, physics) {
    // Update gets this component from the object each frame, so it has to be attached before the
    // first Update.
    _freeCamera.Object().Add<FreeCamera>(host);
    _freeCamera.Object().SetPositionAndRotation({13.5f, 6.2f, -26.5f},
                                                core::QuaternionUtility::RotationYawPitchRollDeg({15, -30, 0}));
    // The subscription is tied to _following, the last member and so the first to be destroyed,
    // before the arm and the fader that the callback uses.
    _freeCamera.Object().Get<platform::RigCamera>().OnFollowed.Subscribe(
        _following, [this](platform::RigView& view, float deltaSeconds) {
            // Copied before the arm moves the view. The distance passed to the fader is therefore
            // how far the camera was pulled away from the eyes, and 0 in the Eyes view.
            const core::Vector3 eyes = view.position;
            if (_view == EView::Shoulder) {
                _shoulder.Apply(view, deltaSeconds);
            }
            // Undoes the fade of the previous call first, as the view or the followed body may
            // have changed since.
            _fader.Restore();
            if (_followed && _view != EView::Free) {
                _fader.FadeFollowed(*_followed, eyes.distance(view.position));
            }
        });
}

void Viewer::Update(float) {
    if (_hasKeys && _host.Input().WasPressed(platform::Key::F4)) {
        Fly(_view != EView::Free);
    }
    core::EntityId followed;
    bool isLocal = false;
    for (auto&& [id, player] : _entities.All<players::Player>()) {
        const bool isOwn = _localPlayer.IsLocal(id);
        // Without a number the local player is chosen, otherwise the player with that number. If
        // nobody matches, followed stays null and the local cameras remain in use.
        if (_number.IsNull() ? isOwn : player.Id == _number) {
            followed = id;
            isLocal = isOwn;
        }
    }
    // Otherwise mouse and keys would move the camera while it follows a player.
    _freeCamera.Object().Get<FreeCamera>().SetEnabled(_view == EView::Free);
    _controls.IsAway = _view == EView::Free;
    if (!followed.IsNull() && !isLocal) {
        FollowOtherPlayer(followed);
    } else if (_cameras.Current()) {
        // The exchange clears the flag whatever the view is, so the shoulder camera becomes the
        // default at most once, on the first frame here that has a current camera.
        if (std::exchange(_isFirst, false) && _view == EView::Shoulder) {
            _cameraSettings.SetDefaultCamera(Tps.ToText());
            _cameras.SetDefaultCamera(true);
        }
        if (_view == EView::Free) { // dying and respawning would otherwise end the free view
            _cameras.SetCamera(FreeCameraId, true);
        }
    }
}

// Leaving the free view leads to Eyes, even if Shoulder was in use before. Entering it needs no
// camera switch here, because Update selects the free camera later in the same call.
void Viewer::Fly(bool isFree) {
    _view = isFree ? EView::Free : EView::Eyes;
    if (!isFree) {
        _cameras.SetDefaultCamera(true);
    }
}

void Viewer::FollowOtherPlayer(core::EntityId player) {
    const auto* view = _entities.TryGet<battle::BodyView>(player);
    const auto* body = _entities.TryGet<players::Body>(player);
    // The body may not be there yet. The camera then stays as it is, and Update tries again on the
    // next frame.
    if (!view || !view->BodyObject || !body) {
        return;
    }
    platform::SceneObject* eyes = view->AttachPointsView->GetTransform(battle::EAttachPointKeys::DefaultCamera);
    // Tilts the attach point by the player's vertical look, with the sign turned: a Look.y of 20
    // gives a pitch of -20. The yaw of 0 is relative to the parent, which supplies the direction.
    eyes->SetLocalRotation(core::QuaternionUtility::RotationYawPitchRollDeg({-body->Look.y, 0, 0}));
    auto& camera = _freeCamera.Object().Get<platform::RigCamera>();
    if (_view == EView::Free) {
        // Lets go of the player so that FreeCamera can move the object. The next followed view
        // finds follow different from eyes and attaches again.
        camera.follow = nullptr;
        _fader.Restore();
    } else if (camera.follow.Get() != eyes) {
        camera.follow = eyes;
        _followed = *view->BodyObject;
    }
    _cameras.SetCamera(FreeCameraId, true);
}

shell::InstallFunction InstallViewer(const ViewSettings& settings) {
    // The settings are captured by value because the function runs after InstallViewer has
    // returned, when the reference may no longer be valid.
    return [settings](core::Container& match) {
        match.BindInstance(std::make_unique<ViewSettings>(settings));
        match
            .BindFactory<battle::SceneCameraController>([](core::Container& c) {
                return std::make_unique<battle::SceneCameraController>(Viewer::FreeCameraId,
                                                                       c.Get<battle::MainCamera>());
            })
            .AndSelf();
        match.Bind<Viewer>();
        match.BindFactory<MatchTools>([](core::Container& c) {
            auto& host = c.Get<platform::Host>();
            auto tools = std::make_unique<MatchTools>(host.Tree());
            tools->object->Add<PhysicsOverlay>(host, c.Get<physics::PhysEngine>(), c.Get<btIDebugDraw>(),
                                               c.Get<ViewSettings>().hasKeys);
            // Find gives null in matches without airplane settings, which then get no drawer.
            // Where they exist, the other two objects are required.
            if (const auto* flight = c.Find<match::AirplaneSettings>()) {
                tools->object->Add<AirplaneSpawnerDrawer>(*flight, c.Get<match::IConfigsProvider>(),
                                                          c.Get<battle::royale::DeathAreaDatabase>());
            }
            return tools;
        });
    };
}

} // namespace debugging

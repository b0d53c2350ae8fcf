/*
 * Builds a bare scene object for each added player, with "Eyes" at the camera offset and "Shake"
 * below them, and files it as the player's body view. Each update moves the objects to their
 * players, and removal or disposal destroys them.
 */
#include "sandbox/Bodies.h"

#include "physics/PhysTransform.h"

namespace sandbox {

namespace {

class Points final : public platform::Component, public battle::IPlayerAttachPointsView {
public:
    platform::SceneObject* GetTransform(battle::EAttachPointKeys key) const override {
        // Any key but ShakeCamera leads to the eyes, so callers that ask for another point still
        // get a place.
        return Object().FindBelow(key == battle::EAttachPointKeys::ShakeCamera ? "Shake" : "Eyes");
    }
    void Attach(platform::SceneObject&, battle::EAttachPointKeys, bool) override {}
};

} // namespace

void Bodies::OnAdded(const players::PlayerAddedSignal& signal) {
    auto view = std::make_shared<battle::BodyView>();
    platform::SceneObject& body = _tree.Add("Body");
    platform::SceneObject& eyes = body.AddChild("Eyes");
    eyes.SetLocalPosition(_settings.CameraOffset);
    eyes.AddChild("Shake");
    view->AttachPointsView = &body.Add<Points>();
    view->BodyObject = body;
    // The view is filled in before this, since the move leaves nothing to fill afterwards.
    _views.Add(signal.Player.EntityId, std::move(view));
}

void Bodies::OnRemoved(const players::PlayerRemovedSignal& signal) {
    if (const auto* view = _entities.TryGet<battle::BodyView>(signal.Player.EntityId); view && view->BodyObject) {
        // The object goes first, because the view that leads to it is dropped next.
        view->BodyObject->Destroy();
        _views.Remove(signal.Player.EntityId);
    }
}

void Bodies::Update(float) {
    for (auto [id, view] : _entities.All<battle::BodyView>()) {
        if (view.BodyObject) {
            view.BodyObject->SetPositionAndRotation(_places.Of(id),
                                                    _entities.Get<physics::PhysTransform>(id)->Rotation());
        }
    }
}

void Bodies::Dispose() {
    for (auto [id, view] : _entities.All<battle::BodyView>()) {
        if (view.BodyObject) {
            view.BodyObject->Destroy();
        }
    }
}

} // namespace sandbox

#include "server/room/SeenBodies.h"

#include "physics/PhysTransform.h"

#include <cmath>

namespace server {

static constexpr size_t MostSteps = 12;

void SeenBodies::SetDelay(core::EntityId shooter, float seconds) {
    constexpr float stepsPerSecond = 60;
    const float steps = std::round(std::max(seconds, 0.0f) * stepsPerSecond);
    _delays.Set(shooter, static_cast<size_t>(std::min(steps, static_cast<float>(MostSteps))));
}

void SeenBodies::EarlyUpdate(float) {
    OnPlaced();
    Moment now;
    for (auto&& [id, body] : _entities.All<players::Body>()) {
        if (body.HeadHitCollider && body.BodyHitCollider) {
            now.push_back({id, body.HeadHitCollider->Position(), body.HeadHitCollider->Rotation(),
                           body.BodyHitCollider->Position(), body.BodyHitCollider->Rotation()});
        }
    }
    _moments.push_front(std::move(now));
    if (_moments.size() > MostSteps + 1) {
        _moments.pop_back();
    }
    _shown = 0;
}

void SeenBodies::ShowAsSeenBy(core::EntityId shooter) {
    const size_t* steps = _delays.Find(shooter); // bots see the present
    Show(steps ? *steps : 0);
}

void SeenBodies::Show(size_t steps) {
    steps = std::min(steps, _moments.empty() ? 0 : _moments.size() - 1);
    if (std::exchange(_shown, steps) == steps) {
        return;
    }
    constexpr float leap = 3; // metres, which nobody goes in that time: somebody has returned
    const Moment& now = _moments.front();
    for (const Pose& past : _moments[steps]) {
        const auto present = std::ranges::find(now, past.player, &Pose::player);
        const auto* body = _entities.TryGet<players::Body>(past.player);
        if (body && present != now.end()) {
            const Pose& pose = past.body.distance(present->body) < leap ? past : *present;
            body->HeadHitCollider->SetPositionAndRotation(pose.head, pose.headRotation);
            body->BodyHitCollider->SetPositionAndRotation(pose.body, pose.bodyRotation);
        }
    }
}

} // namespace server

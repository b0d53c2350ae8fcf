#include "server/room/BodyHistory.h"

#include "physics/PhysTransform.h"

#include <cmath>

namespace server {

static constexpr size_t MaxSteps = 24;

void BodyHistory::SetSeenTime(core::EntityId shooter, int32_t timeStamp) {
    constexpr float StepsPerMillisecond = 0.06f;
    const auto passed = static_cast<float>(int64_t{_clock.TimeStamp()} - timeStamp);
    _delays.Set(shooter, std::clamp(passed * StepsPerMillisecond, 0.0f, static_cast<float>(MaxSteps)));
}

void BodyHistory::EarlyUpdate(float) {
    OnPlaced();
    Moment now;
    if (_moments.size() > MaxSteps) {
        // Reuses the oldest entry's memory.
        now = std::move(_moments.back());
        _moments.pop_back();
        now.clear();
    }
    for (auto&& [id, body] : _entities.All<players::Body>()) {
        if (body.HeadHitCollider && body.BodyHitCollider) {
            now.push_back({id, body.HeadHitCollider->Position(), body.HeadHitCollider->Rotation(),
                           body.BodyHitCollider->Position(), body.BodyHitCollider->Rotation()});
        }
    }
    _moments.push_front(std::move(now));
    _shown = 0;
}

void BodyHistory::RewindFor(core::EntityId shooter) {
    const float* steps = _delays.Find(shooter); // null for bots, which see the current positions
    Show(steps ? *steps : 0);
}

void BodyHistory::Show(float steps) {
    steps = std::min(steps, _moments.empty() ? 0 : static_cast<float>(_moments.size() - 1));
    if (std::exchange(_shown, steps) == steps) {
        return;
    }
    const auto newer = static_cast<size_t>(steps);
    const float part = steps - std::floor(steps);
    const Moment& before = _moments[std::min(newer + 1, _moments.size() - 1)];
    constexpr float TeleportDistance = 3; // metres; nobody moves that far in one step, so the player has respawned
    constexpr float FastestStep = 0.4f;   // metres; falling players are the fastest
    const Moment& now = _moments.front();
    for (Pose past : _moments[newer]) {
        const auto present = std::ranges::find(now, past.player, &Pose::player);
        const auto* body = _entities.TryGet<players::Body>(past.player);
        const auto older = std::ranges::find(before, past.player, &Pose::player);
        if (older != before.end() && older->body.distance(past.body) < TeleportDistance) {
            past.head = past.head.lerp(older->head, part);
            past.body = past.body.lerp(older->body, part);
        }
        if (body && present != now.end()) {
            const bool hasRespawned = past.body.distance(present->body) > TeleportDistance + FastestStep * steps;
            const Pose& pose = hasRespawned ? *present : past;
            body->HeadHitCollider->SetPositionAndRotation(pose.head, pose.headRotation);
            body->BodyHitCollider->SetPositionAndRotation(pose.body, pose.bodyRotation);
        }
    }
}

} // namespace server

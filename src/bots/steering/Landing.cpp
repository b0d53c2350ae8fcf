/*
 * Steers gliding bots to landing points that are spread out, and hands them back to their AI once
 * they stop gliding. EarlyUpdate picks a point for a bot on its first gliding frame and keeps it
 * for the whole glide, while Steer turns the remaining offset into look and move input on each
 * frame.
 */
#include "bots/steering/Landing.h"

#include "core/math/Angles.h"
#include "core/math/QuaternionUtility.h"
#include "physics/PhysTransform.h"

#include <algorithm>

namespace bots {

using core::Vector3;

void BotLandings::EarlyUpdate(float deltaTime) {
    using enum players::ECharacterState;
    if (!_ai.LocalIsEnabled()) {
        return; // the AI is off, e.g. in a replay
    }
    for (auto&& [id, context] : _contexts.All()) {
        if (!_entities.Has<AiComponent>(id)) {
            continue;
        }
        if (context.CurrentState == Gliding && IsAlive(*context.Character)) {
            _ai.StopAi(id);
            if (!_landingPoints.Has(id)) {
                _landingPoints.Set(id, ChooseLandingPoint(context.Transform->Position()));
            }
            // The AI was stopped above, so that the tree doesn't run while the glide is steered
            // from here.
            Steer(context, _landingPoints.At(id), deltaTime);
        } else if (_landingPoints.Remove(id) && IsAlive(*context.Character) && _ai.AiEnabled()) {
            _ai.StartAi(id);
        }
    }
}

Vector3 BotLandings::ChooseLandingPoint(const Vector3& from) {
    // The list is fetched on first use and then shrinks with each choice, so no two bots get the
    // same entry.
    if (!_free) {
        _free = _areas.GetRandomFreePoints(_areas.Count());
    }
    if (_free->empty()) {
        const bool hasBoxes = !_boxes.GetAllPoints().empty();
        return hasBoxes ? _boxes.GetRandomFreePoint().Position() : from; // without boxes, straight down
    }
    // If the nearest other player is 12 m from one point and 20 m from another, the second wins.
    const auto farthest = std::ranges::max_element(
        *_free, {}, [&](const game::SpawnPointInfo& point) { return DistanceToOthers(point.Position()); });
    const Vector3 landingPoint = farthest->Position();
    _free->erase(farthest);
    return landingPoint;
}

float BotLandings::DistanceToOthers(const Vector3& landingPoint) const {
    float nearest = std::numeric_limits<float>::max();
    for (auto&& [id, context] : _contexts.All()) {
        const Vector3* goal = _landingPoints.Find(id);
        // Gliding bots without a point are skipped, as their present position says nothing about
        // where they will land. This includes the bot that is choosing.
        const bool isUndecided =
            !goal && context.CurrentState == players::ECharacterState::Gliding && _entities.Has<AiComponent>(id);
        if (!isUndecided) {
            const Vector3 offset = landingPoint - (goal ? *goal : context.Transform->Position());
            nearest = std::min(nearest, std::hypot(offset.x(), offset.z()));
        }
    }
    return nearest;
}

void BotLandings::Steer(const players::CharacterContext& context, const Vector3& landingPoint, float deltaTime) {
    constexpr float DegreesOfFullTilt = 60;
    constexpr float FullTiltLook = 100;    // degrees of look input for a full tilt
    constexpr float ArrivalSeconds = 0.6f; // seconds in which the remaining distance should be covered
    const core::EntityId bot = context.Player->EntityId;
    const Vector3 offset = landingPoint - context.Transform->Position();
    const float distance = std::hypot(offset.x(), offset.z());
    const float yaw = core::QuaternionUtility::GetYawPitchRollDeg(context.Transform->Rotation()).y();
    const float turn = core::DeltaAngle(yaw, core::trig::Atan2(offset.x(), offset.z()) * core::DegreesPerRadian);
    constexpr float Near = 0.5f; // metres; when closer, there is no clear direction to turn in
    const float tilt = distance < Near ? 0 : std::clamp(turn / DegreesOfFullTilt, -1.0f, 1.0f);
    // Sends only the difference to the current tilt: a turn of 30 degrees wants tilt 0.5, so at a
    // tilt of 0.2 the look input is 30.
    const core::Vector2 look{(tilt - context.Body->Gliding.x) * FullTiltLook, 0};

    // At 6 m and 60 degrees off course this wants 6 / 0.6 * 0.5 = 5 m/s. Beyond 90 degrees the
    // cosine would be negative, so the wanted speed is 0.
    const float speed =
        std::abs(turn) > 90 ? 0 : distance / ArrivalSeconds * core::trig::Cos(turn * core::RadiansPerDegree);
    const float push = speed - _gliding.GlideSpeed;
    const float maxAcceleration = push > 0 ? _gliding.GlideAcceleration : _gliding.GlideDeceleration;
    // A limit of 0 would mean dividing by zero, so it yields no input.
    const core::Vector2 move{0, maxAcceleration > 0 ? std::clamp(push / maxAcceleration, -1.0f, 1.0f) : 0};
    if (!players::IsEmpty(look)) {
        _input.SetLookInput(bot, look, deltaTime);
    }
    if (!players::IsEmpty(move)) {
        _input.SetMoveInput(bot, move, deltaTime);
    }
}

} // namespace bots

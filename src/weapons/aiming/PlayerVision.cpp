#include "weapons/aiming/PlayerVision.h"

#include "physics/PhysTransform.h"
#include "physics/queries/LayerMasks.h"
#include "weapons/aiming/VisionCones.h"

namespace weapons {

VisionLineRayCast::VisionLineRayCast(physics::IPhysAPI& physics)
    : _physics(physics), _obstacles(physics::LayerMasks::SightBlockers()) {}

bool VisionLineRayCast::IsUnobstructed(const core::Vector3& origin, const core::Vector3& destination) const {
    return !_physics.Linecast(origin, destination, _obstacles);
}

PlayerSquareVisionProvider::PlayerSquareVisionProvider(const core::EntitiesContext& entities,
                                                       const IVisionLineRayCast& line,
                                                       const players::BodySettings& settings)
    : _entities(entities), _line(line) {
    constexpr float Lowest = 1; // height of the lowest point to check, in metres above the feet
    const float highest = 1.1f * settings.CharacterAimHeight;
    for (size_t i = 0; i < _pointOffsets.size(); ++i) {
        const float fraction = static_cast<float>(i) / static_cast<float>(_pointOffsets.size());
        _pointOffsets[i] = {0, Lowest + fraction * (highest - Lowest), 0};
    }
}

void PlayerSquareVisionProvider::CheckVision(core::EntityId currentPlayerId, std::span<const core::EntityId> allPlayers,
                                             std::vector<core::EntityId>& visible, float visionDistance,
                                             float visionAngle, bool skipRaycast) const {
    const core::Ray& aim = _entities.Get<players::Body>(currentPlayerId)->Aim;
    const VisionCone cone(aim, visionAngle, visionDistance);
    visible.clear();
    for (const core::EntityId id : allPlayers) {
        if (id == currentPlayerId) {
            continue;
        }
        const core::Vector3& feet = _entities.Get<physics::PhysTransform>(id)->Position();
        const bool isSeen = std::ranges::any_of(_pointOffsets, [&](const core::Vector3& offset) {
            return cone.IsInCone(feet + offset) && (skipRaycast || _line.IsUnobstructed(aim.Origin, feet + offset));
        });
        if (isSeen) {
            visible.push_back(id);
        }
    }
}

void PlayerTeamFilter::Filter(core::EntityId player, std::span<const core::EntityId> allPlayers,
                              std::vector<core::EntityId>& found, bool wantsFriends) const {
    const players::Character& own = *_characters.Get(player);
    found.clear();
    std::ranges::copy_if(allPlayers, std::back_inserter(found),
                         [&](core::EntityId id) { return IsFriend(own, *_characters.Get(id)) == wantsFriends; });
}

} // namespace weapons

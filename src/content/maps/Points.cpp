#include "content/maps/Points.h"

#include "core/math/Angles.h"
#include "core/math/QuaternionUtility.h"

namespace content {

using game::SpawnPointInfo;

SpawnPointInfo At(const core::Vector3& position, const core::Vector3& lookAt) {
    const core::Vector3 look = lookAt - position;
    return SpawnPointInfo(position,
                          core::QuaternionUtility::RotationAxis({0, 1, 0}, core::trig::Atan2(look.x(), look.z())));
}

SpawnPointInfo Rotated(const SpawnPointInfo& point) {
    const core::Vector3 position = point.Position();
    return SpawnPointInfo({-position.x(), position.y(), -position.z()},
                          core::QuaternionUtility::RotationAxisDeg({0, 1, 0}, 180) * point.Rotation());
}

Points Rotated(const Points& points) {
    Points rotated;
    for (const SpawnPointInfo& point : points) {
        rotated.push_back(Rotated(point));
    }
    return rotated;
}

Points BothHalves(Points half) {
    const Points rotated = Rotated(half);
    half.insert(half.end(), rotated.begin(), rotated.end());
    return half;
}

std::vector<bots::NavLink> BothHalves(const std::vector<bots::NavLink>& half) {
    std::vector<bots::NavLink> links;
    for (const core::Vector3& side : {core::Vector3(1, 1, 1), core::Vector3(-1, 1, -1)}) {
        for (const bots::NavLink& link : half) {
            links.push_back({link.From * side, link.To * side});
        }
    }
    return links;
}

} // namespace content

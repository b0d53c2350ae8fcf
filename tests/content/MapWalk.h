/*
 * Finds the ground that can be reached on foot by spreading out from a start in half-metre steps.
 * The constructor does the whole search in a MapWorld and fills `_places`, which the other methods
 * only read. A step counts if its ground is near enough in height, above the water, roomy enough
 * and new.
 */
#pragma once

#include "MapWorld.h"
#include "content/maps/Maps.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <tuple>

namespace content {

/// The positions that a body can walk to without jumping, on a half-metre grid. Starts from Alpha's spawn point, or
/// from `start`.
class MapWalk {
public:
    explicit MapWalk(const Map& map)
        : MapWalk(map, map.Points.TeamSpawnPoints.At(game::EPlayerTeam::Alpha).front().Position()) {}
    MapWalk(const Map& map, const core::Vector3& start) : world(map.Pieces) {
        std::vector<core::Vector3> toVisit{start};
        while (!toVisit.empty()) {
            const core::Vector3 from = toVisit.back();
            toVisit.pop_back();
            for (const core::Vector3& step : Steps) {
                const auto ground = GroundAt(from + step);
                // Storing the place comes last, so that rejected ground isn't kept. A known key
                // isn't inserted again, which is what ends the search.
                if (ground && ground->y() > map.WaterLevel && world.HasRoom(*ground) &&
                    _places.emplace(Key(*ground), *ground).second) {
                    toVisit.push_back(*ground);
                }
            }
        }
    }

    bool Reaches(const core::Vector3& place) const {
        // On flat ground the nearest grid point is at most 0.36 metres away, so 0.6 leaves some
        // room for differences in height.
        return std::any_of(_places.begin(), _places.end(),
                           [&](const auto& entry) { return entry.second.distance(place) < 0.6f; });
    }

    std::vector<core::Vector3> Places() const {
        std::vector<core::Vector3> places;
        std::ranges::transform(_places, std::back_inserter(places), [](const auto& entry) { return entry.second; });
        return places;
    }

    /// Returns the positions where a player could walk over an edge and fall.
    std::vector<core::Vector3> OpenEdges() {
        std::vector<core::Vector3> edges;
        for (const auto& [key, place] : _places) {
            for (const core::Vector3& step : Steps) {
                // No ground within a step's height and no wall or rail in the way. A corner can be
                // listed more than once.
                if (!GroundAt(place + step) && world.HasRoom(place + step)) {
                    edges.push_back(place);
                }
            }
        }
        return edges;
    }

    MapWorld world;

private:
    static constexpr float MaxStepHeight = 0.36f; // per half metre: allows stairs and ramps, but no jumps
    inline static const core::Vector3 Steps[] = {{0.5f, 0, 0}, {-0.5f, 0, 0}, {0, 0, 0.5f}, {0, 0, -0.5f}};

    std::optional<core::Vector3> GroundAt(const core::Vector3& place) const {
        return world.Hit(place + core::Vector3(0, MaxStepHeight, 0), place - core::Vector3(0, MaxStepHeight, 0));
    }

    // Height is part of the key, so a bridge at 3 and the floor below it at 0 stay separate
    // places.
    static std::tuple<long, long, long> Key(const core::Vector3& place) {
        return {std::lround(place.x() * 2), std::lround(place.y() * 2), std::lround(place.z() * 2)};
    }

    std::map<std::tuple<long, long, long>, core::Vector3> _places;
};

} // namespace content

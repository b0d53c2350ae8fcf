/*
 * Loads the current map's navigation mesh once, on demand, and answers walk requests from it, or
 * with nothing while there is none.
 */
#include "bots/navigation/MapNavMesh.h"

#include "core/Errors.h"
#include "core/logging/Logger.h"

#include <utility>

namespace bots {

const NavMesh* MapNavMesh::Find() {
    const auto map = _map.GetContextConfigData();
    // Without a map, && stops before the exchange, so a later call can still load. A failed load
    // isn't repeated.
    if (map && !std::exchange(_isLoadAttempted, true)) {
        try {
            _mesh.emplace(_reader.GetRawData(map->Id, NavMesh::ConfigKindFolder));
        } catch (const core::KeyNotFoundError&) {
            core::Logger::LogError("Bots can't move on the map {0}: it has no navigation mesh.", map->Id);
        } catch (const core::FormatError& error) {
            core::Logger::LogError("Bots can't move on the map {0}: {1}", map->Id, error.what());
        }
    }
    return _mesh ? &*_mesh : nullptr;
}

std::optional<core::Vector3> MapNavMesh::Walk(const core::Vector3& from, const core::Vector3& to) {
    const NavMesh* mesh = Find();
    return mesh ? std::optional(mesh->Walk(from, to)) : std::nullopt;
}

} // namespace bots

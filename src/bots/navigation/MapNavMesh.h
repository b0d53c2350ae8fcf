#pragma once

#include "bots/navigation/NavMesh.h"
#include "core/config/IConfigReader.h"
#include "core/container/Implements.h"
#include "game/scenes/GameSceneConfigData.h"
#include "inventory/WalkableGround.h"

#include <optional>

namespace bots {

/// The navigation mesh of the match's map.
class MapNavMesh final : public core::Implements<inventory::IWalkableGround> {
public:
    MapNavMesh(const game::IGameSceneConfigDataContext& map, const core::IConfigReader& reader)
        : _map(map), _reader(reader) {}

    /// Loads the mesh on first use. Returns null if no map is loaded yet, or if its mesh is missing or damaged.
    const NavMesh* Find();
    std::optional<core::Vector3> Walk(const core::Vector3& from, const core::Vector3& to) override;

private:
    const game::IGameSceneConfigDataContext& _map;
    const core::IConfigReader& _reader;
    std::optional<NavMesh> _mesh;
    bool _isLoadAttempted = false;
};

} // namespace bots

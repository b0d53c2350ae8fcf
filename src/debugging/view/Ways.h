#pragma once

#include "bots/navigation/MapNavMesh.h"
#include "core/entities/EntitiesContext.h"
#include "platform/host/Host.h"
#include "platform/scene/Component.h"

namespace debugging {

/// With F3, shows where bots can walk, where they go, and what they are at.
class Ways final : public platform::Component {
public:
    Ways(platform::Host& host, core::EntitiesContext& entities, bots::MapNavMesh& map)
        : _host(host), _entities(entities), _map(map) {}

    void OnUpdate(float deltaSeconds) override;

private:
    void DrawMesh() const;
    void DrawPaths() const;
    void NameActions() const;

    platform::Host& _host;
    core::EntitiesContext& _entities;
    bots::MapNavMesh& _map;
    bool _isShown = false;
};

} // namespace debugging

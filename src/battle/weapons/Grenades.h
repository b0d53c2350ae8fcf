#pragma once

#include "battle/players/LocalPlayer.h"
#include "core/entities/EntitiesContext.h"
#include "core/mediation/Updatables.h"
#include "inventory/ItemTables.h"
#include "physics/binding/PhysViewPool.h"
#include "physics/queries/IPhysAPI.h"
#include "platform/effects/Ribbons.h"
#include "platform/host/Host.h"
#include "weapons/Grenades.h"
#include "weapons/WeaponsSettings.h"

namespace battle {

/// Registers the model of thrown grenades, with a trail.
class GrenadeTemplate final {
public:
    explicit GrenadeTemplate(physics::PhysViewPool& views);
};

/// While the local player is about to throw a grenade, draws its expected trajectory up to the point of impact.
class TrajectoryView final : public core::Implements<core::IUpdatable> {
public:
    TrajectoryView(platform::Host& host, const core::EntitiesContext& entities, const ILocalPlayerProvider& localPlayer,
                   const inventory::IConsumableItemsDatabase& items, const weapons::WeaponsSettings& settings,
                   const physics::IPhysAPI& physics);

    void Update(float deltaTime) override;

private:
    bool IsAboutToThrow() const;
    void Draw();

    const core::EntitiesContext& _entities;
    const ILocalPlayerProvider& _localPlayer;
    const inventory::IConsumableItemsDatabase& _items;
    const weapons::WeaponsSettings& _settings;
    const physics::IPhysAPI& _physics;
    const int _obstacles;
    const platform::Ribbon& _ribbon;
    platform::Handle<platform::Line> _line;
    float _seconds = 0; // since the throw, while the line fades out
};

} // namespace battle

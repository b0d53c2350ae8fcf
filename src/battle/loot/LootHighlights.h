#pragma once

#include "battle/input/Controls.h"
#include "battle/loot/LootClientSettings.h"
#include "battle/players/LocalPlayer.h"
#include "core/entities/EntitiesContext.h"
#include "core/mediation/Updatables.h"
#include "inventory/Loot.h"
#include "platform/effects/ParticleSystem.h"
#include "platform/effects/Ribbons.h"
#include "platform/host/Host.h"

namespace battle {

/// A light beam with sparks over a weapon on the ground. It grows when switched on, and shrinks when switched off.
class HighlightEffectView final : public platform::Component {
public:
    explicit HighlightEffectView(const platform::Color& color) : _color(color) {}

    void OnCreated() override;
    void OnUpdate(float deltaSeconds) override;
    void SetOn(bool isOn);
    bool IsOn() const { return _isOn; }

private:
    const platform::Color _color;
    platform::Line* _beam = nullptr;
    platform::ParticleSystem* _sparks = nullptr;
    bool _isOn = false;
    float _share = 0; // 0 when hidden, 1 at full height
};

/// Highlights weapons on the ground in the colour of their rarity when the local player is near, and shows a pick-up
/// prompt for a weapon that is very close. It measures distances instead of adding triggers to the match's physics
/// world, so that the match runs the same with or without a display.
class LootHighlights final
    : public core::Implements<inventory::IItemLootSpawnedListener, inventory::IItemLootDestroyingListener,
                              core::IUpdatable, core::IDisposable> {
public:
    LootHighlights(core::EntitiesContext& entities, const inventory::IItemLootHelper& loot, platform::Host& host,
                   const LootClientSettings& settings, const ILocalPlayerProvider& localPlayer, UiControls& controls);

    void OnItemLootSpawned(const inventory::ItemLootSpawnedSignal& signal) override;
    void OnItemLootDestroying(const inventory::ItemLootDestroyingSignal& signal) override;
    void Update(float deltaTime) override;
    void Dispose() override;

private:
    struct Effect {
        platform::Handle<HighlightEffectView> view;
        bool isUnderfoot = false;
    };

    core::EntitiesContext& _entities;
    const inventory::IItemLootHelper& _loot;
    const LootClientSettings& _settings;
    const ILocalPlayerProvider& _localPlayer;
    UiControls& _controls;
    platform::Handle<platform::SceneObject> _parent;
    core::Dictionary<core::EntityId, Effect> _effects; // by loot id
};

} // namespace battle

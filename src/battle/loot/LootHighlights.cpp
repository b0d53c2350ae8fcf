#include "battle/loot/LootHighlights.h"

#include "physics/PhysTransform.h"
#include "platform/drawing/Lens.h"

namespace battle {

using platform::Color;

void HighlightEffectView::OnCreated() {
    platform::Ribbon ribbon{.Width = {0.3f, 0.14f}, .Glow = 0.1f};
    ribbon.Tail = {_color.r, _color.g, _color.b, 0.95f};
    ribbon.Head = {_color.r, _color.g, _color.b, 0};
    _beam = &Object().Add<platform::Line>(ribbon);
    platform::Effect sparks = *platform::EffectBook::OfGame().Effects.Find("Glimmer");
    for (platform::ParticleKind& kind : sparks.Particles) {
        kind.Color = {_color.r, _color.g, _color.b, kind.Color[3]};
    }
    _sparks = &Object().Add<platform::ParticleSystem>(sparks);
}

void HighlightEffectView::SetOn(bool isOn) {
    if (std::exchange(_isOn, isOn) == isOn) {
        return;
    }
    if (isOn) {
        _sparks->Play();
    } else {
        _sparks->Stop();
    }
}

void HighlightEffectView::OnUpdate(float deltaSeconds) {
    constexpr float Seconds = 1; // to appear, and to disappear
    constexpr float Height = 1.7f;
    const float goal = _isOn ? 1.0f : 0.0f;
    if (_share == goal) {
        return;
    }
    _share = std::clamp(_share + (_isOn ? deltaSeconds : -deltaSeconds) / Seconds, 0.0f, 1.0f);
    const float rest = 1 - _share;
    const core::Vector3& foot = Object().Position();
    _beam->points.clear();
    if (_share > 0) {
        _beam->points.insert(_beam->points.end(), {foot, foot + btVector3(0, Height * (1 - rest * rest), 0)});
    }
}

LootHighlights::LootHighlights(core::EntitiesContext& entities, const inventory::IItemLootHelper& loot,
                               const shell::IRarityDatabase& rarities, physics::IPhysCreator& creator,
                               platform::Host& host, const LootClientSettings& settings,
                               const ILocalPlayerProvider& localPlayer, UiControls& controls,
                               core::IClientEntityIdGenerator& ids)
    : _entities(entities),
      _loot(loot),
      _rarities(rarities),
      _creator(creator),
      _settings(settings),
      _localPlayer(localPlayer),
      _controls(controls),
      _parent(host.Tree().Add("LootHighlights")),
      _ids(ids) {}

void LootHighlights::OnItemLootSpawned(const inventory::ItemLootSpawnedSignal& signal) {
    const inventory::WeaponItem* weapon = _loot.TryGetWeaponItem(signal.LootId);
    if (!weapon || !_parent) {
        return;
    }
    const core::EntityId id = _ids.GetEntityId();
    const auto zone = _creator.CreatePhysObject("HighlightEffect", id);
    if (zone.empty()) { // the match has ended
        return;
    }
    const core::Vector3& place = _entities.Get<physics::PhysTransform>(signal.LootId)->Position();
    zone.front()->SetPosition(place);
    _entities.Add(
        id, std::make_shared<players::Interactable>(players::Interactable{players::EInteractableType::PickUpArea}));
    const shell::RarityEntry* rarity = _rarities.TryGet(weapon->Rarity);
    platform::SceneObject& object = _parent->AddChild("HighlightEffect");
    object.SetPositionAndRotation(place, platform::LookAlong({0, 1, 0}));
    _effects.Add(id, {signal.LootId, object.Add<HighlightEffectView>(rarity ? rarity->Color : Color())});
}

void LootHighlights::OnItemLootDestroying(const inventory::ItemLootDestroyingSignal& signal) {
    for (const auto& [id, effect] : _effects) {
        if (effect.loot == signal.LootId) {
            if (effect.view) {
                effect.view->Object().Destroy();
            }
            const core::EntityId zone = id;
            _effects.Remove(zone);
            _creator.Destroy(zone);
            _entities.RemoveAll(zone);
            return;
        }
    }
}

void LootHighlights::Update(float) {
    const auto* self = _entities.TryGet<physics::PhysTransform>(_localPlayer.EntityId());
    if (!self) {
        return;
    }
    const float reach = _settings.DistanceToHighlightLootWeapons;
    for (const auto& [id, effect] : _effects) {
        if (effect.view) {
            effect.view->SetOn(effect.view->Object().Position().distance2(self->Position()) < reach * reach);
        }
    }
}

bool LootHighlights::OnInteractableTriggerEnter(core::EntityId playerId, core::EntityId interactableId,
                                                physics::APhysCollisionObject&) {
    const Effect* effect = _effects.Find(interactableId);
    if (effect && _localPlayer.IsLocal(playerId)) {
        _controls.OpenLootPopUp(effect->loot);
    }
    return true;
}

bool LootHighlights::OnInteractableTriggerExit(core::EntityId playerId, core::EntityId interactableId,
                                               physics::APhysCollisionObject&) {
    const Effect* effect = _effects.Find(interactableId);
    if (effect && _localPlayer.IsLocal(playerId)) {
        _controls.CloseLootPopUp(effect->loot);
    }
    return true;
}

void LootHighlights::Dispose() {
    if (_parent) {
        _parent->SetActive(false);
        _parent->Destroy();
    }
}

} // namespace battle

/*
 * Shows a beam and sparks over weapons on the ground and opens or closes their pick-up prompts. A
 * spawn signal creates a view and stores it by loot id, Update compares its position with the
 * player's, and a destroying signal removes it again. Update only switches views on or off; each
 * view then animates its beam by itself. Handles are tested before use, because the objects behind
 * them can disappear first.
 */
#include "battle/loot/LootHighlights.h"

#include "physics/PhysTransform.h"
#include "platform/drawing/Projection.h"

namespace battle {

using platform::Color;

namespace {

/// Whether the player is close enough to some loot to see its pick-up prompt. `offset` points from the loot to the
/// player's feet. A prompt that is already shown stays a little longer, so that players who sprint past can react.
bool IsUnderfoot(const core::Vector3& offset, bool isShown) {
    // Loot 2 m to the side gets no prompt on approach, but keeps one that is already open. Both
    // axes are tested separately, so the area is a square, not a circle.
    const float aside = isShown ? 2.6f : 1.65f; // metres
    constexpr float Above = 1;
    // The feet can be this far below the loot, so loot up to a metre above the player's head counts.
    constexpr float Below = 2.8f;
    return std::abs(offset.x()) < aside && std::abs(offset.z()) < aside && offset.y() < Above && offset.y() > -Below;
}

} // namespace

void HighlightEffectView::OnCreated() {
    platform::Ribbon ribbon{.Width = {0.3f, 0.14f}, .Glow = 0.1f};
    ribbon.Tail = {_color.r, _color.g, _color.b, 0.95f};
    ribbon.Head = {_color.r, _color.g, _color.b, 0};
    _beam = &Object().Add<platform::Line>(ribbon);
    // This is a copy, so the new colours don't reach the shared library's effect. Each particle
    // kind keeps its own alpha.
    platform::Effect sparks = platform::EffectLibrary::Shared().GetEffect("Glimmer");
    for (platform::ParticleKind& kind : sparks.Particles) {
        kind.Color = {_color.r, _color.g, _color.b, kind.Color[3]};
    }
    _sparks = &Object().Add<platform::ParticleSystem>(sparks);
}

void HighlightEffectView::SetOn(bool isOn) {
    // Update calls this every time, so without the early return the sparks would be told to play
    // or stop again each frame.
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
    constexpr float Seconds = 1; // time to grow or shrink
    constexpr float Height = 1.7f;
    const float goal = _isOn ? 1.0f : 0.0f;
    // An exact comparison works, because the clamp below ends on exactly 0 or 1.
    if (_share == goal) {
        return;
    }
    _share = std::clamp(_share + (_isOn ? deltaSeconds : -deltaSeconds) / Seconds, 0.0f, 1.0f);
    const float rest = 1 - _share;
    const core::Vector3& foot = Object().Position();
    _beam->points.clear();
    if (_share > 0) {
        // The beam grows fast and then slows down: halfway through, the rest is 0.5 and the height
        // is 1.7 * 0.75, about 1.28 m.
        _beam->points.insert(_beam->points.end(), {foot, foot + btVector3(0, Height * (1 - rest * rest), 0)});
    }
}

LootHighlights::LootHighlights(core::EntitiesContext& entities, const inventory::IItemLootHelper& loot,
                               platform::Host& host, const LootClientSettings& settings,
                               const ILocalPlayerProvider& localPlayer, UiControls& controls)
    : _entities(entities),
      _loot(loot),
      _settings(settings),
      _localPlayer(localPlayer),
      _controls(controls),
      _parent(host.Tree().Add("LootHighlights")) {}

void LootHighlights::OnItemLootSpawned(const inventory::ItemLootSpawnedSignal& signal) {
    const inventory::WeaponItem* weapon = _loot.TryGetWeaponItem(signal.LootId);
    if (!weapon || !_parent) {
        return;
    }
    const core::Vector3& position = _entities.Get<physics::PhysTransform>(signal.LootId)->Position();
    platform::SceneObject& object = _parent->AddChild("HighlightEffect");
    object.SetPositionAndRotation(position, platform::LookAlong({0, 1, 0}));
    // ColorOf doesn't handle a missing rarity, so the settings must have an entry for each one,
    // which their Fault method checks.
    _effects.Add(signal.LootId, {object.Add<HighlightEffectView>(ColorOf(_settings.HighlightEffects, weapon->Rarity))});
}

void LootHighlights::OnItemLootDestroying(const inventory::ItemLootDestroyingSignal& signal) {
    const std::optional<Effect> effect = _effects.Take(signal.LootId);
    if (!effect) {
        return;
    }
    // The entry is already gone, so Update could no longer close this prompt.
    if (effect->isUnderfoot) {
        _controls.CloseLootPopUp(signal.LootId);
    }
    if (effect->view) {
        effect->view->Object().Destroy();
    }
}

void LootHighlights::Update(float) {
    const auto* self = _entities.TryGet<physics::PhysTransform>(_localPlayer.EntityId());
    if (!self) {
        return;
    }
    const float reach = _settings.DistanceToHighlightLootWeapons;
    // The prompts are opened and closed after the loop, so that nothing these calls set off can
    // change `_effects` while it is being walked.
    std::vector<std::pair<core::EntityId, bool>> changed;
    for (auto&& [loot, effect] : _effects) {
        if (!effect.view) {
            continue;
        }
        const core::Vector3 offset = self->Position() - effect.view->Object().Position();
        // Squares are compared, which saves a root: 20 m becomes 400. Height counts towards this
        // distance too.
        effect.view->SetOn(offset.length2() < reach * reach);
        if (const bool isUnderfoot = IsUnderfoot(offset, effect.isUnderfoot);
            std::exchange(effect.isUnderfoot, isUnderfoot) != isUnderfoot) {
            changed.emplace_back(loot, isUnderfoot);
        }
    }
    for (const auto& [loot, isUnderfoot] : changed) {
        isUnderfoot ? _controls.OpenLootPopUp(loot) : _controls.CloseLootPopUp(loot);
    }
}

void LootHighlights::Dispose() {
    if (_parent) {
        _parent->Destroy();
    }
}

} // namespace battle

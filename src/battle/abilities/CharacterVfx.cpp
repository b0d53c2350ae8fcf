/*
 * Shows effects on players and undoes them again. Attaching stores an entry in the player's
 * CharacterVfxData under the effect's id; the entry counts attachments and remembers what has to
 * be undone, either a pooled object or the renderers whose materials were changed. Weapon signals
 * undo the changes on the old weapon and repeat them on the new one, while the body keeps its own.
 * CharacterVfxSwitch sits on top and turns state notifications into matching attach and detach
 * calls.
 */
#include "battle/abilities/CharacterVfx.h"

#include "inventory/Instances.h"
#include "weapons/Weapons.h"

namespace battle {

namespace {

// Overlay materials are stored as copies, so a coat is recognised by its look: colour, glow and
// texture must all be equal.
bool IsSimilar(const platform::Material& a, const platform::Material& b) {
    return a.color == b.color && a.glow == b.glow && a.texture == b.texture;
}

// Appends to `changed` without clearing it, so earlier changes must be reverted first, or a
// renderer could be listed twice. Empty renderer handles are skipped.
template <class T>
void Change(const std::vector<T>& renderers, const CharacterVfxSettings& settings,
            std::vector<ChangedRenderer>& changed) {
    for (const auto& renderer : renderers) {
        if (!renderer) {
            continue;
        }
        // Must come before the swap below, or the replacement would be recorded as the original.
        changed.push_back({*renderer, renderer->material});
        if (const auto* swap = std::get_if<VfxSwapMaterial>(&settings.Visual)) {
            renderer->material = swap->Material;
        } else if (const auto* add = std::get_if<VfxAddMaterial>(&settings.Visual)) {
            renderer->overlayMaterials.push_back(add->Material);
        }
    }
}

// Needs the same settings that Change was given, because the kind of visual decides how to undo
// it. Renderers that no longer exist are skipped. The list ends up empty, so a second call does
// nothing, for example when a weapon is sheathed before it is changed.
void Revert(std::vector<ChangedRenderer>& changed, const CharacterVfxSettings& settings) {
    for (const auto& [renderer, original] : changed) {
        if (!renderer) {
            continue;
        }
        if (std::holds_alternative<VfxSwapMaterial>(settings.Visual)) {
            renderer->material = original;
        } else if (const auto* add = std::get_if<VfxAddMaterial>(&settings.Visual)) {
            std::erase_if(renderer->overlayMaterials,
                          [&](const platform::Material& coat) { return IsSimilar(coat, add->Material); });
        }
    }
    changed.clear();
}

} // namespace

// The first attachment creates the entry with a counter of 1 and shows the effect; later ones just
// count. Two attachments give 2, the first detachment leaves 1 and the effect stays, the second
// reaches 0 and hides it. The entry keeps the settings of the first attachment, and it is counted
// even if Show finds no body.
void CharacterVfxService::AttachVfxEffect(core::EntityId playerId, const CharacterVfxSettings& settings) {
    if (!IsVisibleOn(playerId, settings.Mode)) {
        return;
    }
    if (!_entities.Has<CharacterVfxData>(playerId)) {
        _entities.Add(playerId, std::make_shared<CharacterVfxData>());
    }
    auto& effects = _entities.Get<CharacterVfxData>(playerId)->Dict;
    if (CharacterVfxAttachData* effect = effects.Find(settings.Id)) {
        ++effect->EffectCounter;
    } else {
        Show(playerId, effects.Add(settings.Id, {.VfxSettings = settings}));
    }
}

void CharacterVfxService::DetachVfxEffect(core::EntityId playerId, const CharacterVfxSettings& settings) {
    // Same test as in AttachVfxEffect. Without it, detaching an effect that was skipped there
    // would log a warning.
    if (!IsVisibleOn(playerId, settings.Mode)) {
        return;
    }
    auto* data = _entities.TryGet<CharacterVfxData>(playerId);
    CharacterVfxAttachData* effect = data ? data->Dict.Find(settings.Id) : nullptr;
    if (!effect) {
        core::Logger::LogWarning("Can't find vfx effect for playerId:{0}, vfxId:{1}", playerId, settings.Id);
    } else if (--effect->EffectCounter == 0) {
        // Hide has to run before the entry is removed, because `effect` points into the dictionary
        // and holds the originals to restore.
        Hide(*effect);
        data->Dict.Remove(settings.Id);
    }
}

// The comparison covers both remaining modes. For WithoutLocalPlayer the right side is false, so
// another player gives false == false and sees the effect, while the local player gives true ==
// false and doesn't.
bool CharacterVfxService::IsVisibleOn(core::EntityId playerId, CharacterVfxAttachMode mode) const {
    return mode == CharacterVfxAttachMode::AllPlayers ||
           _localPlayer.IsLocal(playerId) == (mode == CharacterVfxAttachMode::OnlyLocalPlayer);
}

// Without a body nothing is shown, but the entry stays. Pooled objects go on the body alone and
// return early; material effects continue to the weapon.
void CharacterVfxService::Show(core::EntityId playerId, CharacterVfxAttachData& effect) {
    const auto* view = _entities.TryGet<BodyView>(playerId);
    if (!view || !view->BodyObject) {
        return;
    }
    if (const auto* vfxTemplate = std::get_if<VfxTemplate>(&effect.VfxSettings.Visual)) {
        platform::SceneObject& object = _pool.Spawn(vfxTemplate->Name);
        view->AttachPointsView->Attach(object, vfxTemplate->AttachPoint, false);
        effect.VfxSceneObject = object;
        if (auto* behaviour = object.FindInChildren<ICharacterVfxBehaviour>()) {
            behaviour->Activate();
        }
        return;
    }
    Change(view->Renderers, effect.VfxSettings, effect.Body);
    ShowOnWeapon(playerId, effect);
}

// Adds to `effect.Weapon` on the assumption that it is empty. Does nothing for a player without a
// body view or weapon, or with bare fists.
void CharacterVfxService::ShowOnWeapon(core::EntityId playerId, CharacterVfxAttachData& effect) const {
    const auto* weapon = _entities.TryGet<weapons::Weapon>(playerId);
    const auto* view = _entities.TryGet<BodyView>(playerId);
    if (view && weapon && !IsFists(weapon->WeaponInstance.get())) {
        Change(WeaponRenderersOf(*view), effect.VfxSettings, effect.Weapon);
    }
}

// Works for each kind of visual: the renderer lists are empty for a pooled object, and the object
// handle is empty for a material effect.
void CharacterVfxService::Hide(CharacterVfxAttachData& effect) {
    Revert(effect.Body, effect.VfxSettings);
    Revert(effect.Weapon, effect.VfxSettings);
    if (!effect.VfxSceneObject) {
        return;
    }
    if (auto* behaviour = effect.VfxSceneObject->FindInChildren<ICharacterVfxBehaviour>()) {
        // The callback may run after the caller has removed the entry, so it captures the handle
        // by value instead of `effect`. The handle is tested again because the object may have
        // disappeared during the fade.
        behaviour->Deactivate([&pool = _pool, object = effect.VfxSceneObject] {
            if (object) {
                pool.Despawn(*object);
            }
        });
    } else {
        _pool.Despawn(*effect.VfxSceneObject);
    }
}

// Reverts first, while the list still names the old weapon's renderers. ShowOnWeapon then reads
// the player's current weapon and view, so both must already describe the new weapon when this
// signal arrives.
void CharacterVfxService::OnWeaponChanged(const weapons::WeaponChangedSignal& signal) {
    if (auto* data = _entities.TryGet<CharacterVfxData>(signal.PlayerId)) {
        for (auto& [id, effect] : data->Dict) {
            Revert(effect.Weapon, effect.VfxSettings);
            if (!std::holds_alternative<VfxTemplate>(effect.VfxSettings.Visual)) {
                ShowOnWeapon(signal.PlayerId, effect);
            }
        }
    }
}

// The body's changes and the counters stay, so the next OnWeaponChanged puts the effects on the
// new weapon.
void CharacterVfxService::OnWeaponSheathed(const weapons::WeaponSheathedSignal& signal) {
    if (auto* data = _entities.TryGet<CharacterVfxData>(signal.PlayerId)) {
        for (auto& [id, effect] : data->Dict) { // otherwise the weapon's next owner would inherit the effects
            Revert(effect.Weapon, effect.VfxSettings);
        }
    }
}

void CharacterVfxService::OnPlayerRemoved(const players::PlayerRemovedSignal& signal) {
    if (auto* data = _entities.TryGet<CharacterVfxData>(signal.Player.EntityId)) {
        // Otherwise, the next player with this pooled body would inherit the effects.
        for (auto& [id, effect] : data->Dict) {
            // Ignores the counter: the effect ends however often it was attached. This must
            // precede Clear, which drops the records needed for the undo. A later detachment finds
            // no entry and just logs a warning.
            Hide(effect);
        }
        data->Dict.Clear();
    }
}

// Nothing happens if being in the list already matches the request. This keeps each attachment
// paired with one detachment, however often a state is reported, and lets callers use the result
// to react to real changes alone.
bool CharacterVfxSwitch::Set(core::EntityId playerId, bool isOn) {
    const auto found = std::ranges::find(_players, playerId);
    if ((found != _players.end()) == isOn) {
        return false;
    }
    if (isOn) {
        _players.push_back(playerId);
        _service.AttachVfxEffect(playerId, _settings);
    } else {
        _players.erase(found);
        _service.DetachVfxEffect(playerId, _settings);
    }
    return true;
}

} // namespace battle

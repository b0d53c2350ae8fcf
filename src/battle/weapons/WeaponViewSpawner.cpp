/*
 * Puts weapon models and first-person arms on players, and takes them off again. Models come from
 * the pool, are fitted for the weapon and then linked to the attach points, animators and hand IK;
 * despawning undoes the links before it returns a model. BodyView holds the handles that tell what
 * is shown, and the other code here reads them to choose which view is visible. The arms must be
 * spawned before a weapon can appear in them, because SpawnWeapon fills only the arms that it
 * finds.
 */
#include "battle/weapons/WeaponViewSpawner.h"

#include "battle/players/animation/AnimatorViews.h"
#include "battle/sounds/HandsSoundPlayer.h"
#include "platform/drawing/Views.h"
#include "players/character/Character.h"

namespace battle {

using platform::KeepPose;
using platform::SceneObject;
using players::AnimatorViewsCollection;
using weapons::EArmsType;

// Reaches only the meshes that the object has now, so attachments must be fitted before this is
// called.
static void PlaceInView(const SceneObject& object) {
    for (const platform::MeshView* part : object.FindAllInChildren<platform::MeshView>()) {
        part->Object().SetLayer(HeldLayer);
    }
}

void WeaponViewSpawner::SpawnWeapon(core::EntityId playerId) {
    auto* view = _entities.TryGet<BodyView>(playerId);
    auto* animators = _entities.TryGet<AnimatorViewsCollection>(playerId);
    const auto* weapon = _entities.TryGet<weapons::Weapon>(playerId);
    // Fists are never spawned here. The checks also guarantee the weapon instance that the methods
    // below use without testing it.
    if (!view || !view->BodyObject || !animators || !weapon || !weapon->WeaponInstance ||
        IsFists(weapon->WeaponInstance.get())) {
        return;
    }
    PutIntoBody(*view, *animators, *weapon);
    if (view->HandsObject) {
        PutIntoArms(*view, *animators, *weapon);
    }
    const auto* arms = _entities.TryGet<weapons::ArmsContext>(playerId);
    // Comes after both models are in place, since it switches them on or off. A player without an
    // arms context is shown in third person.
    _visibility.UpdateVisibility(playerId, arms ? arms->Type : EArmsType::Tps);
    for (const auto& weaponView : {view->FpsWeapon, view->TpsWeapon}) {
        if (weaponView) {
            _hunt.SetupXRayForWeapon(playerId, weaponView->Get<PlayerWeaponView>());
        }
    }
}

SceneObject& WeaponViewSpawner::Spawn(const weapons::Weapon& weapon, EArmsType armsType) {
    const shell::WeaponInfo* info = _weapons.Get(weapon.WeaponId);
    // The info table's template has priority. Only weapons that it doesn't list fall back to the
    // registered shapes.
    SceneObject& model = _pool.Spawn(!info                        ? _templates.NameOf(weapon.WeaponId, armsType)
                                     : armsType == EArmsType::Fps ? info->FpsTemplateName
                                                                  : info->TpsTemplateName);
    _attachments.ApplyAttachments(model, weapon.WeaponInstance->Attachments);
    const std::string& flash = _effects.SelectWith(weapon.WeaponInstance->AmmoItem.Type).MuzzleFlashEffect;
    // If the library has no effect of this name, the model keeps the flash it already has, which
    // may be none.
    if (const platform::Effect* effect = platform::EffectLibrary::Shared().Effects.Find(flash)) {
        model.Get<PlayerWeaponView>().SetFlash(*effect);
    }
    return model;
}

void WeaponViewSpawner::PutIntoArms(BodyView& view, AnimatorViewsCollection& animators, const weapons::Weapon& weapon) {
    SceneObject& model = Spawn(weapon, EArmsType::Fps);
    const bool isBlade = IsMeleeOrFists(weapon.WeaponInstance.get());
    // Blades hang from the right hand, guns from the grip of the arms.
    model.SetParent(view.HandsObject->FindInChildren(isBlade ? "RightHand" : "Grip"), KeepPose::Local);
    // Keeping the local pose would carry over where a reused model was last placed, so it is reset
    // to sit exactly on its new parent.
    model.SetLocalPosition({});
    model.SetLocalRotation({});
    PlaceInView(model);
    view.FpsWeapon = model;
    animators.Weapon = std::make_shared<EmptyAnimatorView>(model);
    // The IK gets a copy, so it must be set again for each weapon and reset when the weapon goes.
    view.HandsObject->Get<FPSCharacterIK>().WeaponIKInfo = model.Get<PlayerWeaponView>().IKInfo();
    // Nothing happens if the animator is missing or of another kind.
    if (auto* hands = dynamic_cast<HandsAnimatorView*>(animators.Hands.get())) {
        hands->SetCurrentWeapon(model, weapon.AnimationDuration.Reloading);
    }
}

void WeaponViewSpawner::PutIntoBody(BodyView& view, AnimatorViewsCollection& animators, const weapons::Weapon& weapon) {
    SceneObject& model = Spawn(weapon, EArmsType::Tps);
    view.AttachPointsView->Attach(model, EAttachPointKeys::WeaponTps, true);
    view.TpsWeapon = model;
    view.TpsCharacterIK->AllowHandsIK = true;
    view.TpsCharacterIK->WeaponIKInfo = model.Get<PlayerWeaponView>().IKInfo();
    if (auto* body = dynamic_cast<BodyAnimatorView*>(animators.Body.get())) {
        body->SetCurrentWeapon(model, weapon.AnimationDuration.Reloading);
    }
}

// Clears each handle once its model is back in the pool, so a second call finds nothing to do and
// can't return a model twice.
void WeaponViewSpawner::DespawnWeapon(core::EntityId playerId) {
    auto* view = _entities.TryGet<BodyView>(playerId);
    auto* animators = _entities.TryGet<AnimatorViewsCollection>(playerId);
    if (!view || !animators) {
        return;
    }
    // The outlines go first, while the handles still lead to the views.
    for (const auto& weaponView : {view->FpsWeapon, view->TpsWeapon}) {
        if (weaponView) {
            _hunt.ClearXRayForWeapon(weaponView->Get<PlayerWeaponView>());
        }
    }
    if (view->FpsWeapon) {
        if (auto* hands = dynamic_cast<HandsAnimatorView*>(animators->Hands.get())) {
            // The animator must let go of the model before the pool can hand it to another player.
            hands->SetCurrentWeapon({}, 0);
        }
        animators->Weapon = nullptr;
        // The arms may be gone already if DespawnHands ran first.
        if (view->HandsObject) {
            view->HandsObject->Get<FPSCharacterIK>().WeaponIKInfo.reset();
        }
        _pool.Despawn(*view->FpsWeapon);
        view->FpsWeapon = {};
    }
    if (view->TpsWeapon) {
        if (auto* body = dynamic_cast<BodyAnimatorView*>(animators->Body.get())) {
            body->SetCurrentWeapon({}, 0);
        }
        if (view->TpsCharacterIK) {
            view->TpsCharacterIK->AllowHandsIK = false;
            // Without a weapon, the hands go back to the plain body animation.
            view->TpsCharacterIK->WeaponIKInfo.reset();
        }
        _pool.Despawn(*view->TpsWeapon);
        view->TpsWeapon = {};
    }
}

void WeaponHandsViewSpawner::SpawnHands(core::EntityId playerId) {
    auto* view = _entities.TryGet<BodyView>(playerId);
    auto* animators = _entities.TryGet<AnimatorViewsCollection>(playerId);
    const auto* profile = _entities.TryGet<players::Profile>(playerId);
    // Other players never get arms, so their weapons appear only on their bodies.
    if (!_localPlayer.IsLocal(playerId) || !view || !view->BodyObject || !animators || !profile) {
        return;
    }
    SceneObject& arms = _pool.Spawn(_templates.ArmsOf(profile->Skin));
    platform::SetTeamColor(arms, _styles.GetPlayerColor(playerId));
    view->AttachPointsView->Attach(arms, EAttachPointKeys::WeaponFps, true);
    PlaceInView(arms);
    // Arms from the pool keep their components, so these are added only the first time. The player
    // can differ with each use and is set every time.
    if (!arms.Find<FPSCharacterIK>()) {
        arms.Add<FPSCharacterIK>();
        arms.Add<HandsSoundPlayer>(_sounds, _soundSettings, _entities);
    }
    arms.Get<HandsSoundPlayer>().player = playerId;
    animators->Hands = std::make_shared<HandsAnimatorView>(arms);
    view->HandsObject = arms;
    for (platform::MeshView* part : arms.FindAllInChildren<platform::MeshView>()) {
        view->Renderers.push_back(part);
    }
    // The attach point sways, not the arms themselves, so this must follow Attach, which gives the
    // arms their parent.
    _sway.SetTransform(*arms.Parent());
}

void WeaponHandsViewSpawner::DespawnHands(core::EntityId playerId) {
    auto* view = _entities.TryGet<BodyView>(playerId);
    if (!view || !view->HandsObject) {
        return;
    }
    if (auto* animators = _entities.TryGet<AnimatorViewsCollection>(playerId)) {
        animators->Hands = nullptr;
    }
    _pool.Despawn(*view->HandsObject);
    view->HandsObject = {};
}

void PlayerViewsVisibilityHelper::UpdateVisibility(core::EntityId playerId, EArmsType armsType) {
    const auto* animators = _entities.TryGet<AnimatorViewsCollection>(playerId);
    const auto* view = _entities.TryGet<BodyView>(playerId);
    if (!animators || !view) {
        return;
    }
    // First-person parts and the third-person body are switched in opposite directions, so that
    // one set is shown at a time.
    const bool isOwn = armsType == EArmsType::Fps;
    for (players::IAnimatorView* own : {animators->Hands.get(), animators->Weapon.get(), animators->Item.get()}) {
        if (own) {
            own->SetEnabled(isOwn);
        }
    }
    if (animators->Body) {
        animators->Body->SetEnabled(!isOwn);
    }
    if (view->TpsWeapon) {
        view->TpsWeapon->SetActive(!isOwn);
    }
}

std::vector<platform::MeshView*> WeaponRenderersOf(const BodyView& view) {
    std::vector<platform::MeshView*> renderers;
    for (const auto& weapon : {view.FpsWeapon, view.TpsWeapon}) {
        if (const IWeaponView* shown = weapon ? weapon->Find<IWeaponView>() : nullptr) {
            renderers.insert(renderers.end(), shown->Renderers().begin(), shown->Renderers().end());
        }
    }
    return renderers;
}

IWeaponView* WeaponViewProvider::GetWeaponView(core::EntityId playerId) const {
    const BodyView* view = _views.TryGet(playerId);
    if (!view) {
        return nullptr;
    }
    // The first-person model counts only while it is switched on itself. Otherwise the effects
    // belong to the model on the body, as when the local player is seen in third person.
    const auto& weapon = view->FpsWeapon && view->FpsWeapon->IsSelfActive() ? view->FpsWeapon : view->TpsWeapon;
    return weapon ? weapon->Find<PlayerWeaponView>() : nullptr;
}

void WeaponsAndConsumablesChangedHandler::OnItemLootSpawned(const inventory::ItemLootSpawnedSignal& signal) {
    if (const auto* loot = _entities.TryGet<inventory::ItemLoot>(signal.LootId)) {
        HideDroppedWeapon(loot->PreviousOwner);
    }
}

void WeaponsAndConsumablesChangedHandler::HideDroppedWeapon(core::EntityId player) {
    const auto* character = _entities.TryGet<players::Character>(player);
    const auto* held = _entities.TryGet<weapons::Weapon>(player);
    // A living player who drops a weapon is left alone; the weapon-changed and sheathed signals
    // cover that case.
    if (!character || IsAlive(*character) || !held) {
        return;
    }
    for (const auto& [id, loot] : _entities.All<inventory::ItemLoot>()) {
        // The loot must be of the same kind as the weapon still held, so other items dropped at
        // death don't hide it. One match is enough, since a single despawn removes both models.
        if (loot.PreviousOwner == player && loot.ItemId == held->WeaponId) {
            return _spawner.DespawnWeapon(player);
        }
    }
}

} // namespace battle

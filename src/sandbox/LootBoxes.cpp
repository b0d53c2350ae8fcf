/*
 * Mirrors loot entities as boxes in the scene: a spawn signal builds a box and files it under the
 * loot's id, and the destroying signal takes both away again. The per-frame update reads that same
 * table to label the boxes near the camera.
 */
#include "sandbox/LootBoxes.h"

#include "battle/map/Map.h"
#include "inventory/ItemsConst.h"
#include "physics/PhysTransform.h"

namespace sandbox {

void LootBoxes::OnItemLootSpawned(const inventory::ItemLootSpawnedSignal& signal) {
    const inventory::ItemId& item = _entities.Get<inventory::ItemLoot>(signal.LootId)->ItemId;
    const bool isWeapon = _entities.Has<inventory::WeaponLoot>(signal.LootId);
    const core::Vector3 size = isWeapon ? core::Vector3(0.8f, 0.12f, 0.2f) : core::Vector3(0.25f, 0.25f, 0.25f);
    platform::SceneObject& box = _host.Tree().Add(item.ToText());
    box.SetPosition(_entities.Get<physics::PhysTransform>(signal.LootId)->Position());
    // The part is raised by half its height, 0.06 for a weapon 0.12 high, so that a centred mesh
    // rests on the loot's position instead of sinking halfway into it.
    battle::AddPart(box, {0, size.y() / 2, 0}, size, platform::Meshes::Box(), {{0.95f, 0.75f, 0.2f}});
    _loot.Add(signal.LootId, {box, inventory::ItemsConst::NameOf(item)});
}

void LootBoxes::OnItemLootDestroying(const inventory::ItemLootDestroyingSignal& signal) {
    // An id without an entry, or a box that is already gone, is passed over.
    if (const auto loot = _loot.Take(signal.LootId); loot && loot->box) {
        loot->box->Destroy();
    }
}

void LootBoxes::Update(float) {
    constexpr float ReadableMetres = 8;
    for (const auto& [id, loot] : _loot) {
        if (loot.box && loot.box->Position().distance(_viewpoint.camera->Position()) < ReadableMetres) {
            _host.Lines().AddLabel(loot.box->Position() + core::Vector3(0, 0.4f, 0), loot.name, {1, 1, 1, 0.9f});
        }
    }
}

void LootBoxes::Dispose() {
    for (auto& [id, loot] : _loot) {
        if (loot.box) {
            loot.box->Destroy();
        }
    }
    _loot.Clear();
}

} // namespace sandbox

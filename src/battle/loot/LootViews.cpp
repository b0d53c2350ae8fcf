/*
 * Gives loot its models and its pick-up sounds. LootTemplates builds a model of rounded boxes for
 * each entry of the item table and registers it under that entry's template name, which has to
 * happen before loot of that kind spawns. LootViews then takes objects of the matching name from
 * the pool and keeps their handles by loot id, so that the destroying signal can give them back.
 * PlayerItemPickHandler shares no state with either of them.
 */
#include "battle/loot/LootViews.h"

#include "core/math/QuaternionUtility.h"
#include "physics/PhysTransform.h"
#include "platform/drawing/RoundedBoxes.h"
#include "platform/drawing/Views.h"
#include "shell/resources/LootBoxColors.h"

namespace battle {

using platform::Color;
using platform::RoundedBox;
using platform::SceneObject;

namespace {

// The boxes that share one material. A model gets one mesh view per part, so another colour or
// glow needs another part.
struct Part {
    Color color;
    std::vector<RoundedBox> boxes;
    float glow = 0;
};

const RoundedBox Case{{0, 0.13f, 0}, {0.36f, 0.26f, 0.24f}, 0.3f, 2};

std::vector<Part> KeyOf(const Color& metal) {
    return {{metal,
             {{{0, 0.14f, 0}, {0.045f, 0.05f, 0.3f}, 0.5f},
              {{0, 0.14f, -0.19f}, {0.05f, 0.17f, 0.17f}, 0.9f, 3},
              {{0, 0.09f, 0.12f}, {0.04f, 0.09f, 0.035f}, 0.3f},
              {{0, 0.1f, 0.06f}, {0.04f, 0.07f, 0.03f}, 0.3f}},
             0.35f}};
}

// Compares whole item ids, apart from the ammunition prefix. An id that matches nothing still gets
// a model: a blue case with three rounds.
std::vector<Part> PartsOf(const std::string& item) {
    constexpr Color Wood{0.46f, 0.42f, 0.30f};
    constexpr Color White{0.93f, 0.94f, 0.93f};
    constexpr Color Red{0.90f, 0.16f, 0.16f};
    constexpr Color Brass{1.00f, 0.76f, 0.26f};
    constexpr Color Blue{0.30f, 0.60f, 0.95f};
    if (item == "Consumable.HealthDrop") {
        return {{White, {Case}},
                {Red,
                 {{{0, 0.13f, 0}, {0.07f, 0.19f, 0.26f}, 0.1f},
                  {{0, 0.13f, 0}, {0.19f, 0.07f, 0.26f}, 0.1f},
                  {{0, 0.13f, 0}, {0.07f, 0.28f, 0.16f}, 0.1f},
                  {{0, 0.13f, 0}, {0.16f, 0.28f, 0.07f}, 0.1f}},
                 0.4f}};
    }
    if (item == "Currency.BronzeKey") {
        return KeyOf(shell::LootBoxColorOf(meta::ELootBoxType::Bronze));
    }
    if (item == "Currency.SilverKey") {
        return KeyOf(shell::LootBoxColorOf(meta::ELootBoxType::Silver));
    }
    if (item == "Currency.GoldKey") {
        return KeyOf(shell::LootBoxColorOf(meta::ELootBoxType::Gold));
    }
    const bool isAmmunition = item.starts_with("Ammunition.");
    std::vector<Part> parts{{isAmmunition ? Wood : Blue, {Case}}};
    // The reference stays valid because nothing is added to `parts` after it.
    Part& rounds = parts.emplace_back(Part{Brass, {}, 0.3f});
    for (const float x : {-0.1f, 0.0f, 0.1f}) {
        rounds.boxes.push_back({{x, 0.29f, 0}, {0.06f, 0.13f, 0.06f}, 0.8f, 2, 0.7f});
    }
    return parts;
}

} // namespace

LootTemplates::LootTemplates(platform::Host& host, const shell::IItemInfoDatabase& items) {
    for (const shell::ItemInfo& item : items.GetItems()) {
        // The callback owns its copy of the parts, because it can run after this constructor has
        // returned. The boxes are chosen once per item, not once per object.
        host.Templates().Register(item.Template, [parts = PartsOf(item.ItemId.ToText())](SceneObject& object) {
            for (const Part& part : parts) {
                object.Add<platform::MeshView>(platform::Meshes::Of(part.boxes),
                                               platform::Material{part.color, platform::Pattern::Plain, part.glow});
            }
        });
    }
}

LootViews::LootViews(const core::EntitiesContext& entities, core::IPool& pool, core::SceneObjectParentStorage& parents,
                     const shell::IWeaponInfoDatabase& weapons, const shell::IItemInfoDatabase& items,
                     const shell::IWeaponAttachmentsViewApplicator& attachments)
    : _entities(entities),
      _pool(pool),
      _parents(parents),
      _weapons(weapons),
      _items(items),
      _attachments(attachments) {}

void LootViews::OnItemLootSpawned(const inventory::ItemLootSpawnedSignal& signal) {
    const inventory::ItemId& item = _entities.Get<inventory::ItemLoot>(signal.LootId)->ItemId;
    const auto* weaponLoot = _entities.TryGet<inventory::WeaponLoot>(signal.LootId);
    const shell::WeaponInfo* weapon = weaponLoot ? _weapons.Get(item) : nullptr;
    const shell::ItemInfo* other = weaponLoot ? nullptr : _items.Get(item);
    // The literal makes the whole expression a temporary string, and binding it to the reference
    // keeps it alive until the method ends.
    const std::string& name = weapon ? weapon->GroundTemplateName : other ? other->Template : "";
    // Loot without a table entry or a template name stays invisible. It also gets no entry in
    // `_models`, which OnItemLootDestroying allows for.
    if (name.empty()) {
        return;
    }
    SceneObject& model = _pool.Spawn(name);
    _parents.AttachObject(ItemLootsParentName, model);
    model.SetPosition(_entities.Get<physics::PhysTransform>(signal.LootId)->Position() +
                      // Lowers the model to the floor, because loot is placed slightly above it.
                      btVector3(0, weaponLoot ? -0.08f : -0.13f, 0));
    // Derives the angle from the id, so loot looks scattered but needs no random state: id 1 gives
    // 67 degrees, id 2 gives 134 and id 6 gives 402 - 360 = 42.
    const float turn = static_cast<float>(signal.LootId.Value * 67 % 360);
    model.SetRotation(core::QuaternionUtility::RotationYawPitchRollDeg({0, turn, weaponLoot ? 90.0f : 0.0f}));
    if (weaponLoot) {
        _attachments.ApplyAttachments(model, weaponLoot->Attachments);
    }
    _models.Set(signal.LootId, model);
}

void LootViews::OnItemLootDestroying(const inventory::ItemLootDestroyingSignal& signal) {
    // Take also removes the entry. The first check covers loot that was never shown, the second a
    // handle whose object is already gone.
    if (const auto model = _models.Take(signal.LootId); model && *model) {
        _pool.Despawn(**model);
    }
}

void PlayerItemPickHandler::OnItemLootPickUp(const inventory::ItemLootPickUpSignal& signal) {
    // Other item types leave the pointer null and are picked up silently.
    const char* const sound = signal.Type == inventory::EItemType::Weapon       ? "PickUpWeapon"
                              : signal.Type == inventory::EItemType::Consumable ? "PickUpConsumable"
                                                                                : nullptr;
    if (sound) {
        _sounds.Play({.Sound = game::SoundId(sound),
                      .Position = _positions.GetCenterPosition(signal.PlayerId),
                      .PlayerId = signal.PlayerId});
    }
}

} // namespace battle

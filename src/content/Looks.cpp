#include "content/Looks.h"

#include "content/Abilities.h"
#include "content/Arsenal.h"
#include "content/GameModes.h"
#include "content/Weapons.h"
#include "inventory/Attachments.h"
#include "inventory/ItemsConst.h"
#include "match/GameModeHelper.h"
#include "platform/ui/Style.h"

#include <set>

namespace content {

namespace {

using namespace inventory;

const char* IconOf(EWeaponType type) {
    using enum EWeaponType;
    switch (type) {
    case Rifle:
        return "rifle";
    case Pistol:
        return "pistol";
    case Shotgun:
        return "shotgun";
    case SniperRifle:
        return "sniper";
    case SubmachineGun:
        return "smg";
    case MachineGun:
        return "machine-gun";
    case RocketLauncher:
        return "rocket";
    default:
        return "knife";
    }
}

const char* IconOf(EAttachmentType type) {
    using enum EAttachmentType;
    switch (type) {
    case Skin:
        return "skin";
    case Ammunition:
        return "ammo";
    case Optic:
        return "scope";
    case Laser:
        return "target";
    case Blade:
        return "knife";
    case Talisman:
        return "star";
    default:
        return "upgrade";
    }
}

// Icons of the interface, and of items other than weapons, by their id.
// clang-format off
constexpr std::pair<const char*, const char*> NamedIcons[] = {
    {"LoadoutWindow.Question", "plus"}, {"LoadoutWindow.Locked", "lock"}, {"CombatLogSkull", "skull"},

    {"EmptySlotIcon", "plus"},

    {"Grenade", "grenade"}, // the ability, not the consumable

    {"Ammunition.Universal", "bullets"}, {"Armor.Common", "armour"},
    {"Armor.Rare", "armour"}, {"Armor.Epic", "armour"},
    {"Consumable.HealthDrop", "medkit"}, {"Consumable.Battery", "battery"}, {"Consumable.SimpleGrenade", "grenade"},
    {"Weapon.GrenadeExplosive", "grenade"}, {"Weapon.DischargeExplosive", "bolt"},
    {"Weapon.CavalierExplosive", "rocket"},
    {"Currency.Cores", "coins"},
    {"Currency.BronzeKey", "key"}, {"Currency.SilverKey", "key"}, {"Currency.GoldKey", "key"},
    {"Currency.BronzeLootBox", "chest"}, {"Currency.SilverLootBox", "chest"}, {"Currency.GoldLootBox", "chest"},

    {"Player", "player"}, {"OldMaleSurvivorSkin", "player"}, {"Ranger", "player"}, {"Pilot", "player"},
    {"Miner", "player"}, {"Scout", "player"}, {"Robot", "player"},

    {"Rank.Novice", "boot"}, {"Rank.Private", "helmet"}, {"Rank.Corporal", "up"}, {"Rank.Sergeant", "upgrade"},
    {"Rank.SLieutenant", "rank"}, {"Rank.FLieutenant", "medal"}, {"Rank.Colonel", "shield"},
    {"Rank.BrGeneral", "star"}, {"Rank.MrGeneral", "flag"}, {"Rank.LtGeneral", "trophy"}, {"Rank.General", "crown"},
};

// Icons of the minimap and of damage types.
constexpr std::pair<const char*, const char*> MatchIcons[] = {
    {"Minimap.BronzeKey", "key"}, {"Minimap.SilverKey", "key"}, {"Minimap.GoldKey", "key"},
    {"Minimap.HealthDrop", "medkit"}, {"Minimap.Ammo", "ammo"}, {"Minimap.Weapon", "rifle"},

    {"Ballistic", "bullets"}, {"Energy", "bolt"}, {"Contact", "fist"}, {"Explosive", "bomb"},
};
// clang-format on

const char* IconOf(const WeaponItem& weapon) {
    const char* own = WeaponOf(weapon.ParentId).icon;
    return own ? own : IconOf(weapon.Type);
}

} // namespace

shell::WeaponInfoProvider WeaponLooks() {
    shell::WeaponInfoProvider looks;
    const InventoryDatabase arsenal = Arsenal();
    for (const WeaponItem& weapon : arsenal.Weapons) {
        const std::string& name = weapon.ParentId.ToText();
        const std::string icon = GetDefaultId(weapon.ParentId, EAttachmentType::Skin).ToText();
        const bool isDropped = weapon.ParentId != ItemsConst::Fist;
        looks.WeaponInfos.push_back({.ItemId = weapon.ParentId,
                                     .FpsTemplateName = name + ".FPS",
                                     .TpsTemplateName = name + ".TPS",
                                     .GroundTemplateName = isDropped ? name + ".LOOT" : "",
                                     .Icons = {icon, icon}});
    }
    for (const ExplosiveItem& explosive : arsenal.Explosives) {
        const bool isDischarge = explosive.ParentId == ItemsConst::DischargeExplosive;
        looks.ExplosivesInfo.push_back({.ItemId = explosive.ParentId,
                                        .ShakeId = game::ShakeId("Explosion"),
                                        .ShakeRadius = 3 * explosive.Radius,
                                        .TemplateFx = isDischarge ? "Discharge" : "Explosion",
                                        .TemplateFxDecal = isDischarge ? "" : "Scorch mark"});
    }
    return looks;
}

shell::ItemInfoDatabaseAssets ItemLooks() {
    shell::ItemInfoDatabaseAssets looks;
    for (const Item& item : Arsenal().Items) {
        if (item.Type != EItemType::Weapon && item.Type != EItemType::Explosive) {
            looks.ItemsInfo.push_back({item.Id, item.Id.ToText()});
        }
    }
    return looks;
}

shell::IconsListAssets Icons() {
    shell::IconsListAssets icons;
    std::set<std::string> ids;
    const auto add = [&](const std::string& id, const char* icon) {
        if (ids.insert(id).second) {
            icons.Icons.push_back({id, icon});
        }
    };
    for (const auto& [id, icon] : NamedIcons) {
        add(id, icon);
    }
    for (const Ability& ability : Abilities()) {
        add(ability.id, ability.icon);
    }
    for (const Mode& mode : Modes()) {
        add("GameSubMode." + core::ToText(match::GameModeHelper::GetFirstSubMode(mode.mode)), mode.icon);
    }
    for (const auto& [id, icon] : MatchIcons) {
        add(id, icon);
    }
    const InventoryDatabase arsenal = Arsenal();
    for (const WeaponItem& weapon : arsenal.Weapons) {
        add(weapon.ParentId.ToText(), IconOf(weapon));
        add(GetDefaultId(weapon.ParentId, EAttachmentType::Skin).ToText(), IconOf(weapon));
    }
    for (const AttachmentItem& attachment : arsenal.Attachments) {
        if (!attachment.IsSkin() || !attachment.IsDefault) { // a default skin shows the weapon itself
            add(attachment.AttachmentId.ToText(), IconOf(attachment.Type));
            add(GetDefaultId(attachment.AttachesTo, attachment.Type).ToText(), IconOf(attachment.Type));
        }
    }
    for (const AmmunitionItem& ammunition : arsenal.Ammunitions) {
        add(ammunition.ParentId.ToText(), "bullets");
    }
    for (const ExplosiveItem& explosive : arsenal.Explosives) {
        add(explosive.ParentId.ToText(), "bomb");
    }
    return icons;
}

shell::InitialPoolDatabase InitialPool() {
    shell::InitialPoolDatabase pool;
    for (const shell::WeaponInfo& weapon : WeaponLooks().WeaponInfos) {
        if (weapon.ItemId == ItemsConst::Fist) { // bare hands have no model
            continue;
        }
        pool.Weapon.push_back({weapon.FpsTemplateName, 1});
        pool.Weapon.push_back({weapon.TpsTemplateName, 4});
        if (!weapon.GroundTemplateName.empty()) {
            pool.Loot.push_back({weapon.GroundTemplateName, 4});
        }
    }
    for (const shell::ItemInfo& item : ItemLooks().ItemsInfo) {
        // Dead players drop health, so the pool needs more of these objects.
        pool.Loot.push_back({item.Template, item.ItemId == ItemsConst::HealthDrop ? 10 : 1});
    }
    pool.Bullet = {{"Bullet.Light", 40}, {"Bullet.Heavy", 20}, {"Bullet.Pellet", 20}, {"Bullet.Rocket", 2}};
    pool.Other = {{"Grenade", 4}, {"VFX.HuntEyes", 4}, {"VFX.Shield", 2}};
    return pool;
}

shell::RarityDatabaseAssets Rarities() {
    using enum ERarity;
    namespace Style = platform::Style;
    return {{{None, Style::Track},
             {Common, Style::FaintTextColor},
             {Rare, Style::Armour},
             {Epic, Style::Energy},
             {Legendary, Style::Accent}}};
}

battle::LootClientSettings LootColors() {
    battle::LootClientSettings loot;
    for (const shell::RarityEntry& card : Rarities().List) {
        loot.HighlightEffects.push_back({card.Rarity, card.Color});
    }
    loot.PopUpColorByRarity = loot.HighlightEffects;
    return loot;
}

} // namespace content

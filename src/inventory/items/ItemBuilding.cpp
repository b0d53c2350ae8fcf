#include "inventory/items/ItemBuilding.h"

#include "core/collections/Collections.h"

#include <boost/algorithm/string/split.hpp>

namespace inventory {

namespace {

/// Reads flags from a list of names separated by commas.
template <class E>
E ParseFlags(const std::string& text) {
    E flags{};
    if (text.empty()) {
        return flags;
    }
    std::vector<std::string> names;
    for (const std::string& name : boost::split(names, text, [](char letter) { return letter == ','; })) {
        flags = flags | core::StringConverter::ConvertFromString<E>(name);
    }
    return flags;
}

} // namespace

void WeaponInstancesDatabase::Add(std::shared_ptr<WeaponInstance> weapon) {
    const ItemInstanceId id = weapon->TargetInstanceId;
    _weapons.Set(id, std::move(weapon));
}

std::shared_ptr<WeaponInstance> WeaponInstancesDatabase::TryGet(const ItemInstanceId& id) const {
    return core::GetValueOrDefault(_weapons, id);
}

void ExplosiveInstanceDatabase::Add(std::shared_ptr<ExplosiveInstance> explosive) {
    const ItemInstanceId id = explosive->TargetInstanceId;
    _latest.Set(id.TargetItemId, id);
    _explosives.Set(id, std::move(explosive));
}

void ExplosiveInstanceDatabase::Remove(const ItemInstanceId& id) {
    if (_explosives.Remove(id) && _latest.At(id.TargetItemId) == id) {
        _latest.Remove(id.TargetItemId);
    }
}

ItemInstanceId ItemsFactory::Create(const ItemId& itemId) {
    const ItemInstanceId id = _ids.Next(itemId);
    Create(id);
    return id;
}

void ItemsFactory::Create(const ItemInstanceId& id) {
    for (IItemBuilder& builder : _builders) {
        builder.Build(id);
    }
}

void ItemsFactory::Destroy(const ItemInstanceId& id) {
    for (IItemBuilder& builder : _builders) {
        builder.Destroy(id);
    }
}

void WeaponBuilder::Build(const ItemInstanceId& id) {
    const WeaponItem* row = _rows.TryGet(id.TargetItemId);
    if (!row) {
        return;
    }
    auto weapon = std::make_shared<WeaponInstance>(WeaponInstance{*row});
    weapon->ItemId = row->ParentId;
    weapon->TargetInstanceId = id;
    weapon->BaseDistance = row->Distance;
    weapon->QuickAttackPause = row->QuickAttackCooldown;
    weapon->MagazineMax = weapon->BaseMagazineMax = row->Magazine;
    weapon->AmmoItem = _ammunition.Get(row->Ammunition);
    weapon->ExplosiveItemId = ItemId(row->ExplosiveItem);
    weapon->Flags = ParseFlags<EWeaponFlags>(row->Flags);

    const auto& accuracy = row->Accuracy;
    weapon->Accuracy = {accuracy[0], accuracy[1], accuracy[2], accuracy[3], accuracy[4], accuracy[5], accuracy[6]};
    const auto& assist = row->AimingAssist;
    weapon->AimingAssist = {
        row->BulletMagnetism, assist[0], assist[1], assist[2], assist[3], assist[4], assist[5], assist[6]};
    weapon->ScreenHighlight = {row->ScreenHighlight[0], row->ScreenHighlight[1]};

    if (row->Type == EWeaponType::RocketLauncher) {
        weapon->IsSupportTargetCapturing = true;
        weapon->BulletLifeTime = _settings.RocketLauncherBulletLifeTime;
        weapon->PlayerSpeedMultiplier = _settings.RocketLauncherPlayerSpeedMultiplier;
    }
    _weapons.Add(std::move(weapon));
}

void ExplosiveBuilder::Build(const ItemInstanceId& id) {
    if (const ExplosiveItem* row = _rows.TryGet(id.TargetItemId)) {
        _explosives.Add(std::make_shared<ExplosiveInstance>(
            ExplosiveInstance{.TargetInstanceId = id,
                              .Radius = row->Radius,
                              .Damage = row->Damage,
                              .DamageType = row->DamageType,
                              .DamageFilter = ParseFlags<players::EDamageFilter>(row->DamageFilter),
                              .HitImpulse = row->HitImpulse}));
    }
}

void DefaultExplosivesFiller::InitializeContainer() {
    for (const ExplosiveItem& row : _rows.GetItems()) {
        _factory.Create(row.ParentId);
    }
}

} // namespace inventory

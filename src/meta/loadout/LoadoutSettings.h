/*
 * Holds the player's chosen loadout and the interface through which other code reads and replaces
 * it. Readers take the current data from Get or listen to OnChangeData, and writers pass a
 * complete loadout to Set. LoadoutSettingsStorage forwards all of this to a Stored object, which
 * it shares with the startup check that repairs the same data.
 */
#pragma once

#include "core/container/Implements.h"
#include "core/runtime/SafeEvent.h"
#include "inventory/Abilities.h"
#include "inventory/ItemIds.h"
#include "meta/Stored.h"

// The loadout that the player has chosen in the menu.

namespace meta {

/// The slots of a loadout.
enum class ELoadoutButtonType { PrimaryWpn, SecondaryWpn, Active, Kinetic, Passive1, Passive2, Consumables, Armor };
BOOST_DESCRIBE_ENUM(ELoadoutButtonType, PrimaryWpn, SecondaryWpn, Active, Kinetic, Passive1, Passive2, Consumables,
                    Armor)

/// The attachments chosen for one weapon, without its default ones.
struct WeaponAttachmentsData {
    inventory::ItemId ItemId;
    std::vector<inventory::AttachmentId> Attachments;

    std::string ToText() const;
};
BOOST_DESCRIBE_STRUCT(WeaponAttachmentsData, (), (ItemId, Attachments))

struct LoadoutSettingsData {
    static constexpr const char* StoreKey = "LoadoutSettings.Data";

    inventory::AbilityId ActiveAbility;
    inventory::AbilityId KineticAbility;
    inventory::AbilityId PassiveAbility1;
    inventory::AbilityId PassiveAbility2;
    inventory::ItemId PrimaryWeapon;
    inventory::ItemId SecondaryWeapon;
    inventory::ItemId Consumable;
    inventory::ItemId Armor;
    // Each entry names its own weapon, so the list can also hold attachments for weapons that
    // aren't equipped.
    std::vector<WeaponAttachmentsData> Attachments;
    bool DebugLoadoutOverride = false;
    int32_t AmmoCountOverride = 0;

    std::string ToText() const;
};
// A new field must be added to this list too, because code that walks the struct through
// Boost.Describe sees only the members named here.
BOOST_DESCRIBE_STRUCT(LoadoutSettingsData, (),
                      (ActiveAbility, KineticAbility, PassiveAbility1, PassiveAbility2, PrimaryWeapon, SecondaryWeapon,
                       Consumable, Armor, Attachments, DebugLoadoutOverride, AmmoCountOverride))

class ILoadoutSettingsProvider {
public:
    virtual ~ILoadoutSettingsProvider() = default;
    virtual const LoadoutSettingsData& Get() const = 0;
    /// Replaces and saves the loadout.
    virtual void Set(const LoadoutSettingsData& data) = 0;
    /// Equips the default weapons. They are only saved when the loadout next changes.
    virtual void SetDefaultWeapons() = 0;

    bool WeaponIsEquipped(const inventory::ItemId& id) const {
        return id == Get().PrimaryWeapon || id == Get().SecondaryWeapon;
    }

    // LoadoutSettingsStorage raises this in Set only. Changes made directly to the stored data,
    // such as the default weapons, go unannounced.
    core::SafeEvent<const LoadoutSettingsData&> OnChangeData;
};

class LoadoutSettingsStorage final : public core::Implements<ILoadoutSettingsProvider> {
public:
    // Keeps a reference, so `stored` must outlive this object.
    explicit LoadoutSettingsStorage(Stored<LoadoutSettingsData>& stored) : _stored(stored) {}

    const LoadoutSettingsData& Get() const override { return _stored.Get(); }
    void Set(const LoadoutSettingsData& data) override;
    void SetDefaultWeapons() override;

private:
    Stored<LoadoutSettingsData>& _stored;
};

} // namespace meta

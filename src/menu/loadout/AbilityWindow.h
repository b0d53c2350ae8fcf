#pragma once

#include "menu/arsenal/ItemThumbnails.h"
#include "menu/loadout/SelectionWindow.h"
#include "meta/loadout/LoadoutSettings.h"
#include "meta/weapons/Upgrades.h"
#include "shell/resources/Icons.h"

namespace menu {

/// The loadout slot for which the window is opened.
struct AbilitySlot {
    meta::ELoadoutButtonType type = meta::ELoadoutButtonType::Active;
    inventory::AbilityId ability; // selected initially; null for the equipped one
};

/// An ability and the level that unlocks it.
struct UnlockableAbility {
    inventory::AbilityId id;
    int32_t level = 0;
};
class AbilityList final {
public:
    AbilityList(const inventory::IAbilityItemsDatabase& abilities,
                const inventory::IPassiveAbilityItemsDatabase& passives, const meta::ILevelModelDatabase& levels)
        : _abilities(abilities), _passives(passives), _levels(levels) {}

    /// Returns the abilities that players can choose for a loadout slot, sorted by unlock level.
    std::vector<UnlockableAbility> Get(meta::ELoadoutButtonType slot) const;
    /// Returns an ability's values at an upgrade level, or null if it has no such level.
    const inventory::ABaseAbilityItem* GetRow(const inventory::AbilityId& ability, int32_t level) const;

private:
    const inventory::IAbilityItemsDatabase& _abilities;
    const inventory::IPassiveAbilityItemsDatabase& _passives;
    const meta::ILevelModelDatabase& _levels;
};

/// Returns the ability in a loadout slot. Throws if the slot doesn't hold abilities.
inventory::AbilityId& AbilityIn(meta::LoadoutSettingsData& loadout, meta::ELoadoutButtonType slot);

class AbilitySelectionWindowPresenter final
    : public core::Extends<ASelectionWindowPresenter, shell::IOpen<AbilitySlot>> {
public:
    AbilitySelectionWindowPresenter(shell::CanvasProvider& canvas, TopPanelNeonPresenter& top, ITools& tools,
                                    shell::IUiSoundController& sounds, IPlayerSkinBoxProvider& soldier,
                                    const AbilityList& abilities, meta::ILoadoutSettingsProvider& loadout,
                                    const meta::IPlayerLevelController& level,
                                    const meta::IAbilityUpgradesController& upgrades,
                                    const shell::IIconsDatabase& icons, ItemThumbnails& pictures);

    void Open(const AbilitySlot& slot) override;
    void Subscribe() override;

private:
    std::vector<Selectable> GetSelectables() const override;
    std::string GetChosen() const override;
    void ShowModel(const Selectable& choice) override;
    void Equip(const std::string& id) override;
    void OnSecondaryButton(const std::string& id) override;

    const AbilityList& _abilities;
    meta::ILoadoutSettingsProvider& _loadout;
    const meta::IPlayerLevelController& _level;
    const meta::IAbilityUpgradesController& _upgrades;
    const shell::IIconsDatabase& _icons;
    ItemThumbnails& _pictures;
    meta::ELoadoutButtonType _slot = meta::ELoadoutButtonType::Active;
};

} // namespace menu

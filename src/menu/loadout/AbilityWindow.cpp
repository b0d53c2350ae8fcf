#include "menu/loadout/AbilityWindow.h"

#include "core/Errors.h"
#include "inventory/ItemsConst.h"
#include "menu/arsenal/AbilityFigures.h"
#include "menu/loadout/AbilityUpgrades.h"
#include "platform/animation/Animator.h"
#include "platform/animation/Soldier.h"
#include "shell/language/TranslatorExtensions.h"
#include "shell/resources/IconsDatabaseExtensions.h"

namespace menu {

using inventory::AbilityId;
using meta::ELoadoutButtonType;
namespace Texts = shell::TranslatorExtensions;

std::vector<UnlockableAbility> AbilityList::Get(ELoadoutButtonType slot) const {
    std::vector<UnlockableAbility> list;
    const auto add = [&](const auto& rows, const auto& canBeChosen) {
        for (const AbilityId& id : rows.Keys()) {
            const auto row = std::ranges::find(rows.AllItems(), id, &inventory::ABaseAbilityItem::AbilityId);
            const std::optional<int32_t> level = meta::FindUnlockLevel(_levels, id);
            if (level && row->IsEnabled && canBeChosen(*row)) {
                list.push_back({id, *level});
            }
        }
    };
    if (slot == ELoadoutButtonType::Active) {
        add(_abilities,
            [](const inventory::AbilityItem& row) { return !inventory::ItemsConst::IsKinetic(row.AbilityId); });
    } else {
        add(_passives, [](const inventory::PassiveAbilityItem& row) { return !row.IsHidden; });
    }
    std::ranges::stable_sort(list, {}, &UnlockableAbility::level);
    return list;
}

const inventory::ABaseAbilityItem* AbilityList::GetRow(const AbilityId& ability, int32_t level) const {
    if (inventory::IsPassive(ability)) {
        return _passives.GetPassiveAbility(ability, level);
    }
    return _abilities.GetAbility(ability, level);
}

AbilityId& AbilityIn(meta::LoadoutSettingsData& loadout, ELoadoutButtonType slot) {
    switch (slot) {
    case ELoadoutButtonType::Active:
        return loadout.ActiveAbility;
    case ELoadoutButtonType::Kinetic:
        return loadout.KineticAbility;
    case ELoadoutButtonType::Passive1:
        return loadout.PassiveAbility1;
    case ELoadoutButtonType::Passive2:
        return loadout.PassiveAbility2;
    default:
        throw core::ArgumentOutOfRangeError(core::Format("The loadout slot {0} is not for abilities.", slot),
                                            "buttonType");
    }
}

AbilitySelectionWindowPresenter::AbilitySelectionWindowPresenter(
    shell::CanvasProvider& canvas, TopPanelNeonPresenter& top, ITools& tools, shell::IUiSoundController& sounds,
    IPlayerSkinBoxProvider& soldier, const AbilityList& abilities, meta::ILoadoutSettingsProvider& loadout,
    const meta::IPlayerLevelController& level, const meta::IAbilityUpgradesController& upgrades,
    const shell::IIconsDatabase& icons, ItemThumbnails& pictures)
    : Extends(canvas, top, tools, sounds, soldier, {.name = "ability", .title = "Windows/Ability"}, "ability"),
      _abilities(abilities),
      _loadout(loadout),
      _level(level),
      _upgrades(upgrades),
      _icons(icons),
      _pictures(pictures) {}

void AbilitySelectionWindowPresenter::Open(const AbilitySlot& slot) {
    _slot = slot.type;
    SelectNext(slot.ability.ToText());
}

void AbilitySelectionWindowPresenter::Subscribe() {
    Extends::Subscribe();
    top.view->title.Set(_slot == ELoadoutButtonType::Active ? "Windows/Ability" : "Windows/Ability.Passive");
    if (GetChosen().empty()) {
        // These hints lead to a match, so they wait until the player has equipped an ability.
        tools.Tour().HideUntilNextWindow(meta::EHangarTooltipGroup::EquipAbilityGoBattle);
    }
}

std::vector<Selectable> AbilitySelectionWindowPresenter::GetSelectables() const {
    meta::LoadoutSettingsData loadout = _loadout.Get();
    const AbilityId elsewhere = _slot == ELoadoutButtonType::Passive1   ? loadout.PassiveAbility2
                                : _slot == ELoadoutButtonType::Passive2 ? loadout.PassiveAbility1
                                                                        : AbilityId();
    std::vector<Selectable> choices;
    for (const UnlockableAbility& ability : _abilities.Get(_slot)) {
        if (ability.id == elsewhere) {
            continue;
        }
        const bool isThere = ability.level <= _level.Level();
        const bool isChosen = ability.id == AbilityIn(loadout, _slot);
        const int32_t level = _upgrades.GetUpgradeLevel(ability.id);
        Selectable& choice = choices.emplace_back();
        choice.id = ability.id.ToText();
        choice.content.picture = _pictures.GetAbility(ability.id);
        choice.content.ink = platform::Color{};
        choice.content.symbol = _icons.Get(choice.id).Sprite;
        choice.content.name = Texts::GetAbility(ability.id);
        choice.content.color = Style::Energy;
        choice.content.isDim = !isThere;
        choice.content.isMarked = isChosen;
        if (isThere) {
            choice.content.amount = Plain(core::Format("{0}/{1}", level, _upgrades.GetMaxUpgradeLevel(ability.id)));
        } else {
            choice.content.terms = FromLevel(ability.level);
        }
        choice.text = Texts::GetPassiveAbilityDescription(ability.id);
        choice.level = ability.level;
        choice.button = !isThere ? EButtonType::Locked : isChosen ? EButtonType::Equipped : EButtonType::Equip;
        choice.badge = NotificationElemId::From(ability.id);
        choice.more = isThere && _upgrades.CanUpgrade(ability.id) ? "Windows/Selection.Upgrade" : LocalisedText();
        if (const inventory::ABaseAbilityItem* row = _abilities.GetRow(ability.id, level)) {
            constexpr size_t Most = 4;
            std::vector<AbilityChange> effects = GetChanges(*row, nullptr);
            effects.resize(std::min(effects.size(), Most));
            for (const AbilityChange& effect : effects) {
                choice.facts.push_back({effect.name, Plain(effect.now)});
            }
        }
    }
    return choices;
}

std::string AbilitySelectionWindowPresenter::GetChosen() const {
    meta::LoadoutSettingsData loadout = _loadout.Get();
    return AbilityIn(loadout, _slot).ToText();
}

void AbilitySelectionWindowPresenter::ShowModel(const Selectable& choice) {
    soldier.Perform(choice.id, [&](platform::SceneObject& figure, const std::string& skin) {
        BuildAbilityFigure(figure, AbilityId(choice.id), skin);
    });
}

void AbilitySelectionWindowPresenter::Equip(const std::string& id) {
    tools.Tour().HideUntilNextWindow(meta::EHangarTooltipGroup::None);
    tools.Tour().SkipGroup(meta::EHangarTooltipGroup::EquipAbility);
    meta::LoadoutSettingsData loadout = _loadout.Get();
    AbilityIn(loadout, _slot) = AbilityId(id);
    _loadout.Set(loadout);
}

void AbilitySelectionWindowPresenter::OnSecondaryButton(const std::string& id) {
    tools.Windows().Window<AbilityUpgradesPopUpPresenter, AbilityId>().Open(AbilityId(id));
}

} // namespace menu

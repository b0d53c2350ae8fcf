#include "menu/loadout/AbilityUpgrades.h"

#include "menu/arsenal/ParameterTexts.h"
#include "shell/language/TranslatorExtensions.h"

namespace menu {

using namespace platform;
using inventory::ABaseAbilityItem;
using players::ECharacterParameter;
namespace Texts = shell::TranslatorExtensions;

namespace {

/// Whether to show an ability's parameter. Hidden parameters are conditions for an effect, control how fast the ability
/// charges, or make no difference in practice.
bool IsShown(ECharacterParameter parameter) {
    using enum ECharacterParameter;
    constexpr ECharacterParameter Hidden[] = {
        HandledDamagePerChargeMult, InflictedDamagePerChargeMult, Range, LowHealthLevel,
        RotationSpeedMult,     // changes a limit on turning speed that no player reaches
        EnergyResistanceMult}; // no weapon deals energy damage
    return std::ranges::count(Hidden, parameter) == 0;
}

/// Formats a value. The sharpshooter perk's damage bonus is shown as a percentage per metre.
std::string ValueText(const ABaseAbilityItem& row, ECharacterParameter parameter, float value) {
    return parameter == ECharacterParameter::DamageMult && row.AbilityId.ToText() == "Passive.Sharpshooter"
               ? "+ " + core::Percent(core::Localized(core::Format("{0:F2}", value))).ToText() + "/m"
               : AbilityValueText(parameter, value);
}

} // namespace

std::vector<AbilityChange> GetChanges(const ABaseAbilityItem& now, const ABaseAbilityItem* next) {
    constexpr float Same = 0.001f;
    std::vector<AbilityChange> changes;
    for (const ECharacterParameter parameter : now.Parameters) {
        const float value = now.GetParameter(parameter);
        const float after = next ? next->GetParameter(parameter) : value;
        if (!IsShown(parameter) || (next && std::abs(after - value) < Same)) {
            continue;
        }
        changes.push_back({Texts::GetAbilityParameter(now.AbilityId, parameter), ValueText(now, parameter, value),
                           next ? ValueText(now, parameter, after) : "",
                           (after > value) != (IsBurden(parameter) || IsShare(parameter, value))});
    }
    return changes;
}

void AbilityUpgradesPopUpView::ShowChanges(const std::vector<AbilityChange>& list) {
    constexpr float LineHeight = 34;
    constexpr float Column = 150;
    constexpr float ArrowSide = 14;
    while (_lines.size() < list.size()) {
        Rectangle& line = AddRectangle(changes, "Change", Placement::Middle({0, LineHeight}));
        _lines.push_back(
            {&AddText(line, Placement::Inside(0, 0, 2 * Column, 0), "", {.size = Style::Body, .shrinks = true}),
             &AddText(line, Placement::Right(Column, 0, Column), "", TextOf(Style::Body, Align::End)),
             &AddImage(line, Placement::At({1, 0.5f}, {ArrowSide, ArrowSide}, {ArrowSide + 8 - Column, 0}),
                       Sprite::Symbol("right"), Style::FaintTextColor),
             &AddText(line, Placement::Right(Column), "", TextOf(Style::Body, Align::End))});
    }
    for (size_t i = 0; i < _lines.size(); ++i) {
        const Line& line = _lines[i];
        line.name->Object().Parent()->SetActive(i < list.size());
        if (i < list.size()) {
            line.name->Set(list[i].name);
            line.now->Set(Plain(list[i].now));
            line.arrow->Object().SetActive(!list[i].next.empty());
            line.next->Set(Plain(list[i].next));
            line.next->color = list[i].isBetter ? Style::Good : Style::Bad;
        }
    }
}

void AbilityUpgradesPopUpPresenter::Subscribe() {
    Extends::Subscribe();
    view.close.OnClick.Subscribe(subscribed, [this] { tools.Windows().Back(); });
    OnPress(view.upgrade.button, "upgrade", [this] { Upgrade(); });
    Refresh();
}

void AbilityUpgradesPopUpPresenter::Refresh() {
    const int32_t level = _upgrades.GetUpgradeLevel(_ability);
    const std::optional<meta::UpgradePrice> price = _upgrades.GetUpgradePrice(_ability);
    view.picture.sprite = _pictures.GetAbility(_ability);
    view.title.Set(Texts::GetAbility(_ability));
    view.text.Set(Texts::GetPassiveAbilityDescription(_ability));
    view.level.Set(price ? LocalisedText("Windows/Selection.UpgradeTo", {{"level", level + 1}})
                         : LocalisedText("Windows/Weapon.TopLevel"));
    if (const ABaseAbilityItem* row = _abilities.GetRow(_ability, level)) {
        view.ShowChanges(GetChanges(*row, price ? _abilities.GetRow(_ability, level + 1) : nullptr));
    }
    view.upgrade.button.Object().SetActive(price.has_value());
    if (price) {
        view.upgrade.SetPrice(price->Amount, _inventory.GetAmount(price->Currency) >= price->Amount);
    }
}

void AbilityUpgradesPopUpPresenter::Upgrade() {
    if (!_upgrades.TryUpgrade(_ability)) {
        tools.Windows().Back();
        return _purchases.OpenCoresShop();
    }
    _sounds.Play(shell::EUiAudioClipKind::EquipUpgrade);
    if (!_upgrades.CanUpgrade(_ability)) {
        return tools.Windows().Back();
    }
    Refresh();
}

} // namespace menu

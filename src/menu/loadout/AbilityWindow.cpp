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

std::vector<UnlockableAbility> AbilityList::Get(ELoadoutButtonType place) const {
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
    if (place == ELoadoutButtonType::Active) {
        add(_abilities, [](const inventory::AbilityItem& row) { // nobody chooses how to move
            return row.AbilityId != inventory::ItemsConst::SprintAbility &&
                   row.AbilityId != inventory::ItemsConst::JetpackAbility;
        });
    } else {
        add(_passives, [](const inventory::PassiveAbilityItem& row) { return !row.IsHidden; });
    }
    std::ranges::stable_sort(list, {}, &UnlockableAbility::level);
    return list;
}

AbilityId& AbilityIn(meta::LoadoutSettingsData& loadout, ELoadoutButtonType place) {
    switch (place) {
    case ELoadoutButtonType::Active:
        return loadout.ActiveAbility;
    case ELoadoutButtonType::Kinetic:
        return loadout.KineticAbility;
    case ELoadoutButtonType::Passive1:
        return loadout.PassiveAbility1;
    case ELoadoutButtonType::Passive2:
        return loadout.PassiveAbility2;
    default:
        throw core::ArgumentOutOfRangeError(core::Format("{0} holds no ability.", place), "buttonType");
    }
}

AbilitySelectionWindowPresenter::AbilitySelectionWindowPresenter(
    shell::CanvasProvider& canvas, TopPanelNeonPresenter& top, ITools& tools, shell::IUiSoundController& sounds,
    const AbilityList& abilities, meta::ILoadoutSettingsProvider& loadout, const meta::IPlayerLevelController& level,
    const meta::IAbilityUpgradesController& upgrades, const shell::IIconsDatabase& icons, ItemPictures& pictures)
    : Extends(canvas, top, tools, sounds, {.name = "ability", .title = "Windows/Ability"}, "ability"),
      _abilities(abilities),
      _loadout(loadout),
      _level(level),
      _upgrades(upgrades),
      _icons(icons),
      _pictures(pictures) {
    view.symbol.Area().place = Placement::At({0, 1}, {76, 76}, {16, -16});
    view.strip.Object().SetActive(false);
}

void AbilitySelectionWindowPresenter::Open(const AbilityPlace& place) {
    _place = place.place;
    SelectNext(place.ability.ToText());
}

void AbilitySelectionWindowPresenter::Subscribe() {
    Extends::Subscribe();
    top.view->title.Set(_place == ELoadoutButtonType::Active ? "Windows/Ability" : "Windows/Ability.Passive");
    if (GetChosen().empty()) {
        tools.Tour().HoldBack(meta::EHangarTooltipGroup::EquipAbilityGoBattle); // before one has taken something
    }
}

std::vector<Selectable> AbilitySelectionWindowPresenter::GetSelectables() const {
    meta::LoadoutSettingsData loadout = _loadout.Get();
    const AbilityId elsewhere = _place == ELoadoutButtonType::Passive1   ? loadout.PassiveAbility2
                                : _place == ELoadoutButtonType::Passive2 ? loadout.PassiveAbility1
                                                                         : AbilityId();
    std::vector<Selectable> choices;
    for (const UnlockableAbility& ability : _abilities.Get(_place)) {
        if (ability.id == elsewhere) {
            continue;
        }
        const bool isThere = ability.level <= _level.Level();
        const bool isChosen = ability.id == AbilityIn(loadout, _place);
        const int32_t level = _upgrades.GetUpgradeLevel(ability.id);
        Selectable& choice = choices.emplace_back();
        choice.id = ability.id.ToText();
        choice.face.picture = _pictures.GetAbility(ability.id);
        choice.face.ink = platform::Color{};
        choice.face.symbol = _icons.Get(choice.id).Sprite;
        choice.face.name = Texts::GetAbility(ability.id);
        choice.face.color = Style::Energy;
        choice.face.isDim = !isThere;
        choice.face.isMarked = isChosen;
        if (isThere) {
            choice.face.amount = Plain(core::Format("{0}/{1}", level, _upgrades.GetMaxUpgradeLevel(ability.id)));
        } else {
            choice.face.terms = FromLevel(ability.level);
        }
        choice.words = Texts::GetPassiveAbilityDescription(ability.id);
        choice.level = ability.level;
        choice.button = !isThere ? EButtonType::Locked : isChosen ? EButtonType::Equipped : EButtonType::Equip;
        choice.news = NotificationElemId::From(ability.id);
        choice.more = isThere ? "Windows/Selection.Upgrade" : Words();
    }
    return choices;
}

std::string AbilitySelectionWindowPresenter::GetChosen() const {
    meta::LoadoutSettingsData loadout = _loadout.Get();
    return AbilityIn(loadout, _place).ToText();
}

namespace {

/// Lets a soldier use an ability again and again, as it is used in a match.
class AbilityUser final : public platform::Component {
public:
    AbilityUser(platform::Animator& soldier, const std::string& ability)
        : _soldier(soldier), _trigger("Ability" + ability) {}

    void OnUpdate(float deltaSeconds) override {
        constexpr float Pause = 2.2f;
        _seconds += deltaSeconds;
        if (_seconds > Pause) {
            _seconds = 0;
            _soldier.Trigger(_trigger);
        }
    }

private:
    platform::Animator& _soldier;
    const platform::MotionName _trigger;
    float _seconds = 1.4f; // the first time soon
};

} // namespace

/// What one uses is shown as it is used.
void AbilitySelectionWindowPresenter::ShowModel(const Selectable& choice) {
    constexpr platform::Color own{0.16f, 0.46f, 0.93f};
    const AbilityId ability(choice.id);
    view.symbol.sprite = shell::IconsDatabaseExtensions::GetAbilityIcon(_icons, ability);
    view.stage.Show(choice.id, [&](platform::SceneObject& soldier) {
        if (_place != ELoadoutButtonType::Active) {
            return BuildAbilityFigure(soldier, ability);
        }
        platform::BuildSoldier(soldier, own, platform::Detail::Close);
        platform::BuildWeapon(soldier.FindBelow("Grip")->AddChild("Weapon"), inventory::ItemsConst::Spearhead.ToText(),
                              platform::Detail::Close);
        auto& animator = soldier.Get<platform::Animator>();
        animator.Set("Weapon Type", 1);
        soldier.Add<AbilityUser>(animator, choice.id);
    });
}

void AbilitySelectionWindowPresenter::Take(const std::string& id) {
    tools.Tour().HoldBack(meta::EHangarTooltipGroup::None);
    tools.Tour().SkipGroup(meta::EHangarTooltipGroup::EquipAbility);
    meta::LoadoutSettingsData loadout = _loadout.Get();
    AbilityIn(loadout, _place) = AbilityId(id);
    _loadout.Set(loadout);
}

void AbilitySelectionWindowPresenter::DoMore(const std::string& id) {
    tools.Windows().Window<AbilityUpgradesPopUpPresenter, AbilityId>().Open(AbilityId(id));
}

} // namespace menu

/*
 * Shows a weapon on a stage with its name, level and stats and, for a picked attachment, the
 * changes it brings. The presenter gathers the model, attachments, stats and rarity and passes
 * them to the view. `Show`, `ShowUpgrade` and `Try` all go through `ShowModel`, which clears the
 * list of changes and allows turning again, before they set what differs. The model is kept while
 * the weapon stays the same, so trying parts only changes its attachments and moves the camera.
 */
#include "menu/arsenal/WeaponStand.h"

#include "core/text/EnumName.h"
#include "menu/arsenal/ParameterTexts.h"
#include "platform/animation/Soldier.h"
#include "shell/language/TranslatorExtensions.h"
#include "shell/resources/IconsDatabaseExtensions.h"

namespace menu {

using namespace platform;
using inventory::AttachmentId;
using inventory::AttachmentItem;
using inventory::ItemId;
namespace Texts = shell::TranslatorExtensions;

Stage& WeaponStandView::AddStage(Rectangle& panel) {
    constexpr float Edge = 44;
    Stage& stage = platform::AddStage(panel, StageOver(0));
    stage.FadeEdges(Edge);
    return stage;
}

Rectangle& WeaponStandView::AddInfo(Rectangle& panel) {
    return AddPanel(panel, Placement::Bottom(InfoHeight));
}

Stack& WeaponStandView::AddHalf(Rectangle& info, bool isRight) {
    Rectangle& stats = AddRectangle(info, "Stats", Placement::Bottom(HalfHeight, Margin, Margin - 4));
    // `Half` supplies the left or right position; the lines below tie the column to the bottom
    // edge with a fixed height.
    Placement placement = Half(isRight);
    placement.anchorMax.y = 0;
    placement.pivot.y = 0;
    placement.size.y = HalfHeight;
    return AddStack(stats, placement, Direction::Down, 4);
}

/// Adds the list of changes, on a background of its own because the weapon behind it may be bright.
Stack& WeaponStandView::AddChanges(Rectangle& panel) {
    constexpr float Width = 468; // narrow enough to keep the name of a stat close to its change
    Rectangle& background = AddRectangle(panel, "Changes", Placement::At({0, 0}, {Width, 0}, {0, InfoHeight + Apart}));
    background.Object().Add<Plate>(Style::Panel);
    return background.Object().Add<Stack>(Direction::Down, 0, ChangesMargin);
}

void WeaponStandView::Show(const meta::WeaponStatsData& stats) {
    constexpr int GoodPower = 900;
    constexpr int GoodHit = 200;
    constexpr int GoodRange = 150;
    constexpr int GoodMagazine = 100;
    level.Set(stats.LevelIsMax()
                  ? LocalisedText("Windows/Weapon.TopLevel")
                  : LocalisedText("Windows/Weapon.Level", {{"level", stats.Level}, {"most", stats.MaxLevel}}));
    star.tint = stats.LevelIsMax() ? Style::TextColor : Style::Accent;
    damage.Set(Texts::GetDamageType(stats.DamageType));
    power.Show(stats.Power.now, stats.Power.next, GoodPower);
    hit.Show(stats.Damage.now, stats.Damage.next, GoodHit);
    range.Show(stats.Range.now, stats.Range.next, GoodRange);
    stats.IsMelee ? accuracy.Show(Plain("-")) : accuracy.Show(stats.Accuracy.now, stats.Accuracy.next, 100);
    // A melee weapon gets a dash only if its magazine values are the defaults; otherwise they are
    // shown as usual.
    stats.IsMelee&& stats.Magazine == meta::Stat()
        ? magazine.Show(Plain("-"))
        : magazine.Show(stats.Magazine.now, stats.Magazine.next, GoodMagazine);
}

void WeaponStandView::ShowChanges(const std::vector<ParameterText>& changes) {
    constexpr float LineHeight = 28;
    // Three changes need 3 * 28 = 84 plus the margin twice. No changes give 0, which returns the
    // stage to the placement it had in `AddStage`.
    const float height = changes.empty() ? 0 : 2 * ChangesMargin + static_cast<float>(changes.size()) * LineHeight;
    _changes.Object().SetActive(!changes.empty());
    _changes.Object().Get<Rectangle>().placement.size.y = height;
    stage.Object().Get<Rectangle>().placement = StageOver(height);
    // Each line has two texts, the name at an even index and the change right after it. Lines are
    // created as needed and later only hidden.
    while (_lines.size() < 2 * changes.size()) {
        Rectangle& line = AddRectangle(_changes, "Change", Placement::Middle({0, LineHeight}));
        _lines.push_back(&AddText(line, Placement::Fill(), "", {.size = Style::Small}));
        _lines.push_back(&AddText(line, Placement::Fill(), "", TextOf(Style::Small, Align::End)));
    }
    for (size_t i = 0; i < _lines.size() / 2; ++i) {
        Text& name = *_lines[2 * i];
        // The parent is the line itself, so this switches both of its texts.
        name.Object().Parent()->SetActive(i < changes.size());
        if (i < changes.size()) {
            Text& change = *_lines[2 * i + 1];
            name.Set(changes[i].name);
            change.Set(Plain(changes[i].change));
            change.color = changes[i].isBetter ? Style::Good : Style::Bad;
        }
    }
}

void WeaponStandView::Celebrate() {
    // Takes the colour of the weapon shown last, which `ShowModel` derives from its rarity.
    _flash.settings = {.color = Style::Faded(name.color, 0.8f),
                       .endColor = Style::Faded(name.color, 0),
                       .colorTime = 0.3f,
                       .waitTime = 0.7f,
                       .fadeTime = 1};
    _flash.Run();
    _growth.RunWithBounce(stage.Object());
}

void WeaponStandPresenter::Show(const ItemId& weapon) {
    ShowModel(weapon, _fitted.GetAttachmentItems(weapon));
    ShowStats(_stats.GetStats(weapon));
}

void WeaponStandPresenter::ShowUpgrade(const ItemId& weapon) {
    Show(weapon);
    // Replaces the current stats that `Show` has just set.
    ShowStats(_stats.GetUpgradeStats(weapon));
}

void WeaponStandPresenter::Try(const ItemId& weapon, const Attachments& parts, const AttachmentItem& picked) {
    // Must be worked out before `ShowModel`, which overwrites `_shown`.
    const bool isNew = weapon != _shown;
    ShowModel(weapon, parts);
    ShowStats(_stats.GetComparisonStats(weapon, parts));
    std::vector<ParameterText> changes;
    for (const players::ECharacterParameter parameter : picked.Parameters) {
        changes.push_back(menu::TextOf(parameter, picked.GetParameterValue(parameter)));
    }
    // Has to follow `ShowModel`, which clears the list.
    view->ShowChanges(changes);
    // A skin on a newly shown weapon needs no camera move, because the stage has just shown the
    // whole weapon. In the other cases the camera turns to the part or, for a skin, to the view
    // set for skins.
    if (!isNew || !picked.IsSkin()) {
        LookAt(picked);
    }
    view->stage.canBeTurned = picked.IsSkin(); // in a close-up, turning the weapon would move the part out of view
}

void WeaponStandPresenter::ShowStats(const meta::WeaponStatsData& stats) {
    view->Show(stats);
    view->damageIcon.sprite = shell::IconsDatabaseExtensions::GetDamageTypeIcon(_icons, stats.DamageType);
}

void WeaponStandPresenter::ShowModel(const ItemId& weapon, const Attachments& parts) {
    constexpr float FromTheSide = 110; // degrees
    // Builds a model if there is none yet or the weapon has changed. Otherwise the present one is
    // reused, and if `canBeTurned` is false, which marks a close-up, the camera returns to the
    // whole weapon.
    if (weapon != _shown || !_model) {
        view->stage.startYaw = FromTheSide;
        _model = view->stage.Show(weapon.ToText(), [&](SceneObject& object) {
            BuildWeapon(object, weapon.ToText(), Detail::Close);
            _attachmentViews.ApplyAttachments(object, {});
        });
        _shown = weapon;
    } else if (!view->stage.canBeTurned) {
        view->stage.LookAt(nullptr, {.yaw = FromTheSide}, 0.3f);
    }
    // Runs for new and reused models alike; this is where the given parts are fitted.
    _attachmentViews.ApplyAttachments(*_model, IdsOf(parts));
    shell::ShowLaserLine(*_model);
    const inventory::WeaponItem* item = _weapons.TryGet(weapon);
    // A weapon missing from the table is treated as common.
    const shell::RarityEntry* rarity = _rarities.Get(item ? item->Rarity : inventory::ERarity::Common);
    view->name.Set(Texts::GetWeapon(weapon));
    view->name.color = Style::Lighter(rarity->Color, 0.35f);
    view->ShowChanges({});
    view->stage.canBeTurned = true;
}

void WeaponStandPresenter::LookAt(const AttachmentItem& part) {
    // Without a setting for the part's type, the camera stays as `ShowModel` left it.
    const AttachmentCameraSetting* setting = _camera.Find(part.Type);
    if (!setting) {
        return core::Logger::LogError("Can't animate a camera! Setting not found for: {0}. Weapon: {1}", part.Type,
                                      _shown);
    }
    // If the part has no visible model, the whole weapon is shown.
    const SceneObject* object = part.IsSkin() ? nullptr : FindWeaponPart(*_model, core::EnumName(part.Type));
    Stage::Look look = _camera.LookAt(part, *setting);
    // A width of 0 stands for the whole weapon, so the close-up width is dropped when there is no
    // part to look at.
    look.width = object ? look.width : 0;
    view->stage.LookAt(object, look, setting->Duration, setting->Ease);
}

} // namespace menu

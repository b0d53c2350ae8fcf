#include "menu/arsenal/WeaponStand.h"

#include "core/text/EnumName.h"
#include "menu/arsenal/ParameterTexts.h"
#include "platform/animation/Soldier.h"
#include "shell/language/TranslatorExtensions.h"

namespace menu {

using namespace platform;
using inventory::AttachmentId;
using inventory::AttachmentItem;
using inventory::ItemId;
namespace Texts = shell::TranslatorExtensions;

Stack& WeaponStandView::AddHalf(Rectangle& panel, bool isRight) {
    constexpr float Share = 0.47f;
    const float start = isRight ? 1 - Share : 0;
    return AddStack(panel, {{start, 0}, {start + Share, 0}, {0.5f, 0}, {}, {0, StatsHeight}}, Direction::Down, 4);
}

void WeaponStandView::Show(const meta::WeaponStatsData& stats) {
    constexpr int GoodPower = 900;
    constexpr int GoodRange = 150;
    constexpr int GoodMagazine = 100;
    level.Set(stats.LevelIsMax() ? Words("Windows/Weapon.TopLevel")
                                 : Words("Windows/Weapon.Level", {{"level", stats.Level}, {"most", stats.MaxLevel}}));
    star.shades = stats.LevelIsMax() ? Style::Ink : Style::Accent;
    damage.Set(Texts::GetDamageType(stats.DamageType));
    power.Show(stats.Power.now, stats.Power.next, GoodPower);
    range.Show(stats.Range.now, stats.Range.next, GoodRange);
    stats.IsMelee ? accuracy.Show(Plain("-")) : accuracy.Show(stats.Accuracy.now, stats.Accuracy.next, 100);
    stats.IsMelee&& stats.Magazine == meta::Stat()
        ? magazine.Show(Plain("-"))
        : magazine.Show(stats.Magazine.now, stats.Magazine.next, GoodMagazine);
}

void WeaponStandView::ShowChanges(const AttachmentItem* part) {
    constexpr float LineHeight = 26;
    const size_t count = part ? part->Parameters.size() : 0;
    while (_lines.size() < 2 * count) {
        Rectangle& line = AddRectangle(_changes, "Change", Placement::Middle({0, LineHeight}));
        _lines.push_back(&AddText(line, Placement::Fill(), "", {.size = Style::Small}));
        _lines.push_back(&AddText(line, Placement::Fill(), "", TextOf(Style::Small, Align::End)));
    }
    for (size_t i = 0; i < _lines.size() / 2; ++i) {
        Text& name = *_lines[2 * i];
        name.Object().Parent()->SetActive(i < count);
        if (i < count) {
            const ParameterText text = menu::TextOf(part->Parameters[i], part->ParameterValues.at(i));
            Text& change = *_lines[2 * i + 1];
            name.Set(text.name);
            change.Set(Plain(text.change));
            change.color = text.isBetter ? Style::Good : Style::Bad;
        }
    }
}

void WeaponStandPresenter::Show(const ItemId& weapon) {
    ShowModel(weapon, _fitted.GetAttachmentItems(weapon));
    view->Show(_stats.GetStats(weapon));
}

void WeaponStandPresenter::ShowUpgrade(const ItemId& weapon) {
    Show(weapon);
    view->Show(_stats.GetUpgradeStats(weapon));
}

void WeaponStandPresenter::Try(const ItemId& weapon, const Attachments& parts, const AttachmentItem& picked) {
    const bool isNew = weapon != _shown;
    ShowModel(weapon, parts);
    view->Show(_stats.GetComparisonStats(weapon, parts));
    view->ShowChanges(&picked);
    if (!isNew || !picked.IsSkin()) {
        LookAt(picked);
    }
    view->stage.canBeTurned = picked.IsSkin(); // else the part would leave the picture
}

void WeaponStandPresenter::ShowModel(const ItemId& weapon, const Attachments& parts) {
    constexpr float FromTheSide = 110; // degrees
    if (weapon != _shown || !_model) {
        view->stage.startYaw = FromTheSide;
        _model = view->stage.Show(weapon.ToText(), [&](SceneObject& object) {
            BuildWeapon(object, shell::LooksOfWeapon(weapon), Detail::Close);
            _looks.ApplyAttachments(object, {});
        });
        _shown = weapon;
    } else if (!view->stage.canBeTurned) {
        view->stage.LookAt(nullptr, {.yaw = FromTheSide}, 0.3f);
    }
    std::vector<AttachmentId> ids;
    for (const AttachmentItem* part : parts) {
        ids.push_back(part->AttachmentId);
    }
    _looks.ApplyAttachments(*_model, ids);
    const inventory::WeaponItem* item = _weapons.TryGet(weapon);
    const shell::RarityEntry* rarity = _rarities.Get(item ? item->Rarity : inventory::ERarity::Common);
    view->name.Set(Texts::GetWeapon(weapon));
    view->name.color = Style::Lighter(rarity->Color, 0.35f);
    view->ShowChanges(nullptr);
    view->stage.canBeTurned = true;
}

void WeaponStandPresenter::LookAt(const AttachmentItem& part) {
    const AttachmentCameraSetting* setting = _camera.Find(part.Type);
    if (!setting) {
        return core::Logger::LogError("Can't animate a camera! Setting not found for: {0}. Weapon: {1}", part.Type,
                                      _shown);
    }
    // A part that nothing is seen of leaves the whole weapon in sight.
    const SceneObject* object = part.IsSkin() ? nullptr : FindWeaponPart(*_model, core::EnumName(part.Type));
    Stage::Look look = _camera.LookAt(part, *setting);
    look.width = object ? look.width : 0;
    view->stage.LookAt(object, look, setting->Duration, setting->Ease);
}

} // namespace menu

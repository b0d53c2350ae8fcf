#pragma once

#include "menu/Widgets.h"
#include "menu/arsenal/ParameterTexts.h"
#include "menu/arsenal/PartCamera.h"
#include "meta/weapons/WeaponStats.h"
#include "platform/ui/Animators.h"
#include "platform/ui/widgets/PriceAndStats.h"
#include "shell/resources/Icons.h"
#include "shell/resources/Rarities.h"
#include "shell/resources/WeaponAppearance.h"
#include "shell/windows/WindowBases.h"

namespace menu {

/// A weapon that the player can turn, with its stats.
class WeaponStandView final : public shell::APanelView {
public:
    using APanelView::APanelView;

    /// Returns the placement of the left or right column.
    static Placement Half(bool isRight) {
        constexpr float Share = 0.47f;
        return isRight ? Placement::Part({1 - Share, 0}, {1, 1}) : Placement::Part({0, 0}, {Share, 1});
    }

    /// The glow behind a weapon that has just been bought.
    platform::Image& light =
        AddImage(panel, Placement::Inside(110, 40, 110, InfoHeight + Apart + 40), platform::Sprite::Soft(120, 110));
    /// The weapon itself, in front of the window's background.
    platform::Stage& stage = AddStage(panel);

private:
    /// Returns the placement of the stage above the stats and the list of changes, so that neither covers the weapon.
    /// `changes` is the height of the list.
    static Placement StageOver(float changes) {
        return Placement::Inside(0, 0, 0, InfoHeight + Apart + (changes > 0 ? changes + Apart : 0));
    }

    static constexpr float Apart = 8;
    static constexpr float Margin = 16; // inside the panel
    static constexpr float ChangesMargin = 10;
    static constexpr float RowHeight = 44;
    static constexpr float HalfHeight = 2 * RowHeight;
    static constexpr float InfoHeight = HalfHeight + RowHeight + 70 + 2 * Margin;

    static platform::Stage& AddStage(Rectangle& panel);
    static Rectangle& AddInfo(Rectangle& panel);
    static Stack& AddChanges(Rectangle& panel);
    static Stack& AddHalf(Rectangle& info, bool isRight);

    Rectangle& _info = AddInfo(panel);

public:
    Text& name = AddText(_info, Placement::Top(36, Margin, Margin - 4), "",
                         {.font = &platform::Font::Bold(), .size = Style::Heading, .shrinks = true});
    platform::Image& star =
        AddImage(_info, Placement::At({0, 1}, {20, 20}, {Margin, -52}), platform::Sprite::Symbol("star"));
    Text& level = AddText(_info, Placement::Top(26, Margin + 28, 49), "", {.size = Style::Small});
    platform::Image& damageIcon = AddImage(_info, Placement::At({1, 1}, {20, 20}, {-Margin, -52}),
                                           platform::Sprite{.isSymbol = true}, Style::FaintTextColor);
    Text& damage = AddText(_info, Placement::At({1, 1}, {200, 26}, {-Margin - 28, -49}), "",
                           TextOf(Style::Small, platform::Align::End), Style::FaintTextColor);

private:
    Stack& _whole =
        AddStack(_info, Placement::Bottom(RowHeight, Margin, Margin - 4 + HalfHeight), platform::Direction::Down, 0);
    Stack& _left = AddHalf(_info, false);
    Stack& _right = AddHalf(_info, true);

public:
    platform::StatRow power{_whole, "Windows/Weapon.Power"};
    platform::StatRow hit{_left, "Windows/Weapon.Hit"};
    platform::StatRow range{_left, "Windows/Weapon.Range"};
    platform::StatRow accuracy{_right, "Windows/Weapon.Accuracy"};
    platform::StatRow magazine{_right, "Windows/Weapon.Magazine"};

    void Show(const meta::WeaponStatsData& stats);
    /// Shows what the selected attachment changes, in a list above the stats.
    void ShowChanges(const std::vector<ParameterText>& changes);
    /// Makes the weapon pop up in front of a flash in its rarity colour.
    void Celebrate();

private:
    platform::ImageFlashAnimator& _flash = light.Object().Add<platform::ImageFlashAnimator>();
    platform::ScaleUpAnimator& _growth = stage.Object().Add<platform::ScaleUpAnimator>();
    Stack& _changes = AddChanges(panel);
    std::vector<Text*> _lines; // name and change alternate
};

/// The weapon preview shared by the arsenal's windows, attached to the topmost one. The model is rebuilt only when the
/// weapon changes.
class WeaponStandPresenter final : public core::Extends<shell::APanelPresenter<WeaponStandView>> {
public:
    using Attachments = std::vector<const inventory::AttachmentItem*>;

    WeaponStandPresenter(shell::CanvasProvider& canvas, const meta::IWeaponStatsProvider& stats,
                         const meta::ILoadoutWeaponAttachmentStorage& fitted,
                         const inventory::IWeaponItemsDatabase& weapons, const shell::IRarityDatabase& rarities,
                         const shell::IWeaponAttachmentsViewApplicator& attachmentViews,
                         const WeaponCameraBoxConfig& camera, const shell::IIconsDatabase& icons)
        : Extends(canvas),
          _stats(stats),
          _fitted(fitted),
          _weapons(weapons),
          _rarities(rarities),
          _attachmentViews(attachmentViews),
          _camera(camera),
          _icons(icons) {}

    /// Shows a weapon with the player's attachments.
    void Show(const inventory::ItemId& weapon);
    /// Shows a weapon and what its next upgrade would change.
    void ShowUpgrade(const inventory::ItemId& weapon);
    /// Previews a weapon with these attachments, and moves the camera to the attachment `picked`. If that is a skin,
    /// shows the whole weapon.
    void Try(const inventory::ItemId& weapon, const Attachments& parts, const inventory::AttachmentItem& picked);
    /// Celebrates the purchase of the displayed weapon.
    void Celebrate() { view->Celebrate(); }

private:
    void ShowStats(const meta::WeaponStatsData& stats);
    void ShowModel(const inventory::ItemId& weapon, const Attachments& parts);
    void LookAt(const inventory::AttachmentItem& part);

    const meta::IWeaponStatsProvider& _stats;
    const meta::ILoadoutWeaponAttachmentStorage& _fitted;
    const inventory::IWeaponItemsDatabase& _weapons;
    const shell::IRarityDatabase& _rarities;
    const shell::IWeaponAttachmentsViewApplicator& _attachmentViews;
    const WeaponCameraBoxConfig& _camera;
    const shell::IIconsDatabase& _icons;
    inventory::ItemId _shown;
    platform::Handle<platform::SceneObject> _model;
};

} // namespace menu

#pragma once

#include "core/config/IConfigReader.h"
#include "inventory/ItemTables.h"
#include "meta/loadout/LoadoutSettings.h"
#include "meta/weapons/PlayerWeapons.h"
#include "platform/animation/Animator.h"
#include "platform/host/Host.h"
#include "platform/ui/Dragging.h"
#include "shell/resources/WeaponAppearance.h"
#include "shell/settings/Settings.h"

#include <functional>

namespace menu {

/// The player's soldier behind the menu's windows, as other players see it in a match. The main camera shows it, so
/// windows only choose its appearance and distance, and leave room for it.
class IPlayerSkinBoxProvider {
public:
    virtual ~IPlayerSkinBoxProvider() = default;

    /// Shows the equipped outfit, weapon and vest. Rebuilds only what has changed.
    virtual void SetCurrentSkinAndWeapon() = 0;
    // Tries on an outfit until the next call to SetCurrentSkinAndWeapon.
    virtual void SetSkin(const std::string& skin) = 0;
    /// Shows a weapon with its attachments. Does nothing if the id is null.
    virtual void SetWeapon(const inventory::ItemId& weapon) = 0;
    /// Replaces the soldier with one that demonstrates an item or ability, until the next call to
    /// SetCurrentSkinAndWeapon. `what` identifies the demonstration. `build` creates the soldier with the given outfit,
    /// and isn't called if `what` is already shown.
    using Build = std::function<void(platform::SceneObject& soldier, const std::string& skin)>;
    virtual void Perform(const std::string& what, const Build& build) = 0;

    virtual void SetFarMode() = 0;
    /// Shows a close-up of the soldier, `aside` UI units to the right of the centre.
    virtual void SetCloseUpMode(float aside = 0) = 0;
    /// Shows the soldier above a panel, `aside` UI units to the right of the centre.
    virtual void SetShowMode(float aside) = 0;

    /// Returns the drag target that turns the soldier.
    virtual platform::IDragTarget& DragTarget() = 0;
};

/// The player's soldier and two guards in a harbour yard (data/Configs/Scenery/Showroom.json).
class Showroom final : public core::Implements<IPlayerSkinBoxProvider, core::IDisposable> {
public:
    Showroom(platform::Host& host, const core::IConfigReader& reader, const shell::ILocalPlayerProfileStorage& profile,
             const meta::ILoadoutSettingsProvider& loadout, const meta::ILoadoutWeaponAttachmentStorage& parts,
             const inventory::IWeaponItemsDatabase& weapons,
             const shell::IWeaponAttachmentsViewApplicator& attachmentViews);

    void SetCurrentSkinAndWeapon() override;
    void SetSkin(const std::string& skin) override;
    void SetWeapon(const inventory::ItemId& weapon) override;
    void Perform(const std::string& what, const Build& build) override;
    void SetFarMode() override;
    void SetCloseUpMode(float aside) override;
    void SetShowMode(float aside) override;
    platform::IDragTarget& DragTarget() override { return *_turner; }
    void Dispose() override;

private:
    class Framing;

    void SetFigure(const std::string& skin);
    /// Puts on a vest, or removes it if the id is null.
    void SetVest(const inventory::ItemId& vest);

    platform::Host& _host;
    const shell::ILocalPlayerProfileStorage& _profile;
    const meta::ILoadoutSettingsProvider& _loadout;
    const meta::ILoadoutWeaponAttachmentStorage& _parts;
    const inventory::IWeaponItemsDatabase& _weapons;
    const shell::IWeaponAttachmentsViewApplicator& _attachmentViews;

    platform::Handle<platform::SceneObject> _room;
    platform::DragTargetBehaviour* _turner = nullptr; // owned by `_room`
    Framing* _framing = nullptr;
    platform::Handle<platform::Animator> _soldier;
    platform::Handle<platform::SceneObject> _weapon;
    platform::Handle<platform::SceneObject> _vest;
    std::string _skin;
    inventory::ItemId _weaponId;
    inventory::ItemId _vestId;
    std::vector<inventory::AttachmentId> _fitted;
};

} // namespace menu

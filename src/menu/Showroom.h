#pragma once

#include "core/config/IConfigReader.h"
#include "inventory/ItemTables.h"
#include "meta/loadout/LoadoutSettings.h"
#include "meta/weapons/PlayerWeapons.h"
#include "platform/animation/Animator.h"
#include "platform/host/Host.h"
#include "platform/ui/Dragging.h"
#include "shell/resources/WeaponLooks.h"
#include "shell/settings/Settings.h"

#include <functional>

namespace menu {

/// One's own soldier behind the menu's windows, as others see it in a match. The main camera shows it, so a window only
/// says what and how near, and leaves room.
class IPlayerSkinBoxProvider {
public:
    virtual ~IPlayerSkinBoxProvider() = default;

    /// Shows what one will wear and play with. Builds only what has changed since.
    virtual void SetCurrentSkinAndWeapon() = 0;
    // Tries something on, until the next call of SetCurrentSkinAndWeapon
    virtual void SetSkin(const std::string& skin) = 0;
    /// Shows a weapon with what is fitted to it. Without an id the hands stay as they are.
    virtual void SetWeapon(const inventory::ItemId& weapon) = 0;
    /// Lets him wear or use something, until the next call of SetCurrentSkinAndWeapon. `build` makes a soldier with the
    /// skin that it is told, and is called only for what isn't shown already.
    using Build = std::function<void(platform::SceneObject& soldier, const std::string& skin)>;
    virtual void Perform(const std::string& what, const Build& build) = 0;

    virtual void SetFarMode() = 0;
    /// Shows the soldier from near by, so many units of the canvas to the right of its middle.
    virtual void SetCloseUpMode(float aside = 0) = 0;
    /// Shows the soldier above a panel, as far to the side.
    virtual void SetShowMode(float aside) = 0;

    /// Turns the soldier.
    virtual platform::IDragTarget& DragTarget() = 0;
};

/// The soldier with two more on guard, in a yard of the harbour (data/Configs/Scenery/Showroom.json).
class Showroom final : public core::Implements<IPlayerSkinBoxProvider, core::IDisposable> {
public:
    Showroom(platform::Host& host, const core::IConfigReader& reader, const shell::ILocalPlayerProfileStorage& profile,
             const meta::ILoadoutSettingsProvider& loadout, const meta::ILoadoutWeaponAttachmentStorage& parts,
             const inventory::IWeaponItemsDatabase& weapons, const shell::IWeaponAttachmentsViewApplicator& looks);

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
    /// Puts on a vest; none for the null id.
    void SetVest(const inventory::ItemId& vest);

    platform::Host& _host;
    const shell::ILocalPlayerProfileStorage& _profile;
    const meta::ILoadoutSettingsProvider& _loadout;
    const meta::ILoadoutWeaponAttachmentStorage& _parts;
    const inventory::IWeaponItemsDatabase& _weapons;
    const shell::IWeaponAttachmentsViewApplicator& _looks;

    platform::Handle<platform::SceneObject> _room;
    platform::DragTargetBehaviour* _turner = nullptr; // in the room, as all that follows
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

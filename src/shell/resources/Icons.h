#pragma once

#include "core/collections/Dictionary.h"
#include "core/container/Implements.h"
#include "inventory/ItemTables.h"
#include "meta/weapons/PlayerWeapons.h"
#include "platform/drawing/flat/Sprite.h"

// The pictures of everything that the interface names by an id.

namespace shell {

/// The record "Icons": which drawing of `data/Interface/icons.txt` an id has.
struct IconsListAssets {
    static constexpr const char* ConfigName = "Icons";

    struct Row {
        std::string Id;
        std::string Sprite;
        BOOST_DESCRIBE_CLASS(Row, (), (Id, Sprite), (), ())
    };

    std::vector<Row> Icons;
};
BOOST_DESCRIBE_STRUCT(IconsListAssets, (), (Icons))

struct Icon {
    std::string Id;
    platform::Sprite Sprite;
};

/// Ids in any case.
class IIconsDatabase {
public:
    virtual ~IIconsDatabase() = default;
    /// An icon that shows nothing when there is none, which is logged.
    virtual const Icon& Get(const std::string& id) const = 0;
    virtual bool Has(const std::string& id) const = 0;
    virtual const platform::Sprite& DefaultSprite() const = 0;
};

class IconsDatabase final : public core::Implements<IIconsDatabase> {
public:
    explicit IconsDatabase(const IconsListAssets& assets);

    const Icon& Get(const std::string& id) const override;
    bool Has(const std::string& id) const override;
    const platform::Sprite& DefaultSprite() const override { return _defaultIcon.Sprite; }

private:
    core::Dictionary<std::string, Icon> _icons; // by their ids in upper case
    Icon _defaultIcon{"NoId", platform::Sprite{.isSymbol = true}};
};

class IIconProvider {
public:
    virtual ~IIconProvider() = default;
    /// The weapon in the skin that the player gave it.
    virtual const Icon& GetSkinnedWeaponIcon(const inventory::ItemId& weaponId) const = 0;
    virtual const Icon& GetAttachmentIcon(const inventory::AttachmentId& attachmentId) const = 0;
    virtual const Icon& Get(const std::string& id) const = 0;
    /// For the buttons of a match.
    virtual const Icon& GetConsumableHUDIcon(const std::string& id) const = 0;
};

class IconProvider final : public core::Implements<IIconProvider> {
public:
    IconProvider(const IIconsDatabase& icons, const meta::ILoadoutWeaponAttachmentStorage& attachments,
                 const inventory::IAttachmentItemDatabase& attachmentTable)
        : _icons(icons), _attachments(attachments), _attachmentTable(attachmentTable) {}

    const Icon& GetSkinnedWeaponIcon(const inventory::ItemId& weaponId) const override;
    const Icon& GetAttachmentIcon(const inventory::AttachmentId& attachmentId) const override;
    const Icon& Get(const std::string& id) const override { return _icons.Get(id); }
    const Icon& GetConsumableHUDIcon(const std::string& id) const override { return _icons.Get(id + ".HUD"); }

private:
    const IIconsDatabase& _icons;
    const meta::ILoadoutWeaponAttachmentStorage& _attachments;
    const inventory::IAttachmentItemDatabase& _attachmentTable;
};

} // namespace shell

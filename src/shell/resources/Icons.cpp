#include "shell/resources/Icons.h"

#include "core/logging/Logger.h"
#include "inventory/Attachments.h"

#include <boost/algorithm/string/case_conv.hpp>

namespace shell {

static std::string ToUpper(const std::string& id) {
    return boost::to_upper_copy(id, std::locale::classic());
}

IconsDatabase::IconsDatabase(const IconsListAssets& assets) {
    for (const IconsListAssets::Row& row : assets.Icons) {
        _icons.Add(ToUpper(row.Id), {row.Id, platform::Sprite::Symbol(row.Sprite)});
    }
}

const Icon& IconsDatabase::Get(const std::string& id) const {
    const std::string key = ToUpper(id);
    if (const Icon* icon = _icons.Find(key)) {
        return *icon;
    }
    core::Logger::LogError("Icon was not found in Icons Database! Key: {0}. Original key: {1}", key, id);
    return _defaultIcon;
}

bool IconsDatabase::Has(const std::string& id) const {
    return _icons.Has(ToUpper(id));
}

const Icon& IconProvider::GetSkinnedWeaponIcon(const inventory::ItemId& weaponId) const {
    const inventory::EAttachmentType skin = inventory::EAttachmentType::Skin;
    const inventory::AttachmentItem* selected = _attachments.GetSelectedAttachment(weaponId, skin);
    const inventory::AttachmentId id = selected ? selected->AttachmentId : inventory::GetDefaultId(weaponId, skin);
    return _icons.Get(id.ToText());
}

const Icon& IconProvider::GetAttachmentIcon(const inventory::AttachmentId& attachmentId) const {
    const inventory::AttachmentItem* item = _attachmentTable.TryGet(attachmentId);
    return _icons.Get(item ? item->AttachmentId.ToText() : "LoadoutWindow.Question");
}

} // namespace shell

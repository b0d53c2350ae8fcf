#include "inventory/items/ItemDatabases.h"

#include "core/collections/Collections.h"
#include "inventory/Attachments.h"

#include <cctype>
#include <optional>

namespace inventory {

static std::string& ModelIdInUse() {
    static std::string id;
    return id;
}

const std::string& InventoryDatabase::PlayedModelId() {
    return ModelIdInUse();
}

void InventoryDatabase::SetModelId(const std::string& id) {
    const bool isName = std::ranges::all_of(
        id, [](unsigned char letter) { return std::isalnum(letter) || letter == '_' || letter == '-'; });
    if (!isName) {
        throw core::ArgumentError("The name of an item variant can only contain letters, digits, \"_\" and \"-\".",
                                  "id");
    }
    ModelIdInUse() = id;
}

std::string InventoryDatabase::Name() {
    return PlayedModelId().empty() ? DefaultName : core::Format("{0}_{1}", RawName, PlayedModelId());
}

ItemsDatabase::ItemsDatabase(const InventoryDatabase& data) : Extends(core::TypeName<ItemsDatabase>()) {
    for (const Item& row : data.Items) {
        Add(row.Id, std::make_shared<Item>(row));
        _indexer.Add(row.Id);
    }
    // The id of an empty weapon slot needs an index as well, because it is also sent over the network.
    _indexer.Add(ItemInstanceId::None().TargetItemId);
}

AttachmentItemDatabase::AttachmentItemDatabase(const InventoryDatabase& data)
    : Extends(core::TypeName<AttachmentItemDatabase>()) {
    for (const AttachmentItem& row : data.Attachments) {
        AddRow(row);
    }
    std::vector<AttachmentItem> missing;
    const AttachmentItem* first = nullptr; // the first of consecutive rows with the same type
    bool hasDefault = false;
    const auto close = [&] {
        if (first && !hasDefault) {
            missing.push_back(CreateDefaultItem(first->AttachesTo, first->Type));
        }
    };
    for (const AttachmentItem& row : data.Attachments) {
        if (row.IsSkin()) {
            continue;
        }
        if (!first || row.Type != first->Type) {
            close();
            first = &row;
            hasDefault = false;
        }
        hasDefault = hasDefault || row.IsDefault;
    }
    close();
    for (const AttachmentItem& item : missing) {
        if (!Has(item.AttachmentId)) {
            AddRow(item);
        }
    }
}

void AttachmentItemDatabase::AddRow(const AttachmentItem& row) {
    Add(row.AttachmentId, std::make_shared<AttachmentItem>(row));
    _indexer.Add(row.AttachmentId);
}

ArmorItemDatabase::ArmorItemDatabase(const InventoryDatabase& data) : Extends(core::TypeName<ArmorItemDatabase>()) {
    for (const ArmorItem& row : data.Armor) {
        Add(row.Id, std::make_shared<ArmorItem>(row));
    }
}

WeaponAnimationDurationDatabase::WeaponAnimationDurationDatabase(const WeaponAnimationDurationDatabaseAsset& asset) {
    for (const WeaponAnimationDuration& row : asset.List) {
        _durations.Add(row.WeaponId, row);
    }
}

WeaponAnimationDuration WeaponAnimationDurationDatabase::Get(const ItemId& weaponId, float animationTime) const {
    WeaponAnimationDuration duration = core::GetValueOrDefault(_durations, weaponId);
    duration.Reloading = animationTime;
    return duration;
}

} // namespace inventory

#pragma once

#include "core/collections/Dictionary.h"
#include "core/container/Implements.h"
#include "platform/drawing/flat/Sprite.h"

// The pictures of everything that the interface names by an id.

namespace shell {

/// The record "Icons": which drawing of `data/Interface/icons.txt` an id has.
struct IconsListAssets {
    static constexpr const char* ConfigName = "Icons";

    struct Row {
        std::string Id;
        std::string Sprite;

        std::string RowId() const; // in capitals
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
};

class IconsDatabase final : public core::Implements<IIconsDatabase> {
public:
    explicit IconsDatabase(const IconsListAssets& assets);

    const Icon& Get(const std::string& id) const override;

private:
    core::Dictionary<std::string, Icon> _icons; // by their ids in upper case
    Icon _defaultIcon{"NoId", platform::Sprite{.isSymbol = true}};
};

} // namespace shell

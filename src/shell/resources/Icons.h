#pragma once

#include "core/collections/Dictionary.h"
#include "core/container/Implements.h"
#include "platform/drawing/flat/Sprite.h"

// Icons for everything that the UI refers to by id.

namespace shell {

/// The record "Icons": maps ids to the drawings in `data/Interface/icons.txt`.
struct IconsListAssets {
    static constexpr const char* ConfigName = "Icons";

    struct Row {
        std::string Id;
        std::string Sprite;

        std::string RowId() const; // the id in upper case
        BOOST_DESCRIBE_CLASS(Row, (), (Id, Sprite), (), ())
    };

    std::vector<Row> Icons;
};
BOOST_DESCRIBE_STRUCT(IconsListAssets, (), (Icons))

struct Icon {
    std::string Id;
    platform::Sprite Sprite;
};

/// Finds icons by id, ignoring case.
class IIconsDatabase {
public:
    virtual ~IIconsDatabase() = default;
    /// Returns the icon. Logs an error and returns an empty icon if the id is unknown.
    virtual const Icon& Get(const std::string& id) const = 0;
};

class IconsDatabase final : public core::Implements<IIconsDatabase> {
public:
    explicit IconsDatabase(const IconsListAssets& assets);

    const Icon& Get(const std::string& id) const override;

private:
    core::Dictionary<std::string, Icon> _icons; // by upper-case id
    Icon _defaultIcon{"NoId", platform::Sprite{.isSymbol = true}};
};

} // namespace shell

#include "platform/drawing/flat/Icons.h"
#include "core/config/DataFolder.h"

#include "core/Errors.h"
#include "core/logging/Logger.h"
#include "platform/drawing/flat/FreeType.h"

#include <algorithm>
#include <cmath>
#include <fstream>
#include <map>
#include <sstream>
#include <type_traits>

namespace platform {

namespace {

constexpr float Side = 512;
constexpr size_t MaxPoints = 32767; // the maximum for FreeType

using Icons = std::map<std::string, Icon, std::less<>>;

/// Reads the icons. Each line has a name, a tab and a path.
Icons ReadIcons() {
    Icons icons;
    const std::string path = core::DataPath("Interface/icons.txt");
    std::ifstream file(path);
    if (!file) {
        core::Logger::LogWarning("Cannot read the icons from {0}", path);
    }
    for (std::string line; std::getline(file, line);) {
        const size_t tab = line.find('\t');
        if (line.starts_with('#') || tab == line.npos) {
            continue;
        }
        try {
            icons.emplace(line.substr(0, tab), Icon(std::string_view(line).substr(tab + 1)));
        } catch (const core::Error& error) {
            core::Logger::LogWarning("The icon '{0}' is invalid: {1}", line.substr(0, tab), std::string(error.what()));
        }
    }
    return icons;
}

const Icons& All() {
    static const Icons icons = ReadIcons();
    return icons;
}

} // namespace

const Icon* Icon::Find(std::string_view name) {
    const auto found = All().find(name);
    if (found == All().end()) {
        core::Logger::LogWarning("There is no icon '{0}'", std::string(name));
        return nullptr;
    }
    return &found->second;
}

std::vector<std::string_view> Icon::Names() {
    std::vector<std::string_view> names;
    for (const auto& [name, icon] : All()) {
        names.push_back(name);
    }
    return names;
}

const Icon& Icon::FromPath(const std::string& path) {
    // Never removed, because UiAtlas identifies images by the addresses of their icons.
    static std::map<std::string, Icon> kept;
    const auto found = kept.find(path);
    return found != kept.end() ? found->second : kept.emplace(path, Icon(path)).first->second;
}

Icon::Icon(std::string_view path) {
    std::istringstream words{std::string(path)};
    const auto add = [&](char kind) {
        float x = 0;
        float y = 0;
        if (!(words >> x >> y)) {
            throw core::ArgumentError("The path of the icon is incomplete", "path");
        }
        if (std::max(std::abs(x), std::abs(y)) > 2 * Side || _points.size() >= MaxPoints) {
            throw core::ArgumentError("The path of the icon is too large", "path");
        }
        _points.push_back({x, Side - y, kind});
    };
    const auto isOpen = [&] { return _points.size() > (_ends.empty() ? 0 : _ends.back() + 1u); };
    for (char step = 0; words >> step;) {
        switch (step) {
        case 'M':
        case 'L':
            add(FT_CURVE_TAG_ON);
            break;
        case 'Q':
            add(FT_CURVE_TAG_CONIC);
            add(FT_CURVE_TAG_ON);
            break;
        case 'C':
            add(FT_CURVE_TAG_CUBIC);
            add(FT_CURVE_TAG_CUBIC);
            add(FT_CURVE_TAG_ON);
            break;
        case 'Z':
            if (!isOpen()) {
                throw core::ArgumentError("The path of the icon closes an empty line", "path");
            }
            _ends.push_back(static_cast<short>(_points.size() - 1));
            break;
        default:
            throw core::ArgumentError(std::string("The path of the icon has an unknown command: ") + step, "path");
        }
    }
    if (isOpen()) {
        throw core::ArgumentError("The last line in the path of the icon is not closed", "path");
    }
}

AlphaMask Icon::Draw(int pixels) const {
    // Signed or unsigned, depending on the version of FreeType.
    using Tag = std::remove_pointer_t<decltype(FT_Outline::tags)>;
    using End = std::remove_pointer_t<decltype(FT_Outline::contours)>;
    std::vector<FT_Vector> points;
    std::vector<Tag> tags;
    for (const Point& point : _points) {
        const float scale = 64 * static_cast<float>(pixels) / Side;
        points.push_back({std::lround(point.x * scale), std::lround(point.y * scale)});
        tags.push_back(point.kind);
    }
    std::vector<End> ends(_ends.begin(), _ends.end());
    FT_Outline outline{};
    outline.n_contours = static_cast<short>(ends.size());
    outline.n_points = static_cast<short>(points.size());
    outline.points = points.data();
    outline.tags = tags.data();
    outline.contours = ends.data();
    return DrawOutline(outline);
}

} // namespace platform

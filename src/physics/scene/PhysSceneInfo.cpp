#include "physics/scene/PhysSceneInfo.h"

#include "core/Errors.h"

#include <algorithm>
#include <boost/uuid/string_generator.hpp>
#include <utility>

namespace physics {

Guid ParseGuid(const std::string& text) {
    constexpr size_t Length = 36; // other spellings are not ours
    try {
        if (text.size() == Length) {
            return boost::uuids::string_generator()(text);
        }
    } catch (const std::runtime_error&) {
        // The error below tells of it.
    }
    throw core::FormatError("Unexpected mesh id \"" + text + "\"");
}

void PhysMeshInfo::CheckTriangles() const {
    const auto isVertex = [&](int32_t index) { return index >= 0 && std::cmp_less(index, Vertices.size()); };
    if (Indices.size() % 3 != 0 || !std::ranges::all_of(Indices, isVertex)) {
        throw core::ArgumentOutOfRangeError("The triangles of mesh \"" + Name + "\" don't fit its vertices.",
                                            "Indices");
    }
}

} // namespace physics

#include "physics/scene/PhysSceneInfo.h"

#include "core/Errors.h"

#include <algorithm>
#include <boost/uuid/string_generator.hpp>
#include <utility>

namespace physics {

Guid ParseGuid(const std::string& text) {
    constexpr size_t Length = 36; // the parser would also accept other formats, which we never write
    try {
        if (text.size() == Length) {
            return boost::uuids::string_generator()(text);
        }
    } catch (const std::runtime_error&) {
        // Throw our own error below.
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

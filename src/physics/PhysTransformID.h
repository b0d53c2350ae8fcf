#pragma once

#include <boost/describe.hpp>

#include <cstdint>
#include <functional>
#include <limits>
#include <string>

namespace physics {

/// The id of a physics transform, unique within one stored scene or within one world. Zero means none.
struct PhysTransformID {
    int32_t _id = 0;

    bool IsEmpty() const { return _id == 0; }
    std::string ToText() const { return "PhysTransformID (" + std::to_string(_id) + ")"; }
    bool operator==(const PhysTransformID&) const = default;
};
BOOST_DESCRIBE_STRUCT(PhysTransformID, (), (_id))

/// Numbers the transforms of a world or of an exported scene, counting up from the lowest possible id.
class PhysTransformIDProvider {
public:
    PhysTransformID Generate() { return {++_lastGeneratedId}; }

private:
    int32_t _lastGeneratedId = std::numeric_limits<int32_t>::min();
};

} // namespace physics

template <>
struct std::hash<physics::PhysTransformID> {
    size_t operator()(physics::PhysTransformID id) const noexcept { return static_cast<size_t>(id._id); }
};

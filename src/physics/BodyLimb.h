#pragma once

#include <boost/describe.hpp>

namespace physics {

enum class EBodyLimb { Head, Body };
BOOST_DESCRIBE_ENUM(EBodyLimb, Head, Body)

/// Marks the transform of a hit box with the limb it stands for.
struct BodyLimbBehaviourPlain {
    EBodyLimb Limb;
};

} // namespace physics

#pragma once

#include <boost/describe.hpp>

namespace physics {

enum class EBodyLimb { Head, Body };
BOOST_DESCRIBE_ENUM(EBodyLimb, Head, Body)

/// A component that marks a transform as the hit box of a limb.
struct BodyLimbBehaviourPlain {
    EBodyLimb Limb;
};

} // namespace physics

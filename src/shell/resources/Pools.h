#pragma once

#include "core/engine/IPool.h"

#include <boost/describe.hpp>

#include <string>
#include <vector>

// Objects that come and go in play are made once and used again. core::IPool hands them out.

namespace shell {

/// How many objects of a template are made before play.
struct InitialPoolData {
    std::string TemplateName;
    int Amount = 0;
};
BOOST_DESCRIBE_STRUCT(InitialPoolData, (), (TemplateName, Amount))

} // namespace shell

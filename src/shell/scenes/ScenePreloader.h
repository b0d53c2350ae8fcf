#pragma once

#include "core/runtime/Routine.h"

namespace shell {

/// A scene may bring one: it makes what will be seen at once, while the load screen stands, or the first frames would
/// take as long as several others.
class IScenePreloader {
public:
    virtual ~IScenePreloader() = default;
    virtual core::Routine Run() = 0;
};

} // namespace shell

#pragma once

#include "core/runtime/Routine.h"

namespace shell {

/// Prepares a scene's objects while the load screen is visible. Otherwise the first frames would take much longer than
/// usual. Scenes needn't bind one.
class IScenePreloader {
public:
    virtual ~IScenePreloader() = default;
    virtual core::Routine Run() = 0;
};

} // namespace shell

#pragma once

#include "core/installers/Installers.h"
#include "sandbox/Viewpoint.h"

// What the game lacks yet, and the sandbox brings. Goes when the real ones are there.

namespace sandbox {

/// The camera, and whom it follows in every match. The program binds the Settings.
class ProjectPartsInstaller final : public core::PlainInstaller {
public:
    void InstallBindings() override;
};

/// Keys and read-outs, and all that shows a match.
class MatchPartsInstaller final : public core::PlainInstaller {
public:
    void InstallBindings() override;
};

} // namespace sandbox

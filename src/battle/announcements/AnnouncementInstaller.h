#pragma once

#include "core/installers/Installers.h"

namespace battle {

/// Announcements for the local player. Works without a window.
class AnnouncementInstaller final : public core::PlainInstaller {
public:
    void InstallBindings() override;
};

} // namespace battle

#pragma once

#include "core/container/Implements.h"
#include "platform/effects/ParticleSystem.h"
#include "platform/effects/Ribbons.h"

#include <map>
#include <string_view>

namespace platform {

/// Plays the game's effects by name wherever they are wanted. All of one name share their room for particles.
class Effects final : public core::Extends<Component> {
public:
    void OnCreated() override;

    /// The effect goes along the rotation's forward axis. An unknown name is an error.
    void Play(std::string_view name, const core::Vector3& place, const core::Quaternion& turn = {}, float scale = 1);
    /// A line for a moment.
    void Flash(std::string_view ribbon, const core::Vector3& from, const core::Vector3& to);

private:
    std::map<std::string_view, ParticleSystem*> _systems;
    std::map<std::string_view, const Ribbon*> _ribbons;
    Flashes* _flashes = nullptr;
};

} // namespace platform

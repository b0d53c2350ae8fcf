#pragma once

#include "core/container/Implements.h"
#include "platform/effects/Marks.h"
#include "platform/effects/ParticleSystem.h"

#include <map>
#include <string_view>

namespace platform {

/// Plays the game's effects by name wherever they are wanted. All of one name share their room for particles.
class Effects final : public core::Extends<Component> {
public:
    /// Marks lie on what is on these layers.
    explicit Effects(uint32_t markedLayers = AllLayers) : _markedLayers(markedLayers) {}
    void OnCreated() override;

    /// Null when there is none.
    const Effect* Find(std::string_view name) const;
    /// The effect goes along the rotation's forward axis. An unknown name is an error.
    void Play(std::string_view name, const core::Vector3& place, const core::Quaternion& turn = {}, float scale = 1);

private:
    struct Source {
        const Effect* effect;
        ParticleSystem* particles;
        Marks* marks; // null when it leaves none
    };

    const uint32_t _markedLayers;
    std::map<std::string_view, Source> _sources;
};

} // namespace platform

#pragma once

#include "core/container/Implements.h"
#include "platform/effects/Marks.h"
#include "platform/effects/ParticleSystem.h"

#include <map>
#include <string_view>

namespace platform {

/// Plays the game's effects by name, anywhere in the world. All instances of an effect share a limited number of
/// particles.
class Effects final : public core::Extends<Component> {
public:
    /// Marks only appear on surfaces on these layers.
    explicit Effects(uint32_t markedLayers = AllLayers) : _markedLayers(markedLayers) {}
    void OnCreated() override;

    /// Returns null if there is no such effect.
    const Effect* Find(std::string_view name) const;
    /// Plays an effect along the rotation's forward axis. Throws if the name is unknown.
    void Play(std::string_view name, const core::Vector3& position, const core::Quaternion& rotation = {},
              float scale = 1);

private:
    struct Source {
        const Effect* effect;
        ParticleSystem* particles;
        Marks* marks; // null if the effect leaves no marks
    };

    const uint32_t _markedLayers;
    std::map<std::string_view, Source> _sources;
};

} // namespace platform

/*
 * Gives each effect in the library a child object of its own and plays effects through a map from
 * names to these objects. OnCreated has to fill the map first; until then, Play throws for every
 * name.
 */
#include "platform/effects/Effects.h"

namespace platform {

void Effects::OnCreated() {
    const EffectLibrary& book = EffectLibrary::Shared();
    for (const auto& [name, effect] : book.Effects) {
        SceneObject& object = Object().AddChild(name);
        // The map keeps pointers to the library's effects, so the library has to outlive it and
        // keep its entries in place.
        _sources[name] = {&effect, &object.Add<ParticleSystem>(effect),
                          effect.Mark ? &object.Add<Marks>(*effect.Mark, _markedLayers) : nullptr};
    }
}

const Effect* Effects::Find(std::string_view name) const {
    const auto source = _sources.find(name);
    return source == _sources.end() ? nullptr : source->second.effect;
}

void Effects::Play(std::string_view name, const core::Vector3& position, const core::Quaternion& rotation,
                   float scale) {
    const auto source = _sources.find(name);
    if (source == _sources.end()) {
        throw core::KeyNotFoundError("There is no effect '" + std::string(name) + "'");
    }
    source->second.particles->Burst(position, rotation, scale);
    if (source->second.marks) {
        source->second.marks->Add(position, rotation, scale);
    }
}

} // namespace platform

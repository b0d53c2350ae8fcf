#include "platform/effects/Effects.h"

namespace platform {

void Effects::OnCreated() {
    const EffectBook& book = EffectBook::OfGame();
    for (const auto& [name, effect] : book.Effects) {
        _systems[name] = &Object().AddChild(name).Add<ParticleSystem>(effect);
    }
    for (const auto& [name, ribbon] : book.Ribbons) {
        _ribbons[name] = &ribbon;
    }
    _flashes = &Object().Add<Flashes>();
}

void Effects::Play(std::string_view name, const core::Vector3& place, const core::Quaternion& turn, float scale) {
    const auto system = _systems.find(name);
    if (system == _systems.end()) {
        throw core::KeyNotFoundError("There is no effect '" + std::string(name) + "'");
    }
    system->second->Burst(place, turn, scale);
}

void Effects::Flash(std::string_view name, const core::Vector3& from, const core::Vector3& to) {
    const auto ribbon = _ribbons.find(name);
    if (ribbon == _ribbons.end()) {
        throw core::KeyNotFoundError("There is no ribbon '" + std::string(name) + "'");
    }
    _flashes->Add(*ribbon->second, from, to);
}

} // namespace platform

#include "physics/PhysSettings.h"

#include "core/Errors.h"
#include "core/logging/Logger.h"

#include <algorithm>

namespace physics {

void RawPhysSettings::Initialize() {
    if (!_templatesByName.IsEmpty()) {
        return;
    }
    for (size_t i = 0; i < _serializedTemplates.size(); ++i) {
        _templatesByName.Add(_serializedTemplates[i]._name, i);
    }
}

const PhysSerializedTemplate* RawPhysSettings::GetSerializedTemplate(const std::string& name) const {
    if (const size_t* place = _templatesByName.Find(name)) {
        return &_serializedTemplates[*place];
    }
    core::Logger::LogException(core::KeyNotFoundError("PhysSerializedTemplate not found: " + name + ";"));
    return _defaultPhysObject ? &*_defaultPhysObject : nullptr;
}

const PhysSerializedScene* RawPhysSettings::GetSerializedScene(const std::string& name) const {
    const auto found = std::ranges::find(_serializedScenes, name, &PhysSerializedScene::_name);
    return found == _serializedScenes.end() ? nullptr : &*found;
}

} // namespace physics

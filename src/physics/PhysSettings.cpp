/*
 * Looks up stored templates and scenes by exact name in linear searches; a missing template is
 * logged and replaced by the default one, while a missing scene just gives null.
 */
#include "physics/PhysSettings.h"

#include "core/Errors.h"
#include "core/collections/Dictionary.h"
#include "core/logging/Logger.h"

#include <algorithm>

namespace physics {

template <class T>
static const T* FindNamed(const std::vector<T>& records, const std::string& name) {
    const auto found = std::ranges::find(records, name, &T::_name);
    // The pointer refers into the vector, so it may dangle once records are added or removed.
    return found == records.end() ? nullptr : &*found;
}

void RawPhysSettings::Initialize() {
    // The dictionary is dropped afterwards; it is filled only because Add throws on a repeated
    // name.
    core::Dictionary<std::string, bool> names;
    for (const PhysSerializedTemplate& stored : _serializedTemplates) {
        names.Add(stored._name, true);
    }
}

const PhysSerializedTemplate* RawPhysSettings::GetSerializedTemplate(const std::string& name) const {
    if (const auto* found = FindNamed(_serializedTemplates, name)) {
        return found;
    }
    core::Logger::LogException(core::KeyNotFoundError("PhysSerializedTemplate not found: " + name + ";"));
    return _defaultPhysObject ? &*_defaultPhysObject : nullptr;
}

const PhysSerializedScene* RawPhysSettings::GetSerializedScene(const std::string& name) const {
    return FindNamed(_serializedScenes, name);
}

} // namespace physics

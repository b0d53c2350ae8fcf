/*
 * Turns changes of a component's flags and of its object's activity into guarded hook calls, and
 * queues starts and destruction for the scene tree to carry out later.
 */
#include "platform/scene/Component.h"

#include "platform/scene/Guard.h"
#include "platform/scene/SceneTree.h"

#include <boost/core/demangle.hpp>

namespace platform {

std::string Component::Describe(const char* hook) const {
    return boost::core::demangle(typeid(*this).name()) + "::" + hook + " on '" + _object->Name() + "'";
}

void Component::SetEnabled(bool isEnabled) {
    _isEnabled = isEnabled;
    if (_object) {
        RefreshRunning();
    }
}

core::Lifetime& Component::ActiveLifetime() {
    return _object->ActiveLifetime();
}

void Component::Destroy() {
    _object->_tree._componentsToDestroy.emplace_back(*this);
}

void Component::CreateOnce() {
    // The flag is set before the hook, so a nested activation can't create the component twice.
    if (!_isCreated) {
        _isCreated = true;
        RunGuarded([this] { return Describe("OnCreated"); }, [this] { OnCreated(); });
    }
}

void Component::RefreshRunning() {
    const bool isRunning = _isCreated && !_isDestroyed && _isEnabled && _object->IsActive();
    if (isRunning == _isRunning) {
        return;
    }
    _isRunning = isRunning;
    if (!isRunning) {
        RunGuarded([this] { return Describe("OnDisabled"); }, [this] { OnDisabled(); });
        return;
    }
    // A component that stops before the tree starts it is queued again here when it next runs.
    // Duplicate entries do no harm, because the tree checks _isStarted.
    if (!_isStarted) {
        _object->_tree._toStart.emplace_back(*this);
    }
    RunGuarded([this] { return Describe("OnEnabled"); }, [this] { OnEnabled(); });
}

} // namespace platform

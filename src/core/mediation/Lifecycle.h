#pragma once

#include <boost/describe.hpp>

namespace core {

/// Called once when the container has been built, after objects with High or Medium priority and before those with Low.
class IInitializable {
public:
    virtual ~IInitializable() = default;
    virtual void Initialize() = 0;
};

enum class EInitializePriority { High, Medium, Low };
BOOST_DESCRIBE_ENUM(EInitializePriority, High, Medium, Low)

class IInitializablePriority {
public:
    virtual ~IInitializablePriority() = default;
    virtual EInitializePriority InitializePriority() const = 0;
    virtual void Initialize() = 0;
};

/// Called as the last step of building a container, once its eager objects exist. InitializeMediator uses it to call
/// all IInitializable and IInitializablePriority objects.
class IContainerInitializable {
public:
    virtual ~IContainerInitializable() = default;
    virtual void InitializeContainer() = 0;
};

/// Called once when the container ends. Stop all activity here, but stay usable: the code that ended the container may
/// still be running and use this object.
class IDisposable {
public:
    virtual ~IDisposable() = default;
    virtual void Dispose() = 0;
};

/// Called once all IDisposable objects in the container have been disposed and none of the container's code is running
/// any more. Release what other objects may have used until then.
class ILateDisposable {
public:
    virtual ~ILateDisposable() = default;
    virtual void LateDispose() = 0;
};

} // namespace core

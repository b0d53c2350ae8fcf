#pragma once

#include <boost/describe.hpp>

namespace core {

/// Called once when the container's objects stand, after High and Medium and before Low priorities.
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

/// The last thing that building a container calls, once all that is made at once stands. The game's own start-up
/// (IInitializable, IInitializablePriority) hangs on one such object.
class IContainerInitializable {
public:
    virtual ~IContainerInitializable() = default;
    virtual void InitializeContainer() = 0;
};

/// Called once when the container ends: falls silent. Who ended it may still be running among its objects, so what
/// others use stays whole.
class IDisposable {
public:
    virtual ~IDisposable() = default;
    virtual void Dispose() = 0;
};

/// Called once after every IDisposable of the container, when nothing runs there any more: empties what others used.
class ILateDisposable {
public:
    virtual ~ILateDisposable() = default;
    virtual void LateDispose() = 0;
};

} // namespace core

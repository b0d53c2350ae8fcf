#pragma once

#include "core/container/Implements.h"
#include "core/container/List.h"
#include "core/mediation/Lifecycle.h"

namespace core {

class IInitializeMediator {
public:
    virtual ~IInitializeMediator() = default;
    virtual void Initialize() = 0;
};

/// Initialises the container's own objects as the last step of building it, in this order: High priority, Medium,
/// objects without a priority, Low.
class InitializeMediator final : public Implements<IInitializeMediator, IContainerInitializable> {
public:
    InitializeMediator(const LocalList<IInitializable>& initializables,
                       const LocalList<IInitializablePriority>& initializablePriorities)
        : _initializables(initializables), _initializablePriorities(initializablePriorities) {}

    void Initialize() override;
    void InitializeContainer() override { Initialize(); }

private:
    void InitializeAll(EInitializePriority priority);

    LocalList<IInitializable> _initializables;
    LocalList<IInitializablePriority> _initializablePriorities;
};

} // namespace core

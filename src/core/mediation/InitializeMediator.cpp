#include "core/mediation/InitializeMediator.h"

namespace core {

void InitializeMediator::Initialize() {
    InitializeAll(EInitializePriority::High);
    InitializeAll(EInitializePriority::Medium);
    for (IInitializable& item : _initializables) {
        item.Initialize();
    }
    InitializeAll(EInitializePriority::Low);
}

void InitializeMediator::InitializeAll(EInitializePriority priority) {
    for (IInitializablePriority& item : _initializablePriorities) {
        if (item.InitializePriority() == priority) {
            item.Initialize();
        }
    }
}

} // namespace core

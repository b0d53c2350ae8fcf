#pragma once

#include "core/installers/Installers.h"
#include "platform/scene/Component.h"

namespace core {

/// The base of installers that live on scene objects.
class BehaviourInstaller : public Extends<PlainInstaller, platform::Component> {};

/// The base of installers that are designers' records: their fields are read from configuration. They go before the
/// behaviour installers of the same scene.
class DataAssetInstaller : public PlainInstaller {};

} // namespace core

#pragma once

#include "platform/scene/SceneTree.h"

namespace core {

/// Lets its object survive later scene loads.
class KeepAcrossScenesComponent final : public platform::Component {
public:
    void OnCreated() override { Object().Tree().KeepAcrossScenes(Object()); }
};

} // namespace core

#pragma once

#include "core/ids/Ids.h"
#include "platform/scene/SceneObject.h"

#include <boost/describe.hpp>

namespace sandbox {

enum class EView { Eyes, Shoulder, Free };
BOOST_DESCRIBE_ENUM(EView, Eyes, Shoulder, Free)

/// Whom the window follows, and from where.
struct Viewpoint {
    core::PlayerId number;
    platform::Handle<platform::SceneObject> camera = {}; // of the present match
    core::EntityId player = {};                          // the one of that number in the present match
    EView view = EView::Eyes;
};

} // namespace sandbox

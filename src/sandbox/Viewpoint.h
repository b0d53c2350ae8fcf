#pragma once

#include "core/ids/Ids.h"
#include "platform/scene/SceneObject.h"

#include <boost/describe.hpp>

namespace sandbox {

enum class EView { Eyes, Shoulder, Free };
BOOST_DESCRIBE_ENUM(EView, Eyes, Shoulder, Free)

struct Settings {
    EView view = EView::Eyes;
    int player = 1;          // whom the window follows; the first is led by mouse and keys, the others lead themselves
    bool helpsToAim = false; // locks on, slows the look and bends bullets
    bool showsReadOuts = false;
};

/// Whom the window follows, and from where.
struct Viewpoint {
    core::PlayerId number;
    platform::Handle<platform::SceneObject> camera = {}; // of the present match
    core::EntityId player = {};                          // the one of that number in the present match
    EView view = EView::Eyes;
    bool showsReadOuts = false; // frame times and bodies
};

} // namespace sandbox

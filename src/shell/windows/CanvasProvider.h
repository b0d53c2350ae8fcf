#pragma once

#include "core/container/Implements.h"
#include "core/mediation/Lifecycle.h"
#include "core/text/TypeName.h"
#include "platform/host/Host.h"
#include "platform/ui/Build.h"

namespace shell {

/// The place of a scene's windows and panels. Goes with the scene's container.
class CanvasProvider final : public core::Implements<core::IDisposable> {
public:
    explicit CanvasProvider(platform::Host& host);

    /// The whole screen. It can keep all pointers out.
    platform::Rectangle& Canvas() { return *_canvas; }
    /// Units of the canvas in a pixel.
    float GetCanvasToScreenRatio() const { return 1 / _canvas->Object().Get<platform::Canvas>().Scale(); }

    /// A new view, out of sight until it is shown.
    template <class View>
    View& Add() {
        platform::Rectangle& area = AddHidden(core::ShortTypeName<View>());
        return area.Object().Add<View>(area);
    }

    void Dispose() override;

private:
    platform::Rectangle& AddHidden(std::string_view name);

    platform::Handle<platform::Rectangle> _canvas;
};

/// Keeps a rectangle to the part of the screen that no edge, hole or round corner covers, as it was when it was made.
class SafeAreaRestrictor final : public platform::Component {
public:
    void OnCreated() override;
};

} // namespace shell

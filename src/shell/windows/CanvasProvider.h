#pragma once

#include "core/container/Implements.h"
#include "core/mediation/Lifecycle.h"
#include "core/text/TypeName.h"
#include "platform/host/Host.h"
#include "platform/ui/Build.h"

namespace shell {

/// The canvas for a scene's windows and panels. It is destroyed with the scene's container.
class CanvasProvider final : public core::Implements<core::IDisposable> {
public:
    explicit CanvasProvider(platform::Host& host);

    /// Returns the rectangle that covers the whole screen. It can block all pointer input.
    platform::Rectangle& Canvas() { return *_canvas; }
    /// Returns the number of canvas units per pixel.
    float GetCanvasToScreenRatio() const { return 1 / _canvas->Object().Get<platform::Canvas>().Scale(); }

    /// Creates a view, hidden at first.
    template <class View>
    View& Add(bool coversLoadScreen = false) {
        platform::Rectangle& area = AddHidden(coversLoadScreen ? *_top : *_canvas, core::ShortTypeName<View>());
        return area.Object().Add<View>(area);
    }

    void Dispose() override;

private:
    static platform::Rectangle& AddHidden(platform::Rectangle& canvas, std::string_view name);

    platform::Handle<platform::Rectangle> _canvas;
    platform::Handle<platform::Rectangle> _top; // above the load screen
};

/// Keeps a rectangle within the safe area of the screen, away from notches and rounded corners. The area is only read
/// once.
class SafeAreaRestrictor final : public platform::Component {
public:
    void OnCreated() override;
};

} // namespace shell

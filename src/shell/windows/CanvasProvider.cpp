/*
 * Builds two canvases, the second ordered just above the load screen, in which views get their own
 * rectangle, inactive until shown. Disposal destroys both. A separate component fits its rectangle
 * to the screen's safe area.
 */
#include "shell/windows/CanvasProvider.h"

#include "platform/ui/Canvas.h"
#include "shell/scenes/LoadScreenView.h"

namespace shell {

using namespace platform;

CanvasProvider::CanvasProvider(Host& host)
    : _canvas(AddCanvas(host.Tree(), host.Interface())),
      _top(AddCanvas(host.Tree(), host.Interface(), LoadScreenOrder + 1)) {}

Rectangle& CanvasProvider::AddHidden(Rectangle& canvas, std::string_view name) {
    Rectangle& area = AddRectangle(canvas, name, Placement::Fill());
    area.Object().SetActive(false);
    return area;
}

void CanvasProvider::Dispose() {
    for (const Handle<Rectangle>& canvas : {_canvas, _top}) {
        if (canvas) {
            canvas->Object().Destroy();
        }
    }
}

void SafeAreaRestrictor::OnCreated() {
    const Interface& interface = Object().FindInParents<Canvas>()->Owner();
    const Vector2 screen = interface.Screen();
    const Box& safe = interface.SafeArea();
    Placement& place = Object().Get<Rectangle>().placement;
    // Anchors are fractions of the screen: if it is 2000 wide and the safe area runs from 100 to
    // 1900, x goes from 0.05 to 0.95.
    place.anchorMin = {safe.min.x / screen.x, safe.min.y / screen.y};
    place.anchorMax = {safe.max.x / screen.x, safe.max.y / screen.y};
}

} // namespace shell

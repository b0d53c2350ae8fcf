/*
 * Highlights meshes by moving their objects to special layers, which a pass on the main camera
 * picks out. The controller remembers each moved object's original layer until Clear or ClearAll
 * restores it. Colour and enabled state are kept here too, so they can be read even when the pass
 * no longer exists.
 */
#include "battle/abilities/XRayEffect.h"

#include "platform/ui/Style.h"

namespace battle {

XRayEffectController::XRayEffectController(const IMainCameraProvider& camera)
    : _pass(camera.Get().Object().Add<platform::Highlight>(platform::Silhouettes{.layers = 1u << Outline,
                                                                                 .blockers = 1u << OutlineBlocker,
                                                                                 .outlineWidth = 2,
                                                                                 .isOutlinedBehindWalls = true})) {
    // Copies the default colour into the new pass, which then starts disabled like _isEnabled.
    SetEffectColor(_color);
    _pass->SetEnabled(false);
}

void XRayEffectController::SetEffectColor(const platform::Color& color) {
    _color = color;
    if (_pass) {
        _pass->silhouettes.hidden = color;
        _pass->silhouettes.outline = platform::Style::Lighter(color, 0.8f);
    }
}

void XRayEffectController::SetEnabled(bool isEnabled) {
    _isEnabled = isEnabled;
    if (_pass) {
        _pass->SetEnabled(isEnabled);
    }
}

void XRayEffectController::Move(const Renderers& renderers, int layer) {
    for (const platform::MeshView* renderer : renderers) {
        platform::SceneObject& object = renderer->Object();
        // Skipped objects get no entry either, so Clear leaves them alone.
        if (object.Layer() == HeldLayer) { // drawn in front of everything anyway
            continue;
        }
        // An existing entry is kept, so the layer recorded is the one from before the first move.
        // An object on layer 0 that becomes a target (20) and then a blocker (21) returns to 0,
        // not to 20.
        OriginalLayer& original = _originalLayers.GetOrAdd(&object);
        if (!original.object) { // there is no entry yet, or only one of a destroyed object that had the same address
            original = {object, object.Layer()};
        }
        object.SetLayer(layer);
    }
}

void XRayEffectController::Clear(const Renderers& renderers) {
    for (const platform::MeshView* renderer : renderers) {
        // Objects that were never moved have no entry and keep their layer.
        const auto original = _originalLayers.Take(&renderer->Object());
        if (original && original->object) {
            original->object->SetLayer(original->layer);
        }
    }
}

void XRayEffectController::ClearAll() {
    for (const auto& [_, original] : _originalLayers) {
        // Objects destroyed in the meantime have nothing to restore.
        if (original.object) {
            original.object->SetLayer(original.layer);
        }
    }
    _originalLayers.Clear();
}

} // namespace battle

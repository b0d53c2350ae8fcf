#pragma once

#include "battle/cameras/Cameras.h"
#include "core/collections/Dictionary.h"

#include <span>

namespace battle {

using Renderers = std::vector<platform::MeshView*>;

/// Shows chosen meshes through walls, in one colour.
class IXRayEffectController {
public:
    virtual ~IXRayEffectController() = default;
    virtual platform::Color EffectColor() const = 0;
    virtual void SetEffectColor(const platform::Color& color) = 0;
    virtual bool Enabled() const = 0;
    virtual void SetEnabled(bool isEnabled) = 0;
    virtual void SetAsTarget(const Renderers& renderers) = 0;
    /// Marks renderers as blockers. Targets behind them stay hidden.
    virtual void SetAsBlocker(const Renderers& renderers) = 0;
    /// Restores the layers that renderers had before they became targets or blockers.
    virtual void Clear(const Renderers& renderers) = 0;
    /// Like Clear, but for all renderers, even those of equipment that has been put away or has changed hands.
    virtual void ClearAll() = 0;
};

class XRayEffectController final : public core::Implements<IXRayEffectController> {
public:
    // Layers of scene objects, above the layers used by maps
    static constexpr int Outline = 20;
    static constexpr int OutlineBlocker = 21;

    explicit XRayEffectController(const IMainCameraProvider& camera);

    platform::Color EffectColor() const override { return _color; }
    void SetEffectColor(const platform::Color& color) override;
    bool Enabled() const override { return _isEnabled; }
    void SetEnabled(bool isEnabled) override;
    void SetAsTarget(const Renderers& renderers) override { Move(renderers, Outline); }
    void SetAsBlocker(const Renderers& renderers) override { Move(renderers, OutlineBlocker); }
    void Clear(const Renderers& renderers) override;
    void ClearAll() override;

private:
    struct OriginalLayer {
        platform::Handle<platform::SceneObject> object;
        int layer = 0;
    };

    void Move(const Renderers& renderers, int layer);

    platform::Handle<platform::Highlight> _pass;
    platform::Color _color{1, 0.28f, 0.12f, 0};
    bool _isEnabled = false;
    core::Dictionary<const platform::SceneObject*, OriginalLayer> _originalLayers;
};

} // namespace battle

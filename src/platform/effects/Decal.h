#pragma once

#include "platform/drawing/DrawList.h"

namespace platform {

/// Covers all surfaces inside its object's box, even around corners. The object must face away from the surfaces; its
/// scale is the size of the box. Shows nothing until Bake has been called.
class Decal final : public Component {
public:
    /// The colour must be slightly translucent, e.g. with an alpha of 0.99. Otherwise, the decal would count as a
    /// surface, and newer decals would cover it.
    explicit Decal(const Material& material, uint32_t layers = AllLayers) : material(material), _layers(layers) {}
    /// Returns a material that shows one of the effect textures.
    static Material Picture(std::string_view name, const Color& color);

    /// Fits the decal to the surfaces where they are now. If they move later, it stays behind.
    void Bake();
    bool IsBaked() const { return _mesh != nullptr; }
    void Clear() { _mesh.reset(); }

    void OnDraw(DrawList& list) override;

    Material material;

private:
    uint32_t _layers; // only surfaces on these layers are covered
    std::shared_ptr<const Mesh> _mesh;
};

} // namespace platform

#pragma once

#include "platform/drawing/DrawList.h"

namespace platform {

/// Lies on whatever surfaces its object's box holds, around corners too. The object looks away from them; its scale is
/// the box's size. Until it is baked it shows nothing.
class Decal final : public Component {
public:
    /// The color must let a little through, as 0.99 does.
    explicit Decal(const Material& material, uint32_t layers = AllLayers) : material(material), _layers(layers) {}
    /// Makes a material that shows one of the pictures of effects.
    static Material Picture(std::string_view name, const Color& color);

    /// Takes the surfaces as they stand now. Those that move later don't take it with them.
    void Bake();
    bool IsBaked() const { return _mesh != nullptr; }
    void Clear() { _mesh.reset(); }

    void OnDraw(DrawList& list) override;

    Material material;

private:
    uint32_t _layers; // whose surfaces it lies on
    std::shared_ptr<const Mesh> _mesh;
};

} // namespace platform

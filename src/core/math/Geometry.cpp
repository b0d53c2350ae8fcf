#include "core/math/Geometry.h"

namespace core {

void Plane::Normalize() {
    const float scale = 1 / Normal.length();
    Normal *= scale;
    D *= scale;
}

} // namespace core

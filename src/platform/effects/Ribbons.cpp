#include "platform/effects/Ribbons.h"

#include "platform/effects/EffectTextures.h"
#include "platform/effects/ParticleColor.h"

namespace platform {

namespace {

/// Adds the pieces of a strip. `pointAt` returns the position of a point and how far along the strip it is, from 0 to
/// 1.
template <class PointAt>
void AddBand(DrawList& list, const Ribbon& ribbon, int layer, size_t count, const PointAt& pointAt) {
    if (count < 2) {
        return;
    }
    const TexturePart part = EffectTextures::Find(ribbon.Picture);
    const auto endAt = [&](size_t i) {
        const auto [position, along] = pointAt(i);
        const core::Vector3 offset = pointAt(std::min(i + 1, count - 1)).first - pointAt(i > 0 ? i - 1 : 0).first;
        return ParticleBatch::Strip::End{position, offset, std::lerp(ribbon.Width[0], ribbon.Width[1], along), along,
                                         ParticleColor(Blend(ribbon.Tail, ribbon.Head, along), 1, ribbon.Glow)};
    };
    list.particles.texture = EffectTextures::Sheet();
    ParticleBatch::Strip::End last = endAt(0);
    for (size_t i = 1; i < count; ++i) {
        const ParticleBatch::Strip::End next = endAt(i);
        list.particles.strips.push_back({{last, next}, part, layer});
        last = next;
    }
}

} // namespace

void Line::OnDraw(DrawList& list) {
    AddBand(list, ribbon, Object().Layer(), points.size(), [&](size_t i) {
        return std::pair(points[i], static_cast<float>(i) / static_cast<float>(points.size() - 1));
    });
}

Trail::Trail(const Ribbon& ribbon) : ribbon(ribbon) {}

void Trail::OnLateUpdate(float deltaSeconds) {
    const core::Vector3& position = Object().Position();
    for (size_t i = 0; i < _count; ++i) {
        _points[i].age += deltaSeconds;
    }
    while (_count > 1 && _points[_count - 2].age >= ribbon.Seconds) {
        --_count;
    }
    // Seconds between two points. The first point follows the object until the next one is due.
    const float spacing = ribbon.Seconds / (MaxPoints - 2);
    if (_count < 2 || _points[1].age >= spacing) {
        _count = std::min(_count + 1, MaxPoints);
        std::move_backward(_points.begin(), _points.begin() + _count - 1, _points.begin() + _count);
    }
    _points[0] = {position, 0};
}

void Trail::OnDraw(DrawList& list) {
    AddBand(list, ribbon, Object().Layer(), _count, [&](size_t i) {
        const Point& point = _points[_count - 1 - i];
        // The oldest point has expired, so the tail ends between it and the next one.
        if (i == 0 && point.age > ribbon.Seconds) {
            const Point& next = _points[_count - 2];
            const float part = (ribbon.Seconds - next.age) / (point.age - next.age);
            return std::pair(core::Vector3(next.position.lerp(point.position, part)), 0.0f);
        }
        return std::pair(point.position, 1 - point.age / std::max(ribbon.Seconds, 1e-3f));
    });
}

} // namespace platform

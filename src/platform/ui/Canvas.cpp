/*
 * Turns the tree of rectangles into a flat list with final boxes, transformations, clipping and
 * opacity, and paints and finds rectangles from that list. LayOut sets up the root, then
 * PlaceBelow and Place call each other down the tree, so that a child builds on its parent's
 * results. Parents enter _shown before their children: Paint goes forwards from back to front,
 * Find backwards from the front. Both see the state of the last layout.
 */
#include "platform/ui/Canvas.h"

#include "platform/drawing/flat/Painter.h"
#include "platform/ui/Interface.h"
#include "platform/ui/Style.h"

namespace platform {

namespace {

Vector2 Flat(const btVector3& v) {
    return {v.x(), v.y()};
}

/// Returns the object's own pose, as a transformation around its pivot.
Affine PoseOf(const SceneObject& object, Vector2 pivot) {
    const core::Quaternion& turn = object.LocalRotation();
    const core::Vector3& scale = object.LocalScale();
    Affine pose{{scale.x(), 0}, {0, scale.y()}, pivot + Flat(object.LocalPosition())};
    // Without a turn, the scaled axes above are already right. Turned axes lose their depth: 60
    // degrees around the x axis leave the up axis at half its length.
    if (turn.w() != 1) {
        pose.right = Flat(quatRotate(turn, btVector3(scale.x(), 0, 0)));
        pose.up = Flat(quatRotate(turn, btVector3(0, scale.y(), 0)));
    }
    return pose;
}

Box Around(const Affine& toScreen, const Box& box) {
    const Vector2 corners[] = {toScreen(box.min), toScreen({box.max.x, box.min.y}), toScreen(box.max),
                               toScreen({box.min.x, box.max.y})};
    Box around{corners[0], corners[0]};
    for (const Vector2 corner : corners) {
        around = {{std::min(around.min.x, corner.x), std::min(around.min.y, corner.y)},
                  {std::max(around.max.x, corner.x), std::max(around.max.y, corner.y)}};
    }
    return around;
}

} // namespace

void Canvas::OnEnabled() {
    _interface.Add(*this);
}

void Canvas::OnDisabled() {
    _interface.Remove(*this);
    // Drops the pointers to rectangles, which may be destroyed before the next layout.
    _shown.clear();
}

void Canvas::LayOut(Vector2 screen) {
    _shown.clear();
    // The smaller ratio makes the reference size fit. A screen of 2560 by 1080 pixels gets min(2,
    // 1.5) = 1.5 and has room for about 1707 by 720 units.
    _scale = std::min(screen.x / ReferenceSize.x, screen.y / ReferenceSize.y);
    Rectangle& root = Object().Get<Rectangle>();
    const Vector2 half = screen * (0.5f / _scale);
    root._box = {Vector2{} - half, half};
    root._toScreen = {{_scale, 0}, {0, _scale}, screen * 0.5f};
    root._clip = {{}, screen};
    root._totalAlpha = root.alpha;
    root._isReachable = root.receivesPointers;
    root._blocker = root.blocksPointers ? &root : nullptr;
    root._isInteractable = root.enablesControls;
    PlaceBelow(root);
}

void Canvas::PlaceBelow(const Rectangle& parent) {
    // Must come before the loop, because Place reads the slots of the children.
    if (parent.arrangement) {
        parent.arrangement->Arrange(parent._box);
    }
    for (const auto& child : parent.Object().Children()) {
        if (child->IsSelfActive()) {
            if (Rectangle* rectangle = child->Find<Rectangle>()) {
                Place(*rectangle, parent);
            }
        }
    }
}

void Canvas::Place(Rectangle& it, const Rectangle& parent) {
    const Placement& placement = it.placement;
    Vector2 pivot;
    Vector2 size;
    if (parent.arrangement) {
        size = it._slot.Size();
        pivot = it._slot.min + Vector2{size.x * placement.pivot.x, size.y * placement.pivot.y};
    } else {
        const Vector2 whole = parent.Size();
        const Vector2 between = placement.anchorMax - placement.anchorMin;
        // With a parent width of 400, anchors at 0.25 and 0.5 and a size of -10, the width is 100
        // - 10 = 90.
        size = Vector2{between.x * whole.x, between.y * whole.y} + placement.size;
        if (it.fitsContentWidth || it.fitsContentHeight) {
            // Measure gets the width that the content may use: the parent's if the width is to
            // fit, otherwise the fixed one.
            const Vector2 wanted = it.Measure(it.fitsContentWidth ? whole.x : size.x);
            size = {it.fitsContentWidth ? wanted.x : size.x, it.fitsContentHeight ? wanted.y : size.y};
        }
        const Vector2 anchor{placement.anchorMin.x + between.x * placement.pivot.x,
                             placement.anchorMin.y + between.y * placement.pivot.y};
        pivot = parent._box.min + Vector2{anchor.x * whole.x, anchor.y * whole.y} + placement.position;
    }
    // The pivot is the origin of the box, so turning and scaling leave it in place. A width of 100
    // with a pivot of 0.25 runs from -25 to 75.
    const Vector2 low{-size.x * placement.pivot.x, -size.y * placement.pivot.y};
    it._box = {low, low + size};
    it._parentToScreen = parent._toScreen;
    it._toScreen = parent._toScreen * PoseOf(it.Object(), pivot);
    it._clip = parent._clip;
    if (it.clips) {
        // Clips are upright boxes in pixels, so a turned rectangle clips to the box around it.
        it._clip = it._clip.Intersection(Around(it._toScreen, it._box));
    }
    it._totalAlpha = parent._totalAlpha * it.alpha * (1 - it.dimming);
    it._isReachable = parent._isReachable && it.receivesPointers;
    // The outermost blocker wins, and Find returns it in place of anything touchable below it.
    it._blocker = parent._blocker ? parent._blocker : it.blocksPointers ? &it : nullptr;
    it._isInteractable = parent._isInteractable && it.enablesControls;
    _shown.push_back(&it);
    PlaceBelow(it);
}

void Canvas::Paint(Painter& painter) const {
    for (const Rectangle* it : _shown) {
        if (it->graphic && it->graphic->IsRunning() && it->_totalAlpha > 0 && !it->_clip.IsEmpty()) {
            painter.transform = it->_toScreen;
            painter.clip = it->_clip;
            painter.alpha = it->_totalAlpha;
            painter.light = it->light;
            // The shadow is the same graphic in another ink, painted first to lie underneath.
            // Softness and ink are reset so that the graphic itself is painted normally.
            if (it->hasShadow) {
                painter.softness = std::max(2, static_cast<int>(std::lround(Style::ShadowReach * _scale)));
                painter.ink = Style::TextShadow;
                it->graphic->Paint(painter, it->_box);
                painter.softness = 0;
                painter.ink.reset();
            }
            it->graphic->Paint(painter, it->_box);
        }
    }
}

Rectangle* Canvas::Find(Vector2 screen) const {
    for (auto it = _shown.rbegin(); it != _shown.rend(); ++it) {
        if ((*it)->isTouchable && (*it)->_isReachable && (*it)->IsRunning() && (*it)->Contains(screen)) {
            return (*it)->_blocker ? (*it)->_blocker : *it;
        }
    }
    return nullptr;
}

bool Canvas::HidesWorld(Vector2 screen) const {
    // A single rectangle has to cover the screen; several that do so together don't count. The
    // half pixel makes up for rounding.
    return std::ranges::any_of(_shown, [=](const Rectangle* it) {
        return it->hidesWorld && it->_totalAlpha >= 1 && it->_toScreen.IsUpright() &&
               it->_clip.Intersection(Around(it->_toScreen, it->_box)).Expanded(0.5f).Contains(Box{{}, screen});
    });
}

} // namespace platform

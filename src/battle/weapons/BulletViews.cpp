/*
 * Draws bullets as a short line, as a streak with smoke, or as a body with a trail. Launch resets
 * what the pooled object kept from its last bullet, Move takes over the position, and Tick
 * rebuilds the lines from the start, previous and current positions. After Die the view lives on
 * until its dying time is over. The templates at the end combine these views with their ribbons.
 */
#include "battle/weapons/BulletViews.h"

#include "platform/animation/Soldier.h"
#include "platform/drawing/Projection.h"
#include "platform/drawing/Views.h"

#include <algorithm>

namespace battle {

using platform::EffectLibrary;
using platform::Ribbon;
using platform::SceneObject;

void ABulletView::Launch(const core::Vector3& from, const core::Vector3&) {
    _from = _position = from;
    _secondsDying = 0;
    _isDying = false;
}

// Time counts only after Die, so a view cannot expire in flight. With a dying time of 0.05 seconds
// and frames of 0.02, the third Tick after Die makes IsDead true.
void ABulletView::Tick(float deltaSeconds) {
    _secondsDying += _isDying ? deltaSeconds : 0;
}

/// Draws the trail behind a bullet. It covers at least the distance flown in this frame; otherwise there would be gaps
/// at low frame rates.
static void Draw(platform::Line& line, float length, const core::Vector3& from, const core::Vector3& earlier,
                 const core::Vector3& head) {
    line.points.clear();
    const core::Vector3 offset = head - from;
    const float distance = offset.length();
    // With a length of 4, 10 flown in this frame and 30 since the start, 10 are drawn, so the tail
    // lies a third of the way back. The minimum keeps the tail from reaching behind the start. At
    // the start itself the result is 0, and the check below avoids dividing by zero.
    const float shown = std::min(distance, std::max(length, head.distance(earlier)));
    if (shown > 0) {
        line.points.push_back(head - offset * (shown / distance));
        line.points.push_back(head);
    }
}

void LineBulletView::Launch(const core::Vector3& from, const core::Vector3& direction) {
    ABulletView::Launch(from, direction);
    _previousPosition = from;
    _line->points.clear();
}

void LineBulletView::SetStart(const core::Vector3& from) {
    ABulletView::SetStart(from);
    // Points exist only if Tick has already drawn this bullet. Passing the start as the earlier
    // position makes the flown distance equal to the whole distance, so the line reaches back to
    // the corrected muzzle.
    if (!_line->points.empty()) {
        Draw(*_line, _length, from, from, Position());
    }
}

void LineBulletView::Tick(float deltaSeconds) {
    ABulletView::Tick(deltaSeconds);
    if (IsDying()) {
        _line->points.clear();
        return;
    }
    Draw(*_line, _length, From(), _previousPosition, Position());
    _previousPosition = Position();
}

void StreakTracerBulletView::OnCreated() {
    _smoke = &Object().Add<platform::Line>(_smokeRibbon);
    _streak = &Object().Add<platform::Line>(_streakRibbon);
}

void StreakTracerBulletView::Launch(const core::Vector3& from, const core::Vector3& direction) {
    ABulletView::Launch(from, direction);
    _previousPosition = from;
    _seconds = 0;
    _streak->points.clear();
    _smoke->points.clear();
}

void StreakTracerBulletView::SetStart(const core::Vector3& from) {
    ABulletView::SetStart(from);
    if (!_streak->points.empty()) {
        Draw(*_streak, _length, from, from, Position());
        _smoke->points.assign({from, Position()});
    }
}

void StreakTracerBulletView::Tick(float deltaSeconds) {
    ABulletView::Tick(deltaSeconds);
    if (IsDying()) {
        _streak->points.clear();
    } else {
        Draw(*_streak, _length, From(), _previousPosition, Position());
        _smoke->points.assign({From(), Position()});
        _previousPosition = Position();
    }
    _seconds += deltaSeconds;
    // The smoke fades from the launch on, while the view lasts equally long after Die, so it is
    // not cut off early. With smoke of 2 seconds, 0.75 of the alpha is left after 0.5 seconds. The
    // factor applies to the unchanged _smokeRibbon, otherwise it would multiply up from frame to
    // frame.
    const float left = std::clamp(1 - _seconds / _smokeRibbon.Seconds, 0.0f, 1.0f);
    _smoke->ribbon.Head[3] = _smokeRibbon.Head[3] * left;
    _smoke->ribbon.Tail[3] = _smokeRibbon.Tail[3] * left;
}

void TrailBulletView::OnCreated() {
    _trail = &Object().Add<platform::Trail>(_ribbon);
    _flames = Object().FindAllInChildren<platform::ParticleSystem>();
}

void TrailBulletView::Launch(const core::Vector3& from, const core::Vector3& direction) {
    ABulletView::Launch(from, direction);
    Object().SetPositionAndRotation(from, platform::LookAlong(direction.normalized()));
    // Cleared after the object has moved, so that no trail stretches from where the pooled object
    // was last used.
    _trail->Clear();
    ShowBody(true);
}

void TrailBulletView::Move(const core::Vector3& position) {
    // Must be computed before the base class overwrites Position(). Without movement there is no
    // direction to face, so the rotation is kept.
    const core::Vector3 offset = position - Position();
    ABulletView::Move(position);
    if (!offset.fuzzyZero()) {
        Object().SetPositionAndRotation(position, platform::LookAlong(offset.normalized()));
    }
}

void TrailBulletView::Die() {
    ABulletView::Die();
    ShowBody(false);
}

void TrailBulletView::ShowBody(bool isShown) {
    for (platform::ParticleSystem* flames : _flames) {
        isShown ? flames->Play() : flames->Stop();
    }
    // Only the meshes are disabled, not the object, so that the trail can still fade.
    for (platform::MeshView* part : Object().FindAllInChildren<platform::MeshView>()) {
        part->SetEnabled(isShown);
    }
}

BulletTemplates::BulletTemplates(platform::Host& host) {
    const EffectLibrary& book = EffectLibrary::Shared();
    // Returns ribbons by value, so each template captures its own copy.
    const auto ribbon = [&book](platform::RibbonName name) { return book.GetRibbon(name); };
    const auto addTracer = [&](const char* name, platform::RibbonName streak, float length) {
        host.Templates().Register(name, [=, smoke = ribbon("Bullet smoke"), streak = ribbon(streak)](SceneObject& o) {
            o.Add<StreakTracerBulletView>(streak, length, smoke);
        });
    };
    addTracer("Bullet.Light", "Tracer", 4);
    addTracer("Bullet.Heavy", "Heavy tracer", 7);
    host.Templates().Register(
        "Bullet.Pellet", [line = ribbon("Pellet")](SceneObject& object) { object.Add<LineBulletView>(line, 1.5f); });
    host.Templates().Register(
        "Bullet.Energy", [trail = ribbon("Energy trail")](SceneObject& object) { object.Add<TrailBulletView>(trail); });
    host.Templates().Register("Bullet.Rocket", [&book, trail = ribbon("Rocket trail")](SceneObject& object) {
        platform::BuildWeapon(object, "Rocket");
        // Added before the view, whose OnCreated collects the particle systems present at that
        // time.
        SceneObject& nozzle = object.AddChild("Nozzle");
        nozzle.SetLocalPosition({0, 0, -0.25f});
        nozzle.SetLocalRotation({0, 1, 0, 0}); // faces backwards
        nozzle.Add<platform::ParticleSystem>(book.GetEffect("Jet"));
        object.Add<TrailBulletView>(trail);
    });
}

} // namespace battle

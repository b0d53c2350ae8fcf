/*
 * Gives thrown grenades their look, and previews the local player's throw as a line. In each frame
 * Update asks whether a throwable item is being readied. If so, Draw computes the path anew; if
 * not, the last path stays where it was and fades.
 */
#include "battle/weapons/Grenades.h"

#include "inventory/ItemsConst.h"
#include "physics/PhysTransform.h"
#include "physics/queries/LayerMasks.h"
#include "platform/animation/Soldier.h"
#include "players/bodies/Body.h"
#include "weapons/Consumables.h"

namespace battle {

using platform::EffectLibrary;

GrenadeTemplate::GrenadeTemplate(physics::PhysViewPool& views) {
    views.Register("Grenade", [](platform::SceneObject& object) {
        platform::BuildWeapon(object, inventory::ItemsConst::Grenade.ToText());
        object.Add<platform::Trail>(EffectLibrary::Shared().GetRibbon("Grenade trail"));
        object.Add<physics::PhysTemplateInfo>().Transforms = {object};
    });
}

// The line is built from _ribbon, so _ribbon must stay declared before _line. Update changes the
// line's own copy of the ribbon, while _ribbon keeps the full alpha.
TrajectoryView::TrajectoryView(platform::Host& host, const core::EntitiesContext& entities,
                               const ILocalPlayerProvider& localPlayer,
                               const inventory::IConsumableItemsDatabase& items,
                               const weapons::WeaponsSettings& settings, const physics::IPhysAPI& physics)
    : _entities(entities),
      _localPlayer(localPlayer),
      _items(items),
      _settings(settings),
      _physics(physics),
      _obstacles(physics::LayerMasks::Obstacles()),
      _ribbon(EffectLibrary::Shared().GetRibbon("Throw")),
      _line(host.Tree().Add("Trajectory").Add<platform::Line>(_ribbon)) {}

// Goes from the player's consumable to its item; if either is missing, the answer is no.
bool TrajectoryView::IsAboutToThrow() const {
    const auto* consumable = _entities.TryGet<weapons::Consumable>(_localPlayer.EntityId());
    const inventory::ConsumableItem* item = consumable ? _items.TryGet(consumable->ConsumableId) : nullptr;
    return item && item->Type == inventory::EConsumableType::Throwable &&
           consumable->UseState == weapons::EConsumableState::PreAction;
}

void TrajectoryView::Update(float deltaTime) {
    constexpr float FadingSeconds = 0.6f;
    if (!_line) {
        return;
    }
    if (IsAboutToThrow()) {
        _seconds = 0;
        Draw();
    } else if (!_line->points.empty()) {
        // The fade starts whenever the preparation ends, whether or not a grenade was thrown.
        _seconds += deltaTime;
    }
    // After 0.15 of the 0.6 seconds, 0.75 of the alpha is left. During the preparation _seconds is
    // 0, which gives the full alpha.
    const float left = 1 - _seconds / FadingSeconds;
    if (left <= 0) {
        _line->points.clear();
    }
    _line->ribbon.Tail[3] = _ribbon.Tail[3] * left;
    _line->ribbon.Head[3] = _ribbon.Head[3] * left;
}

void TrajectoryView::Draw() {
    const core::EntityId self = _localPlayer.EntityId();
    const auto& transform = *_entities.Get<physics::PhysTransform>(self);
    weapons::TrajectoryData trajectory(_settings.ThrowStrength, _settings.ThrowAngle);
    trajectory.RefreshTrajectory(transform, GetThrowAim(*_entities.Get<players::Body>(self)),
                                 weapons::GetHandPosition(transform.Position(), transform.Rotation()));
    std::vector<core::Vector3>& points = _line->points;
    points.clear();
    // Number of points at the start that are left out, because they would block the view.
    constexpr size_t NearTheEye = 1;
    for (const core::Vector3& next : trajectory.Positions().subspan(NearTheEye)) {
        physics::RaycastHitResult hit;
        // The first point kept has no predecessor to cast from. After it, each stretch is checked:
        // with a wall between the fourth and fifth positions, the line consists of the second to
        // fourth positions and the hit point.
        if (!points.empty() && _physics.Linecast(points.back(), next, hit, _obstacles)) {
            points.push_back(hit.point);
            return;
        }
        points.push_back(next);
    }
}

} // namespace battle

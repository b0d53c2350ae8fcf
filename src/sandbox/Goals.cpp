/*
 * Goes through the capture points, the bombs and the flag on each update and brings their marks up
 * to date. The meshes of a mark are made when its entity is first seen and then kept in _marks;
 * after that, a banner only changes colour and a light only goes on or off. The name above a
 * banner is added again each time.
 */
#include "sandbox/Goals.h"

#include "battle/map/Map.h"
#include "match/modes/CapturePoints.h"
#include "match/modes/GunfightBombs.h"

namespace sandbox {

static constexpr float PoleHeight = 3.6f; // metres

void Goals::OnUpdate(float) {
    for (auto [id, point] : _entities.All<match::CapturePoint>()) {
        const core::Vector3& place = _entities.Get<physics::PhysTransform>(id)->Position();
        RaiseBanner(id, place, point.CurrentTeam, std::string(1, point.Name));
    }
    for (auto [id, bomb] : _entities.All<match::Bomb>()) {
        ShowBomb(id, bomb.IsPutted);
    }
    // _flag may be null, and the flag itself may not exist yet. Where there is a _flag, _capturing
    // must be set too, as it is used without a test.
    if (_flag && _flag->IsFlagCreated()) {
        RaiseBanner({}, _flag->GetFlagPosition(), _capturing->CurrentCaptureTeam(), "Flag");
    }
}

void Goals::RaiseBanner(core::EntityId id, const core::Vector3& place, core::EPlayerTeam team,
                        const std::string& name) {
    // A reference into the dictionary: it is null at first sight, and assigning to it below is
    // what stores the mark.
    platform::MeshView*& banner = _marks.GetOrAdd(id);
    if (!banner) {
        const platform::Material steel{{0.3f, 0.32f, 0.35f}};
        battle::AddPart(Object(), place + core::Vector3(0, PoleHeight / 2, 0), {0.08f, PoleHeight, 0.08f},
                        platform::Meshes::Box(), steel);
        // The cloth is 0.9 wide and centred 0.5 from the pole, so it runs from 0.05 to 0.95 and
        // starts just outside the pole's half width of 0.04. Its top is at 3.25 + 0.3 = 3.55, a
        // little below the pole's.
        banner = &battle::AddPart(Object(), place + core::Vector3(0.5f, PoleHeight - 0.35f, 0), {0.9f, 0.6f, 0.05f},
                                  platform::Meshes::Box(), {{}, platform::Pattern::Plain, 0.4f})
                      .Get<platform::MeshView>();
    }
    // Set on every update, as the point can change hands; the material above is therefore made
    // without a colour.
    banner->material.color = battle::TeamColor(team);
    _host.Lines().AddLabel(place + core::Vector3(0, PoleHeight + 0.3f, 0), name, {1, 1, 1, 0.9f});
}

void Goals::ShowBomb(core::EntityId id, bool isThere) {
    platform::MeshView*& light = _marks.GetOrAdd(id);
    if (!light) {
        const core::Vector3& place = _entities.Get<physics::PhysTransform>(id)->Position();
        light = &battle::AddPart(Object(), place + core::Vector3(0, 0.2f, 0), {0.25f, 0.25f, 0.25f},
                                 platform::Meshes::Sphere(), {{1, 0.25f, 0.1f}, platform::Pattern::Plain, 0.8f})
                     .Get<platform::MeshView>();
    }
    // The light is made even if the bomb isn't there yet, and this hides it until it is.
    light->SetEnabled(isThere);
}

} // namespace sandbox

/*
 * Draws the objectives of the match and updates them on each call of Update. Capture points and
 * the flag come from the goal board, and their parts are built the first time a goal is seen and
 * only tinted, moved or hidden after that. Bombs are read from the entities themselves. Everything
 * hangs under one parent object, which Dispose destroys, so the stored view pointers are valid
 * only as long as that parent exists.
 */
#include "battle/map/GoalViews.h"

#include "match/modes/Dominance.h"
#include "match/modes/GunfightBombs.h"
#include "physics/PhysTransform.h"
#include "physics/queries/LayerMasks.h"
#include "platform/drawing/Parts.h"
#include "shell/scenery/props/Props.h"

namespace battle {

using shell::AddStencil;
using shell::PaintOf;

static constexpr float SignSize = 0.62f;

static std::shared_ptr<const platform::Mesh> LetterOnAllSides(char letter) {
    platform::MeshBuilder builder;
    builder.Paint(PaintOf("White"), 0.6f);
    for (int side = 0; side < 4; ++side) {
        const btQuaternion turn(btVector3(0, 1, 0), SIMD_HALF_PI * static_cast<float>(side));
        builder.SetFrame(btTransform(turn));
        AddStencil(builder, std::string(1, letter), {0, 0, SignSize / 2 + 0.01f}, SignSize * 0.66f);
    }
    return builder.TakePlain();
}

/// Builds the border of a capture area, and its letter if it has one. Players who come from the south can read it.
static std::shared_ptr<const platform::Mesh> PaintOnTheFloor(char letter) {
    constexpr float Width = 0.12f;
    // Half a line's width inside the area, so the outer edge of the border is the edge of the
    // area.
    constexpr float Reach = match::AreaReach - Width / 2;
    platform::MeshBuilder builder;
    builder.Paint({0.95f, 0.95f, 0.92f}, 0.5f);
    for (const float side : {-Reach, Reach}) {
        builder.AddBox({side, 0.01f, 0}, {Width, 0.03f, 2 * Reach + Width});
        builder.AddBox({0, 0.01f, side}, {2 * Reach + Width, 0.03f, Width});
    }
    if (letter != 0) {
        builder.SetFrame(shell::LyingFlat());
        AddStencil(builder, std::string(1, letter), {0, 0, 0.03f}, 2);
    }
    return builder.TakePlain();
}

void GoalViews::Update(float) {
    if (!_parent) {
        return;
    }
    for (const Goal& goal : _board.Goals()) {
        // The board lists bombs only shortly before they explode, but a planted bomb must be
        // visible all the time. That is why bombs are handled in the loop below.
        if (goal.kind != Goal::Kind::Bomb) {
            ShowCaptureArea(goal);
        }
    }
    for (auto [id, bomb] : _entities.All<match::Bomb>()) {
        ShowBomb(id, bomb.IsPutted);
    }
}

void GoalViews::Dispose() {
    if (_parent) {
        // Takes all banners, floors and bombs with it. The pointers in `_marks` and `_bombs` are
        // not cleared, so Update checks the parent before it uses them.
        _parent->Destroy();
    }
}

void GoalViews::ShowCaptureArea(const Goal& goal) {
    constexpr float Reach = match::AreaReach - 0.1f; // inside the border
    constexpr float Above = 0.05f;
    Mark& mark = _marks.GetOrAdd(goal.id);
    if (!mark.banner) {
        RaiseBanner(goal, mark);
        const auto addFloor = [&](float height) {
            return &AddPart(*_parent, goal.position + core::Vector3(0, height, 0), {2 * Reach, 0.01f, 2 * Reach},
                            platform::Meshes::Box(), {{}, platform::Pattern::Plain, 0.5f})
                        .Get<platform::MeshView>();
        };
        mark.floor = addFloor(Above);
        // Lies 0.015 above the other plate. Both are 0.01 thick, so they don't touch and the
        // progress shows on top.
        mark.progress = addFloor(Above + 0.015f);
    }
    constexpr float Hidden = 1.2f; // metres from the camera; the pole is invisible when closer
    constexpr float Clear = 3.6f;
    const core::Vector3 offset = _camera.Get().Object().Position() - goal.position;
    // Fades with the horizontal distance: 0 up to 1.2 metres, 0.5 at 2.4 and 1 from 3.6.
    mark.pole->opacity = std::clamp((std::hypot(offset.x(), offset.z()) - Hidden) / (Clear - Hidden), 0.0f, 1.0f);
    const auto tint = [&](platform::MeshView& view, game::EPlayerTeam team, float alpha) {
        platform::Color color = _styles.GetOwnerColor(team, {0.38f, 0.41f, 0.45f});
        color.a = alpha;
        view.material.color = color;
    };
    const game::EPlayerTeam team = goal.kind == Goal::Kind::Flag ? goal.taker : goal.owner;
    tint(*mark.banner, team, 1);
    tint(*mark.floor, team, 0.3f);
    mark.floor->SetEnabled(team != game::EPlayerTeam::None);
    tint(*mark.progress, goal.advancer, 0.6f);
    mark.progress->SetEnabled(goal.progress > 0 && goal.progress < 1 && goal.advancer != game::EPlayerTeam::None);
    platform::SceneObject& taken = mark.progress->Object(); // grows from one edge to the other
    taken.SetLocalScale({2 * Reach, 0.01f, 2 * Reach * std::max(goal.progress, 0.01f)});
    // Moves the middle so that one edge stays in place. At a progress of 0.25 the plate is half a
    // Reach deep and its middle is at -0.75 Reach, so it covers -Reach to -0.5 Reach.
    taken.SetLocalPosition(goal.position + core::Vector3(0, Above + 0.015f, Reach * (goal.progress - 1)));
}

float GoalViews::PoleHeightAt(const core::Vector3& foot) const {
    constexpr float MaxHeight = 3.6f; // metres
    constexpr float Gap = 0.1f;       // between the pole and a low ceiling
    const core::Vector3 up(0, 1, 0);
    physics::RaycastHitResult ceiling;
    // Starts one metre above the foot, so the ray can't hit the floor itself. A ceiling 3 metres
    // up gives a pole of 2.9, and one at 4 metres leaves it at the maximum of 3.6.
    const bool isIndoors = _physics.Raycast({foot + up, up}, ceiling, MaxHeight, physics::LayerMasks::Map());
    return isIndoors ? std::min(MaxHeight, ceiling.point.y() - foot.y() - Gap) : MaxHeight;
}

void GoalViews::RaiseBanner(const Goal& goal, Mark& mark) {
    const platform::Material steel{{0.3f, 0.32f, 0.35f}};
    const float height = PoleHeightAt(goal.position);
    mark.pole = &AddPart(*_parent, goal.position + core::Vector3(0, height / 2, 0), {0.08f, height, 0.08f},
                         platform::Meshes::Box(), steel)
                     .Get<platform::MeshView>();
    const bool hasLetter = goal.letter != 0;
    const core::Vector3 top = goal.position + core::Vector3(0, height - 0.35f, 0);
    // A flag hangs beside the pole, from 0.05 to 0.95 along x, while a letter's cube sits around
    // it.
    mark.banner = &AddPart(*_parent, top + core::Vector3(hasLetter ? 0 : 0.5f, 0, 0),
                           hasLetter ? core::Vector3(1, 1, 1) * SignSize : core::Vector3(0.9f, 0.6f, 0.05f),
                           platform::Meshes::Box(), {{}, platform::Pattern::Plain, 0.4f})
                       .Get<platform::MeshView>();
    if (hasLetter) {
        AddPart(*_parent, top, {1, 1, 1}, LetterOnAllSides(goal.letter), {{}});
    }
    AddPart(*_parent, goal.position, {1, 1, 1}, PaintOnTheFloor(goal.letter), {{}});
}

void GoalViews::ShowBomb(core::EntityId id, bool isThere) {
    BombView*& bomb = _bombs.GetOrAdd(id);
    if (!bomb) {
        platform::SceneObject& object = _parent->AddChild("Bomb");
        object.SetPosition(_entities.Get<physics::PhysTransform>(id)->Position());
        bomb = &object.Add<BombView>();
    }
    // The view is kept and only switched off, so the same object serves when the bomb is there
    // again.
    bomb->Object().SetActive(isThere);
    if (isThere) {
        bomb->Show(_matchStatus.SecondsLeft);
    }
}

} // namespace battle

#include "battle/map/GoalViews.h"

#include "battle/map/Map.h"
#include "battle/map/kit/Kit.h"
#include "match/modes/GunfightBombs.h"
#include "physics/PhysTransform.h"

namespace battle {

static constexpr float PoleHeight = 3.6f; // metres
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

void GoalViews::Update(float) {
    if (!_parent) {
        return;
    }
    for (const Goal& goal : _board.Goals()) {
        if (goal.kind != Goal::Kind::Bomb) {
            RaiseBanner(goal);
        }
    }
    for (auto [id, bomb] : _entities.All<match::Bomb>()) {
        ShowBomb(id, bomb.IsPutted);
    }
}

void GoalViews::Dispose() {
    if (_parent) {
        _parent->Destroy();
    }
}

void GoalViews::RaiseBanner(const Goal& goal) {
    platform::MeshView*& banner = _marks.GetOrAdd(goal.id);
    if (!banner) {
        const platform::Material steel{{0.3f, 0.32f, 0.35f}};
        AddPart(*_parent, goal.place + core::Vector3(0, PoleHeight / 2, 0), {0.08f, PoleHeight, 0.08f},
                platform::Meshes::Box(), steel);
        const bool hasLetter = goal.letter != 0;
        const core::Vector3 top = goal.place + core::Vector3(0, PoleHeight - 0.35f, 0);
        banner = &AddPart(*_parent, top + core::Vector3(hasLetter ? 0 : 0.5f, 0, 0),
                          hasLetter ? core::Vector3(1, 1, 1) * SignSize : core::Vector3(0.9f, 0.6f, 0.05f),
                          platform::Meshes::Box(), {{}, platform::Pattern::Plain, 0.4f})
                      .Get<platform::MeshView>();
        if (hasLetter) {
            AddPart(*_parent, top, {1, 1, 1}, LetterOnAllSides(goal.letter), {{}});
        }
    }
    const game::EPlayerTeam team = goal.kind == Goal::Kind::Flag ? goal.taker : goal.owner;
    banner->material.color = _styles.GetOwnerColor(team, {0.38f, 0.41f, 0.45f});
}

void GoalViews::ShowBomb(core::EntityId id, bool isThere) {
    platform::MeshView*& light = _marks.GetOrAdd(id);
    if (!light) {
        const core::Vector3& place = _entities.Get<physics::PhysTransform>(id)->Position();
        light = &AddPart(*_parent, place + core::Vector3(0, 0.2f, 0), {0.25f, 0.25f, 0.25f}, platform::Meshes::Sphere(),
                         {{1, 0.25f, 0.1f}, platform::Pattern::Plain, 0.8f})
                     .Get<platform::MeshView>();
    }
    light->SetEnabled(isThere);
}

} // namespace battle

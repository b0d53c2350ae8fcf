#pragma once

#include "core/math/QuaternionUtility.h"
#include "inventory/AbilityControllers.h"
#include "match/MatchRules.h"
#include "match/SharedGameLogic.h"
#include "match/host/StandaloneProject.h"
#include "physics/PhysRigidbodyObject.h"
#include "physics/PhysTransform.h"
#include "physics/TestWorld.h"
#include "players/TestRecords.h"
#include "players/movement/CharacterContext.h"
#include "players/registry/PlayerServices.h"
#include "players/signals/PlayerSignalBus.h"

#include <gtest/gtest.h>

#include <functional>

namespace players {

/// A match with a single player controlled through input, by default on the Arena map.
class MovementMatch {
public:
    /// `addBindings` can add bindings to the match's container.
    explicit MovementMatch(int framesPerSecond = 60, const std::function<void(core::Container&)>& addBindings = {},
                           game::EScene scene = game::EScene::DeathmatchDay)
        : frame(1.0f / static_cast<float>(framesPerSecond)) {
        _records.BindTo(_project.container);
        SetAbility(_project.container, "Passive.InvulnerabilityOnSpawn", {2});
        SetAbility(_project.container, "Sprint", {1.25f});
        _logic.CreateSceneContainer({.GameMode = game::EGameMode::Deathmatch, .Scene = scene});
        Get<match::MatchRules>().Common.WaitForRespawn = 1000; // no automatic respawns during a test
        if (addBindings) {
            addBindings(_logic.SceneContainer());
        }
        _logic.BuildGameplayContainer();
        _logic.CreatePhysicScene(scene);
        id = Get<IPlayersSpawner>().Spawn({.Id = 1, .Skin = "Player"}, {}, {});
        Play(0.1f);
    }

    template <class T>
    T& Get() {
        return _logic.SceneContainer().Get<T>();
    }
    match::GameSettings& Settings() { return _records.settings; }

    /// Places the player with the given view direction, and lets the body come to rest.
    void Place(const core::Vector3& position, float yaw) {
        Get<IPlayersSpawner>().PlacePlayerToPosition(id, position,
                                                     core::QuaternionUtility::RotationAxisDeg({0, 1, 0}, yaw));
        Play(0.3f);
    }

    /// Pushes the stick in this direction for `seconds`, and calls `watch` after each frame.
    template <class F>
    void Play(float seconds, core::Vector2 stick, F watch) {
        const auto frames = std::lround(seconds / frame);
        for (long i = 0; i < frames; ++i) {
            if (!IsEmpty(stick)) {
                Input().SetMoveInput(id, stick, frame);
            }
            _project.Frame(frame, _logic);
            watch();
        }
    }
    void Play(float seconds, core::Vector2 stick = {}) {
        Play(seconds, stick, [] {});
    }

    void Command(EInputCommand command) { Input().SetInputCommand(id, command); }
    void Enable() { Get<IPlayersManager>().Enable(id); }
    void Die() {
        Context().Character->Status = ECharacterStatus::Dead;
        Get<IPlayerBus>().Fire(PlayerDeadSignal{*Context().Player, *Context().Player, {}});
    }

    const core::Vector3& Position() { return Context().Transform->Position(); }
    float Speed() {
        const core::Vector3& velocity = Context().PlayerRigidbody->Velocity;
        return std::hypot(velocity.x(), velocity.z());
    }
    ECharacterState State() { return Context().CurrentState; }
    CharacterContext& Context() { return *Get<ICharacterContextDatabase>().Get(id); }
    IPlayerInputHandler& Input() { return Get<IPlayerInputHandler>(); }

    const float frame; // length of a frame in seconds
    core::EntityId id;

private:
    TestRecords _records;
    match::StandaloneProject _project;
    match::SharedGameLogic _logic{_project.container};
};

} // namespace players

#pragma once

#include "core/mediation/EngineEvents.h"
#include "core/mediation/GameModeEventMediator.h"
#include "inventory/loadouts/LoadoutProviders.h"
#include "match/ModeChoice.h"
#include "match/SampleRoster.h"
#include "match/ScoreLine.h"
#include "match/SharedGameLogic.h"
#include "match/WeaponHandling.h"
#include "players/bodies/HitBoxes.h"
#include "players/registry/PlayerServices.h"
#include "players/registry/Roster.h"

#include <functional>

namespace match {

struct SampleMatchSettings {
    bool HasLocalPlayer = false; // the first player is led by the device's input
};

/// Plays the chosen mode on the arena without the application around it, and another match whenever a switch is asked
/// for. The project has a ModeChoice.
class SampleMatch {
public:
    /// `addParts` binds what the test brings to each match.
    SampleMatch(core::Container& project, const SampleMatchSettings& settings,
                std::function<void(core::Container&)> addParts = {})
        : _choice(project.Get<ModeChoice>()), _settings(settings), _addParts(std::move(addParts)), _logic(project) {
        auto& scheduler = project.Get<core::Scheduler>();
        _choice.OnSwitch.Subscribe(_switches, [&] {
            _nextMatch.End(); // one is enough, however often it was asked for
            scheduler.NextFrame(_nextMatch, [this] { Start(); });
        });
        Start();
    }

    /// One frame. The players appear in the second one.
    void Update(float deltaTime) {
        auto& events = Container().Get<core::IEngineEventMediator>();
        events.Update(deltaTime);
        events.LateUpdate(deltaTime);
    }

    /// Of the present match.
    core::Container& Container() { return _logic.SceneContainer(); }
    /// In the order in which they joined: team after team.
    std::vector<core::EntityId> Players() {
        std::vector<core::EntityId> players;
        for (auto&& [id, player] : Container().Get<players::IPlayersDatabase>().All()) {
            players.push_back(id);
        }
        return players;
    }

private:
    void Start() {
        _logic.CreateSceneContainer(_choice.Mode);
        Container().Bind<core::GameModeEventMediator>().AtOnce();
        Container().Bind<players::HitBoxesDriver>();
        Container().Bind<WeaponHandling>();
        Container().Bind<inventory::LocalPlayerLoadoutProvider>();
        Container().Bind<ScoreLine>();
        if (_addParts) {
            _addParts(Container());
        }
        if (auto* roster = Container().Find<players::ILocalPlayerInfoFactory>()) {
            Container().Get<players::IPlayersInfoDatabase>().AddRange(roster->CreatePlayersList());
        } else {
            AddSamplePlayers(Container(), _settings.HasLocalPlayer);
        }
        _logic.BuildGameplayContainer();
        _logic.CreatePhysicScene(_choice.Scene);
        _choice.TellLoaded();
    }

    ModeChoice& _choice;
    SampleMatchSettings _settings;
    std::function<void(core::Container&)> _addParts;
    SharedGameLogic _logic;
    core::Lifetime _switches;
    core::Lifetime _nextMatch;
};

} // namespace match

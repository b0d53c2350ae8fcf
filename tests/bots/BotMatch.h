#pragma once

#include "bots/AiBehaviourController.h"
#include "bots/AiModelDatabase.h"
#include "bots/BotsInstaller.h"
#include "bots/senses/AiSensorRefreshController.h"
#include "match/SharedGameLogic.h"
#include "match/host/StandaloneProject.h"
#include "physics/PhysTransform.h"
#include "players/bodies/HitBoxes.h"
#include "players/registry/PlayerServices.h"
#include "trees/Blackboard.h"
#include "trees/NodeTable.h"
#include "trees/TreeTexts.h"

#include <gtest/gtest.h>

namespace bots {

/// A bot on the Arena map, controlled by behaviour trees that the test provides, and a player of the other team six
/// metres to its right. Both look along the z axis.
class BotMatch {
public:
    explicit BotMatch(const AiProperties& properties = {}, bool hasSenses = false) {
        for (const std::string& tree : _project.records.Names("Trees")) { // so that the test's trees can include them
            const auto bytes = _project.records.GetRawData(tree, "Trees");
            _trees.files[tree] = {bytes.begin(), bytes.end()};
        }
        _trees.files["Test"] = "\"ReturnSuccess\""; // until the test provides another tree
        _logic.CreateSceneContainer({.GameMode = game::EGameMode::Deathmatch, .Scene = game::EScene::DeathmatchDay});
        core::Container& match = _logic.SceneContainer();
        core::RawInstaller::Install<RawBotsDataInstaller>(match);
        core::RawInstaller::Install<RawBotsInstaller>(match);
        match.BindFactory<AiModelDatabaseAssets>([&](core::Container&) {
            return std::make_unique<AiModelDatabaseAssets>(
                AiModelDatabaseAssets{.ModeSettings = {{.Id = game::EGameMode::Deathmatch, .BehaviorId = "Test"}},
                                      .Models = {{.Id = AiId("Bot"), .Properties = properties}}});
        });
        if (!hasSenses) {
            // So that the bot only knows what the test writes into its memory.
            match.Unbind<AiSensorRefreshController>();
        }
        match.BindFactory<trees::TreeFiles>([this](core::Container& container) {
            return std::make_unique<trees::TreeFiles>(_trees, container.Get<trees::NodeTable>());
        });
        match.Bind<players::HitBoxesDriver>();
        _logic.BuildGameplayContainer();
        _logic.CreatePhysicScene(game::EScene::DeathmatchDay);
        enemy = Join(1, players::EPlayerType::Local, players::EPlayerTeam::Alpha, {6, 0, -33});
        bot = Join(2, players::EPlayerType::Bot, players::EPlayerTeam::Bravo, {0, 0, -33});
        Play(0.6f); // until the bot's tree has started
    }

    template <class T>
    T& Get() {
        return _logic.SceneContainer().Get<T>();
    }
    template <class T>
    T& Of(core::EntityId id) {
        return *Get<core::EntitiesContext>().Get<T>(id);
    }
    AiComponent& Ai() { return Of<AiComponent>(bot); }
    template <class T>
    const T& Variable(const char* name) {
        return Ai().Blackboard->Get<T>(name);
    }

    /// Gives the bot this tree and starts it.
    void Follow(const std::string& tree) {
        _trees.files["Test"] = tree;
        auto& behaviours = Get<AiBehaviourController>();
        behaviours.StopBehaviourTree(Ai());
        behaviours.CreateBTOwnerAndBlackboard(Ai(), "Test");
        behaviours.StartBehaviourTree(Ai());
    }
    /// Gives the bot this tree, and returns the tree's status after its first frame.
    trees::EStatus Answer(const std::string& tree) {
        Follow(tree);
        Play(Frame);
        return Ai().BehaviourTree->Nodes().front().Node->Status();
    }

    core::EntityId Join(core::PlayerId id, players::EPlayerType type, players::EPlayerTeam team,
                        const core::Vector3& position) {
        return Get<players::IPlayersSpawner>().Spawn(
            {.Id = id, .Type = type, .Team = team, .AiModel = "Bot", .Skin = "Player"}, position, {});
    }

    void Play(float seconds) {
        for (float passed = 0; passed < seconds; passed += Frame) {
            _project.Frame(Frame, _logic);
        }
    }

    static constexpr float Frame = 1.0f / 60;
    core::EntityId bot;
    core::EntityId enemy;

private:
    match::StandaloneProject _project;
    match::SharedGameLogic _logic{_project.container};
    trees::TreeTexts _trees;
};

} // namespace bots

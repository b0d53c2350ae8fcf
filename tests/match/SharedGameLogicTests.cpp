/*
 * A match is replaced from within its own update, and a count of living AgainButton objects shows
 * when the old one is destroyed. The count stays 1 through the engine update that makes the new
 * container. It falls to 0 at the next project.Advance(), since nothing binds a button in the new
 * match.
 */
#include "match/SharedGameLogic.h"

#include "core/mediation/EngineEvents.h"
#include "match/host/StandaloneProject.h"

#include <gtest/gtest.h>

namespace match {

namespace {

/// Starts a new match when it is updated.
class AgainButton final : public core::Implements<core::IUpdatable> {
public:
    AgainButton(SharedGameLogic& logic, int& left) : _logic(logic), _left(left) { ++_left; }
    ~AgainButton() override { --_left; }

    void Update(float) override {
        _logic.CreateSceneContainer({.GameMode = game::EGameMode::Deathmatch});
        EXPECT_EQ(_left, 1) << "the old match must survive its own update";
    }

private:
    SharedGameLogic& _logic;
    int& _left;
};

} // namespace

TEST(SharedGameLogic, LetsAMatchEndDuringItsOwnUpdate) {
    StandaloneProject project;
    int left = 0;
    SharedGameLogic logic(project.container);
    project.container.BindInstance(logic);
    project.container.BindInstance(left);
    logic.CreateSceneContainer({.GameMode = game::EGameMode::Deathmatch});
    logic.SceneContainer().Bind<AgainButton>();
    logic.BuildGameplayContainer();
    // Kept to compare addresses. The old button is still counted at that point, so the old match
    // hasn't been released yet.
    const core::Container* first = &logic.SceneContainer();

    logic.SceneContainer().Get<core::IEngineEventMediator>().Update(0.1f);
    EXPECT_NE(&logic.SceneContainer(), first);
    EXPECT_EQ(left, 1);
    project.Advance(0.1f);
    EXPECT_EQ(left, 0);
}

} // namespace match

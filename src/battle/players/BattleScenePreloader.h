#pragma once

#include "battle/players/BodyTemplates.h"
#include "battle/players/ragdolls/DeadPlayerRagdollController.h"
#include "players/registry/PlayerServices.h"
#include "shell/resources/Pools.h"
#include "shell/scenes/MapImages.h"
#include "shell/scenes/ScenePreloader.h"

namespace battle {

/// Preloads the bodies of all initial players, the local player's arms, the ground for ragdolls, and the backgrounds of
/// the windows that open after the match.
class BattleScenePreloader final : public core::Implements<shell::IScenePreloader> {
public:
    BattleScenePreloader(const players::IPlayersInfoDatabase& infos, const BodyTemplates& templates,
                         shell::ITemplatesPool& pool, RagdollGround& ground, shell::MapImages& pictures,
                         const players::MatchInfo& match)
        : _infos(infos), _templates(templates), _pool(pool), _ground(ground), _pictures(pictures), _match(match) {}

    core::Routine Run() override;

private:
    /// Returns the names of the templates, once for each instance that is needed.
    std::vector<std::string> Names() const;
    void Preload(const std::string& name);

    const players::IPlayersInfoDatabase& _infos;
    const BodyTemplates& _templates;
    shell::ITemplatesPool& _pool;
    RagdollGround& _ground;
    shell::MapImages& _pictures;
    const players::MatchInfo& _match;
};

} // namespace battle

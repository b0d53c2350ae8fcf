#pragma once

#include "battle/players/BodyTemplates.h"
#include "battle/players/ragdolls/DeadPlayerRagdollController.h"
#include "players/registry/PlayerServices.h"
#include "shell/resources/Pools.h"
#include "shell/scenes/MapImages.h"
#include "shell/scenes/ScenePreloader.h"

namespace battle {

/// Makes the bodies of all who begin to play, the own arms, and the ground that the dead will fall on. Unpacks what
/// lies behind the windows after the match.
class BattleScenePreloader final : public core::Implements<shell::IScenePreloader> {
public:
    BattleScenePreloader(const players::IPlayersInfoDatabase& infos, const BodyTemplates& templates,
                         shell::ITemplatesPool& pool, RagdollGround& ground, shell::MapImages& pictures,
                         const players::MatchInfo& match)
        : _infos(infos), _templates(templates), _pool(pool), _ground(ground), _pictures(pictures), _match(match) {}

    core::Routine Run() override;

private:
    /// The names of the templates, as often as they are needed.
    std::vector<std::string> Names() const;
    void Make(const std::string& name);

    const players::IPlayersInfoDatabase& _infos;
    const BodyTemplates& _templates;
    shell::ITemplatesPool& _pool;
    RagdollGround& _ground;
    shell::MapImages& _pictures;
    const players::MatchInfo& _match;
};

} // namespace battle

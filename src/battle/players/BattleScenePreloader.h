#pragma once

#include "battle/players/BodyTemplates.h"
#include "players/registry/PlayerServices.h"
#include "shell/resources/Pools.h"
#include "shell/scenes/ScenePreloader.h"

namespace battle {

/// Makes the bodies of all who begin to play, and the own arms.
class BattleScenePreloader final : public core::Implements<shell::IScenePreloader> {
public:
    BattleScenePreloader(const players::IPlayersInfoDatabase& infos, const BodyTemplates& templates,
                         shell::ITemplatesPool& pool)
        : _infos(infos), _templates(templates), _pool(pool) {}

    core::Routine Run() override;

private:
    /// Of the templates, as often as they are needed.
    std::vector<std::string> Names() const;
    void Make(const std::string& name);

    const players::IPlayersInfoDatabase& _infos;
    const BodyTemplates& _templates;
    shell::ITemplatesPool& _pool;
};

} // namespace battle

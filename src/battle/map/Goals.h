#pragma once

#include "battle/players/TeamStyles.h"
#include "core/entities/EntitiesContext.h"
#include "core/mediation/Lifecycle.h"
#include "core/mediation/Updatables.h"
#include "match/modes/GunfightFlag.h"
#include "platform/drawing/Views.h"
#include "platform/host/Host.h"

namespace battle {

/// Marks what teams fight for: points and the flag by a banner in the colour of who has it, bombs by a light.
class Goals final : public core::Implements<core::IUpdatable, core::IDisposable> {
public:
    Goals(platform::Host& host, core::EntitiesContext& entities, const match::IGunfightFlagController* flag,
          const match::IFlagCapturingController* capturing, const ITeamColorStyleProvider& styles)
        : _host(host),
          _entities(entities),
          _flag(flag),
          _capturing(capturing),
          _styles(styles),
          _parent(host.Tree().Add("Goals")) {}

    void Update(float deltaTime) override;
    void Dispose() override;

private:
    void RaiseBanner(core::EntityId id, const core::Vector3& place, core::EPlayerTeam team, const std::string& name);
    void ShowBomb(core::EntityId id, bool isThere);

    platform::Host& _host;
    core::EntitiesContext& _entities;
    const match::IGunfightFlagController* _flag;
    const match::IFlagCapturingController* _capturing;
    const ITeamColorStyleProvider& _styles;
    platform::Handle<platform::SceneObject> _parent;
    core::Dictionary<core::EntityId, platform::MeshView*> _marks; // the null entity's is the flag's
};

} // namespace battle

#pragma once

#include "core/entities/EntitiesContext.h"
#include "match/modes/GunfightFlag.h"
#include "platform/drawing/Views.h"
#include "platform/host/Host.h"

namespace sandbox {

/// Marks what teams fight for: points and the flag by a banner in the colour of who has it, bombs by a light.
class Goals final : public platform::Component {
public:
    Goals(platform::Host& host, core::EntitiesContext& entities, const match::IGunfightFlagController* flag,
          const match::IFlagCapturingController* capturing)
        : _host(host), _entities(entities), _flag(flag), _capturing(capturing) {}

    void OnUpdate(float deltaSeconds) override;

private:
    void RaiseBanner(core::EntityId id, const core::Vector3& place, core::EPlayerTeam team, const std::string& name);
    void ShowBomb(core::EntityId id, bool isThere);

    platform::Host& _host;
    core::EntitiesContext& _entities;
    const match::IGunfightFlagController* _flag;
    const match::IFlagCapturingController* _capturing;
    core::Dictionary<core::EntityId, platform::MeshView*> _marks; // the null entity's is the flag's
};

} // namespace sandbox

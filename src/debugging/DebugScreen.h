#pragma once

#include "core/container/List.h"
#include "core/mediation/Updatables.h"
#include "debugging/DebugTools.h"
#include "platform/host/Host.h"
#include "platform/ui/Text.h"
#include "players/registry/Players.h"

namespace debugging {

/// A list in the corner from which one chooses, by the arrow keys, what is drawn and told. F3 shows and hides all of
/// it.
class DebugScreen final : public core::Implements<core::IAlwaysUpdatable, core::IDisposable> {
public:
    DebugScreen(platform::Host& host, core::EntitiesContext& entities, DebugPlayersController& players,
                const core::List<IDebugGizmo>& gizmos, const core::List<ADebugPanel>& panels);

    void Update(float deltaTime) override;
    void Dispose() override;

private:
    void ReadKeys();
    /// The line's next value, or with -1 the one before.
    void Change(int32_t step);
    void SelectNext(int32_t step);
    void Write();

    const platform::Input& _input;
    core::EntitiesContext& _entities;
    DebugPlayersController& _players;
    const core::List<IDebugGizmo>& _gizmos;
    const core::List<ADebugPanel>& _panels;
    platform::Handle<platform::SceneObject> _view;
    platform::Text* _titles;
    platform::Text* _contents;
    size_t _line = 0; // the player's, then those of the gizmos, then those of the panels
    bool _isShown = true;
};

} // namespace debugging

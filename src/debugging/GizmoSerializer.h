#pragma once

#include "core/container/List.h"
#include "debugging/DebugTools.h"
#include "storage/IDataService.h"

namespace debugging {

/// Remembers which gizmos are switched on, and whether they are drawn for all players, between sessions.
class GizmoSerializer {
public:
    explicit GizmoSerializer(storage::IDataService& data) : _data(data) {}

    /// Loads a gizmo's switches. A gizmo that was never saved stays unchanged.
    void LoadGizmo(IDebugGizmo& gizmo) const;
    void SaveGizmo(const IDebugGizmo& gizmo);

private:
    storage::IDataService& _data;
};

} // namespace debugging

#pragma once

#include "core/container/List.h"
#include "debugging/DebugTools.h"
#include "storage/IDataService.h"

namespace debugging {

/// Keeps the switches of drawings from start to start, by name.
class GizmoSerializer {
public:
    explicit GizmoSerializer(storage::IDataService& data) : _data(data) {}

    /// Loads a gizmo's switches. One that was never saved stays as it is.
    void LoadGizmo(IDebugGizmo& gizmo) const;
    void SaveGizmo(const IDebugGizmo& gizmo);

private:
    storage::IDataService& _data;
};

} // namespace debugging

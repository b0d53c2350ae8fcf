/*
 * Keeps the switches of gizmos in one dictionary, stored under a single key and indexed by gizmo
 * name. Loading and saving both start by reading the whole dictionary.
 */
#include "debugging/GizmoSerializer.h"

#include "storage/StoredRecords.h"

namespace debugging {

struct GizmoData {
    bool Enabled = false;
    bool DrawAllPlayers = false;
};
BOOST_DESCRIBE_STRUCT(GizmoData, (), (Enabled, DrawAllPlayers))

namespace {

using Gizmos = core::Dictionary<std::string, GizmoData>;
constexpr const char* Key = "GizmosDebug.Data";

Gizmos Load(const storage::IDataService& data) {
    return storage::GetObject<Gizmos>(data, Key).value_or(Gizmos());
}

} // namespace

void GizmoSerializer::LoadGizmo(IDebugGizmo& gizmo) const {
    const Gizmos stored = Load(_data);
    if (const GizmoData* found = stored.Find(gizmo.Name())) {
        gizmo.Enabled = found->Enabled;
        gizmo.DrawAllPlayers = found->DrawAllPlayers;
    }
}

void GizmoSerializer::SaveGizmo(const IDebugGizmo& gizmo) {
    // Reads the stored entries first, because the whole dictionary is written back: without this,
    // saving one gizmo would lose the switches of the others.
    Gizmos stored = Load(_data);
    stored.Set(gizmo.Name(), {gizmo.Enabled, gizmo.DrawAllPlayers});
    storage::SetObject(_data, Key, stored);
    _data.Save();
}

} // namespace debugging

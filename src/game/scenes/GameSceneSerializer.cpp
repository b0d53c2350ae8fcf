/*
 * Assembles a map's record by passing one GameSceneConfigData through the contributors in turn and
 * converting the result to JSON. The contributors change it in place, so their order decides the
 * order of points within each list.
 */
#include "game/scenes/GameSceneSerializer.h"

#include "core/logging/Logger.h"

namespace game {

core::ConfigSerializeData
GameSceneSerializer::Serialize(const std::string& sceneName,
                               const std::vector<const IGameSceneDataSerializable*>& contributors) {
    core::ConfigSerializeData result{{}, GameSceneConfigData::ConfigKindFolder, sceneName};
    if (contributors.empty()) {
        core::Logger::LogWarning("No serialized object found for scene:{0}", sceneName);
        return result;
    }
    GameSceneConfigData data;
    data.Id = sceneName;
    for (const IGameSceneDataSerializable* contributor : contributors) {
        contributor->Serialize(data);
    }
    result.Content = core::ToJson(data);
    return result;
}

template <class T>
static void Append(std::vector<T>& list, const std::vector<T>& more) {
    list.insert(list.end(), more.begin(), more.end());
}

void SpawnPointsTeamView::Serialize(GameSceneConfigData& data) const {
    data.TeamSpawnPoints.Clear();
    for (const Point& point : Points) {
        if (point.PlayerTeam) {
            data.TeamSpawnPoints.GetOrAdd(*point.PlayerTeam).push_back(point.Info);
        }
    }
}

void SniperPointsView::Serialize(GameSceneConfigData& data) const {
    // The team gets an entry even if Points is empty, and several views for one team end up in the
    // same list.
    Append(data.SniperPoints.GetOrAdd(Team), Points);
}

void SpawnPointsCaptureView::Serialize(GameSceneConfigData& data) const {
    for (size_t i = 0; i < Points.size(); ++i) {
        // With the names "ab" and three points, the points become A, B and blank. Letters beyond
        // the last point are ignored.
        const char letter = i < PointNames.size() ? PointNames[i] : ' ';
        // Only a to z are shifted, e.g. 'c' - 'a' + 'A' gives 'C'; other characters stay as they
        // are. The arithmetic yields an int, so the braces below need the cast to char.
        const bool isLower = letter >= 'a' && letter <= 'z';
        data.CapturePoints.push_back({Points[i], isLower ? static_cast<char>(letter - 'a' + 'A') : letter});
    }
}

void TutorialPointsView::Serialize(GameSceneConfigData& data) const {
    Append(data.TutorialPointData.BlockingBarrierPoints, Points.BlockingBarrierPoints);
    Append(data.TutorialPointData.Waypoints, Points.Waypoints);
}

} // namespace game

/*
 * Turns groups of points into functions that each write one kind of data into a map's record.
 * Collect() starts with an empty record and runs these functions in the given order, so lists of
 * the same kind grow in that order. SymmetricPoints() bundles several of them for maps with two
 * equal halves. Serialize() then converts the record for storage, and recognises a record without
 * points by its empty Id.
 */
#include "content/maps/GameSceneSerializer.h"

#include "core/logging/Logger.h"

#include <cctype>

namespace content {

using game::GameSceneConfigData;

template <class T>
static void Append(std::vector<T>& list, const std::vector<T>& more) {
    // The two lists must be different objects, because inserting a vector's own range into itself
    // is undefined.
    list.insert(list.end(), more.begin(), more.end());
}

template <auto List, class T>
static GameSceneDataSerializable AddTo(std::vector<T> points) {
    // The list to extend is chosen at compile time through a pointer to a member. The function
    // owns its points and copies them out on each run, so it can outlive the caller's list and be
    // applied to several records.
    return [points = std::move(points)](GameSceneConfigData& record) { Append(record.*List, points); };
}

GameSceneDataSerializable SpawnPointsTeamView(core::Dictionary<game::EPlayerTeam, Points> points) {
    // Assigns instead of appending: if two of these run on one record, only the teams of the later
    // one remain.
    return [points = std::move(points)](GameSceneConfigData& record) { record.TeamSpawnPoints = points; };
}

GameSceneDataSerializable SpawnPointsPlayersView(Points points) {
    return AddTo<&GameSceneConfigData::PlayerSpawnPoints>(std::move(points));
}

GameSceneDataSerializable SniperPointsView(game::EPlayerTeam team, Points points) {
    // GetOrAdd lets the first call for a team start its list and later calls extend it, so one
    // team's positions can be spread over several calls.
    return [=](GameSceneConfigData& record) { Append(record.SniperPoints.GetOrAdd(team), points); };
}

GameSceneDataSerializable PointsOfInterestView(Points points) {
    return AddTo<&GameSceneConfigData::InterestSpawnPoints>(std::move(points));
}

GameSceneDataSerializable SpawnPointsFlagView(Points points) {
    return AddTo<&GameSceneConfigData::FlagSpawnPoints>(std::move(points));
}

GameSceneDataSerializable SpawnPointsBombView(std::vector<game::BombSpawnPointData> points) {
    return AddTo<&GameSceneConfigData::BombSpawnPoints>(std::move(points));
}

GameSceneDataSerializable SpawnPointsCaptureView(const std::string& pointNames, const Points& points) {
    std::vector<game::CapturePointData> captures;
    for (const game::SpawnPointInfo& point : points) {
        const size_t place = captures.size();
        // The cast to an unsigned type comes first because toupper is undefined for negative
        // characters. With the names "ab" and three points, the letters are 'A', 'B' and a space.
        const int letter = place < pointNames.size() ? std::toupper(static_cast<uint8_t>(pointNames[place])) : ' ';
        captures.push_back({point, static_cast<char>(letter)});
    }
    return AddTo<&GameSceneConfigData::CapturePoints>(std::move(captures));
}

GameSceneDataSerializable SpawnPointsLootView(const Points& points, const std::vector<game::ItemSpawnChance>& chances) {
    std::vector<game::ItemLootPointData> loot;
    for (const game::SpawnPointInfo& point : points) {
        // Only the position is kept, so the direction that a loot point faces has no effect.
        loot.push_back({point.Position(), chances});
    }
    return AddTo<&GameSceneConfigData::ItemLootPointDatas>(std::move(loot));
}

GameSceneDataSerializable BlockingBarrierPointView(Points points) {
    return [=](GameSceneConfigData& record) { Append(record.TutorialPointData.BlockingBarrierPoints, points); };
}

GameSceneDataSerializable WaypointsPointView(std::vector<game::WaypointSpawnData> points) {
    return [=](GameSceneConfigData& record) { Append(record.TutorialPointData.Waypoints, points); };
}

GameSceneDataSerializable SymmetricPoints(const Points& soloSpawns, const Points& alphaSpawns,
                                          const game::SpawnPointInfo& centre, const game::SpawnPointInfo& side) {
    using game::EPlayerTeam;
    core::Dictionary<EPlayerTeam, Points> teams;
    teams.Add(EPlayerTeam::None, soloSpawns);
    teams.Add(EPlayerTeam::Alpha, alphaSpawns);
    teams.Add(EPlayerTeam::Bravo, Rotated(alphaSpawns));
    const game::SpawnPointInfo otherSide = Rotated(side);
    // The order of the side and centre points matters here: captures start with the side, so that
    // it becomes A and the centre B, while flags and bombs start with the centre.
    const std::vector<GameSceneDataSerializable> all{
        SpawnPointsTeamView(teams), SpawnPointsPlayersView(soloSpawns),
        SpawnPointsCaptureView("ABC", {side, centre, otherSide}), SpawnPointsFlagView({centre, side, otherSide}),
        SpawnPointsBombView({{centre, true}, {side, false}, {otherSide, false}})};
    // Captures the list by value, because the returned function runs after this call has ended.
    return [=](GameSceneConfigData& record) {
        std::ranges::for_each(all, [&](const GameSceneDataSerializable& addTo) { addTo(record); });
    };
}

GameSceneConfigData GameSceneSerializer::Collect(const std::string& map,
                                                 const std::vector<GameSceneDataSerializable>& points) {
    GameSceneConfigData record;
    for (const GameSceneDataSerializable& addTo : points) {
        // Set inside the loop on purpose: without any points the Id stays empty, which is what
        // Serialize() checks for.
        record.Id = map;
        addTo(record);
    }
    return record;
}

core::ConfigSerializeData GameSceneSerializer::Serialize(const std::string& map, const GameSceneConfigData& record) {
    if (record.Id.empty()) {
        core::Logger::LogWarning("No serialized object found for scene:{0}", map);
        return {{}, GameSceneConfigData::ConfigKindFolder, map};
    }
    return core::ConfigSerializeUtility::Serialize(record, map, GameSceneConfigData::ConfigKindFolder);
}

} // namespace content

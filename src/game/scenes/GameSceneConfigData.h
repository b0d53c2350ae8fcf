/*
 * Holds a map's points of interest as described structs, so that generic code can reach their
 * fields by name. GameSceneConfigData gathers the lists of one map, and SpawnPointInfo is the
 * building block that many of them share, with its private fields exposed through the read-only
 * ISpawnPointInfo. A finished record is handed to the context through SetContextConfigData, after
 * which readers share that same constant object until another replaces it.
 */
#pragma once

#include "core/collections/Dictionary.h"
#include "core/container/Implements.h"
#include "core/math/Vectors.h"
#include "game/ids/ItemId.h"
#include "game/ids/PlayerTeam.h"

#include <boost/describe.hpp>

#include <memory>
#include <string>
#include <vector>

namespace game {

/// A point on the map where something can spawn.
class ISpawnPointInfo {
public:
    virtual ~ISpawnPointInfo() = default;
    virtual core::Vector3 Position() const = 0;
    virtual core::Quaternion Rotation() const = 0;
    virtual core::Vector3 Forward() const = 0;
    virtual core::Vector3 LocalScale() const = 0;
};

/// A rotation in the format of map records.
struct SelfQuaternion {
    float X = 0;
    float Y = 0;
    float Z = 0;
    // Together with the zeros above, 1 makes the default the identity rotation, which agrees with
    // the default forward direction (0, 0, 1) of SpawnPointInfo.
    float W = 1;
};
BOOST_DESCRIBE_STRUCT(SelfQuaternion, (), (X, Y, Z, W))

class SpawnPointInfo final : public core::Implements<ISpawnPointInfo> {
public:
    // Gives a point that faces along z at scale 1, and lets the structs below hold a point by
    // value before it is filled.
    SpawnPointInfo() = default;
    explicit SpawnPointInfo(const core::Vector3& position, const core::Quaternion& rotation = {},
                            const core::Vector3& localScale = {1, 1, 1});

    core::Vector3 Position() const override { return _position; }
    core::Quaternion Rotation() const override {
        return {_tempQuaternion.X, _tempQuaternion.Y, _tempQuaternion.Z, _tempQuaternion.W};
    }
    core::Vector3 Forward() const override { return _forward; }
    core::Vector3 LocalScale() const override { return _localScale; }

private:
    core::Vector3 _position;
    // Stored beside the rotation, not derived from it on each call, so the two must agree. The
    // constructor with a position keeps them in step, but filling the fields one by one through
    // their description doesn't recompute this one.
    core::Vector3 _forward{0, 0, 1};
    core::Vector3 _localScale{1, 1, 1};
    // Kept as plain described floats, from which Rotation() builds a core::Quaternion on each
    // call.
    SelfQuaternion _tempQuaternion;

    // The private fields are described exactly as they are spelled, underscore included, so
    // renaming one also changes the name that code working on the description sees.
    BOOST_DESCRIBE_CLASS(SpawnPointInfo, (), (), (), (_position, _forward, _localScale, _tempQuaternion))
};

struct ItemSpawnChance {
    static constexpr std::string_view Required[] = {"Chance"};

    // The type is qualified because the member has the same name. Unqualified, the name would
    // change its meaning inside the struct, which C++ doesn't allow. The same holds for the
    // similar members below.
    game::ItemId ItemId;
    float Chance = 0;
};
BOOST_DESCRIBE_STRUCT(ItemSpawnChance, (), (ItemId, Chance))

struct ItemLootPointData {
    static constexpr std::string_view Required[] = {"Position"};

    core::Vector3 Position;
    std::vector<ItemSpawnChance> ItemSpawnChances;
};
BOOST_DESCRIBE_STRUCT(ItemLootPointData, (), (Position, ItemSpawnChances))

struct WaypointSpawnData {
    bool isTrigger = false;
    game::SpawnPointInfo SpawnPointInfo;
};
BOOST_DESCRIBE_STRUCT(WaypointSpawnData, (), (isTrigger, SpawnPointInfo))

struct BombSpawnPointData {
    static constexpr std::string_view Required[] = {"SpawnPointInfo"};

    game::SpawnPointInfo SpawnPointInfo;
    bool FlagForGunfightCaptureMode = false;
};
BOOST_DESCRIBE_STRUCT(BombSpawnPointData, (), (SpawnPointInfo, FlagForGunfightCaptureMode))

struct CapturePointData {
    static constexpr std::string_view Required[] = {"SpawnPointInfo", "Name"};

    game::SpawnPointInfo SpawnPointInfo;
    // A blank means that the point has no letter, which is also what SpawnPointsCaptureView writes
    // for points beyond the end of its names.
    char Name = ' ';
};
BOOST_DESCRIBE_STRUCT(CapturePointData, (), (SpawnPointInfo, Name))

struct TutorialPointData {
    std::vector<SpawnPointInfo> BlockingBarrierPoints;
    std::vector<WaypointSpawnData> Waypoints;
};
BOOST_DESCRIBE_STRUCT(TutorialPointData, (), (BlockingBarrierPoints, Waypoints))

/// The points of interest on a map. Each map has a record with its name in the category "GameScenes".
struct GameSceneConfigData {
    static constexpr const char* ConfigKindFolder = "GameScenes";

    std::string Id; // the name of the map
    // SpawnPointsTeamView clears this before filling it, whereas the views for the other lists add
    // to what is already there.
    core::Dictionary<EPlayerTeam, std::vector<SpawnPointInfo>> TeamSpawnPoints;
    core::Dictionary<EPlayerTeam, std::vector<SpawnPointInfo>> SniperPoints; // those under None are for every team
    std::vector<ItemLootPointData> ItemLootPointDatas;
    std::vector<SpawnPointInfo> InterestSpawnPoints;
    std::vector<SpawnPointInfo> PlayerSpawnPoints; // for battle royale, and teams without points of their own
    std::vector<SpawnPointInfo> FlagSpawnPoints;
    std::vector<BombSpawnPointData> BombSpawnPoints;
    std::vector<CapturePointData> CapturePoints;
    game::TutorialPointData TutorialPointData;
};
BOOST_DESCRIBE_STRUCT(GameSceneConfigData, (),
                      (Id, TeamSpawnPoints, SniperPoints, ItemLootPointDatas, InterestSpawnPoints, PlayerSpawnPoints,
                       FlagSpawnPoints, BombSpawnPoints, CapturePoints, TutorialPointData))

/// Provides the points of interest on the current map.
class IGameSceneConfigDataContext {
public:
    virtual ~IGameSceneConfigDataContext() = default;
    virtual void SetContextConfigData(std::shared_ptr<const GameSceneConfigData> configData) = 0;
    /// Returns null until a map is loaded.
    virtual std::shared_ptr<const GameSceneConfigData> GetContextConfigData() const = 0;
};

class GameSceneConfigDataContext final : public core::Implements<IGameSceneConfigDataContext> {
public:
    void SetContextConfigData(std::shared_ptr<const GameSceneConfigData> configData) override {
        // Only the pointer changes. Whoever fetched the previous record keeps it alive and
        // unchanged, and must call GetContextConfigData again to see the new one.
        _configData = std::move(configData);
    }
    std::shared_ptr<const GameSceneConfigData> GetContextConfigData() const override { return _configData; }

private:
    std::shared_ptr<const GameSceneConfigData> _configData;
};

} // namespace game

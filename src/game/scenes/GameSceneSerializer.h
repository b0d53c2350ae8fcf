#pragma once

#include "core/config/ConfigFileSaver.h"
#include "game/scenes/GameSceneConfigData.h"

#include <optional>

namespace game {

/// A part of a map's scene that adds points to the map's record.
class IGameSceneDataSerializable {
public:
    virtual ~IGameSceneDataSerializable() = default;
    virtual void Serialize(GameSceneConfigData& data) const = 0;
};

namespace GameSceneSerializer {

/// The record of a map, from its contributors in the scene's order. Without any it is warned of and has no content.
core::ConfigSerializeData Serialize(const std::string& sceneName,
                                    const std::vector<const IGameSceneDataSerializable*>& contributors);

} // namespace GameSceneSerializer

namespace detail {

/// Adds its points behind those that the record's list has.
template <auto List>
struct PointsView final : IGameSceneDataSerializable {
    using List_t = std::remove_cvref_t<decltype(std::declval<GameSceneConfigData&>().*List)>;

    explicit PointsView(List_t points) : Points(std::move(points)) {}
    void Serialize(GameSceneConfigData& data) const override {
        (data.*List).insert((data.*List).end(), Points.begin(), Points.end());
    }

    List_t Points;
};

} // namespace detail

using SpawnPointsPlayersView = detail::PointsView<&GameSceneConfigData::PlayerSpawnPoints>;
using PointsOfInterestView = detail::PointsView<&GameSceneConfigData::InterestSpawnPoints>;
using SpawnPointsFlagView = detail::PointsView<&GameSceneConfigData::FlagSpawnPoints>;
using SpawnPointsBombView = detail::PointsView<&GameSceneConfigData::BombSpawnPoints>;
using SpawnPointsLootView = detail::PointsView<&GameSceneConfigData::ItemLootPointDatas>;

/// Replaces the record's team points with its own; points without a team are left out.
struct SpawnPointsTeamView final : IGameSceneDataSerializable {
    struct Point {
        SpawnPointInfo Info;
        std::optional<EPlayerTeam> PlayerTeam;
    };

    explicit SpawnPointsTeamView(std::vector<Point> points) : Points(std::move(points)) {}
    void Serialize(GameSceneConfigData& data) const override;

    std::vector<Point> Points;
};

struct SniperPointsView final : IGameSceneDataSerializable {
    SniperPointsView(EPlayerTeam team, std::vector<SpawnPointInfo> points) : Team(team), Points(std::move(points)) {}
    void Serialize(GameSceneConfigData& data) const override;

    EPlayerTeam Team;
    std::vector<SpawnPointInfo> Points;
};

/// Names its points by the letters in order, in upper case; those left over by a blank.
struct SpawnPointsCaptureView final : IGameSceneDataSerializable {
    SpawnPointsCaptureView(std::string pointNames, std::vector<SpawnPointInfo> points)
        : PointNames(std::move(pointNames)), Points(std::move(points)) {}
    void Serialize(GameSceneConfigData& data) const override;

    std::string PointNames;
    std::vector<SpawnPointInfo> Points;
};

/// Both kinds of the tutorial's points.
struct TutorialPointsView final : IGameSceneDataSerializable {
    explicit TutorialPointsView(TutorialPointData points) : Points(std::move(points)) {}
    void Serialize(GameSceneConfigData& data) const override;

    TutorialPointData Points;
};

} // namespace game

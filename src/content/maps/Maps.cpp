/*
 * Holds the table of all maps. Each row combines the geometry, points and settings from a map's
 * own namespace with the scene id for each mode it is played in. The table is built on first use,
 * and later calls return the same one.
 */
#include "content/maps/Maps.h"

#include "content/maps/Arena.h"
#include "content/maps/Depot.h"
#include "content/maps/Training.h"

namespace content {

const std::vector<Map>& Maps() {
    using enum game::EGameMode;
    using game::EScene;
    // The first call runs the builders of all maps, and C++ makes other threads wait until the
    // table is complete. Fields that a row leaves out keep their defaults from Map: Depot and
    // Training have no Flight, and Training has no Links either. The fields have to follow the
    // order of their declaration in Map, or the row doesn't compile.
    static const std::vector<Map> maps{{.Name = Arena::Name,
                                        .Ambience = "Harbour",
                                        .WaterLevel = Arena::WaterLevel,
                                        .HighestHeight = Arena::HighestHeight,
                                        .Pieces = Arena::Pieces(),
                                        .Points = Arena::Record(),
                                        .Links = Arena::Links(),
                                        .Flight = Arena::Flight(),
                                        .Scenes = {{Gunfight, EScene::GunfightDay},
                                                   {Deathmatch, EScene::DeathmatchDay},
                                                   {Domination, EScene::Domination01},
                                                   {BattleRoyale, EScene::BattleRoyale},
                                                   {SoloDeathmatch, EScene::SoloDeathmatchDay}}},
                                       {.Name = Depot::Name,
                                        .Ambience = "Hall",
                                        .WaterLevel = Depot::WaterLevel,
                                        .HighestHeight = Depot::HighestHeight,
                                        .Pieces = Depot::Pieces(),
                                        .Points = Depot::Record(),
                                        .Links = Depot::Links(),
                                        .Scenes = {{Gunfight, EScene::GF01},
                                                   {Deathmatch, EScene::DeathmatchGF01},
                                                   {Domination, EScene::DominationGF01},
                                                   {SoloDeathmatch, EScene::SoloDeathmatchGF01}}},
                                       {.Name = Training::Name,
                                        .Ambience = "Wind",
                                        .WaterLevel = Training::WaterLevel,
                                        .HighestHeight = Training::HighestHeight,
                                        .Pieces = Training::Pieces(),
                                        .Points = Training::Record(),
                                        .Scenes = {{Tutorial, EScene::Tutorial01}}}};
    // The table is constant and lives until the program ends, so callers can keep references to
    // its rows.
    return maps;
}

} // namespace content

#include "content/Maps.h"

#include "content/Arena.h"

namespace content {

const std::vector<Map>& Maps() {
    using enum core::EGameMode;
    using core::EScene;
    static const std::vector<Map> maps{{.Name = Arena::Name,
                                        .WaterLevel = Arena::WaterLevel,
                                        .HighestHeight = Arena::HighestHeight,
                                        .Pieces = Arena::Pieces(),
                                        .Points = Arena::Record(),
                                        .Links = Arena::Links(),
                                        .Scenes = {{Gunfight, EScene::GunfightDay},
                                                   {Deathmatch, EScene::DeathmatchDay},
                                                   {Domination, EScene::Domination01},
                                                   {Tutorial, EScene::Tutorial01},
                                                   {SoloDeathmatch, EScene::SoloDeathmatchDay}}}};
    return maps;
}

} // namespace content

#pragma once

#include "game/online/NetworkHelper.h"
#include "game/scenes/SceneInfo.h"
#include "players/movement/CharacterContext.h"
#include "players/registry/PlayerInfo.h"
#include "weapons/AimingAssist.h"

namespace players {

/// Converts a player's input into movement impulses and view angles.
class CharacterContextHelper final : public core::Implements<ICharacterContextHelper> {
public:
    CharacterContextHelper(const CharacterInputSettings& settings, const IPlayerRigidbodyController& bodies,
                           const game::INetworkHelper& network, const MatchInfo& match,
                           const game::ISceneInfoDatabase& sceneInfos, const weapons::IAimingAssistController* assist)
        : _settings(settings),
          _bodies(bodies),
          _network(network),
          _match(match),
          _sceneInfos(sceneInfos),
          _assist(assist) {}

    void Move(CharacterContext& context) override;
    void Rotate(CharacterContext& context, float deltaTime) override;
    bool IsPlayerUnderWater(const CharacterContext& context) const override;
    bool IsMoving(const CharacterContext& context) const override;
    core::Vector3 GetCurrentMoveImpulse(const CharacterContext& context) const override;

private:
    /// Returns the speed: x sideways, y forwards.
    core::Vector2 GetSpeed(const CharacterModel& character, core::Vector2 input) const;

    const CharacterInputSettings& _settings;
    const IPlayerRigidbodyController& _bodies;
    const game::INetworkHelper& _network;
    const MatchInfo& _match;
    const game::ISceneInfoDatabase& _sceneInfos;
    const weapons::IAimingAssistController* _assist;
};

} // namespace players

#include "net/sync/Input.h"

#include "core/logging/Logger.h"
#include "game/online/NetworkHelper.h"

namespace net {

using ProtocolExtensions::ToClient;
using ProtocolExtensions::ToDto;

PlayerInputDto InputWriter::GetPlayerInput(core::EntityId playerId) const {
    const auto input = _entities.Get<players::UnprocessedPlayerInput>(playerId);
    return input ? ToDto(*input) : PlayerInputDto();
}

bool InputWriter::IsInputPresent(core::EntityId playerId) const {
    const auto input = _entities.Get<players::UnprocessedPlayerInput>(playerId);
    return input && !players::InputIsEmpty(*input);
}

PlayerClientDataDto InputWriter::GetPlayerClientData(core::EntityId playerId) const {
    const auto body = _entities.Get<players::Body>(playerId);
    return body ? GetPlayerHitCollidersData(*body) : PlayerClientDataDto();
}

PlayerClientDataDto InputWriter::GetPlayerHitCollidersData(const players::Body& body) {
    return {ToDto(body.HeadHitCollider->Position()), ToDto(body.BodyHitCollider->Position()),
            ToDto(body.BodyHitCollider->RotationEuler())};
}

void InputApplicator::ApplyInput(core::EntityId playerId, const PlayerInputDto& input, float deltaTime) {
    if (!_entities.Has<players::Player>(playerId)) {
        core::Logger::LogWarning("ApplyInput for non exist player {0}", playerId);
        return;
    }
    if (!input.MoveInput && !input.LookInput && !input.InputCommand) {
        core::Logger::LogWarning("input are empty !");
        return;
    }
    if (input.MoveInput || input.LookInput) {
        _inputs.ProcessMoveLookInput(playerId, ToClient(input.MoveInput.value_or(Vector2Dto())),
                                     ToClient(input.LookInput.value_or(Vector2Dto())), deltaTime, input.DeltaTime);
    }
    if (input.InputCommand) {
        _inputs.ProcessInputCommand(playerId, static_cast<players::EInputCommand>(*input.InputCommand),
                                    input.InputCommandArg);
    }
}

void PlayerClientDataApplicator::SetClientTimeStamp(core::EntityId playerId, int32_t clientTimeStamp) {
    if (const auto player = _entities.Get<game::NetworkPlayer>(playerId)) {
        player->ClientTimeStamp = clientTimeStamp;
    }
}

void PlayerClientDataApplicator::ApplyClientData(core::EntityId playerId, const PlayerClientDataDto& data, float) {
    SyncCollidersToClient(playerId, data);
}

void PlayerClientDataApplicator::SyncCollidersToClient(core::EntityId playerId, const PlayerClientDataDto& data) {
    const auto body = _entities.Get<players::Body>(playerId);
    if (!body) {
        return;
    }
    if (data.HeadHitColliderPosition) {
        body->HeadHitCollider->SetPosition(ToClient(*data.HeadHitColliderPosition));
    }
    if (data.BodyHitColliderPosition) {
        body->BodyHitCollider->SetPosition(ToClient(*data.BodyHitColliderPosition));
    }
    if (data.BodyHitColliderRotation) {
        body->BodyHitCollider->SetRotationEuler(ToClient(*data.BodyHitColliderRotation));
    }
}

} // namespace net

#pragma once

#include "core/mediation/Updatables.h"
#include "core/runtime/Event.h"
#include "match/RemoteEventsSender.h"
#include "net/sync/MatchStatusWriter.h"
#include "net/sync/StateWriter.h"

namespace net {

/// An update to an individual entity, or to the match, between two world states.
using EntityRecord =
    std::variant<CommandDtoS2C, CharacterDtoS2C, WeaponDtoS2C, InventoryDtoS2C, ActiveAbilityDtoS2C, ArmsContextDtoS2C,
                 MatchStateDtoS2C, LootStateDtoS2C, TransformDtoS2C, TickRecordDtoS2C>;

/// Converts changes in the match to records. Commands and loot are sent immediately, in order. Everything else is sent
/// at the end of the frame. Records of a player's health, weapon and hands are left out if they equal the last ones.
/// The match's state is also sent every tenth of a second, even if it hasn't changed.
class RemoteEventsSender final : public core::Implements<match::IRemoteEventsSender, core::ILateUpdatable> {
public:
    RemoteEventsSender(core::EntitiesContext& entities, const StateWriter& writer,
                       const match::MatchStatus& matchStatus, const core::ITimeStampProvider& clock)
        : _entities(entities), _writer(writer), _matchStatus(matchStatus), _clock(clock) {}

    core::Event<const EntityRecord&> OnRecord;

    void OnAddCommand(const match::CommandData& command) override;
    void OnUpdateCharacter(core::EntityId id, players::Character&) override { Changed(id).HasCharacter = true; }
    void OnUpdateTransform(core::EntityId id, physics::PhysTransform&) override { Changed(id).HasTransform = true; }
    void OnUpdateInventory(core::EntityId id, inventory::PlayerInventory&) override { Changed(id).HasInventory = true; }
    void OnUpdateWeaponComponent(core::EntityId id, weapons::Weapon&) override { Changed(id).HasWeapon = true; }
    void OnUpdateArmsContext(core::EntityId id, weapons::ArmsContext&) override { Changed(id).HasArms = true; }
    void OnUpdateActiveAbility(core::EntityId id, inventory::ActiveAbility&) override { Changed(id).HasAbility = true; }
    void UpdateLootState(core::EntityId lootId, bool isDestroyed) override;
    void UpdateMatchState(match::EGameplayState) override { _hasNewMatchState = true; }

    void LateUpdate(float deltaTime) override;

private:
    struct Changes {
        bool HasCharacter = false;
        bool HasTransform = false;
        bool HasInventory = false;
        bool HasWeapon = false;
        bool HasArms = false;
        bool HasAbility = false;
    };

    Changes& Changed(core::EntityId playerId) { return _changes.GetOrAdd(playerId); }
    void Send(core::EntityId playerId, const Changes& changes);
    void SendMatchState();

    core::EntitiesContext& _entities;
    const StateWriter& _writer;
    const match::MatchStatus& _matchStatus;
    const core::ITimeStampProvider& _clock;
    core::Dictionary<core::EntityId, Changes> _changes;
    core::Dictionary<core::EntityId, PlayerStateDto> _sent; // for each player, the latest records that were sent
    MatchStatusWriter _statusWriter;
    bool _hasNewMatchState = false;
    match::EGameplayState _sentState{};
    float _secondsToMatchState = 0;
};

} // namespace net

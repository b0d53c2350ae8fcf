#include "net/session/PredictedPlayer.h"

#include "core/math/Angles.h"
#include "net/sync/Conversions.h"
#include "physics/PhysRigidbodyObject.h"
#include "physics/PhysTransform.h"
#include "players/bodies/Body.h"
#include "players/character/Character.h"
#include "players/movement/CharacterContext.h"
#include "players/movement/GroundTester.h"
#include "weapons/Weapons.h"

#include <algorithm>
#include <cmath>

namespace net {

using players::EInputCommand;
using ProtocolExtensions::ToClient;

// Metres; larger corrections move the player immediately instead of gradually.
static constexpr float FarthestSlide = 1.5f;
static constexpr int32_t TeleportMilliseconds = 300;
static constexpr float Close = 0.8f; // metres; a greater difference to the server's position is soon corrected
static constexpr int32_t LongestCorrection = 500; // milliseconds
// A player who is this far below their position on the server, and is on level ground there, has fallen only here.
static constexpr float LongestDrop = 0.3f; // metres
static constexpr float Standstill = 0.1f;  // metres per second

static core::Vector2 TurnBetween(core::Vector2 from, core::Vector2 to) {
    return {core::DeltaAngle(from.x, to.x), to.y - from.y};
}

bool PredictedPlayer::IsPredicted() const {
    return ControlsLook() && _network.IsSimulationEnabled(_localPlayer.EntityId());
}

bool PredictedPlayer::ControlsLook() const {
    const core::EntityId self = _localPlayer.EntityId();
    const auto* character = self.IsNull() ? nullptr : _entities.TryGet<players::Character>(self);
    return character && players::IsAlive(*character) && _network.IsLookControlledHere(self);
}

bool PredictedPlayer::Ignores(EInputCommand command) const {
    return IsPredicted() && !_inputs.IsReadyFor(_localPlayer.EntityId(), command);
}

bool PredictedPlayer::HasFailed(EInputCommand command) const {
    using enum players::ECharacterState;
    if (!IsPredicted() || command != EInputCommand::KineticAbilityActivate) {
        return false;
    }
    const auto state = _entities.Get<players::CharacterContext>(_localPlayer.EntityId())->CurrentState;
    return state != Sprint && state != JetpackFlying;
}

void PredictedPlayer::OnInput(int32_t timeStamp, PlayerInputDto& input) {
    const core::EntityId self = _localPlayer.EntityId();
    const core::Vector2 look = _entities.Get<players::Body>(self)->Look;
    const core::Vector2 turn = TurnBetween(_moments.empty() ? look : _moments.back().Look, look);
    if (!players::IsEmpty(turn)) {
        input.LookInput = ProtocolExtensions::ToDto(turn);
    }
    if (!_moments.empty() && timeStamp < _moments.back().TimeStamp) { // the match has started and reset its clock
        _moments.clear();
        _commandTimes = {};
    }
    if (!_moments.empty()) {
        SlideFor(static_cast<float>(timeStamp - _moments.back().TimeStamp) / 1000);
    }
    const players::PlayerRigidbody& body = *_entities.Get<players::PlayerRigidbody>(self);
    _moments.push_back({.TimeStamp = timeStamp,
                        .Position = _entities.Get<physics::PhysTransform>(self)->Position(),
                        .Look = look,
                        .Velocity = body.Velocity,
                        .IsInAir = !body.GroundTester->IsTouching(body.GroundDistance),
                        .Stamina = _entities.Get<players::Character>(self)->Stamina});
    const auto longest = _roundTrip + static_cast<int32_t>(1000 * _settings.CommandsHistoryLifetime);
    while (timeStamp - _moments.front().TimeStamp > longest) { // too old to be answered
        _moments.pop_front();
    }
}

void PredictedPlayer::OnCommand(EInputCommand command) {
    _commandTimes.Set(command, _clock.TimeStamp());
}

const PlayerStateDto* PredictedPlayer::OwnRecord(const WorldState& state) const {
    const WorldState::EntityState* received = state.EntitiesState->Find(_localPlayer.EntityId().Value);
    const auto* record = received ? std::get_if<std::shared_ptr<PlayerStateDto>>(received) : nullptr;
    return record ? record->get() : nullptr;
}

void PredictedPlayer::Compare(const WorldState& state) {
    if (!ControlsLook()) {
        _drift = {};
        _closeTime = _clock.TimeStamp();
        return _moments.clear();
    }
    const PlayerStateDto* record = OwnRecord(state);
    if (!record || !record->Transform || !record->Transform->Position || !record->Body) {
        return;
    }
    const int32_t answered = record->ClientTimeStamp;
    if (answered > _clock.TimeStamp()) { // the match has started since then and reset its clock
        return;
    }
    while (!_moments.empty() && _moments.front().TimeStamp + TeleportMilliseconds < answered) {
        _moments.pop_front();
    }
    // The answered input is older than all remembered ones, so the round trip has become longer. Updating `_roundTrip`
    // makes OnInput remember inputs for longer.
    if (!_moments.empty() && answered > 0 && answered < _moments.front().TimeStamp) {
        _roundTrip = _clock.TimeStamp() - answered;
    }
    const auto known = std::ranges::find(_moments, answered, &Moment::TimeStamp);
    if (known == _moments.end() || std::exchange(_answered, answered) == answered) { // unknown, or already compared
        return;
    }
    _roundTrip = _clock.TimeStamp() - answered;
    const Moment then = *known;
    if (const auto& look = record->Body->Look) {
        CorrectLook(TurnBetween(then.Look, ToClient(*look)));
    }
    if (!IsPredicted()) {
        _drift = {};
        return;
    }
    const float fullStamina = _entities.Get<players::Character>(_localPlayer.EntityId())->CurrentModel.StaminaMaximum;
    CorrectStamina(record->Body->Stamina.value_or(fullStamina) - then.Stamina);
    const core::Vector3 position = ToClient(*record->Transform->Position);
    if (HasTeleported(then, position)) {
        return;
    }
    const core::Vector3 difference = position - then.Position;
    _error = difference.length();
    if (_error < Close) {
        _closeTime = _clock.TimeStamp();
    }
    // Gradual corrections end at walls and ledges.
    const bool isStuck = _clock.TimeStamp() - _closeTime > LongestCorrection;
    const auto& motion = record->PlayerRigidbody;
    const auto& body = *_entities.Get<players::PlayerRigidbody>(_localPlayer.EntityId());
    // Players may stop a little later here than on the server, and then fall off an edge only here.
    const bool hasFallenHere = motion && difference.y() > LongestDrop &&
                               std::abs(ToClient(motion->Velocity).y()) < Standstill &&
                               body.GroundTester->IsTouching(motion->GroundDistance);
    if (_error <= FarthestSlide && !hasFallenHere && !isStuck) {
        if (motion && then.IsInAir && !body.IsGrounded && !body.GroundTester->IsTouching(motion->GroundDistance)) {
            // In the air, a wrong velocity would last until the player lands, e.g. if the jetpack has pushed for a step
            // longer here.
            constexpr float Weight = 0.1f; // low, because inputs may take effect a step early or late
            ChangeVelocity((ToClient(motion->Velocity) - then.Velocity) * Weight);
        }
        return UpdateDrift(difference);
    }
    if (hasFallenHere || isStuck) { // a fall has continued since then, so it isn't enough to shift the player
        PutBack(position);
        _closeTime = _clock.TimeStamp();
    } else {
        Shift(difference);
    }
    _drift = {};
    // After a large correction, the velocity must match as well, e.g. because the player has fallen off a roof on the
    // server only.
    if (motion) {
        const core::Vector3 velocity = ToClient(motion->Velocity);
        body.RigidBody->SetLinearVelocity(velocity);
        for (Moment& moment : _moments) {
            moment.Velocity = velocity;
        }
    }
}

bool PredictedPlayer::HasTeleported(const Moment& then, const core::Vector3& position) const {
    constexpr float HighestSpeed = 0.025f; // metres per millisecond
    const auto isThere = [&](const Moment& moment) { return moment.Position.distance(position) <= FarthestSlide; };
    return !isThere(then) && std::ranges::any_of(_moments, [&](const Moment& moment) {
        const auto passed = static_cast<float>(std::abs(moment.TimeStamp - then.TimeStamp));
        const bool isTooFast = moment.Position.distance(then.Position) > FarthestSlide + HighestSpeed * passed;
        return isThere(moment) && isTooFast && passed <= static_cast<float>(TeleportMilliseconds);
    });
}

void PredictedPlayer::CorrectLook(core::Vector2 difference) {
    for (Moment& moment : _moments) {
        moment.Look = moment.Look + difference; // so that the next input compensates for the difference
    }
}

void PredictedPlayer::CorrectStamina(float difference) {
    constexpr float Tolerance = 1.1f; // regenerated in whole points, and not in the same step as on the server
    if (std::abs(difference) > Tolerance) {
        _characters.AddStamina(_localPlayer.EntityId(), difference);
        for (Moment& moment : _moments) {
            moment.Stamina += difference;
        }
    }
}

void PredictedPlayer::ChangeVelocity(const core::Vector3& change) {
    physics::PhysRigidbodyObject& body = *_entities.Get<players::PlayerRigidbody>(_localPlayer.EntityId())->RigidBody;
    body.SetLinearVelocity(body.LinearVelocity() + change);
    for (Moment& moment : _moments) {
        moment.Velocity += change;
    }
}

void PredictedPlayer::UpdateDrift(const core::Vector3& difference) {
    // Weight of small differences in the average; low, because inputs may take effect a step early or late.
    constexpr float MinWeight = 0.15f;
    constexpr float MaxWeight = 0.5f;
    const core::Vector3 news = difference - _drift;
    _drift += news * std::clamp(news.length(), MinWeight, MaxWeight);
}

void PredictedPlayer::SlideFor(float seconds) {
    constexpr float Least = 0.03f; // metres; the precision of received positions
    const float far = _drift.length();
    // Fast enough that a player who is blocked on the server can't run ahead here.
    const float sharePerSecond = 5 + 12 * far;
    if (far > Least) {
        const core::Vector3 step = _drift * ((1 - Least / far) * (1 - std::exp(-sharePerSecond * seconds)));
        Shift(step);
        _drift -= step;
    }
}

void PredictedPlayer::Shift(const core::Vector3& step) {
    auto& transform = *_entities.GetShared<physics::PhysTransform>(_localPlayer.EntityId());
    transform.SetPosition(transform.Position() + step);
    for (Moment& moment : _moments) {
        moment.Position += step;
    }
}

void PredictedPlayer::PutBack(const core::Vector3& position) {
    _entities.GetShared<physics::PhysTransform>(_localPlayer.EntityId())->SetPosition(position);
    for (Moment& moment : _moments) {
        moment.Position = position;
    }
}

WorldState PredictedPlayer::WithoutOwnMotion(const WorldState& state, bool isPositionKnown) const {
    const PlayerStateDto* record = OwnRecord(state);
    if (!record || !ControlsLook()) {
        return state;
    }
    WorldState rest = state;
    auto own = std::make_shared<PlayerStateDto>(*record);
    if (IsPredicted() && isPositionKnown) {
        own->Transform.reset();
        own->Body.reset();
        own->PlayerRigidbody.reset();
        own->ArmsContext.reset();
    } else {
        if (own->Transform) {
            own->Transform->Rotation.reset();
        }
        if (own->Body) {
            own->Body->Look.reset();
        }
    }
    if (own->ActiveAbility && MayBeOutdated(*own->ActiveAbility)) {
        own->ActiveAbility.reset();
    }
    if (OutdatedWeapon(state)) {
        own->Weapon.reset();
    }
    rest.EntitiesState->Set(_localPlayer.EntityId().Value, own);
    return rest;
}

std::optional<WeaponDtoS2C> PredictedPlayer::OutdatedWeapon(const WorldState& state) const {
    const PlayerStateDto* own = OwnRecord(state);
    return own && own->Weapon && MayBeOutdated(*own->Weapon) ? own->Weapon : std::nullopt;
}

bool PredictedPlayer::HasRecentCommand(std::initializer_list<EInputCommand> commands) const {
    return std::ranges::any_of(commands, [&](EInputCommand command) {
        const int32_t* when = _commandTimes.Find(command);
        return when && MayBeUnanswered(*when);
    });
}

bool PredictedPlayer::MayBeUnanswered(int32_t timeStamp) const {
    constexpr int32_t LatencyMargin = 200; // milliseconds that an answer may take beyond the round trip
    return int64_t(_clock.TimeStamp()) - timeStamp < int64_t(_roundTrip) + LatencyMargin;
}

bool PredictedPlayer::IsAlreadyApplied(const EntityRecord& record) const {
    const int32_t self = _localPlayer.EntityId().Value;
    if (!IsPredicted()) {
        return false;
    }
    if (const auto* command = std::get_if<CommandDtoS2C>(&record)) {
        return command->Command && command->Command->PlayerId == self && command->Command->AttackData;
    }
    if (const auto* arms = std::get_if<ArmsContextDtoS2C>(&record)) {
        return arms->PlayerId == self;
    }
    return false;
}

bool PredictedPlayer::MayBeOutdated(const EntityRecord& record) const {
    const int32_t self = _localPlayer.EntityId().Value;
    if (const auto* ability = std::get_if<ActiveAbilityDtoS2C>(&record)) {
        return ability->PlayerId == self && IsPredicted() && HasRecentCommand({EInputCommand::UseActiveAbility});
    }
    if (const auto* weapon = std::get_if<WeaponDtoS2C>(&record)) {
        if (weapon->PlayerId != self || !IsPredicted()) {
            return false;
        }
        const auto& hands = *_entities.Get<weapons::Weapon>(self);
        const bool isSameChoice = hands.NextWeaponId.Id == weapon->NextWeaponId && hands.WasAiming == weapon->WasAiming;
        return !isSameChoice && HasRecentCommand({EInputCommand::Aim, EInputCommand::ChangeWeapon});
    }
    return false;
}

} // namespace net

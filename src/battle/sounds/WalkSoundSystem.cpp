#include "battle/sounds/WalkSoundSystem.h"

#include "physics/PhysTransform.h"
#include "physics/queries/LayerMasks.h"
#include "players/movement/CharacterContext.h"

namespace battle {

static const core::Vector3 Knee(0, 0.5f, 0); // relative to the feet

const game::SoundId* WalkSound::Walk(const core::Vector3& position, bool isGrounded) {
    constexpr float MinDistance = 0.001f; // metres; smaller movements add up until they count
    constexpr float MaxDistance = 3;      // metres; players only move this far in one frame by respawning
    if (!PrevPlayerPosition || PrevPlayerPosition->distance(position) > MaxDistance) {
        PrevPlayerPosition = position;
    }
    const float distance = PrevPlayerPosition->distance(position);
    if (distance < MinDistance) {
        return nullptr;
    }
    PrevPlayerPosition = position;
    MovedDistance += distance;
    if (MovedDistance <= StepMetres || !isGrounded) {
        return nullptr;
    }
    MovedDistance = 0;
    std::swap(Steps[0], Steps[1]);
    return &Steps[1];
}

bool WalkSound::Land(bool isGrounded, float deltaTime) {
    constexpr float MinSeconds = 0.2f; // players who run down stairs are in the air for less
    const float inAir = std::exchange(SecondsInAir, isGrounded ? 0 : SecondsInAir + deltaTime);
    return isGrounded && inAir >= MinSeconds;
}

void WalkSoundSystem::OnAdded(const players::PlayerAddedSignal& signal) {
    const std::string walker = _localPlayer.IsLocal(signal.Player.EntityId) ? "Player" : "OtherPlayer";
    _entities.Add(signal.Player.EntityId, std::make_shared<WalkSound>(WalkSound{{game::SoundId(walker + "Step_Left"),
                                                                                 game::SoundId(walker + "Step_Right")},
                                                                                game::SoundId(walker + "Sprint")}));
}

void WalkSoundSystem::OnRemoved(const players::PlayerRemovedSignal& signal) {
    _entities.Remove<WalkSound>(signal.Player.EntityId);
}

void WalkSoundSystem::Update(float deltaTime) {
    for (auto [player, walk] : _entities.All<WalkSound>()) {
        const auto* context = _entities.TryGet<players::CharacterContext>(player);
        if (!context || IsDead(*context->Character)) {
            walk.SecondsInAir = 0;
            continue;
        }
        const core::Vector3 feet = context->Transform->Position();
        // Not at the feet, which sink into the ground for a moment and would sound as if they were behind a wall.
        const core::Vector3 source = feet + Knee;
        const float volume = VolumeOf(player, *context->Character);
        const bool isSprinting = context->CurrentState == players::ECharacterState::Sprint;
        if (!std::exchange(walk.IsSprinting, isSprinting) && isSprinting) {
            _sounds.Play({.Sound = walk.Sprint, .Position = source, .PlayerId = player, .Volume = volume});
        }
        const bool isGrounded = context->PlayerRigidbody->IsGrounded;
        if (walk.Land(isGrounded, deltaTime)) {
            _sounds.Play({.Sound = game::SoundId("Land"), .Position = source, .PlayerId = player});
        }
        if (const game::SoundId* step = walk.Walk(feet, isGrounded)) {
            _sounds.Play({.Sound = StepSoundOn(*step, feet),
                          .Position = source,
                          .PlayerId = player,
                          .Volume = volume,
                          .DistanceMultiplier = context->Character->CurrentModel.StepsDistanceMultiplier});
        }
    }
}

float WalkSoundSystem::VolumeOf(core::EntityId player, const players::Character& character) const {
    const auto* self = _entities.TryGet<players::Character>(_localPlayer.EntityId());
    const bool isFriend = self && !_localPlayer.IsLocal(player) && IsFriend(*self, character);
    return character.CurrentModel.StepsVolume * (isFriend ? _settings.FriendsStepsFade : 1);
}

game::SoundId WalkSoundSystem::StepSoundOn(const game::SoundId& step, const core::Vector3& feet) const {
    const core::Vector3 knee = feet + Knee;
    physics::RaycastHitResult ground;
    if (_physics.Raycast(knee, {0, -1, 0}, ground, 1, physics::LayerMasks::Map())) {
        const std::string_view surface = _surfaces.Of(ground.collider->Name, ground.collider->Tag, knee);
        game::SoundId special(core::Format("{0}_{1}", step, surface));
        if (_database.Has(special)) {
            return special;
        }
    }
    return step;
}

} // namespace battle

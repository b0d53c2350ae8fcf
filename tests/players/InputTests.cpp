#include "players/input/PlayerInputHandler.h"

#include "core/Errors.h"
#include "players/movement/CharacterContext.h"

#include <gtest/gtest.h>

namespace players {

namespace {

using core::EntityId;

/// Fakes every controller that receives commands, and records the calls.
struct Controllers final : weapons::IFireModeController,
                           weapons::IPlayerArmsHelper,
                           weapons::IConsumableController,
                           inventory::IKineticAbilitiesController,
                           inventory::IActiveAbilitiesController,
                           inventory::IItemLootPickUpController,
                           inventory::IWeaponHandling,
                           weapons::IThirdPersonSights {
    std::string calls;

    bool IsPickUpOnContact(EntityId, EntityId) const override { return false; }
    void PickUp_Network(EntityId, EntityId) override {}

    void FirePress(EntityId) override { calls += "fire "; }
    void SetFireMode(EntityId, weapons::EWeaponFireMode mode) override {
        calls += mode == weapons::EWeaponFireMode::Manual ? "manual " : "auto ";
    }
    void Attack(EntityId, bool isForced) override { calls += isForced ? "forced " : "attack "; }
    bool IsAutoFireModeSupported(EntityId) const override { return true; }
    weapons::EWeaponFireMode GetFireMode(EntityId) const override { return {}; }
    void ChangeAiming(EntityId) override { calls += "aim "; }
    void SetAiming(EntityId, bool isAiming) override { calls += isAiming ? "raise " : "lower "; }
    void StartReload(EntityId) override { calls += "reload "; }
    void PrepareReportedAttack(EntityId, int32_t) override {}
    void QuickAttack(EntityId) override { calls += "blow "; }
    bool CanQuickAttack(EntityId) const override { return true; }
    bool CanAim(EntityId) const override { return true; }
    bool TryToSelectNextWeapon(EntityId) override {
        calls += "next ";
        return true;
    }
    bool TryToSelectWeapon(EntityId, int32_t) override { return false; }
    bool TryToSelectWeapon(EntityId, const inventory::ItemInstanceId&) override { return false; }
    bool TryToThrowWeapon(EntityId, const inventory::ItemInstanceId&) override { return false; }
    bool IsAttackState(EntityId) const override { return false; }
    bool IsReloadingState(EntityId) const override { return false; }
    bool IsWeaponSelectionState(EntityId) const override { return false; }
    bool IsOutOfAmmoState(EntityId) const override { return false; }
    void UseConsumable(EntityId) override { calls += "consume "; }
    bool AreHandsReady(EntityId) const override { return true; }
    void UseConsumable_Network(EntityId, bool) override {}
    void SelectAbility(EntityId, const inventory::AbilityId& id) override { calls += id.ToText() + " "; }
    void ActivateAbility(EntityId) override { calls += "start "; }
    void DeactivateAbility(EntityId) override { calls += "end "; } // for active and kinetic abilities
    bool IsChosen(EntityId, int32_t) const override { return false; }
    void DropWeapon(EntityId) override { calls += "drop "; }
    void PickUpFists(EntityId) override { calls += "fists "; }
    bool IsAbilityActive(EntityId) const override { return false; }
    bool CanSprint(EntityId) const override { return false; }
    bool IsAbilitySelected(EntityId) const override { return false; }
    void SelectAbility(EntityId, const inventory::AbilityData&) override {}
    void GiveAbility(EntityId, const inventory::AbilityData&) override {}
    bool IsAbilitySelect(EntityId) const override { return false; }
    inventory::EAbilityState GetAbilityState(EntityId) const override { return {}; }
    void CooldownAbility(EntityId) override {}
    void UseAbility(EntityId) override { calls += "use "; }
    bool CanUseAbility(EntityId) const override { return true; }
    void SetAbilityState_Network(EntityId, inventory::EAbilityState, float) override {}
    float ModifyDamage(EntityId, EntityId, float damage, const core::Vector3&, inventory::EDamageType) override {
        return damage;
    }
    void CompleteCooldownForAbility(EntityId) override {}
    void ReduceCooldown(EntityId, float) override {}
    bool CanPickUp(EntityId, EntityId loot) const override { return loot == 7; }
    void PickUp(EntityId, EntityId) override { calls += "pick "; }
    void SetViewOffset(EntityId, core::Vector2) override {}
};

struct Network final : game::INetworkHelper {
    bool isSimulated = true;
    bool IsNetworkGame() const override { return !isSimulated; }
    bool IsSimulationEnabled(EntityId) const override { return isSimulated; }
    bool IsLookControlledHere(EntityId) const override { return isSimulated; }
    bool IsNetworkGameWithIKEnabled() const override { return false; }
};

class Input : public testing::Test {
protected:
    static constexpr int32_t Id = 1;

    template <class T>
    std::shared_ptr<T> Give() {
        auto component = std::make_shared<T>();
        entities.Add<T>(Id, component);
        return component;
    }

    core::EntitiesContext entities;
    Network network;
    Controllers controllers;
    PlayerInputHandler handler{entities,    network,     controllers, controllers, controllers,
                               controllers, controllers, controllers, controllers, controllers};
    std::shared_ptr<PlayerInput> input = Give<PlayerInput>();
    std::shared_ptr<UnprocessedPlayerInput> produced = Give<UnprocessedPlayerInput>();
    std::shared_ptr<UnprocessedPlayerInputRudp> command = Give<UnprocessedPlayerInputRudp>();
    std::shared_ptr<CharacterContext> context = Give<CharacterContext>();
    std::shared_ptr<weapons::AimingZones> zones = Give<weapons::AimingZones>();
};

} // namespace

TEST_F(Input, PassesEveryCommandToItsControllerInTheNextUpdate) {
    using enum EInputCommand;
    for (const EInputCommand each :
         {None, UseActiveAbility, KineticAbilityActivate, KineticAbilityDeactivate, FirePress, Attack, Aim, Reload,
          QuickAttack, ChangeWeapon, UseConsumable, ActiveAbilityDeactivate, ThrowWeaponAway, PickUpFists}) {
        handler.SetInputCommand(Id, each, {});
    }
    handler.SetInputCommand(Id, Aim, 1);
    handler.SetInputCommand(Id, SetFireWeaponMode, 1);
    handler.SetInputCommand(Id, LootPickUp, 6); // can't be picked up
    handler.SetInputCommand(Id, LootPickUp, 7);
    handler.SetInputCommand(Id, SelectKineticAbility, 0);
    handler.SetInputCommand(Id, SelectKineticAbility, 1);
    handler.SetInputCommand(Id, Jump, {});
    handler.SetInputCommand(Id, SetAimingAssist, 0);
    EXPECT_EQ(controllers.calls, "");
    handler.Update(0);
    EXPECT_EQ(controllers.calls, "use start end fire attack aim reload blow next consume end drop fists "
                                 "raise manual pick Sprint Jetpack ");
    EXPECT_EQ(context->Command, ECharacterCommand::Jump);
    EXPECT_FALSE(zones->IsAimingAssistActive);

    EXPECT_THROW(handler.SetInputCommand(Id, LootPickUp, {}), core::InvalidOperationError);
    for (const int number : {-1, 1000}) {
        EXPECT_THROW(handler.ProcessInputCommand(Id, static_cast<EInputCommand>(number), {}),
                     core::ArgumentOutOfRangeError);
    }
}

TEST_F(Input, KeepsMovesForTheirDurationAndOtherInputForOneFrame) {
    handler.SetMoveInput(Id, {0, 1}, 0.04f);
    handler.SetLookInput(Id, {3, 0}, 0.04f);
    handler.SetInputCommand(Id, EInputCommand::LootPickUp, 7);
    handler.Update(0.02f);
    EXPECT_EQ(input->LookInput, (core::Vector2{3, 0}));
    handler.LateUpdate(0.02f);
    EXPECT_EQ(input->MoveInput, (core::Vector2{0, 1}));
    EXPECT_EQ(input->LookInput, (core::Vector2{}));
    EXPECT_EQ(input->InputCommand, EInputCommand::None);
    EXPECT_FALSE(command->InputCommandArg);
    EXPECT_TRUE(InputIsEmpty(*produced));
    handler.LateUpdate(0.03f);
    EXPECT_EQ(input->MoveInput, (core::Vector2{}));

    handler.ProcessMoveLookInput(Id, {0, 1}, {2, 1}, 0.01f, 0.1f);
    handler.ProcessMoveLookInput(Id, {1, 0}, {3, -2}, 0.01f, 0.2f);
    EXPECT_EQ(input->MoveInput, (core::Vector2{1, 0}));
    EXPECT_EQ(input->LookInput, (core::Vector2{5, -1})); // turns add up, however often input is sent
    EXPECT_EQ(input->DeltaTime, 0.2f);                   // the sender's frame time
}

TEST_F(Input, IsSentButNotAppliedIfThePlayerIsNotSimulated) {
    core::Lifetime lifetime;
    int sent = 0;
    handler.InputCommand.Subscribe(lifetime, [&] { ++sent; });
    network.isSimulated = false;
    handler.SetInputCommand(Id, EInputCommand::Attack, {});
    handler.SetMoveInput(Id, {0, 1}, 0.1f);
    handler.Update(0);
    EXPECT_EQ(sent, 1);
    EXPECT_EQ(command->InputCommand, EInputCommand::Attack);
    EXPECT_EQ(produced->MoveInput, (core::Vector2{0, 1}));
    EXPECT_EQ(input->InputCommand, EInputCommand::None);
    EXPECT_EQ(input->MoveInput, (core::Vector2{}));
    EXPECT_EQ(controllers.calls, "");

    handler.SetActive(false);
    handler.SetInputCommand(Id, EInputCommand::Aim, {});
    handler.ProcessInputCommand(Id, EInputCommand::Aim, {});
    handler.ProcessMoveLookInput(Id, {1, 1}, {1, 1}, 1, 1);
    handler.Update(0);
    EXPECT_EQ(sent, 1);
    EXPECT_EQ(controllers.calls, "");
    EXPECT_EQ(input->MoveInput, (core::Vector2{}));
}

} // namespace players

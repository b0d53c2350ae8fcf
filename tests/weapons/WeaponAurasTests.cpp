#include "inventory/Attachments.h"
#include "weapons/Auras.h"
#include "weapons/Gunman.h"
#include "weapons/WeaponsSettings.h"

namespace weapons {

using namespace inventory::ItemsConst;

TEST(WeaponAuras, ApplyTheParametersOfAttachments) {
    using enum players::ECharacterParameter;
    using enum inventory::EDamageType;
    using Model = players::CharacterModel;
    struct Row {
        players::ECharacterParameter parameter;
        float value;
        float expected;
        std::function<float(const Model&)> stat;
    };
    const auto of = [](auto stat) { return [stat](const Model& model) { return model.*stat; }; };
    const auto damage = [](auto multiplier, inventory::EDamageType type) {
        return [=](const Model& model) { return (model.*multiplier)->Get(type); };
    };
    const Row rows[] = {
        {MovementSpeedMult, 0.5f, 35, of(&Model::MovementSpeed)},
        {MovementSpeedMult, 0.5f, 25, of(&Model::BackMovementSpeed)},
        {MovementSpeedMult, 0.5f, 20, of(&Model::AsideMovementSpeed)},
        {RangedPauseAfterFireMult, 0.8f, 0.8f, of(&Model::RangedPauseAfterFireMultiplier)},
        {players::ECharacterParameter::Armor, 20, 20, of(&Model::ArmorMaximum)},
        {Health, 20, 20, of(&Model::HealthMaximum)},
        {DamageMult, 1.5f, 1.5f, damage(&Model::DamageMultiplier, Energy)},
        {RecoilMult, 0.8f, 0.8f, of(&Model::Recoil)},
        {MeleePauseAfterFireMult, 0.8f, 0.8f, of(&Model::MeleePauseAfterFireMultiplier)},
        {WeaponDistanceMult, 1.2f, 1.2f, of(&Model::WeaponDistanceMultiplier)},
        {ReloadSpeedMult, 1.2f, 1.2f, of(&Model::ReloadSpeed)},
        {ResistanceMult, 1.2f, 1.2f, damage(&Model::ResistanceMultiplier, Contact)},
        {BallisticResistanceMult, 1.2f, 1.2f, damage(&Model::ResistanceMultiplier, Ballistic)},
        {BallisticResistanceMult, 1.2f, 1, damage(&Model::ResistanceMultiplier, Energy)},
        {EnergyResistanceMult, 1.2f, 1.2f, damage(&Model::ResistanceMultiplier, Energy)},
        {ContactResistanceMult, 1.2f, 1.2f, damage(&Model::ResistanceMultiplier, Contact)},
        {ExplosionResistanceMult, 1.2f, 1.2f, damage(&Model::ResistanceMultiplier, Explosive)},
        {WeaponAccuracyMult, 0.9f, 0.9f, of(&Model::BaseAccuracyMultiplier)},
        {RunAccuracyMult, 0.9f, 0.9f, of(&Model::RunAccuracyMultiplier)},
        {CriticalDamageMult, 1.5f, 1.5f, damage(&Model::CriticalDamageMultiplier, Ballistic)},
        {CriticalDamageMult, 1.5f, 1, damage(&Model::DamageMultiplier, Ballistic)},
        {WeaponAmmunition, 10, 10, of(&Model::WeaponMagazineMaxModifier)},
        {CaptureFlagSpeedMult, 2, 1, of(&Model::CaptureFlagSpeed)}, // attachments can't change it
    };
    players::Duel duel;
    const auto& builder = duel.Container().Get<IWeaponAttachmentsBuffsBuilder>();
    for (const Row& row : rows) {
        const inventory::AttachmentItem item{.Parameters = {None, row.parameter}, .ParameterValues = {0, row.value}};
        Model model;
        builder.GetBuffedCharacter({&item}).ApplyTo(model);
        EXPECT_FLOAT_EQ(row.stat(model), row.expected) << core::EnumName(row.parameter);
    }
    const inventory::AttachmentItem wrong{.Parameters = {static_cast<players::ECharacterParameter>(47)},
                                          .ParameterValues = {1}};
    EXPECT_THROW(builder.GetBuffs({&wrong}), core::ArgumentOutOfRangeError);
}

TEST(WeaponAuras, ApplyOnlyWhileTheWeaponIsInHand) {
    Gunman player;
    const auto& model = player.Dealer().CurrentModel;
    const float speed = model.MovementSpeed;
    auto& brake = *player.Container().Get<inventory::IAttachmentItemDatabase>().Get(
        inventory::AttachmentId("Spearhead.Muzzle.Brake"));
    brake.Parameters = {players::ECharacterParameter::RecoilMult};
    brake.ParameterValues = {0.7f};
    player.Cell(0).Attachments = {brake.AttachmentId};
    player.Cell(0).PlayerSpeedMultiplier = 0.7f;
    EXPECT_EQ(model.Recoil, 1);

    player.Press(players::EInputCommand::ChangeWeapon);
    player.Wait(2);
    EXPECT_FLOAT_EQ(model.MovementSpeed, 0.7f * speed);
    EXPECT_FLOAT_EQ(model.Recoil, 0.7f);

    player.Press(players::EInputCommand::ChangeWeapon);
    player.Wait(2);
    EXPECT_FLOAT_EQ(model.MovementSpeed, speed);
    EXPECT_FLOAT_EQ(model.Recoil, 1);
}

} // namespace weapons

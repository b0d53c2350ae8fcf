#include "content/SoundTables.h"

#include "content/Arsenal.h"
#include "content/Templates.h"
#include "content/Weapons.h"
#include "content/maps/Maps.h"
#include "content/sounds/Recipe.h"
#include "core/Errors.h"
#include "inventory/ItemsConst.h"

#include <algorithm>

namespace content {

namespace {

using shell::AudioClipEntry;
using shell::ClipWithDistance;

/// Returns the sound in all its variants.
std::vector<AudioClipEntry> Clips(const std::string& name, float volume = 1) {
    const auto recipe = std::ranges::find(Recipes(), name, &Recipe::name);
    if (recipe == Recipes().end()) {
        throw core::ArgumentError("There is no recipe for the sound " + name, "name");
    }
    std::vector<AudioClipEntry> clips;
    for (int variant = 1; variant <= (recipe->varies ? VariantCount : 1); ++variant) {
        clips.push_back({recipe->varies ? name + std::to_string(variant) : name, volume});
    }
    return clips;
}

std::vector<ClipWithDistance> Clips(const std::string& name, float volume, float reach) {
    std::vector<ClipWithDistance> clips;
    for (AudioClipEntry& entry : Clips(name, volume)) {
        clips.push_back({std::move(entry), reach});
    }
    return clips;
}

struct Sound {
    const char* id;
    const char* recipe;
    float volume = 1;
    float reach = 20; // metres
};

constexpr float StepReach = 30;
// Volumes. Enemies who come from behind must be heard in time to turn round, even during a fight.
constexpr float OwnSteps = 0.35f;
constexpr float OthersSteps = 1.4f;

constexpr Sound Sounds[] = {
    {"PlayerStep_Left", "StepStone", OwnSteps, StepReach},
    {"PlayerStep_Right", "StepStone", OwnSteps, StepReach},
    {"PlayerStep_Left_Metal", "StepMetal", OwnSteps, StepReach},
    {"PlayerStep_Right_Metal", "StepMetal", OwnSteps, StepReach},
    {"PlayerStep_Left_Wood", "StepWood", OwnSteps, StepReach},
    {"PlayerStep_Right_Wood", "StepWood", OwnSteps, StepReach},
    {"OtherPlayerStep_Left", "BootStone", OthersSteps, StepReach},
    {"OtherPlayerStep_Right", "BootStone", OthersSteps, StepReach},
    {"OtherPlayerStep_Left_Metal", "BootMetal", OthersSteps, StepReach},
    {"OtherPlayerStep_Right_Metal", "BootMetal", OthersSteps, StepReach},
    {"OtherPlayerStep_Left_Wood", "BootWood", OthersSteps, StepReach},
    {"OtherPlayerStep_Right_Wood", "BootWood", OthersSteps, StepReach},

    {"PlayerSprint", "Dash", 0.45f, StepReach},
    {"OtherPlayerSprint", "Dash", 1, StepReach},
    {"Jump", "Jump", 1, StepReach},
    {"Land", "Land", 1, StepReach},

    {"OwnShot", "Crack", 0.55f},
    {"PlayerHit", "OwnHit", 0.65f},
    {"PlayerArmorHit", "OwnArmourHit", 0.65f},
    {"PlayerTargetDeath", "Kill", 0.7f},
    {"GunfightBombExplosion", "Explosion", 1, 90},
    {"GrenadeActivationSound", "GrenadePin"},
    {"Weapons.Shotgun.Reload.Insert", "ShellInsert"},
    {"Weapons.Shotgun.Reload.Close", "ShellClose"},
    {"GateOpens", "GateOpens", 1, 60},
    {"PickUpWeapon", "PickUpWeapon"},
    {"PickUpConsumable", "PickUp"},
    {"DrawWeapon", "DrawWeapon", 1, 12},
    {"DrawBlade", "DrawBlade", 1, 12},
    {"EmptyMagazine", "EmptyMagazine", 1, 15},
    {"PlayerReturn", "Return", 1, 25},
    {"BatteryStartChargeSound", "BatteryStart"},
    {"BatteryLoopChargeSound", "BatteryLoop"},
    {"BatteryEndChargeSound", "BatteryEnd"},
    {"HuntAbility", "Hunt"},
    {"HuntAbilityOff", "HuntOff"},
    {"BerserkAbility", "Berserk", 1, 35},
    {"BerserkAbilityOff", "BerserkOff"},
    {"DischargeAbilityCharge", "DischargeCharge", 1, 35},
    {"DischargeAbility", "Discharge", 1, 80},
    {"ShieldAbilityOn", "ShieldOn"},
    {"ShieldAbilityOff", "ShieldOff"},
    {"ShieldAbilityImpact", "ShieldImpact", 1, 30},

    {"RoundTimer_Tick", "Tick"},
    {"GunfightTimer_OurFlag", "TickOurs"},
    {"GunfightTimer_TheirFlag", "TickTheirs"},
    {"PointTaking_Ours", "TakingOurs", 0.7f, 80},
    {"PointTaking_Theirs", "TakingTheirs", 1, 80},
    {"PointTaken_Ours", "PointOurs"},
    {"PointTaken_Theirs", "PointTheirs"},
    {"BattleRoyaleTimer_OnePeep", "Tick"},
    {"BattleRoyaleTimer_TwoPeep", "TickTwice"},

    {"Jetpack", "Jetpack", 1, 30},
    {"Airplane", "Airplane", 1, 130},

    {"GameMusic", "GameMusic"},
    {"GameMusicClose", "GameMusicClose"},
    {"GameMusicLast", "GameMusicLast"},
    {"LobbyMusic", "LobbyMusic"},
    {"Harbour", "Harbour"},
    {"Hall", "Hall"},
    {"Wind", "Wind"},
};

/// The voice of each skin.
constexpr std::pair<const char*, const char*> Voices[] = {{"Player", "Young"}, {"OldMaleSurvivorSkin", "Old"},
                                                          {"Ranger", "Deep"},  {"Pilot", "Clear"},
                                                          {"Miner", "Rough"},  {"Scout", "Quick"},
                                                          {"Robot", "Machine"}};
static_assert(std::size(Voices) == std::size(Skins));

std::vector<shell::SoundBinding<shell::EUiAudioClipKind>> UiSounds() {
    using enum shell::EUiAudioClipKind;
    constexpr std::pair<shell::EUiAudioClipKind, const char*> Sounds[] = {
        {BigButtonClick, "ClickBig"},
        {ActionButtonClick, "Click"},
        {Close, "Back"},
        {ShortClick, "ClickShort"},
        {LockShoot, "Pistol"},
        {LockHit, "HitMetal"},
        {LockClick, "Locked"},
        {UnlockItem, "Unlock"},
        {EquipAbility, "EquipAbility"},
        {EquipUpgrade, "Equip"},
        {EquipWeapon, "PickUpWeapon"},
        {NewRank, "Rank"},
        {NewRankBarProgress, "Progress"},
        {RankBarProgress, "Progress"},
        {LinksRewards, "Reward"},
        {MedalsRewards, "Reward"},
        {OtherRewards, "Reward"},
        {StartMatchCountdown, "Tick"},
        {StartMatch, "MatchStart"},
        {WinMatch, "Win"},
        {LoseMatch, "Lose"},
        {DrawMatch, "Draw"},
        {GameResultWindow, "Results"},
        {LootBoxOpen1, "BoxLands"},
        {LootBoxOpen2, "BoxBursts"},
        {ShowCard, "Card"},
        {DuplicateCard, "Coins"},
        {DailyRewardFadeOut, "Card"},
        {DailyRewardNextRewardAppear, "Appears"},
        {DailyRewardPickUp, "Reward"},
    };
    std::vector<shell::SoundBinding<shell::EUiAudioClipKind>> bindings;
    for (const auto& [kind, recipe] : Sounds) {
        bindings.push_back({kind, Clips(recipe)});
    }
    return bindings;
}

std::vector<shell::SoundBinding<battle::ECoreAudioClipKind>> CoreSounds() {
    using enum battle::ECoreAudioClipKind;
    return {
        {ImpactConcrete, Clips("HitStone")},
        {ImpactMetal, Clips("HitMetal")},
        {ImpactWood, Clips("HitWood")},
        {ImpactDirt, Clips("HitDirt")},
        {ImpactSand, Clips("HitSand")},
        {ImpactGlass, Clips("HitGlass")},
        {ImpactTextile, Clips("HitTextile")},
        {ImpactFromEnergyBullet, Clips("HitEnergy")},
        {ImpactFromRocketBullet, Clips("HitRocket")},
        {FlyingBullet, Clips("FlyBy")},
        {RocketFlyingBullet, Clips("FlyByRocket")},
    };
}

} // namespace

AudioClipEntry Clip(const std::string& name, float volume) {
    return Clips(name, volume).front();
}

shell::AudioSettings AudioSettings() {
    shell::AudioSettings settings;
    // As many as the mixer has voices. With fewer, this pool would drop new sounds in a large fight, instead of letting
    // them replace those that are almost over.
    settings.Pool3D.BufferSize = 96;
    for (const Sound& sound : Sounds) {
        for (ClipWithDistance& clip : Clips(sound.recipe, sound.volume, sound.reach)) {
            settings.SoundEntries.push_back({game::SoundId(sound.id), std::move(clip)});
        }
    }
    settings.UiSounds = UiSounds();
    return settings;
}

battle::BattleSounds BattleSounds() {
    constexpr float ReloadReach = 18; // metres
    battle::BattleSounds record;
    const inventory::InventoryDatabase arsenal = Arsenal();
    for (const inventory::WeaponItem& row : arsenal.Weapons) {
        const Weapon& weapon = WeaponOf(row.ParentId);
        battle::WeaponSounds& sounds = record.Weapons.GetOrAdd(row.ParentId);
        sounds.Shoots = Clips(weapon.shot.sound, 1, weapon.shot.reach);
        if (weapon.reloading) {
            sounds.Reloading = {Clip(weapon.reloading), ReloadReach};
            sounds.Aim = Clip("RaiseWeapon");
            sounds.Inspecting = Clip("InspectWeapon");
            sounds.Holster = Clip("HolsterWeapon");
        }
        sounds.BodyImpact = Clips("HitBody");
        sounds.ArmorImpact = Clips("HitArmour");
        sounds.HeadImpact = Clips("HitHead");
    }
    for (const inventory::ArmorItem& armor : arsenal.Armor) {
        record.BreakingArmor.Set(armor.Id, Clips("ArmourBreak", 1, 30));
    }
    for (const auto& [skin, voice] : Voices) {
        record.Skins.Set(players::SkinId(skin), {.DeathSound = Clips(std::string("Death") + voice),
                                                 .HurtSound = Clips(std::string("Hurt") + voice),
                                                 .LowHealthSound = Clip("NearDeath"),
                                                 .LowStaminaSound = Clip("OutOfBreath")});
    }
    for (const Map& map : Maps()) {
        record.Ambience.Set(map.Name, game::SoundId(map.Ambience));
    }
    record.CoreSounds = CoreSounds();
    return record;
}

} // namespace content

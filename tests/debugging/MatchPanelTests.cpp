/*
 * Operates the debug panels of a running game as a tester would: it presses captions, types into
 * fields and plays some frames, then compares the state of the match, the text on the screen or
 * the saved files. The Tester owns the game, and its services are fetched from the current match
 * when they are needed. The steps within a test build on one another, because open panels,
 * selected players and switched cheats stay as the previous step left them. Tests that change the
 * log level or the data folder set it back themselves, since both outlive the tester.
 */
#include "bots/BotLoadoutProvider.h"
#include "bots/senses/PlayerPriority.h"
#include "core/LogCapture.h"
#include "core/config/DataFolder.h"
#include "debugging/DebugTools.h"
#include "debugging/HitBoxGizmo.h"
#include "debugging/Tester.h"
#include "debugging/cheats/Cheats.h"
#include "game/modes/GameModeEvents.h"
#include "inventory/ItemTables.h"
#include "inventory/ItemsConst.h"
#include "match/GameModesConfig.h"
#include "match/LocalTeam.h"
#include "match/Timers.h"
#include "match/modes/CapturePoints.h"
#include "match/modes/Scores.h"
#include "physics/PhysCollisionObject.h"
#include "physics/PhysEngine.h"
#include "physics/PhysTransform.h"
#include "physics/scene/SceneText.h"
#include "players/auras/BaseAura.h"
#include "players/auras/CharacterAuras.h"
#include "players/character/Character.h"
#include "players/damage/DamageDebugInfo.h"
#include "weapons/Consumables.h"
#include "weapons/Weapons.h"

#include <filesystem>

namespace debugging {

namespace {

// Gives the names of the first and second open panel, with a dash for an empty place: "Bots -"
// means that Bots is open alone.
std::string OpenIn(Tester& tester) {
    const auto name = [](const IDebugPanel* panel) { return panel ? panel->Name() : "-"; };
    return name(tester.Tools().First()) + " " + name(tester.Tools().Second());
}

// Looks the character up by the local player's current id on each call, so callers needn't keep a
// reference while frames are played.
players::Character& SelfIn(Tester& tester) {
    return players::GetCharacter(tester.Get<core::EntitiesContext>(),
                                 tester.Get<battle::ILocalPlayerProvider>().EntityId());
}

} // namespace

TEST(DebugPanels, OpenSideBySideAndStayOnTheBarBetweenMatches) {
    Tester tester(game::EGameMode::Deathmatch);
    // Each step starts from the places that the one before left. Pressing the caption of an open
    // panel closes it, and the other one moves up to the first place. With two panels open, a
    // third pushes out the first: "Physics Bots" becomes "Bots Cheats".
    const struct {
        const char* pressed;
        const char* open;
    } steps[] = {{"Bots", "Bots -"},
                 {"Cheats", "Bots Cheats"},
                 {"Cheats", "Bots -"},
                 {"Cheats", "Bots Cheats"},
                 {"Bots", "Cheats -"},
                 {DebugPanelsController::CloseCaption, "- -"},
                 {DebugPanelsController::CloseCaption, "- -"}, // opens the list in which the bar's panels are chosen
                 {"Physics", "- -"},
                 {"Perfomance", "- -"},
                 {DebugPanelsController::CloseCaption, "- -"},
                 {"Physics", "Physics -"},
                 {"Bots", "Physics Bots"},
                 {"Cheats", "Bots Cheats"}};
    for (const auto& step : steps) {
        tester.Press(step.pressed);
        EXPECT_EQ(OpenIn(tester), step.open) << step.pressed;
    }
    // The setting keeps the names in the order of the bar, with the two panels picked from the
    // list at the end.
    EXPECT_EQ(*tester.Get<storage::StoredSettings>().Find(DebugPanelsController::MAIN_KEY),
              "Bots,Cheats,Weapon,Maps,Physics,Perfomance");

    tester.game.Host().Input().SetKey(platform::Key::F3, true);
    tester.Play(2);
    EXPECT_FALSE(tester.Tools().Screen().IsRunning());
    EXPECT_FALSE(tester.game.Host().Input().IsPointerShown()) << "the game controls the mouse again";
    // Replaces the match while the tools stay, so the bar must still have the four earlier panels
    // and the two that were added.
    tester.Get<game::IGameModeSwitcher>().SwitchForLocalRandomScene(game::EGameMode::Gunfight);
    tester.Play(240);
    EXPECT_EQ(tester.Tools().Bar().size(), 6u) << "the bar is kept between matches";
}

TEST(DebugPanels, ApplyCheatsImmediately) {
    Tester tester(game::EGameMode::Deathmatch);
    tester.Press("Cheats");
    tester.Press("God Mode");
    tester.Press("Invisible for bots");
    tester.Play(10);
    EXPECT_TRUE(tester.Get<PlayerCheatsDataSettingsProvider>().GetData().IsInvulnerable);
    // Ten frames of a running match must not have cost the invulnerable player any health.
    EXPECT_EQ(SelfIn(tester).Health, SelfIn(tester).CurrentModel.HealthMaximum);
    tester.Press("Send damage");
    tester.Play(10);
    EXPECT_LT(SelfIn(tester).Health, SelfIn(tester).CurrentModel.HealthMaximum)
        << "the command hurts even invulnerable players";
    tester.Press("Full Health");
    EXPECT_EQ(SelfIn(tester).Health, SelfIn(tester).CurrentModel.HealthMaximum);

    // The cheat has been on since the start, so this press switches it off. Otherwise the damage
    // below wouldn't be sure to kill.
    tester.Press("God Mode");
    tester.Play(2);
    SelfIn(tester).DamageReceived.push_back({.DamageType = inventory::EDamageType::NonBlocking, .Amount = 9999});
    tester.Play(3);
    ASSERT_TRUE(IsDead(SelfIn(tester)));
    // The first press switches the cheat on and the second off again, both while the player is
    // dead. Nothing of the first may be left after the respawn.
    tester.Press("God Mode");
    tester.Press("God Mode");
    // Waits up to 1200 frames for the respawn. If that isn't enough, the assertion below stops the
    // test before it looks for the aura.
    for (int frame = 0; frame < 1200 && IsDead(SelfIn(tester)); ++frame) {
        tester.Play(1);
    }
    tester.Play(3);
    ASSERT_FALSE(IsDead(SelfIn(tester)));
    EXPECT_FALSE(tester.Get<players::IAuraApplicator>().HasAura<players::GodModeAura>(
        tester.Get<battle::ILocalPlayerProvider>().EntityId()))
        << "the cheat was switched off again while the player was dead";
    tester.Press("Set time to");
    EXPECT_NEAR(tester.Get<match::ITimer>().CurrentTime(), 3, 0.2);

    const game::EPlayerTeam team = SelfIn(tester).Team;
    tester.Press("Kill 'em All");
    tester.Play(3);
    // Fails for a living character of another team. Members of the player's own team may be alive
    // or dead.
    for (const players::Character& character : tester.Get<core::EntitiesContext>().Values<players::Character>()) {
        EXPECT_TRUE(character.Team == team || IsDead(character));
    }
}

TEST(DebugPanels, SpawnAndControlBots) {
    Tester tester(game::EGameMode::Deathmatch);
    const size_t before = tester.Get<core::EntitiesContext>().Count<players::Player>();
    tester.Press("Bots");
    tester.Press("Spawn (SP)");
    tester.Press("Spawn (Near)");
    EXPECT_EQ(tester.Get<core::EntitiesContext>().Count<players::Player>(), before + 2);
    // Spawning leaves a bot selected, and the buttons pressed from here on act on that selection.
    const core::EntityId bot = tester.Get<DebugPlayersController>().GetSelectedPlayer();
    EXPECT_FALSE(bot.IsNull());
    tester.Press("Set priority");
    EXPECT_EQ(tester.Get<bots::IPlayerPriority>().ComputePriority(bot), 10);
    tester.Press("Set Fat");
    tester.Play(10);
    auto& entities = tester.Get<core::EntitiesContext>();
    players::Character& character = players::GetCharacter(entities, bot);
    EXPECT_GT(character.CurrentModel.HealthMaximum, 1000);

    tester.Press("Movement");
    // Gives the bot time to come to rest before its position is taken; over the next 120 frames it
    // may drift by less than 0.5.
    tester.Play(90);
    const core::Vector3 position = entities.Get<physics::PhysTransform>(bot)->Position();
    tester.Play(120);
    EXPECT_LT(position.distance(entities.Get<physics::PhysTransform>(bot)->Position()), 0.5f)
        << "the bot can no longer move";

    // Switches all AI off, so that nobody hurts the bot and it doesn't use its consumable.
    tester.Press("AI enabled (for all)");
    tester.Play(240);
    const auto& consumable = *entities.Get<weapons::Consumable>(bot);
    // Has to be a copy: consumable refers to the live component, whose id changes as soon as the
    // test item is handed out.
    const inventory::ItemId own = consumable.ConsumableId;
    // Takes an item that the bot doesn't have, as the change couldn't be seen otherwise. A bot
    // with a Grenade gets the Battery, and a bot with something else gets the Grenade.
    const inventory::ItemId& test =
        own == inventory::ItemsConst::Grenade ? inventory::ItemsConst::Battery : inventory::ItemsConst::Grenade;
    tester.Press(test == inventory::ItemsConst::Grenade ? "Use Grenade" : "Use Battery");
    EXPECT_EQ(consumable.ConsumableId, test);
    // The amount must exceed the health that "Set Fat" gave the bot, which is more than 1000.
    character.DamageReceived.push_back({.DamageType = inventory::EDamageType::NonBlocking, .Amount = 99999});
    tester.Play(3);
    ASSERT_TRUE(IsDead(character));
    EXPECT_EQ(consumable.ConsumableId, own)
        << "a player who dies while using a test item gets their own consumable back";
}

TEST(DebugPanels, RegisterClicksWhileAnotherPanelGrows) {
    Tester tester(game::EGameMode::Deathmatch);
    platform::Input& input = tester.game.Host().Input();
    // Finds the place of a caption in the last drawn frame. The caption must be on the screen,
    // since the result is dereferenced without a check, and the place is valid until the layout
    // changes.
    const auto placeOf = [&](std::string_view caption) { return *tester.Tools().Screen().LastFrame().Find(caption); };
    // No panel is open yet, so this opens the list in which the bar's panels are chosen. The loop
    // then adds those that the bar lacks, among them Entities, which is needed below.
    tester.Press(DebugPanelsController::CloseCaption);
    for (const IDebugPanel& panel : tester.game.Match().All<IDebugPanel>()) {
        if (std::ranges::find(tester.Tools().Bar(), &panel) == tester.Tools().Bar().end()) {
            tester.Press(panel.Name());
        }
    }
    tester.Press(DebugPanelsController::CloseCaption);
    tester.Press("Entities");
    tester.Press("Cheats");
    ASSERT_EQ(OpenIn(tester), "Entities Cheats");

    // The click is made by hand, one frame at a time, because something has to happen between
    // pressing and releasing the button. The pointer stays where the caption was at the start.
    input.MoveMouse(placeOf("God Mode"), {});
    tester.Play(1);
    input.SetKey(platform::Key::MouseLeft, true);
    tester.Play(1);
    // Another entity makes the Entities panel grow while the button is held. The id just has to be
    // unused.
    tester.Get<core::EntitiesContext>().Add(core::EntityId(987654), std::make_shared<int>());
    tester.Play(1);
    input.SetKey(platform::Key::MouseLeft, false);
    tester.Play(2);
    EXPECT_TRUE(tester.Get<PlayerCheatsDataSettingsProvider>().GetData().IsInvulnerable)
        << "the click counts although the other panel grew before the release";
}

TEST(DebugPanels, RemoveTheirLinesAfterTheMatchAndWorkInTheMenu) {
    Tester tester(game::EGameMode::Deathmatch);
    tester.Press("Bots");
    platform::DebugLines& lines = tester.game.Host().Lines();
    // Added by hand, so that there is surely a line to remove when the match gives way to the
    // menu.
    lines.AddLine({}, {1, 1, 1}, {1, 1, 1}, 1000);
    tester.Get<game::IGameModeSwitcher>().SwitchForLocalForced(game::EGameMode::Menu2D, game::EScene::Menu2D);
    tester.Play(300);
    EXPECT_TRUE(lines.Lines().empty());
    EXPECT_TRUE(lines.Labels().empty());
    // Opens the list, puts Console on the bar, closes the list, opens the panel and presses its
    // button, which must read Hide afterwards.
    for (const char* pressed :
         {DebugPanelsController::CloseCaption, "Console", DebugPanelsController::CloseCaption, "Console", "Show"}) {
        tester.Press(pressed);
    }
    EXPECT_EQ(OpenIn(tester), "Console -");
    EXPECT_TRUE(tester.Tools().Screen().LastFrame().Find("Hide"));
}

TEST(MatchPanels, GiveWeaponsWithAmmunitionAndAttachments) {
    Tester tester(game::EGameMode::Deathmatch);
    const core::EntityId self = tester.Get<battle::ILocalPlayerProvider>().EntityId();
    auto& weapons = tester.Get<weapons::IPlayerWeaponHelper>();
    // Asks for the weapon in hand each time, because giving a weapon replaces it.
    const auto held = [&] { return weapons.GetWeapon(self, weapons::EWeaponRequest::Current, true); };
    tester.Open("Weapon");
    const int32_t rounds = held()->MagazineStorage;
    tester.Press("Give ammo for current");
    EXPECT_GT(held()->MagazineStorage, rounds);
    tester.Press("Spearhead");
    EXPECT_EQ(held()->ItemId.ToText(), "Weapon.Spearhead");
    EXPECT_GT(held()->MagazineStorage, 0);
    tester.Play(120); // until the weapon is in hand
    tester.Press("Info >");
    EXPECT_TRUE(tester.Find("Magazine: " + core::Format("{0} / {1}", held()->MagazineAmount, held()->MagazineMax)));

    tester.Open("Attachments");
    // Returns the first attachment that belongs on the weapon in hand and meets the given
    // condition. Throws if there is none, so the test ends there instead of going on without a
    // part.
    const auto partWhere = [&](auto fits) -> const inventory::AttachmentItem& {
        for (const inventory::AttachmentItem& part : tester.Get<inventory::IAttachmentItemDatabase>().Values()) {
            if (part.AttachesTo == held()->ItemId && fits(part)) {
                return part;
            }
        }
        throw core::KeyNotFoundError("There is no such part.");
    };
    const auto& part = partWhere([](const auto& part) { return !part.IsDefault && !part.IsSkin(); });
    // The default part has the same type as the first one and so takes its place. That removes the
    // stored attachment, and the count returns to what it was before.
    const auto& plain = partWhere([&](const auto& other) { return other.IsDefault && other.Type == part.Type; });
    const size_t before = held()->Attachments.size();
    tester.Press(part.ToText());
    EXPECT_EQ(std::ranges::count(held()->Attachments, part.AttachmentId), 1);
    EXPECT_TRUE(tester.Find("  " + part.ToText() + " - Equipped"));
    tester.Press(plain.ToText());
    EXPECT_EQ(held()->Attachments.size(), before) << "default attachments aren't stored with the weapon";
}

TEST(MatchPanels, ChangeThePlayersConsumableAurasAndSkin) {
    Tester tester(game::EGameMode::Deathmatch);
    const core::EntityId self = tester.Get<battle::ILocalPlayerProvider>().EntityId();
    // A reference, so that it shows what the buttons do and the test can also clear the id
    // directly.
    auto& consumable = *tester.Get<core::EntitiesContext>().Get<weapons::Consumable>(self);
    tester.Open("Consumable");
    tester.Press(inventory::ItemsConst::Grenade.ToText());
    EXPECT_EQ(consumable.ConsumableId, inventory::ItemsConst::Grenade);
    EXPECT_GT(consumable.CurrentUsesCount, 0);
    // An empty id stands for having no consumable. The panel must notice it the next time it is
    // drawn, although no button was pressed.
    consumable.ConsumableId = {};
    tester.Play(2);
    EXPECT_TRUE(tester.Find("No consumable selected."));

    tester.Open("Character");
    const float health = SelfIn(tester).CurrentModel.HealthMaximum;
    // At full health the maximum stands on both sides of the slash.
    EXPECT_TRUE(tester.Find(core::Format("{0}/{0} 100%", health)));
    const size_t before = SelfIn(tester).Auras.List.size();
    tester.Press("Add");
    tester.Press("1: " + tester.Get<inventory::IPassiveAbilityItemsDatabase>().Keys().front().ToText());
    tester.Play(5);
    EXPECT_EQ(SelfIn(tester).Auras.List.size(), before + 1);
    const auto& numbers = tester.Get<core::INonSyncRandomProvider>();
    const int32_t drawn = numbers.CallsCountDebug();
    tester.Get<bots::BotLoadoutProvider>().GetRandomAbility();
    EXPECT_EQ(numbers.CallsCountDebug(), drawn)
        << "draws for a tester must not advance this generator, because a replay wouldn't repeat them";
    tester.Press("Pick two perks for wins:");
    tester.Play(5);
    // One aura was added by name and two come from the pair of perks, which makes three more than
    // at the start.
    EXPECT_EQ(SelfIn(tester).Auras.List.size(), before + 3);
    tester.Press("Remove");
    // Removes the first aura each time; the others move up, so the next one is number 1 again.
    // With two auras at the start, left runs from 5 down to 1 and the list ends up empty. The cast
    // throws if an aura isn't an ABaseAura.
    for (size_t left = before + 3; left > 0; --left) {
        tester.Press(core::Format("1: {0}", dynamic_cast<players::ABaseAura&>(*SelfIn(tester).Auras.List[0])));
        tester.Play(5);
        EXPECT_EQ(SelfIn(tester).Auras.List.size(), left - 1);
    }
    tester.Open("Skin");
    tester.Press("Miner");
    EXPECT_EQ(tester.Get<core::EntitiesContext>().Get<players::Profile>(self)->Skin.ToText(), "Miner");
}

TEST(MatchPanels, ListAndLogDamageCalculations) {
    Tester tester(game::EGameMode::Deathmatch);
    tester.Get<PlayerClientCheatsApplicator>().SetIsInvulnerable(true);
    auto& hits = tester.Get<players::IDamageDebugNotifier>();
    // Plays up to 100 times 60 frames and stops early once 20 hits are recorded. The assertion
    // after the loop catches a fight with too few hits, which would make the count of logged lines
    // below meaningless.
    for (int i = 0; i < 100 && hits.DamageInfos().size() < 20; ++i) {
        tester.Play(60);
    }
    ASSERT_GE(hits.DamageInfos().size(), 20u);
    tester.Open("DamageInfo");
    // Refers into the list of hits, so it is used before more frames are played or hits are added.
    const players::DamageDebugInfo& last = hits.DamageInfos().back();
    EXPECT_TRUE(tester.Find(core::Format("{0:F2}", last.Timestamp)));
    // The level must be Debug before the button is pressed. It belongs to the logger and not to
    // this match, so it is set back right afterwards.
    core::Logger::SetLevel(core::LogLevel::Debug);
    LogCapture log;
    tester.Press("Log selected");
    core::Logger::SetLevel(core::LogLevel::Info);
    const std::vector<std::string> lines = log.Take();
    // At least 20 hits are recorded, but exactly 10 of them may be logged.
    EXPECT_EQ(std::ranges::count_if(lines, [](const std::string& line) { return line.find("FinalDmg") != line.npos; }),
              10);
    // Sends more hits than the list may hold: after 5000 of them at most 4000 are left.
    for (int i = 0; i < 5000; ++i) {
        hits.Notify({});
    }
    EXPECT_LE(hits.DamageInfos().size(), 4000u);
    tester.Press("Clear");
    EXPECT_LT(hits.DamageInfos().size(), 10u); // the fight continues and adds new hits
}

TEST(MatchPanels, GiveCapturePointsAndScoreToEitherTeam) {
    Tester tester(game::EGameMode::Domination);
    tester.Open("Domination");
    const game::EPlayerTeam own = tester.Get<match::ILocalPlayerTeamProvider>().GetTeam();
    tester.Press("Our");
    EXPECT_EQ(match::GetCapturedPointsCount(tester.Get<core::EntitiesContext>()).At(own), 1);
    tester.Press("Enemy");
    tester.Press("Add score");
    auto& scores = tester.Get<match::IDominationScoreController>();
    // The score goes to the team whose button was pressed last.
    EXPECT_EQ(scores.GetTeamScore(match::EnemyOf(own)), 100);
    // Together with the 100 points from before, this sum doesn't fit into 32 bits. The score must
    // stop at the limit and not wrap around to a negative number.
    scores.AddScore(match::EnemyOf(own), std::numeric_limits<int32_t>::max());
    EXPECT_EQ(scores.GetTeamScore(match::EnemyOf(own)), tester.Get<match::IDominationSettings>().ScoreLimit());
}

TEST(MatchPanels, ReplaceAConsumableDuringAThrow) {
    Tester tester(game::EGameMode::Deathmatch);
    tester.Open("Consumable");
    tester.Press("Consumable.SimpleGrenade");
    tester.Play(60);
    // Begins to use the grenade. Five frames later the throw is still under way, and the item is
    // replaced by one that has no throw to finish.
    tester.Get<weapons::IConsumableController>().UseConsumable(tester.Get<battle::ILocalPlayerProvider>().EntityId());
    tester.Play(5);
    tester.Press("Consumable.HealthDrop"); // can't be thrown
    const float left = tester.Get<match::ITimer>().CurrentTime();
    tester.Play(120);
    // The time that is left must have dropped by more than a second over the 120 frames, which
    // shows that the match didn't get stuck.
    EXPECT_LT(tester.Get<match::ITimer>().CurrentTime(), left - 1) << "the match continues";
}

TEST(MatchPanels, DrawHitBoxesOfTheSelectedPlayerOrOfAllPlayers) {
    Tester tester(game::EGameMode::Deathmatch);
    auto& gizmo = tester.Get<HitBoxGizmo>();
    platform::DebugLines& lines = tester.game.Host().Lines();
    // Returns how many lines a single call adds. Earlier lines stay in the buffer, so the
    // difference counts and not the total.
    const auto count = [&] {
        const size_t before = lines.Lines().size();
        gizmo.OnGizmo();
        return lines.Lines().size() - before;
    };
    EXPECT_EQ(count(), 0u) << "no player is selected";
    tester.Get<DebugPlayersController>().SelectPlayer(tester.Get<battle::ILocalPlayerProvider>().EntityId());
    const size_t ofOne = count();
    EXPECT_GT(ofOne, 0u);
    tester.Open("Bullets");
    tester.Press("Draw Hit Colliders");
    EXPECT_TRUE(gizmo.Enabled);
    gizmo.DrawAllPlayers = true;
    // Asks for five times the lines of one player as a lower bound, since the number of players in
    // the match isn't fixed here.
    EXPECT_GE(count(), 5 * ofOne);
}

TEST(MatchPanels, LogRandomDrawsWhileEnabled) {
    Tester tester(game::EGameMode::Deathmatch);
    tester.Open("OtherTools");
    LogCapture log;
    // Plays first and counts afterwards, so every call looks at the log of another 600 frames.
    const auto countIn = [&](std::string_view words) {
        tester.Play(600); // long enough for some shots
        return std::ranges::count_if(log.Take(),
                                     [&](const std::string& line) { return line.find(words) != line.npos; });
    };
    core::Logger::SetLevel(core::LogLevel::Debug);
    EXPECT_EQ(countIn("RandomProvider #"), 0);
    tester.Press("Log random numbers");
    EXPECT_GT(countIn("RandomProvider #"), 0);
    EXPECT_GT(countIn("Random numbers until second"), 0);
    tester.Press("Log random numbers");
    // A frame may still log draws after the switch was pressed. They are taken out of the log
    // here, so that the last count starts from an empty one.
    tester.Play(1);
    log.Take();
    EXPECT_EQ(countIn("Random"), 0);
    core::Logger::SetLevel(core::LogLevel::Info);
}

TEST(MatchPanels, ChangeTheSelectedObjectOnlyWhenApplyIsPressed) {
    Tester tester(game::EGameMode::Deathmatch);
    tester.Open("Physical thing");
    tester.Press("Select the object under the crosshair");
    // A float holds 0.125 exactly, so the comparison with == below finds the value again. The 90
    // is the width of the caption, as in the other calls of Type.
    tester.Type("Friction", 90, "0.125");
    // Counts the things in the physical world that have this friction. Those without a collision
    // object are passed over, as they have none.
    const auto countChanged = [&] {
        return std::ranges::count_if(tester.Get<physics::PhysEngine>().World().Transforms(), [](const auto& thing) {
            return thing->CollisionObject() &&
                   thing->CollisionObject()->NativeCollisionObject().getFriction() == 0.125f;
        });
    };
    EXPECT_EQ(countChanged(), 0) << "typing alone changes nothing";
    tester.Press("Apply");
    // Exactly one object may change, even if others look the same.
    EXPECT_EQ(countChanged(), 1);
}

TEST(MatchPanels, SaveAMovedPieceOfTheMap) {
    Tester tester(game::EGameMode::Deathmatch);
    std::vector<std::shared_ptr<physics::PhysTransform>> pillars; // several pieces share this name
    std::ranges::copy_if(tester.Get<physics::PhysEngine>().World().Transforms(), std::back_inserter(pillars),
                         [](const auto& piece) { return piece->Name == "Alpha Gallery Pillar"; });
    ASSERT_GT(pillars.size(), 1u);
    pillars[0]->Name = "Other"; // so that the panel finds the second pillar
    tester.Open("Physical thing");
    tester.Type("Select by name", 190, "Alpha Gallery Pillar");
    tester.Press("Select by name");
    // Selecting the piece gave it an id. Selecting it a second time must find that id and not hand
    // out a new one.
    const core::EntityId id = pillars[1]->GetId();
    EXPECT_FALSE(id.IsNull());
    tester.Press("Select by name");
    EXPECT_EQ(pillars[1]->GetId(), id) << "the piece already has an id";

    pillars[1]->SetPosition({1, 2, 3});
    const std::string file = "/Configs/Walls/Arena.json";
    const std::string folder = testing::TempDir() + "moved-pillar";
    std::filesystem::create_directories(folder + "/Configs/Walls");
    std::filesystem::copy_file(core::DataFolder() + file, folder + file,
                               std::filesystem::copy_options::overwrite_existing);
    // Points the game to the temporary folder and keeps the old path, so that saving doesn't
    // overwrite the real map. The folder holds just this one file, so nothing else can be loaded
    // until the path is set back.
    const std::string before = std::exchange(core::DataFolder(), folder);
    tester.Press("Save");
    const physics::PhysSceneInfo scene = physics::SceneText::Read(core::ReadDataFile(file));
    // Set back before the checks, so that a failure can't leave later tests with the temporary
    // folder.
    core::DataFolder() = before;
    std::filesystem::remove_all(folder);
    for (const physics::PhysTransformInfo& piece : scene.Transforms) {
        // Both sides must agree for every piece: the second pillar has the new position, and no
        // other piece does. This fails if the move wasn't saved and also if it was saved for the
        // wrong piece.
        EXPECT_EQ(piece.Position == core::Vector3(1, 2, 3), piece.InsideId == pillars[1]->InsideID) << piece.Name;
    }
}

TEST(MatchPanels, OnlySaveNumbersThatTheGameCanStartWith) {
    const std::string folder = testing::TempDir() + "tuned-numbers";
    using enum std::filesystem::copy_options;
    // The whole folder is copied, and before the tester is created, because the game starts with
    // the data in the copy.
    std::filesystem::copy(core::DataFolder(), folder, recursive | overwrite_existing);
    const std::string before = std::exchange(core::DataFolder(), folder);
    Tester tester(game::EGameMode::Deathmatch);
    // Types a number, presses Save and returns the text of the file as it is then. If the number
    // was refused, that text equals the old one.
    const auto save = [&](const char* field, float captionWidth, const char* number, const char* record) {
        tester.Type(field, captionWidth, number);
        tester.Press("Save");
        return core::ReadDataFile(record);
    };
    const char* rules = "Configs/Installers/GameSettings.json";
    const std::string oldRules = core::ReadDataFile(rules);
    tester.Open("Maps");
    tester.Press("GF01");
    // The height of the button shows whether a message stands above it, as y grows downwards.
    const float start = tester.Find("Start Match!")->y;
    EXPECT_EQ(save("Team Size:", 80, "25", rules), oldRules);
    EXPECT_GT(tester.Find("Start Match!")->y, start) << "the reason is shown above the button";
    EXPECT_NE(save("Team Size:", 80, "4", rules), oldRules);
    // An accepted number removes the message, so the button is back at its first height.
    EXPECT_EQ(tester.Find("Start Match!")->y, start);

    const char* limits = "Configs/Effects/EffectLimits.json";
    const std::string oldLimits = core::ReadDataFile(limits);
    tester.Open("EffectLimit");
    // A negative limit must leave the file as it was, while 3 must change it.
    EXPECT_EQ(save("DifficultEffectLimit", 230, "-1", limits), oldLimits);
    EXPECT_NE(save("DifficultEffectLimit", 230, "3", limits), oldLimits);
    core::DataFolder() = before;
    std::filesystem::remove_all(folder);
}

// Lays out every panel in four game modes: each time before anyone has spawned, during the fight and after the match.
TEST(DebugPanels, AreDrawnWithoutErrorsThroughoutAMatch) {
    using enum game::EGameMode;
    for (const game::EGameMode mode : {Deathmatch, SoloDeathmatch, Domination, Gunfight}) {
        Tester tester(mode, 0);
        const auto lookAtAll = [&](const char* when) {
            for (IDebugPanel& panel : tester.game.Match().All<IDebugPanel>()) {
                // Each panel gets a screen of its own, which is destroyed afterwards, so that one
                // panel can't influence how the next is drawn.
                GuiScreen& screen = GuiScreen::Create(tester.game.Host());
                EXPECT_NO_THROW(screen.Draw(0.1f,
                                            [&](Gui& gui) {
                                                // Held in a variable so that the window lasts until
                                                // the panel has been drawn into it.
                                                const auto window = gui.Window("Test", {0, 0}, {400, 400});
                                                panel.OnGui(gui);
                                            }))
                    << panel.Name() << when;
                screen.Object().Destroy();
            }
        };
        lookAtAll(" before anybody has appeared");
        tester.Play(120);
        tester.Press("Bots");
        tester.Press("Spawn (SP)");
        lookAtAll(" in the fight");
        // With a tenth of a second left, the match ends well within the 400 frames.
        tester.Get<match::ITimer>().SetTime(0.1f);
        tester.Play(400);
        lookAtAll(" after the end");
    }
}

} // namespace debugging

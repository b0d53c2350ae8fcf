/*
 * Provides panels for the local player's movement, the values, auras and abilities of a target
 * character, its skin, and the damage of recent hits. Each is a struct whose call operator lays
 * out one pass and receives its services as parameters. Choices such as the open tab or the row
 * filters are members, so they last from one pass to the next. Edits leave as debug commands, and
 * those parts stop early with an explanation where the match is replicated. The character's
 * information tab reads only, so it comes before that check.
 */
#include "battle/sounds/BattleSounds.h"
#include "bots/BotLoadoutProvider.h"
#include "debugging/DebugTarget.h"
#include "debugging/panels/Panel.h"
#include "debugging/panels/Panels.h"
#include "debugging/panels/PlayerRows.h"
#include "inventory/AbilityControllers.h"
#include "inventory/ItemsConst.h"
#include "inventory/Loot.h"
#include "match/DebugCommands.h"
#include "physics/PhysTransform.h"
#include "players/auras/BaseAura.h"
#include "players/bodies/Body.h"
#include "players/damage/DamageDebugInfo.h"
#include "players/movement/AccelerationDebugger.h"

#include <charconv>
#include <cmath>

// Panels for bodies, characters and damage.

namespace debugging {

using core::EntityId;
using core::Vector3;
using players::DamageDebugInfo;

namespace {

// For (3, 0, 4) this gives "(3.0, 0.0, 4.0)", and with `hasLength` also "|5.0|" after it.
std::string VectorText(const Vector3& vector, bool hasLength = false) {
    const std::string text = core::Format("({0:F1}, {1:F1}, {2:F1})", vector.x(), vector.y(), vector.z());
    return hasLength ? core::Format("{0} |{1:F1}|", text, vector.length()) : text;
}

/// Shows how the local player moves.
struct BodyPhysics {
    void operator()(Gui& gui, const battle::ILocalPlayerProvider& localPlayer, const core::EntitiesContext& entities,
                    const players::IPlayerRigidbodyController& controller,
                    const players::PlayerRigidbodyControllerAccelerationDebugger& acceleration) const {
        const EntityId self = localPlayer.EntityId();
        const auto* transform = entities.TryGet<physics::PhysTransform>(self);
        const auto* look = entities.TryGet<players::Body>(self);
        const auto* body = entities.TryGet<players::PlayerRigidbody>(self);
        // All three components are dereferenced below, so the panel waits until the local player
        // has each of them.
        if (!transform || !look || !body) {
            return gui.Label("There is no local player yet.");
        }
        gui.Label("<b>Body physics Information</b>");
        gui.Value("Position:", VectorText(transform->Position()));
        gui.Value("Rotation:", VectorText(transform->RotationEuler()));
        gui.Value("Aim:", VectorText(look->Aim.Direction));
        gui.Value("Vertical Impulse:", core::Format("{0:F1}", body->VerticalImpulse));
        gui.Value("Move Impulse:", VectorText(body->MoveImpulse, true));
        gui.Value("RB Velocity:", VectorText(body->Velocity, true));
        gui.Value("IsGrounded:", body->IsGrounded ? "True" : "False");
        gui.Value("IsMoving:", controller.IsMoving(self) ? "True" : "False");
        gui.Value("Distance To Ground:", body->GroundDistance);
        gui.Value("Jumping:", body->IsJumping ? "True" : "False");
        gui.Value("Slope:", controller.GetSlopeMultiplier(self));
        gui.Value("Angle:", controller.GetSlopeAngle(self));
        gui.Value("AccelerationTime:", acceleration.AccelerationTime);
        gui.Value("DecelerationTime:", acceleration.DecelerationTime);
    }
};

// Shows a target's values on one tab and changes its auras and abilities on the two others. The
// target is looked up anew at each pass, while the tab, folds and typed numbers stay as they are
// when it changes.
struct CharacterValues {
    enum class Tab { Information, Add, Remove } tab = Tab::Information;
    bool showsAuras = true;
    bool showsBuffs = true;
    bool showsFinds = false;
    // Kept as text because the user edits it freely. LayOutAdding turns it into a number at each
    // pass.
    std::string level = "3"; // level of the abilities to add
    int32_t wins = 6;        // number of wins used when picking perks; "Passive.Shadow" requires 6

    void operator()(Gui& gui, const DebugTarget& target, const core::EntitiesContext& entities,
                    const inventory::IAbilityItemsDatabase& actives,
                    const inventory::IPassiveAbilityItemsDatabase& passives, const bots::BotLoadoutProvider* loadouts,
                    const inventory::IItemsDatabase& items, const inventory::IItemLootPickStorage& finds,
                    match::IDebugCommandHandler& match, const players::MatchInfo& info) {
        const EntityId player = target.Get();
        // Has to precede GetCharacter, which is given this id.
        if (player.IsNull()) {
            return gui.Label("No players on scene");
        }
        const players::Character& character = players::GetCharacter(entities, player);
        gui.Label(core::Format("<b>Player: {0}</b>", player));
        {
            const Gui::Group row = gui.Row();
            // A button returns true only for the pass in which it is pressed, so otherwise the
            // current tab is assigned to itself. The layout below already follows the new choice.
            tab = gui.Button("Information") ? Tab::Information : tab;
            tab = gui.Button("Add") ? Tab::Add : tab;
            tab = gui.Button("Remove") ? Tab::Remove : tab;
        }
        // Returns before the check for replication, so the information can be read in a replicated
        // match too.
        if (tab == Tab::Information) {
            LayOutInformation(gui, character);
            return LayOutFinds(gui, player, items, finds);
        }
        if (ExplainIfReplicated(gui, info, "Auras can be changed")) {
            return;
        }
        const Gui::Group changes = Changes(gui, info);
        if (tab == Tab::Add) {
            LayOutAdding(gui, player, actives, passives, loadouts, match);
        } else {
            LayOutRemoving(gui, player, character, match);
        }
    }

    // The readable text belongs to ABaseAura and not to the interface. An aura of another kind
    // makes the cast give null, and its id is shown instead.
    static std::string NameOf(const players::IAura& aura) {
        const auto* named = dynamic_cast<const players::ABaseAura*>(&aura);
        return named ? named->ToText() : aura.Id().ToText();
    }

    void LayOutInformation(Gui& gui, const players::Character& character) {
        const players::CharacterModel& model = character.CurrentModel;
        // Multiplying by 10000 before rounding and dividing by 100 afterwards turns a fraction
        // into a percentage. One third becomes 3333.33, then 3333, then 33.33.
        const float percent = std::round(10000 * GetHealthPercent(character)) / 100; // with at most two decimals
        gui.Value("Health:", core::Format("{0}/{1} {2}%", character.Health, model.HealthMaximum,
                                          percent > 0 ? core::ToText(percent) : ""));
        gui.Value("Stamina:", core::Format("{0:F0}/{1:F0}", character.Stamina, model.StaminaMaximum));
        gui.Value("Movement speed:", model.MovementSpeed);
        gui.Value("Invulnerability:", model.Invulnerability);
        gui.Value("AbilityCharge:", core::ToText(character.AbilityCharge));
        gui.Value("ChargePerRespawn:", core::ToText(model.ChargePerRespawn));
        int number = 0;
        if (gui.Fold("Auras", showsAuras)) {
            for (const auto& aura : character.Auras.List) {
                gui.Value(core::ToText(++number), NameOf(*aura), 20);
            }
        }
        // The counter only numbers the rows, so it starts again for the second list.
        number = 0;
        if (gui.Fold("Buffs", showsBuffs)) {
            for (const auto& buff : character.Buffs.List) {
                gui.Value(core::ToText(++number), buff->Name(), 20);
            }
        }
    }

    /// Lists the items that the player has picked up in this match.
    void LayOutFinds(Gui& gui, EntityId player, const inventory::IItemsDatabase& items,
                     const inventory::IItemLootPickStorage& finds) {
        int number = 0;
        if (!gui.Fold("Picked up", showsFinds)) {
            return;
        }
        // Asks about every item in the database, because the storage is queried by player and
        // item. The rows therefore follow the order of the database and not the order of picking
        // up.
        for (const inventory::Item& item : items.Values()) {
            if (finds.HasPickUpItem(player, item.Id)) {
                gui.Value(core::ToText(++number), item.Id.ToText(), 20);
            }
        }
    }

    /// Lists the abilities and perks that exist at the chosen level. Pressing one gives it to the player.
    void LayOutAdding(Gui& gui, EntityId player, const inventory::IAbilityItemsDatabase& actives,
                      const inventory::IPassiveAbilityItemsDatabase& passives, const bots::BotLoadoutProvider* loadouts,
                      match::IDebugCommandHandler& match) {
        {
            const Gui::Group row = gui.Row();
            gui.Label("<b>Abilities at level</b>");
            gui.Field(level, 40);
        }
        int32_t wanted = 0;
        const auto [end, error] = std::from_chars(level.data(), level.data() + level.size(), wanted);
        // The whole text has to be a number. An empty field, letters or a number too large for
        // int32_t set the error, and a text such as "3a" is caught because parsing stops before
        // its end. The lists are then left out until the field is readable.
        if (error != std::errc() || end != level.data() + level.size()) {
            return;
        }
        LayOutActive(gui, player, wanted, actives, loadouts, match);
        if (gui.NumberButton("Pick two perks for wins:", wins)) {
            match.Do(match::AddRandomAbilitiesCommand{player, wins});
        }
        int number = 0;
        for (const inventory::AbilityId& id : passives.Keys()) {
            // The result is null if the perk has no entry at the wanted level, so it is tested
            // before its flags.
            const inventory::PassiveAbilityItem* row = passives.GetPassiveAbility(id, wanted);
            // The button stands last in the condition, so hidden and disabled perks are not drawn.
            // The counter rises only for drawn rows, which leaves no gaps in the numbering.
            if (row && !row->IsHidden && row->IsEnabled &&
                gui.Button(core::Format("{0}: {1}", ++number, id), PanelWidth)) {
                match.Do(match::AddPassiveAbilityCommand{player, id, wanted});
            }
        }
    }

    /// Lists the active abilities. Pressing one replaces the player's ability.
    static void LayOutActive(Gui& gui, EntityId player, int32_t level, const inventory::IAbilityItemsDatabase& table,
                             const bots::BotLoadoutProvider* loadouts, match::IDebugCommandHandler& match) {
        const Gui::Group row = gui.Row();
        for (const inventory::AbilityId& id : table.Keys()) {
            const inventory::AbilityItem* item = table.GetAbility(id, level);
            // Kinetic abilities are left out of this list, as are those that are disabled or have
            // no entry at this level.
            if (item && item->IsEnabled && !inventory::ItemsConst::IsKinetic(id) && gui.Button(id.ToText())) {
                match.Do(match::GiveActiveAbilityCommand{player, id, level});
            }
        }
        // Without a loadout provider there is no random pick, and the button is not drawn.
        if (loadouts && gui.Button("Pick one")) {
            // The draw may give a null id, in which case no command is sent.
            if (const inventory::AbilityId drawn = loadouts->GetRandomAbility(); !drawn.IsNull()) {
                match.Do(match::GiveActiveAbilityCommand{player, drawn, level});
            }
        }
    }

    static void LayOutRemoving(Gui& gui, EntityId player, const players::Character& character,
                               match::IDebugCommandHandler& match) {
        gui.Label("<b>Remove Auras</b>");
        // The choice is remembered and sent after the loop, so a command that takes effect at once
        // cannot change the list while it is being iterated.
        std::optional<int32_t> chosen;
        int32_t index = 0;
        for (const auto& aura : character.Auras.List) {
            // Captions count from 1, but the command takes the position from 0. Pressing "3: ..."
            // sends 2, which is valid only for the list in its present order.
            if (gui.Button(core::Format("{0}: {1}", index + 1, NameOf(*aura)), PanelWidth)) {
                chosen = index;
            }
            ++index;
        }
        if (chosen) {
            match.Do(match::RemoveAuraCommand{player, *chosen});
        }
    }
};

// Offers the skins that have an entry in the table of battle sounds, since that table serves as
// the list here. The voice stored with each skin is not used.
struct Skins {
    void operator()(Gui& gui, const DebugTarget& target, const battle::BattleSounds& sounds,
                    match::IDebugCommandHandler& match, const players::MatchInfo& info) const {
        const EntityId player = target.Get();
        if (player.IsNull()) {
            return gui.Label("No players on scene");
        }
        if (ExplainIfReplicated(gui, info, "Skins can be changed")) {
            return;
        }
        const Gui::Group changes = Changes(gui, info);
        for (const auto& [skin, voice] : sounds.Skins) {
            if (gui.Button(skin.ToText(), PanelWidth)) {
                match.Do(match::ChangeSkinCommand{player, skin.ToText()});
            }
        }
    }
};

/// Lists the damage of each hit. Testers can log further details.
struct DamageTable {
    int32_t maxRows = 10;
    bool isDealerLocal = false;
    bool isTargetLocal = false;
    bool logsEach = false;
    // Number of hits seen at the previous pass, used to find the new ones.
    size_t known = 0;

    void operator()(Gui& gui, const battle::ILocalPlayerProvider& localPlayer, players::IDamageDebugNotifier& hits,
                    const players::MatchInfo& match) {
        constexpr int32_t Unreadable = 0;
        if (ExplainIfReplicated(gui, match, "Damage details are available")) {
            return;
        }
        {
            const Gui::Group row = gui.Row();
            gui.Label("Max Rows:");
            gui.Number(maxRows, 30, Unreadable);
            if (gui.Button("Clear")) {
                // Clearing comes before the selection below, which holds pointers to the recorded
                // hits.
                hits.Clear();
            }
        }
        {
            const Gui::Group row = gui.Row();
            isDealerLocal = gui.Toggle("Dealer = Local", isDealerLocal);
            isTargetLocal = gui.Toggle("Target = Local", isTargetLocal);
        }
        // The pointers refer to elements of the notifier's list and hold only while it stays
        // unchanged, so they are collected anew at each pass.
        const std::vector<const DamageDebugInfo*> selected = Select(hits.DamageInfos(), localPlayer.EntityId());
        const auto log = [](const DamageDebugInfo& hit) { core::Logger::Log("{0}", hit); };
        {
            const Gui::Group row = gui.Row();
            if (gui.Button("Log selected")) {
                std::ranges::for_each(selected, [&](const DamageDebugInfo* hit) { log(*hit); });
            }
            if (gui.Button("Log all")) {
                // Ignores the filters and the row limit, which apply to "Log selected".
                std::ranges::for_each(hits.DamageInfos(), log);
            }
            logsEach = gui.Toggle("Log each hit briefly", logsEach);
        }
        // The count is updated even when logging is off, so switching it on does not write out
        // older hits. With 5 hits known and 8 recorded, the loop logs those at 5, 6 and 7. If the
        // list has shrunk, the loop does not run and the smaller count is kept.
        const size_t before = std::exchange(known, hits.DamageInfos().size());
        for (size_t i = before; logsEach && i < known; ++i) {
            core::Logger::Log("{0}", hits.DamageInfos()[i].ShortInfo());
        }
        // The header and the rows share these widths, which keeps the columns aligned. The first
        // column is as wide as the "+" button.
        constexpr float Id = 52, Time = 36, Damage = 26, Crit = 22, Weapon = 64;
        gui.Cells({{"", 18},
                   {"Time", Time},
                   {"Dealer", Id},
                   {"Target", Id},
                   {"DMG", Damage},
                   {"Crit", Crit},
                   {"Weapon", Weapon},
                   {"Hp", 0}});
        for (const DamageDebugInfo* hit : selected) {
            const Gui::Group row = gui.Row();
            if (gui.Button("+", 18)) {
                log(*hit);
            }
            gui.Cells({{core::Format("{0:F2}", hit->Timestamp), Time},
                       {hit->Dealer.ToText(), Id},
                       {hit->Target.ToText(), Id},
                       {core::Format("{0:F0}", hit->FinalDamage), Damage}});
            // Drawn on its own to give it a style. The empty text for a normal hit still takes up
            // the column.
            gui.Label(hit->IsCritical ? "Crit" : "", Crit, platform::Style::Bad);
            // Drops the part up to the first dot, so "Weapon.Abc" becomes "Abc". Without a dot,
            // find returns npos, adding 1 wraps it to 0, and the whole text remains.
            gui.Cells({{hit->Weapon.substr(hit->Weapon.find('.') + 1), Weapon},
                       {core::Format("{0:F0}", hit->TargetHealth), 0}});
        }
    }

    /// Returns the hits that match the filters, newest first, but at most `maxRows`.
    std::vector<const DamageDebugInfo*> Select(const std::vector<DamageDebugInfo>& hits, EntityId self) const {
        std::vector<const DamageDebugInfo*> selected;
        for (const DamageDebugInfo& hit : hits) {
            // A filter that is off lets every hit pass. With both on, only hits that the local
            // player dealt to itself remain.
            if ((!isDealerLocal || hit.Dealer == self) && (!isTargetLocal || hit.Target == self)) {
                selected.push_back(&hit);
            }
        }
        // A stable sort keeps hits with equal timestamps in the order of the list.
        std::ranges::stable_sort(selected, std::greater(), &DamageDebugInfo::Timestamp);
        // The inner limit keeps a negative maxRows from turning into a huge size, and the outer
        // one keeps resize from adding null pointers. With a limit of 10, 25 hits are cut to 10
        // and 3 hits stay 3.
        selected.resize(std::min(selected.size(), static_cast<size_t>(std::max(maxRows, 0))));
        return selected;
    }
};

} // namespace

// Besides the panels, this binds two debugging services that they take as parameters: the
// acceleration debugger for "Body" and the damage notifier for "DamageInfo".
void AddCharacterPanels(core::Container& match) {
    match.Bind<players::PlayerRigidbodyControllerAccelerationDebugger>().AndSelf();
    AddPanel<BodyPhysics>(match, "Body");
    AddPanel<CharacterValues>(match, "Character");
    AddPanel<Skins>(match, "Skin");
    match.Bind<players::DamageDebugNotifier>();
    AddPanel<DamageTable>(match, "DamageInfo");
}

} // namespace debugging

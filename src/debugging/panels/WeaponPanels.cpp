/*
 * Draws debug panels for the weapons, attachments and consumables of a chosen player, for shots
 * and for effect limits. The panels about a player look up the target, stop with a label if there
 * is nothing to act on, then show the current state above the buttons that change it. Those
 * changes are not written into the player's components here but sent as commands to
 * IDebugCommandHandler. Gizmo switches, effect limits and the bullet settings of a network match
 * are instead edited in place.
 */
#include "battle/effects/EffectLimits.h"
#include "battle/weapons/WeaponViews.h"
#include "debugging/AimingGizmos.h"
#include "debugging/DebugTarget.h"
#include "debugging/GizmoSerializer.h"
#include "debugging/HitBoxGizmo.h"
#include "debugging/panels/Panel.h"
#include "debugging/panels/Panels.h"
#include "debugging/panels/PlayerRows.h"
#include "inventory/Attachments.h"
#include "match/DebugCommands.h"
#include "players/registry/PlayerInfo.h"
#include "weapons/Consumables.h"
#include "weapons/WeaponPower.h"
#include "weapons/WeaponsSettings.h"
#include "weapons/auras/WeaponAuras.h"

// Panels for weapons, bullets, consumables and attachments.

namespace debugging {

using core::EntityId;
using inventory::AttachmentItem;
using inventory::ItemId;
using inventory::WeaponInstance;
using weapons::EWeaponRequest;

namespace {

struct WeaponsInHand {
    // How many rounds the ammo button gives. It is a field so that a typed number survives until
    // the button is pressed.
    int32_t ammo = 100;
    bool showsInfo = false;

    void operator()(Gui& gui, const DebugTarget& target, match::IDebugCommandHandler& match,
                    weapons::IPlayerWeaponHelper& weapons, const weapons::WeaponsSettings& settings,
                    const inventory::IWeaponItemsDatabase& table, const weapons::IWeaponPowerCalculator& power,
                    const players::MatchInfo& info) {
        const EntityId player = target.Get();
        gui.Label(core::Format("<b>Weapon for {0}</b>", player));
        // The commands below are addressed to this player, so nothing past this point makes sense
        // for a null id.
        if (player.IsNull()) {
            return gui.Label("No players on scene");
        }
        LayOutServerHint(gui, info);
        LayOutAmmo(gui, player, settings, match, info);
        if (gui.Fold("Info", showsInfo)) {
            // held may be empty, and so may either weapon in it. Both cases end up as a null
            // pointer, which LayOutWeapon shows as "Empty". Keeping the result in a variable keeps
            // it alive while the raw pointers are in use.
            const auto held = weapons.TryGetWeapons(player, false);
            const Gui::Group row = gui.Row();
            LayOutWeapon(gui, held ? held->Current.get() : nullptr, power);
            LayOutWeapon(gui, held ? held->Other.get() : nullptr, power);
        }
        gui.Space(5);
        // The group stays open until the operator returns, so it spans the whole list of weapons.
        const Gui::Group changes = Changes(gui, info);
        gui.Label("Give Weapon:");
        for (const inventory::WeaponItem& weapon : table.GetItems()) {
            if (gui.Button(ShortName(weapon.ParentId), PanelWidth)) {
                // Uses the full ParentId, because the short name on the button is only for
                // reading.
                match.Do(match::ChangeWeaponCommand{player, weapon.ParentId});
            }
        }
    }

    // Opens its own Changes group, which ends with this method. The caller can therefore draw the
    // "Info" part outside such a group before it opens another one for the weapon list.
    void LayOutAmmo(Gui& gui, EntityId player, const weapons::WeaponsSettings& settings,
                    match::IDebugCommandHandler& match, const players::MatchInfo& info) {
        constexpr int32_t Unreadable = 0;
        const Gui::Group changes = Changes(gui, info);
        {
            const Gui::Group row = gui.Row();
            if (gui.Button("Give ammo for current")) {
                match.Do(match::AddWeaponAmmoCommand{player, EWeaponRequest::Current, ammo});
            }
            gui.Number(ammo, 100, Unreadable);
        }
        // A replicated match doesn't get these switches. Elsewhere they show the value in settings
        // and pass a change to the command handler.
        if (!info.IsReplicated) {
            using enum match::EMatchSwitch;
            LayOutMatchSwitch(gui, "Unlimited Ammo (in Inventory)", UnlimitedInventoryAmmo,
                              settings.UnlimitedInventoryAmmo, match);
            LayOutMatchSwitch(gui, "Unlimited Ammo (in Magazine)", UnlimitedMagazineAmmo,
                              settings.UnlimitedMagazineAmmo, match);
        }
    }

    // Draws one of two boxes that stand side by side, each a little narrower than half the panel.
    // The text is 4 narrower than its box: a PanelWidth of 400 would give a box of 192 and text of
    // 188.
    static void LayOutWeapon(Gui& gui, const WeaponInstance* weapon, const weapons::IWeaponPowerCalculator& power) {
        const Gui::Group box = gui.Box(PanelWidth / 2 - 8);
        // An empty slot still gets its box, so the other weapon keeps its place in the row.
        if (!weapon) {
            return gui.Label("Empty");
        }
        const auto show = [&](const char* title, const auto& value) {
            gui.Text(core::Format("{0}: {1}", title, value), PanelWidth / 2 - 12);
        };
        // Colours the line as bad at exactly 0 rounds. The magazine and the inventory are judged
        // separately, so one can be empty while the other is not.
        const auto showRounds = [&](const std::string& text, int32_t rounds) {
            gui.Label(text, 0, rounds == 0 ? platform::Style::Bad : platform::Style::TextColor);
        };
        show("Name", core::Format("{0}[{1}]", weapon->ItemId, weapon->TargetInstanceId.Id));
        show("Type", weapon->Type);
        show("Modules", "");
        for (const inventory::AttachmentId& module : weapon->Attachments) {
            // Drops the weapon's name from its own modules: for a weapon with the short name
            // "Rifle", "Rifle.Scope" becomes "Scope". The dot is part of the comparison, so
            // "Rifle2.Scope" stays whole.
            const std::string own = ShortName(weapon->ItemId) + ".";
            const std::string text = module.ToText();
            gui.Label(text.starts_with(own) ? text.substr(own.size()) : text);
        }
        show("Upgrade", weapon->UpgradeLevel);
        // Calculated from this weapon's own level and fitted attachments, so it changes as soon as
        // either does.
        show("Power", power.GetPower(weapon->ItemId, weapon->UpgradeLevel, weapon->Attachments));
        show("Bullet Magnetism", weapon->AimingAssist.BulletMagnetism ? "True" : "False");
        showRounds(core::Format("Magazine: {0} / {1}", weapon->MagazineAmount, weapon->MagazineMax),
                   weapon->MagazineAmount);
        showRounds(core::Format("Inventory: {0}", weapon->MagazineStorage), weapon->MagazineStorage);
    }
};

/// Lists all attachments for the weapon in hand, and marks the fitted ones. Pressing one of the others fits it.
struct Attachments {
    void operator()(Gui& gui, const DebugTarget& target, weapons::IPlayerWeaponHelper& weapons,
                    const inventory::IAttachmentItemDatabase& table, match::IDebugCommandHandler& match,
                    const players::MatchInfo& info) const {
        const EntityId player = target.Get();
        LayOutServerHint(gui, info);
        // The null check comes first, so GetWeapon is never asked about a null player. Both a
        // missing player and empty hands lead to the same label.
        const auto weapon = player.IsNull() ? nullptr : weapons.GetWeapon(player, EWeaponRequest::Current, false);
        if (!weapon) {
            return gui.Label("No weapon in hand.");
        }
        const Gui::Group changes = Changes(gui, info);
        const std::vector<const AttachmentItem*> fitted = inventory::GetAllAttachmentItems(table, *weapon);
        // Starts empty, so that it differs from the type of the first part and the first heading
        // is drawn too.
        std::optional<inventory::EAttachmentType> type;
        for (const AttachmentItem* part : PartsFor(*weapon, table)) {
            // exchange stores the new type and returns the previous one, so the condition holds
            // only where the type changes. Parts of types A, A, B get a heading before the first
            // and the third. This relies on the order from PartsFor: unsorted parts would repeat
            // headings.
            if (std::exchange(type, part->Type) != part->Type) {
                gui.Space(5);
                std::string name = core::ToText(part->Type);
                // toupper is undefined for negative values other than EOF, which a plain char
                // could hold, hence the unsigned parameter.
                std::ranges::transform(name, name.begin(), [](unsigned char letter) { return std::toupper(letter); });
                gui.Label(name);
            }
            // Compares addresses, not contents. A part is recognised as fitted only if both lists
            // point to the same object, so PartsFor must return pointers to the table's items and
            // not to copies.
            if (std::ranges::count(fitted, part) > 0) {
                gui.Label(core::Format("  {0} - Equipped", *part));
            } else if (gui.Button(part->ToText(), PanelWidth)) {
                match.Do(match::FitAttachmentCommand{player, part->AttachmentId});
            }
        }
    }

    /// Returns the attachments for the weapon, sorted by type. Each type begins with its default attachment.
    static std::vector<const AttachmentItem*> PartsFor(const WeaponInstance& weapon,
                                                       const inventory::IAttachmentItemDatabase& table) {
        std::vector<const AttachmentItem*> parts;
        // The loop variable has to be a reference, because its address is kept in the result.
        for (const AttachmentItem& part : table.Values()) {
            if (part.AttachesTo == weapon.ItemId) {
                parts.push_back(&part);
            }
        }
        // Compares the type first and then !IsDefault. As false sorts before true, (A, false), the
        // default, comes before (A, true), and both come before anything of type B. The stable
        // sort keeps the table's order among the remaining parts of a type.
        std::ranges::stable_sort(parts, {},
                                 [](const AttachmentItem* part) { return std::pair(part->Type, !part->IsDefault); });
        return parts;
    }
};

struct Consumables {
    // Added to the current quantity, so a negative number takes some away.
    int32_t amount = 0;

    void operator()(Gui& gui, const DebugTarget& target, const core::EntitiesContext& entities,
                    const inventory::IConsumableItemsDatabase& table, const weapons::IConsumableController& controller,
                    match::IDebugCommandHandler& match, const players::MatchInfo& info) {
        // Null if the target has no Consumable component. The rest of the panel copies that
        // component, so it can't go on without one.
        const auto* own = entities.TryGet<weapons::Consumable>(target.Get());
        gui.Label(core::Format("<b>Consumable for {0}</b>", target.Get()));
        LayOutServerHint(gui, info);
        if (!own) {
            return gui.Label("No players on scene");
        }
        constexpr int32_t Unreadable = 0;
        gui.Label(core::Format("Selected: {0}", own->ConsumableId));
        gui.Label(core::Format("Quantity: {0}", own->Quantity));
        const Gui::Group changes = Changes(gui, info);
        {
            const Gui::Group row = gui.Row();
            // With nothing selected there is no item whose quantity could grow, so the button is
            // given a reason for refusing.
            const char* reason = own->ConsumableId.IsNull() ? "No consumable selected." : "";
            if (gui.ButtonUnless(reason, "Give for current")) {
                // The command carries a whole component, so it starts as a copy of the current one
                // and only the quantity changes.
                weapons::Consumable more = *own;
                // The sum is made in 64 bits, because two int32_t values could overflow.
                // 2147483647 + 100 is then limited to 2147483647, and 5 + (-10) to 0.
                more.Quantity = static_cast<int32_t>(
                    std::clamp<int64_t>(int64_t{own->Quantity} + amount, 0, std::numeric_limits<int32_t>::max()));
                match.Do(match::SetConsumableCommand{target.Get(), more});
            }
            gui.Number(amount, 60, Unreadable);
            // The caption names what a press will do, not the present state, which is why the
            // command sends the opposite of InfiniteUseCheat.
            if (gui.Button(controller.InfiniteUseCheat ? "Use by rules" : "Use always")) {
                match.Do(match::SwitchCommand{match::EMatchSwitch::InfiniteConsumables, !controller.InfiniteUseCheat});
            }
        }
        gui.Label("Give consumable:");
        using enum inventory::EConsumableType;
        for (const inventory::EConsumableType kind : {Armor, Throwable, Aid}) {
            gui.Label(core::ToText(kind));
            for (const inventory::ConsumableItem* item : table.GetAllByType(kind)) {
                if (gui.Button(item->ParentId.ToText(), PanelWidth)) {
                    // Starting from a copy carries the current quantity over to the new item,
                    // while the id and the use counts are replaced.
                    weapons::Consumable other = *own;
                    other.ConsumableId = item->ParentId;
                    // Without this, players who spawned without a consumable would get 0 uses.
                    other.MaxUsesCount = other.CurrentUsesCount = item->UsesInLife;
                    match.Do(match::SetConsumableCommand{target.Get(), other});
                }
            }
        }
    }
};

/// Turns the gizmos for shots on and off, and changes how bullets fly.
struct Bullets {
    void operator()(Gui& gui, HitBoxGizmo& hitBoxes, PlayerAimingDebugGizmo& aiming, GizmoSerializer& serializer,
                    weapons::WeaponsSettings& settings, const players::MatchInfo& info,
                    match::IDebugCommandHandler& match) const {
        // Decides two things: whether the switches for server shapes are shown, and whether the
        // settings below are changed directly or by command.
        const bool isOnline = info.GameplayType == game::EGameplayType::Network;
        gui.Label("<b>Gizmos</b>");
        {
            const Gui::Group box = gui.Box(PanelWidth);
            LayOutSwitches(gui, "Draw Hit Colliders", hitBoxes, serializer);
            if (isOnline) {
                // Toggle returns the new state, which takes effect at once. Unlike the pair in
                // LayOutSwitches, a change to one of these options doesn't call SaveGizmo by
                // itself.
                hitBoxes.DrawServerColliders = gui.Toggle("Draw Server Hit Colliders", hitBoxes.DrawServerColliders);
            }
            LayOutSwitches(gui, "Draw Aiming Gizmos", aiming, serializer);
            aiming.DrawCone = gui.Toggle("Draw Aiming Cone", aiming.DrawCone);
            aiming.DrawCameraRay = gui.Toggle("Draw Camera Ray", aiming.DrawCameraRay);
            aiming.DrawMagneticTarget = gui.Toggle("Draw Magnetic Target", aiming.DrawMagneticTarget);
            aiming.DrawBulletsGizmos = gui.Toggle("Draw Bullet Rays", aiming.DrawBulletsGizmos);
            if (isOnline) {
                aiming.DrawServerBulletsGizmos = gui.Toggle("Draw Server Bullet Rays", aiming.DrawServerBulletsGizmos);
                LayOutServerHint(gui, info);
            }
        }
        gui.Label("<b>Settings</b>");
        // Opened after the gizmo box has closed, so it covers the settings but not the gizmos.
        const Gui::Group changes = Changes(gui, info);
        const Gui::Group box = gui.Box(PanelWidth);
        if (isOnline) {
            // These two settings only affect what this device predicts.
            settings.BulletMagnetism = gui.Toggle("Bullet Magnetism", settings.BulletMagnetism);
            settings.AccuracyEnabled = gui.Toggle("Weapon Accuracy", settings.AccuracyEnabled);
        } else {
            using enum match::EMatchSwitch;
            // Outside network matches these two go through the match as commands, like the ammo
            // switches, and settings is only read to show the current value.
            LayOutMatchSwitch(gui, "Bullet Magnetism", BulletMagnetism, settings.BulletMagnetism, match);
            LayOutMatchSwitch(gui, "Weapon Accuracy", WeaponAccuracy, settings.AccuracyEnabled, match);
        }
    }

    // Draws the two switches that any IDebugGizmo has. The new states are held in locals and
    // compared with the gizmo first, so it is saved only when something changed and not at each
    // drawing.
    static void LayOutSwitches(Gui& gui, const char* caption, IDebugGizmo& gizmo, GizmoSerializer& serializer) {
        const Gui::Group row = gui.Row();
        const bool isEnabled = gui.Toggle(caption, gizmo.Enabled);
        const bool isForAll = gui.Toggle("For All Players", gizmo.DrawAllPlayers);
        if (isEnabled != gizmo.Enabled || isForAll != gizmo.DrawAllPlayers) {
            gizmo.Enabled = isEnabled;
            gizmo.DrawAllPlayers = isForAll;
            serializer.SaveGizmo(gizmo);
        }
    }
};

/// Edits the limits for effects at the current graphics quality.
struct EffectLimits {
    std::string refusal; // why the limits couldn't be saved

    void operator()(Gui& gui, battle::BulletEffectLimiter& limiter, const battle::EffectLimitSettings& limits) {
        // A reference, so a typed number changes the limiter's own limits right away, before
        // anything is saved.
        battle::EffectLimit& limit = limiter.Limits();
        // The number is a generic parameter, so that one row works for limits and radii whatever
        // their numeric types are.
        const auto row = [&](const char* title, auto& number) {
            const Gui::Group group = gui.Row();
            gui.Label(title, 230);
            gui.Number(number, 60);
        };
        row("DifficultEffectLimit", limit.DifficultEffectLimit);
        row("DifficultEffectLimitRadius", limit.DifficultEffectLimitRadius);
        row("DifficultEffectLimitBlood", limit.DifficultEffectLimitBlood);
        row("DifficultEffectLimitBloodRadius", limit.DifficultEffectLimitBloodRadius);
        row("DifficultEffectLimitBloodDeath", limit.DifficultEffectLimitBloodDeath);
        row("DifficultEffectLimitBloodDeathRadius", limit.DifficultEffectLimitBloodDeathRadius);
        if (gui.Button("Save")) {
            constexpr size_t LineDepth = 2; // keeps the line breaks of the existing file
            // Replaces the whole stored record with the settings, not just the values shown above.
            // Assigning the result each time means that an old refusal doesn't outlast the next
            // attempt.
            refusal = SaveRecord<battle::EffectLimitSettings>([&](auto& stored) { stored = limits; }, LineDepth);
        }
        LayOutError(gui, refusal);
    }
};

} // namespace

void AddWeaponPanels(core::Container& match) {
    AddPanel<EffectLimits>(match, "EffectLimit");
    AddPanel<WeaponsInHand>(match, "Weapon", EDebugPanelType::Hot);
    AddPanel<Bullets>(match, "Bullets");
}

// Separate from AddWeaponPanels, so that a container can be given either set without the other.
void AddEquipmentPanels(core::Container& match) {
    AddPanel<Consumables>(match, "Consumable");
    AddPanel<Attachments>(match, "Attachments");
}

} // namespace debugging
